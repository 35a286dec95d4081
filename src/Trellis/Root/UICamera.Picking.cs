using Gantry;

namespace Trellis;

public partial class UICamera
{
    /// <summary>All touch areas that contain the point. The front one is the first.</summary>
    public static List<BoxArea> AllAreasAt(Vec3 worldPoint)
    {
        List<BoxArea> hit = [];
        foreach (BoxArea area in Stage.Areas)
            if (Of(area.Obj.Layer) is not null && area.Holds(worldPoint))
                hit.Add(area);
        hit.Sort(static (a, b) => Compare(Rank(b), Rank(a)));
        return hit;
    }

    /// <summary>Returns the object that a touch at this pixel reaches. That is the one in front, even if it is transparent.</summary>
    public static SceneObject? Pick(Vec2 pixel)
    {
        if (eventsOff)
            return null;
        BoxArea? front = null;
        (int, int, int, int) best = default;
        UICamera? asked = null;
        Vec3 point = default;
        IReadOnlyList<BoxArea> areas = Stage.Areas;
        for (int i = 0; i < areas.Count; i++)
        {
            BoxArea area = areas[i];
            if (Of(area.Obj.Layer) is not { } camera)
                continue;
            if (camera != asked)
            {
                asked = camera;
                point = camera.cachedCamera.FromScreen(new(pixel, 0));
            }
            if (!area.Holds(point))
                continue;
            (int, int, int, int) rank = Rank(area);
            if (front is not null && Compare(rank, best) <= 0)
                continue;
            front = area;
            best = rank;
        }
        return front?.Obj;
    }

    private static (int, int, int, int) Rank(BoxArea area) =>
        (area.Panel?.depth ?? int.MinValue, area.Panel?.Place ?? 0, area.WidgetDepth, area.Place);

    private static int Compare((int, int, int, int) a, (int, int, int, int) b) => a.CompareTo(b);
}
