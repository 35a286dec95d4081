namespace Gantry;

/// <summary>Shows a mesh at its object's place.</summary>
public sealed class MeshView : Drawable
{
    [Authored] public Mesh? Mesh { get; set; }
}

public sealed class Mesh : Asset;
