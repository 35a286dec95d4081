namespace RuneClash.App;

public static class SceneObjectExtension
{
    /// <summary>Keeps the local position, rotation and scale under the new parent.</summary>
    public static void SetParent(this SceneObject o, Transform? parent) => o.Transform.SetParent(parent, false);

    public static void SetParent(this SceneObject o, SceneObject? parent) => o.SetParent(parent?.Transform);
}
