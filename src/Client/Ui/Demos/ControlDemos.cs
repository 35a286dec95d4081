using System;
using System.Globalization;
using Gantry;
using Trellis;

namespace RuneClash.Ui.Demos;

/// <summary>Lists, fields, popups and dragging, to be tried with the mouse.</summary>
internal static class ControlDemos
{
    private const int Players = 10_000;

    /// <summary>Ten thousand rows from eight.</summary>
    [Demo]
    public static void LongList()
    {
        DemoStage stage = new();
        stage.Put("sheet", 800, 450, 720, 600);
        SceneObject list = stage.Put("list", 785, 450);
        ListOf(list, "row", Players, static (row, index) =>
        {
            Text(row, "label", $"Player {index + 1}");
            Text(row, "note", (Players * 3 - index * 3).ToString("N0", CultureInfo.InvariantCulture));
            row.Get<UISprite>()!.spriteName = index % 10 == 4 ? "row_own" : "row_paper";
        });
    }

    /// <param name="show">Fills a row for an index.</param>
    internal static void ListOf(SceneObject list, string layout, int count, Action<SceneObject, int> show)
    {
        Transform rows = list.Transform.Find("view/rows")!;
        ScrollView view = list.Below<ScrollView>()!;
        WrapList wrap = rows.Obj.Get<WrapList>()!;
        Blueprint template = Assets.Load<Blueprint>("ui/common/" + layout)!;
        int needed = (int)view.panel!.height / wrap.itemSize + 3;
        for (int i = 0; i < Math.Min(needed, count); i++)
            UiTree.Add(rows, template);
        // Rows run downwards, so their places are negative.
        (wrap.minIndex, wrap.maxIndex) = (1 - count, 0);
        wrap.onInitializeItem = (row, _, index) => show(row, -index);
        wrap.SortByPosition();
        view.ResetPosition();
    }

    private static void Text(SceneObject row, string part, string text) => row.Transform.Find(part)!.Obj.Get<UILabel>()!.text = text;
}
