namespace K.Utils;

public static class GantryObj
{
    /// <summary>The object lies below the transform, or is it.</summary>
    public static bool CheckTransform(Transform? target, SceneObject surface) =>
        target.IsAlive() && (target.Obj == surface || surface.Transform.IsBelow(target));

    /// <summary>Those whose own switch is off, from the top down.</summary>
    public static void GetInActiveObjects(SceneObject obj, List<SceneObject> found)
    {
        if (!obj.OwnActive)
            found.Add(obj);
        for (int i = 0; i < obj.Transform.Count; i++)
            GetInActiveObjects(obj.Transform[i].Obj, found);
    }

    /// <summary>Those that carry the tag, from the top down.</summary>
    public static void FindWithTag(SceneObject obj, List<SceneObject> found, string tag)
    {
        if (obj.Tag == tag)
            found.Add(obj);
        for (int i = 0; i < obj.Transform.Count; i++)
            FindWithTag(obj.Transform[i].Obj, found, tag);
    }
}
