namespace Gantry;

public enum WrapMode
{
    /// <summary>Stops at the end and is then not playing.</summary>
    Once,
    Loop,
    PingPong,

    /// <summary>Holds the last frame and still counts as playing.</summary>
    ClampForever,
}

/// <summary>Movement written as keys for objects below its player.</summary>
public sealed class Clip : Asset
{
    /// <param name="length">Seconds.</param>
    public Clip(string name, float length, WrapMode wrap, params PoseTrack[] tracks)
    {
        Name = name;
        Length = length;
        Wrap = wrap;
        Poses = tracks;
    }

    public float Length { get; }
    public WrapMode Wrap { get; }
    public PoseTrack[] Poses { get; }
    internal MemberTrack[] Members { get; init; } = [];
    internal ClipEvent[] Events { get; init; } = [];

    /// <summary>The same movement under another name.</summary>
    internal Clip As(string name) => name == Name ? this : new(name, Length, Wrap, Poses) { Members = Members, Events = Events };
}

/// <summary>Poses of one part, a row of values at even steps of time. An empty row leaves that side of the pose alone.</summary>
/// <param name="Path">Of the part, from the player's object down; "" is the object itself.</param>
public sealed record PoseTrack(string Path, Vec3[] Position, Quat[] Rotation, Vec3[] Scale, float Rate = 30);

/// <summary>Keys for "pos", "rot", "scale", "active" or "Class.member" of an object; read when the member's type is known.</summary>
internal sealed record MemberTrack(string Path, string Target, DocNode Keys);

internal readonly record struct ClipEvent(float Time, string Method, object? Argument);
