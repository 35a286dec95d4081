using Gantry;

namespace Trellis;

/// <summary>Adds child objects, as windows do when they build their parts.</summary>
public static class UiTree
{
    /// <summary>
    /// Adds a copy of the template as last child, at the origin of the parent, with a scale of 1 and in the layer of the parent.
    /// </summary>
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
