/*
 * Builds a ranking page with tabs, the player's own rank at the left and a scrolling list of ten
 * thousand places. ListOf creates just enough rows to fill the view and gives the WrapList a
 * callback. Whenever a row gets an index, the callback has Fill write the whole row anew. Fill
 * computes everything from the index, so no list of players is stored. Write and Show set the
 * labels and sprites, which they find by their path in the layout.
 */
using System.Globalization;

namespace RuneClash.Ui;

/// <summary>A page with a list of ten thousand players, which needs only a few rows.</summary>
internal static class RankingDemo
{
    private const int Players = 10_000;
    /// <summary>
    /// Counts from 0, so the marked row is the one with place 7.
    /// </summary>
    private const int Self = 6;

    private static readonly string[] Names =
    [
        "Madame Brasier",
        "Lady Plumbago",
        "Quillon Reef",
        "Button Harrow",
        "Old Ashpan",
        "Pewter Wren",
        "Tinderbel",
        "Doctor Thimble",
        "Aunt Mackerel",
        "Crispin Oar",
    ];
    private static readonly string[] Teams = ["Night Kilns", "Inkwell Nine", "Saucer Society", "Moss & Sons"];
    /// <summary>
    /// Groups digits with a no-break space, so a number can't be split between two lines.
    /// </summary>
    private static readonly NumberFormatInfo Spaced = new() { NumberGroupSeparator = "\u00a0" };

    [Demo]
    public static void Ranking()
    {
        DemoStage stage = new();
        SceneObject bar = stage.Put("top_bar", "Ranking", 800, 48);
        Write(bar, "gold/label", "12\u00a0480");
        Write(bar, "gems/label", "320");
        AddOwnRank(stage);

        string[] tabs = ["Players", "Teams", "Heralds"];
        for (int i = 0; i < tabs.Length; i++)
            stage.Put("tab", tabs[i], 580 + i * 226, 137, 212, 66).Get<Toggle>()!.Set(i == 0, false);
        SceneObject world = stage.Put("button_icon", "World", 1449, 134, 232, 66);
        Show(world, "content/icon", "icon_language");
        stage.Put("sheet", 1008, 531, 1156, 738);
        ListOf(stage.Put("list", 993, 531, 1080, 684), "demo/ranking_row", 97, Players, Fill);
    }

    /// <param name="fill">Gets a row and the index that it shows now.</param>
    private static void ListOf(SceneObject list, string layout, int step, int count, Action<SceneObject, int> fill)
    {
        ScrollView view = list.Below<ScrollView>()!;
        WrapList rows = list.Below<WrapList>()!;
        Blueprint template = Assets.LoadOrStandIn<Blueprint>(layout)!;
        rows.itemSize = step;
        // Integer division drops the row that fits only partly, and the 3 extra rows make up for
        // it and for rows cut at the edges. A height of 684 and a step of 97 give 7 + 3 = 10 rows.
        int needed = (int)view.panel!.height / step + 3;
        // A list shorter than the view gets one row per entry and no spare ones.
        for (int i = 0; i < Math.Min(needed, count); i++)
            UiTree.Add(rows.Transform, template);
        // The rows go down from the origin, so their positions and indices are 0 or less.
        (rows.minIndex, rows.maxIndex) = (1 - count, 0);
        // Turns the list's index around: -3 becomes 3, so `fill` gets 0 to count - 1.
        rows.onInitializeItem = (row, _, index) => fill(row, -index);
        rows.SortByPosition();
        view.ResetPosition();
    }

    private static void Fill(SceneObject row, int index)
    {
        // A row is used again for other indices, so each part must be set in both cases. Otherwise
        // a medal or a place would remain from the index shown before.
        bool hasMedal = index < 3;
        row.Transform.Find("medal")!.Obj.SetActive(hasMedal);
        if (hasMedal)
            Show(row, "medal", $"rank_0{index + 1}");
        Write(row, "place", hasMedal ? "" : Number(index + 1));
        // The middle digit runs through 1 to 5 and repeats after five rows: index 0 gives
        // face_1501, index 1 gives face_1201.
        Show(row, "face", $"face_1{(index * 7 + 4) % 5 + 1}01");
        // The first ten names stand alone, later ones get a number: index 23 becomes "Button
        // Harrow 3". The 10 must match the length of Names, as the 4 below must match Teams.
        Write(row, "player", index < Names.Length ? Names[index] : $"{Names[index % 10]} {index / 10 + 1}");
        Write(row, "team", Teams[index % 4]);
        // Three places share a tier. Places 1 to 3 get tier_06, and from index 15 on it stays at
        // tier_01.
        Show(row, "tier", $"tier_0{Math.Max(1, 6 - index / 3)}");
        Write(row, "points", Number(2914 - index * 24 / (index / 60 + 1)));
        row.Get<UISprite>()!.spriteName = index == Self ? "row_own" : "row_paper";
    }

    private static void AddOwnRank(DemoStage stage)
    {
        // `Put` and `Sprite` get x, y, width and height. `Text` gets x, y, style and font size.
        stage.Put("sheet", 214, 500, 396, 768).Get<UISprite>()!.spriteName = "panel_wood_tall";
        stage.Sprite("tier_04", 214, 256, 220, 220);
        stage.Text("Gold saucer II", 214, 391, "title_wood", 32, width: 340);
        stage.Text("Place 1\u00a0204", 214, 432, "text_wood", 26);
        stage.Put("gauge", "1\u00a0284 / 1\u00a0400", 214, 486, 308, 40).Get<ProgressBar>()!.value = 0.62f;
        stage.Put("sheet", 214, 654, 344, 240);
        stage.Text("Season prize", 214, 571, "title", 28);
        UISprite chest = stage.Sprite("box_4", 150, 660, 0, 0, "ui/atlas/Ui_Reward");
        // The width follows from the height, so only the height is set.
        chest.aspectSource = UIWidget.AspectSource.BasedOnHeight;
        chest.height = 112;
        stage.Sprite("gem2", 286, 662, 92, 92, "ui/atlas/Ui_Reward");
        stage.Text("in 21 days", 214, 743, size: 24);
        Show(stage.Put("button_icon", "All ranks", 214, 829, 280, 68), "content/icon", "icon_info");
    }

    private static string Number(int value) => value.ToString("N0", Spaced);

    private static void Write(SceneObject obj, string part, string text) => obj.Transform.Find(part)!.Obj.Get<UILabel>()!.text = text;

    private static void Show(SceneObject obj, string part, string sprite) =>
        obj.Transform.Find(part)!.Obj.Get<UISprite>()!.spriteName = sprite;
}
