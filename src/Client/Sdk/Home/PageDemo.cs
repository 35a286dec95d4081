using Gantry;
using Trellis;

namespace RuneClash.Sdk;

/// <summary>Pages of the platform as the player meets them.</summary>
internal static class PageDemo
{
    [Demo]
    public static void PageToAnswer() => Show("TERMS", "PLATFORM_AGREE");

    [Demo]
    public static void PageToRead() => Show("GUIDE", null);

    private static void Show(string texts, string? answer) => UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/popup/platform_page")!).Get<PlatformPage>()!.Show(
        StringTable.Get($"PLATFORM_{texts}_TITLE"), StringTable.Get($"PLATFORM_{texts}_TEXT"), static () => { }, answer == null ? null : StringTable.Get(answer));
}
