namespace Quillet;

/// <summary>Gives an object a name for tests, which stays the same when the object itself gets another name.</summary>
public sealed class QuilletMarker : Component
{
    [Authored]
    public string Marker { get; set; } = "";
}
