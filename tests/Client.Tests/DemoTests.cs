using System.Reflection;
using Gantry;
using Trellis;
using Xunit.Abstractions;

namespace RuneClash.Tests;

/// <summary>Opens each demo without a window and checks what it shows.</summary>
public sealed class DemoTests(ITestOutputHelper output) : ScreenTest
{
    public static IEnumerable<object[]> All =>
        from type in Assembly.Load("RuneClash.Client").GetTypes()
        from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        where method.GetCustomAttribute<DemoAttribute>() != null
        select new object[] { $"{type.FullName}.{method.Name}" };

    [Theory]
    [MemberData(nameof(All))]
    public void Each_demo_opens_without_complaint_and_draws_its_interface_in_few_calls(string name)
    {
        int dot = name.LastIndexOf('.');
        MethodInfo demo = Assembly
            .Load("RuneClash.Client")
            .GetType(name[..dot])!
            .GetMethod(name[(dot + 1)..], BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)!;

        demo.Invoke(null, null);
        Steps(30);

        Assert.Empty(Complaints);
        int calls = SceneCamera.Live.Where(camera => camera.Orthographic).Sum(camera => CallsOf(camera.Quads?.Runs ?? []));
        IEnumerable<string> textures = SceneCamera
            .Live.SelectMany(camera => camera.Quads?.Runs ?? [])
            .Select(run => $"{run.Count} {run.Texture?.Name}");
        output.WriteLine($"{calls} draw calls: {string.Join(", ", textures)}");
        // The limit is high enough for replays, which show both hands, and for two windows above the lobby.
        Assert.InRange(calls, 0, 29);
        // This demo shows texts that are too long on purpose.
        if (name.EndsWith(".Letters", StringComparison.Ordinal))
            return;
        List<UILabel> labels = [.. UiRoot.list.SelectMany(static root => root.Obj.All<UILabel>())];
        Assert.Empty(labels.Where(static label => !label.isWhole).Select(static label => $"{label.Obj.Path}: {label.text}"));
        string cut = string.Join('\n', Translations.Cut(labels));
        Assert.True(cut == "", cut);
        string marked = string.Join('\n', Translations.Marked(labels).Distinct());
        Assert.True(marked == "", $"Texts below a mark:\n{marked}");
        string lost = string.Join('\n', Engine.FindAll<UILocalizeEx>().Where(IsOverwritten).Select(static own => own.Obj.Path));
        Assert.True(lost == "", $"Texts that are gone once another page has lain over them:\n{lost}");
        // At a card's last level, the bar that counts its copies shows another sprite. Check the width of this sprite, whatever level the
        // demo shows.
        string[] far =
        [
            .. Engine
                .FindAll<GUIGauge>()
                .Where(static bar => bar.Obj.Name == "copies" && bar.Spr_Foreground_Max!.width != bar.m_MaxGaugeWidth)
                .Select(static bar => bar.Obj.Path),
        ];
        Assert.True(far.Length == 0, $"At a card's last level these bars run past their ends: {string.Join(", ", far)}");
        string[] mute =
        [
            .. Engine
                .FindAll<Toggle>()
                .Where(static own => own.Obj.Get<BoxArea>() != null && own.Obj.Get<UiSound>() == null && own.Obj.Get<ToggleSound>() == null)
                .Select(static own => own.Obj.Path),
        ];
        Assert.True(mute.Length == 0, $"Whoever chooses hears nothing: {string.Join(", ", mute)}");
        string[] covered = [.. Engine.FindAll<UIButton>().Where(IsCoveredByItsOwnGround).Select(static button => button.Obj.Path)];
        Assert.True(covered.Length == 0, $"Nobody can press {string.Join(", ", covered)}");
    }

    /// <summary>
    /// The number of draw calls, without those that only change from one texture with letters to another. All tests of a process share
    /// these textures, so such changes depend on the earlier tests.
    /// </summary>
    private static int CallsOf(IReadOnlyList<QuadRun> runs) =>
        runs.Where(
                (run, i) =>
                    i == 0 || run.Texture == runs[i - 1].Texture || run.Texture?.Name != "letters" || runs[i - 1].Texture?.Name != "letters"
            )
            .Count();

    /// <summary>
    /// Whether the label shows another text than that of its key. It would lose this text, because <see cref="UILocalizeEx"/> sets the text
    /// of the key whenever the label becomes active.
    /// </summary>
    private static bool IsOverwritten(UILocalizeEx own) =>
        own.key != ""
        && own.Obj.Get<UILabel>() is { } label
        && own.Obj.Above<InputField>()?.label != label
        && label.text != (UILocalizeEx.Texts?.Invoke(own.key) ?? own.key);

    /// <summary>Whether the touch area of a row, or of another parent of the button, covers the button. Then nobody can press it.</summary>
    private static bool IsCoveredByItsOwnGround(UIButton button) =>
        button.isEnabled
        && button.Obj.Get<BoxArea>() is { Enabled: true } area
        && UICamera.AllAreasAt(button.Transform.ToWorld(area.bounds.Center)) is var there
        && there.Contains(area)
        && there[0] != area
        && button.Transform.IsBelow(there[0].Transform);
}
