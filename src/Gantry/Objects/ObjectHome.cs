namespace Gantry;

/// <summary>Where top-level objects stand: a scene, the kept ones, or a template that never lives.</summary>
internal sealed class ObjectHome(Scene? scene, bool asleep)
{
    public Scene? Scene { get; } = scene;

    /// <summary>Nothing here is active, so no hook runs.</summary>
    public bool Asleep { get; set; } = asleep;

    /// <summary>Whoever holds an object of a template holds all of it.</summary>
    public Blueprint? Template { get; set; }

    public List<Transform> Roots { get; } = [];
}
