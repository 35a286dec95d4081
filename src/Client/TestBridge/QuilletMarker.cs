namespace Quillet;

/// <summary>Names an object for tests, whatever becomes of its own name.</summary>
public sealed class QuilletMarker : Component
{
    [Authored]
    public string Marker { get; set; } = "";
}
