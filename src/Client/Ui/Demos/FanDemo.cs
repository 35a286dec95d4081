/*
 * Builds a scrolling list of 40 cards, on an arc or in straight lines, by putting a clipping
 * panel, a scroll view and the slot layout on one object, and lets the mouse drag it through a
 * separate area of the same size.
 */
namespace RuneClash.Ui;

/// <summary>Cards on an arc, and in lines.</summary>
internal static class FanDemo
{
    [Demo]
    public static void Fan() => NewList(new(), true, 800, 480, 1500, 620).MoveToIndex(12, true);

    [Demo]
    public static void CardLines() => NewList(new(), false, 800, 450, 1480, 780);

    public static GUICurvedScrollView NewList(DemoStage stage, bool isCurved, float x, float y, float width, float height)
    {
        stage.Put("sheet", x, y, (int)width + 60, (int)height + 40).Get<UISprite>()!.spriteName = "panel_felt";
        SceneObject obj = UiTree.Add(stage.Transform, "fan");
        // The arguments count downwards with (800, 450) as the centre, but LocalPosition counts
        // upwards from 0, so (800, 480) becomes (0, -30).
        obj.Transform.LocalPosition = new(x - 800, 450 - y, 0);
        Panel panel = obj.Add<Panel>();
        panel.depth = 1;
        panel.clips = true;
        panel.clipRegion = new(0, 0, width, height);
        panel.clipSoftness = isCurved ? new(30, 0) : new(0, 10);
        SizedScrollView scroll = obj.Add<SizedScrollView>();
        scroll.movement = isCurved ? ScrollMovement.Horizontal : ScrollMovement.Vertical;
        GUICurvedScrollView list = obj.Add<GUICurvedScrollView>();
        (list.UseCurvedScrollView, list.SlotPrefab) = (isCurved, Assets.Load<Blueprint>("demo/fan_card")!.Root);
        list.slotOffsetX = 70;
        list.posValue = 40;
        list.rotValue = 12;
        SceneObject catcher = UiTree.Add(stage.Transform, "catcher");
        catcher.Transform.LocalPosition = obj.Transform.LocalPosition;
        catcher.Add<UIWidget>().Resize((int)width, (int)height);
        catcher.Add<BoxArea>();
        catcher.Add<DragScroll>().scrollView = scroll;
        // Cards are numbered from 1 while the index starts at 0, so index 39 shows 40.
        list.BeginScrollView(40, static (slot, index) => slot.Get<GUICurvedTestSlot>()!.SetInfo($"{index + 1}", index));
        return list;
    }
}
