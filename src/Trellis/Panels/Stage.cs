using Gantry;

namespace Trellis;

/// <summary>
/// Everything live below the roots, listed anew only when the tree changed, and handed to the cameras each frame.
/// Hidden windows are never visited, so hundreds of them cost nothing.
/// </summary>
internal static class Stage
{
    private static readonly List<UiRoot> Roots = [];
    private static readonly List<Panel> Panels = [];
    private static readonly List<UiRect> Rects = [];
    private static readonly List<BoxArea> AllAreas = [];
    private static readonly SheetWriter Writer = new();
    private static int seenTree = -1;
    private static int anchoredTree = -1;
    private static int places;

    /// <summary>A panel got another depth.</summary>
    public static bool PanelsMoved { get; set; }

    /// <summary>Live ones, counted down the tree.</summary>
    public static IReadOnlyList<BoxArea> Areas
    {
        get
        {
            Refresh();
            return AllAreas;
        }
    }

    public static void Enter(UiRoot root)
    {
        if (Roots.Count == 0)
            Engine.Rebuild += Rebuild;
        Roots.Add(root);
        seenTree = -1;
    }

    public static void Leave(UiRoot root)
    {
        Roots.Remove(root);
        seenTree = -1;
        if (Roots.Count > 0)
            return;
        Engine.Rebuild -= Rebuild;
        Refresh();
    }

    private static void Rebuild()
    {
        GlyphPage.BeginFrame();
        Refresh();
        bool isNew = anchoredTree != seenTree || UiRect.SomeWait;
        (anchoredTree, UiRect.SomeWait) = (seenTree, false);
        // By index: whoever hears of a new size may ask for the lists, which makes them anew.
        for (int i = 0; i < Rects.Count; i++)
            if (isNew && Rects[i].hasAnchors || Rects[i].anchorMode == AnchorMode.EachFrame)
                Rects[i].FollowAnchors();
        Refresh();
        Sort();
        foreach (UiRect rect in Rects)
            rect.FrameAlpha = rect.Above is { } next ? rect.alpha * next.FrameAlpha : rect.alpha;

        IReadOnlyList<SceneCamera> cameras = SceneCamera.Live;
        for (int i = 0; i < cameras.Count; i++)
            if (cameras[i].Orthographic)
                Writer.Write(cameras[i], Panels);
    }

    private static void Refresh()
    {
        if (seenTree == Engine.TreeVersion)
            return;
        seenTree = Engine.TreeVersion;
        places = 0;
        Panels.Clear();
        Rects.Clear();
        AllAreas.Clear();
        foreach (UiRoot root in Roots)
            if (root.Transform.Parent?.Obj.Above<UiRoot>() == null)
                List(root.Transform, null, null, root);
        PanelsMoved = true;
    }

    private static void List(Transform at, UiRect? above, Panel? panel, UiRoot root)
    {
        UiRect? next = above;
        IReadOnlyList<Component> components = at.Obj.Components;
        int count = components.Count;
        for (int i = 0; i < count; i++)
        {
            if (components[i] is UiRoot { IsLive: true } own)
                root = own;
            else if (components[i] is Panel found)
                next = panel = Add(found, above, panel, root);
        }
        UiRect? overWidgets = next;
        bool hasWidget = false;
        for (int i = 0; i < count; i++)
        {
            switch (components[i])
            {
                case UIWidget widget:
                    widget.Know(overWidgets, panel, root);
                    widget.Place = places++;
                    if (!hasWidget)
                        next = widget;
                    hasWidget = true;
                    Rects.Add(widget);
                    if (widget.IsLive)
                        panel?.Widgets.Add(widget);
                    break;
                case BoxArea { IsLive: true } area:
                    area.Place = places++;
                    area.Panel = panel;
                    AllAreas.Add(area);
                    break;
            }
        }
        for (int i = 0; i < at.Count; i++)
            if (at[i].Obj.Active)
                List(at[i], next, panel, root);
    }

    private static Panel Add(Panel panel, UiRect? above, Panel? outer, UiRoot root)
    {
        panel.Know(above, panel, root);
        panel.Place = places++;
        panel.Clipping = panel.clips ? panel : outer?.Clipping;
        panel.Widgets.Clear();
        panel.IsUnsorted = true;
        Rects.Add(panel);
        // Switched off, it hides its widgets.
        if (panel.IsLive)
            Panels.Add(panel);
        return panel;
    }

    private static void Sort()
    {
        if (PanelsMoved)
            Panels.Sort(static (a, b) => a.depth != b.depth ? a.depth.CompareTo(b.depth) : a.Place.CompareTo(b.Place));
        PanelsMoved = false;
        foreach (Panel panel in Panels)
        {
            if (!panel.IsUnsorted)
                continue;
            panel.IsUnsorted = false;
            panel.Widgets.Sort(static (a, b) => a.depth != b.depth ? a.depth.CompareTo(b.depth) : a.Place.CompareTo(b.Place));
        }
    }
}
