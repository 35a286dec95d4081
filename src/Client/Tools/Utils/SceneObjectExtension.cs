namespace RuneClash.App;

public static class SceneObjectExtension
{
    /// <summary>Under another parent it stands as it stood under the old one.</summary>
    public static void SetParent(this SceneObject o, Transform? parent) => o.Transform.SetParent(parent, false);

    public static void SetParent(this SceneObject o, SceneObject? parent) => o.SetParent(parent?.Transform);
}
