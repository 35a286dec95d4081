using System;
using System.Collections.Generic;
using Gantry;

namespace Trellis;

public partial class UICamera
{
    /// <summary>Every touch area that holds the point, the one in front first.</summary>
    public static List<BoxArea> AllAreasAt(Vec3 worldPoint)
    {
        List<BoxArea> hit = [];
        foreach (BoxArea area in Stage.Areas)
            if (IsSeen(area.Obj.Layer) && area.Holds(worldPoint))
                hit.Add(area);
        hit.Sort(static (a, b) => Compare(Rank(b), Rank(a)));
        return hit;
    }

    /// <summary>What is drawn in front wins, whatever its alpha.</summary>
    private static SceneObject? Pick(Vec2 pixel)
    {
        if (eventsOff)
            return null;
        BoxArea? front = null;
        (int, int, int, int) best = default;
        IReadOnlyList<BoxArea> areas = Stage.Areas;
        for (int i = 0; i < areas.Count; i++)
        {
            BoxArea area = areas[i];
            if (Of(area.Obj.Layer) is not { } camera || !area.Holds(camera.cachedCamera.FromScreen(new(pixel, 0))))
                continue;
            (int, int, int, int) rank = Rank(area);
            if (front is not null && Compare(rank, best) <= 0)
                continue;
            front = area;
            best = rank;
        }
        return front?.Obj;
    }

    private static bool IsSeen(int layer) => Of(layer) is not null;

    private static (int, int, int, int) Rank(BoxArea area) =>
        (area.Panel?.depth ?? int.MinValue, area.Panel?.Place ?? 0, area.WidgetDepth, area.Place);

    private static int Compare((int, int, int, int) a, (int, int, int, int) b) => a.CompareTo(b);
}
