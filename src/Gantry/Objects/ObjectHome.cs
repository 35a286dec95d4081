namespace Gantry;

/// <summary>A group of top-level objects: those of a scene, those that outlive their scenes, or those of a template.</summary>
internal sealed class ObjectHome(Scene? scene, bool asleep)
{
    public Scene? Scene { get; } = scene;

    /// <summary>All objects here are inactive, so none of their hooks run.</summary>
    public bool Asleep { get; set; } = asleep;

    /// <summary>
    /// Never read. The reference keeps the <see cref="Blueprint"/> in memory while any of its objects is in use. Otherwise
    /// <see cref="Assets"/> could load the template a second time.
    /// </summary>
    public Blueprint? Template { get; set; }

    public List<Transform> Roots { get; } = [];
}
