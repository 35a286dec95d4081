using Gantry;

namespace Trellis;

internal static class ChildList
{
    /// <summary>The children in their order, without those that are about to be destroyed.</summary>
    public static List<Transform> Of(Transform parent, bool skipInactive)
    {
        List<Transform> children = [];
        for (int i = 0; i < parent.Count; i++)
            if (!parent[i].Obj.IsLeaving && (!skipInactive || parent[i].Obj.OwnActive))
                children.Add(parent[i]);
        return children;
    }
}
