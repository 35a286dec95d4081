namespace K.Utils;

public static class GantryObj
{
    /// <summary>Whether <paramref name="surface"/> is the object of <paramref name="target"/>, or one below it.</summary>
    public static bool CheckTransform(Transform? target, SceneObject surface) =>
        target.IsAlive() && (target.Obj == surface || surface.Transform.IsBelow(target));

    /// <summary>
    /// Searches the object and all below it, from top to bottom, and adds those whose <see cref="SceneObject.OwnActive"/> is false.
    /// </summary>
    public static void GetInActiveObjects(SceneObject obj, List<SceneObject> found)
    {
        if (!obj.OwnActive)
            found.Add(obj);
        for (int i = 0; i < obj.Transform.Count; i++)
            GetInActiveObjects(obj.Transform[i].Obj, found);
    }

    /// <summary>Searches the object and all below it, from top to bottom, and adds those that have the tag.</summary>
    public static void FindWithTag(SceneObject obj, List<SceneObject> found, string tag)
    {
        if (obj.Tag == tag)
            found.Add(obj);
        for (int i = 0; i < obj.Transform.Count; i++)
            FindWithTag(obj.Transform[i].Obj, found, tag);
    }
}
