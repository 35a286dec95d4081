namespace K.Utils;

public static class GantryObj
{
    /// <summary>Whether <paramref name="surface"/> is the object of <paramref name="target"/>, or one below it.</summary>
    public static bool CheckTransform(Transform? target, SceneObject surface) =>
        target.IsAlive() && (target.Obj == surface || surface.Transform.IsBelow(target));

    /// <summary>Adds the object and those below it that are switched off themselves, from top to bottom.</summary>
    public static void GetInActiveObjects(SceneObject obj, List<SceneObject> found)
    {
        if (!obj.OwnActive)
            found.Add(obj);
        for (int i = 0; i < obj.Transform.Count; i++)
            GetInActiveObjects(obj.Transform[i].Obj, found);
    }

    /// <summary>Adds the object and those below it that have the tag, from top to bottom.</summary>
    public static void FindWithTag(SceneObject obj, List<SceneObject> found, string tag)
    {
        if (obj.Tag == tag)
            found.Add(obj);
        for (int i = 0; i < obj.Transform.Count; i++)
            FindWithTag(obj.Transform[i].Obj, found, tag);
    }
}
