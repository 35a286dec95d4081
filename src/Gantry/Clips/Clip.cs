namespace Gantry;

/// <summary>What happens when a clip reaches its end.</summary>
public enum WrapMode
{
    /// <summary>The clip stops at its end and no longer counts as playing.</summary>
    Once,
    Loop,
    PingPong,

    /// <summary>The last frame stays, and the clip still counts as playing.</summary>
    ClampForever,
}

/// <summary>An animation for the object that has the <see cref="ClipPlayer"/>, and for the objects below it.</summary>
public sealed class Clip : Asset
{
    /// <param name="length">Length in seconds.</param>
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

    /// <summary>The same animation under another name.</summary>
    internal Clip As(string name) => name == Name ? this : new(name, Length, Wrap, Poses) { Members = Members, Events = Events };
}

/// <summary>Poses of one object, at equal intervals. An empty array leaves the position, rotation or scale as it is.</summary>
/// <param name="Path">Path from the object of the <see cref="ClipPlayer"/> to the one that is moved; "" = that object itself.</param>
/// <param name="Rate">Number of poses per second.</param>
public sealed record PoseTrack(string Path, Vec3[] Position, Quat[] Rotation, Vec3[] Scale, float Rate = 30);

/// <summary>
/// Sets one value of an object over time: "pos", "rot", "scale", "active" or "Class.member". The keys are converted once the type of the
/// member is known.
/// </summary>
internal sealed record MemberTrack(string Path, string Target, DocNode Keys);

/// <summary>
/// Calls a method of a component on the <see cref="ClipPlayer"/>'s object when the clip reaches that time. The method must be marked, see
/// <see cref="TrellisEventHandler"/>.
/// </summary>
internal readonly record struct ClipEvent(float Time, string Method, object? Argument);
