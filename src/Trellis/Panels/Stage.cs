using Gantry;

namespace Trellis;

/// <summary>
/// Lists the panels, widgets and touch areas of the interface, and writes the quads for the cameras in each frame. The lists are made again
/// only when <see cref="Engine.TreeVersion"/> has changed, or when a root enters or leaves. Hidden windows are never visited, so hundreds
/// of them cost nothing.
/// </summary>
internal static class Stage
{
    private static readonly List<UiRoot> Roots = [];
    private static readonly List<Panel> Panels = [];

    /// <summary>
    /// All panels and widgets on active objects, also disabled ones, because their alpha also applies to the widgets below them.
    /// </summary>
    private static readonly List<UiRect> Rects = [];
    private static readonly List<BoxArea> AllAreas = [];
    private static readonly SheetWriter Writer = new();

    /// <summary>The <see cref="Engine.TreeVersion"/> for which the lists were made.</summary>
    private static int seenTree = -1;

    /// <summary>The <see cref="Engine.TreeVersion"/> for which the anchors were applied.</summary>
    private static int anchoredTree = -1;

    /// <summary>The next position in the order of the tree.</summary>
    private static int places;

    /// <summary>Whether the panels must be sorted, for example because a depth has changed.</summary>
    public static bool PanelsMoved { get; set; }

    /// <summary>All live touch areas in the order of the tree.</summary>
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
        // Don't use foreach. A handler of `UIWidget.onChange` could ask for `Areas`, and that can make the lists again.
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
                    widget.SetAncestors(overWidgets, panel, root);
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
        panel.SetAncestors(above, panel, root);
        panel.Place = places++;
        panel.Clipping = panel.clips ? panel : outer?.Clipping;
        panel.Widgets.Clear();
        panel.IsUnsorted = true;
        Rects.Add(panel);
        // The widgets of a disabled panel are not drawn either.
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
