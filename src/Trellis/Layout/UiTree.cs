using Gantry;

namespace Trellis;

/// <summary>Steps that screens take all the time when they build and show parts.</summary>
public static class UiTree
{
    /// <summary>A copy as last child, at the parent's origin, of its own size and in the parent's layer.</summary>
    public static SceneObject Add(Transform parent, SceneObject template)
    {
        SceneObject child = Engine.Copy(template, parent);
        child.Transform.LocalPosition = Vec3.Zero;
        child.Transform.LocalRotation = Quat.Identity;
        child.Transform.LocalScale = Vec3.One;
        child.SetLayerDeep(parent.Obj.Layer);
        return child;
    }

    public static SceneObject Add(Transform parent, Blueprint template) => Add(parent, template.Root);

    public static SceneObject Add(Transform parent, string name = "object") => Engine.New(name, parent);
}
