/*
 * Changes single coordinates of a transform, places it under a parent, and searches its branches
 * by name. The coordinate setters read the whole vector, replace the named parts and assign it
 * back, so the others keep their values.
 */
namespace RuneClash.App;

public static class TransformExtention
{
    public static void SetPositionX(this Transform t, float x) => t.Position = t.Position with { X = x };

    public static void SetPositionY(this Transform t, float y) => t.Position = t.Position with { Y = y };

    public static void SetPositionZ(this Transform t, float z) => t.Position = t.Position with { Z = z };

    public static void SetLocalPosition(this Transform t, float x, float y) => t.LocalPosition = t.LocalPosition with { X = x, Y = y };

    public static void SetLocalPositionX(this Transform t, float x) => t.LocalPosition = t.LocalPosition with { X = x };

    public static void SetLocalPositionY(this Transform t, float y) => t.LocalPosition = t.LocalPosition with { Y = y };

    public static void SetLocalPositionZ(this Transform t, float z) => t.LocalPosition = t.LocalPosition with { Z = z };

    public static void SetLocalScale(this Transform t, float x, float y) => t.LocalScale = t.LocalScale with { X = x, Y = y };

    public static void SetTransform(this Transform t, Transform? parent, Vec3 pos, Quat rotation, Vec3 scale)
    {
        // The parent is set first, so the three values that follow are local to the new parent and
        // replace those kept from before.
        t.SetParent(parent, false);
        t.LocalPosition = pos;
        t.LocalRotation = rotation;
        t.LocalScale = scale;
    }

    /// <summary>Finds the transform with that name, beginning with this one. Each branch is searched to its end before the next.</summary>
    public static Transform? GetFollowTransform(this Transform t, string node)
    {
        if (t.Obj.Name == node)
            return t;
        // If A holds B and then X, and B holds another X, a search from A returns the one in B.
        for (int i = 0; i < t.Count; i++)
            if (t[i].GetFollowTransform(node) is { } found)
                return found;
        // A null from a branch lets the loop one level up go on with the next child.
        return null;
    }
}
