namespace Gantry;

public enum WrapMode { Once, Loop, PingPong, ClampForever }

/// <summary>Movement written as keys for members of objects below its player.</summary>
public sealed class Clip : Asset
{
    public float Length { get; internal set; }
    public WrapMode Wrap { get; set; }
}
