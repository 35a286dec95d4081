using System.Runtime.InteropServices;

namespace Gantry.Drawing;

/// <summary>A corner as the graphics chip reads it, 28 bytes.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct SolidCorner(Vec3 Place, uint Normal, uint Outwards, uint Paint, uint Matter)
{
    public const int Size = 28;

    /// <summary>The place of its part in the list of parts.</summary>
    public readonly int Part => (int)(Matter >> 24);

    /// <summary>A direction in three signed bytes.</summary>
    public static uint Pack(Vec3 direction)
    {
        static uint Byte(float f) => (byte)(sbyte)Math.Clamp(MathF.Round(f * 127), -127, 127);
        return Byte(direction.X) | Byte(direction.Y) << 8 | Byte(direction.Z) << 16;
    }

    /// <summary>What was packed, nearly.</summary>
    public static Vec3 Direction(uint packed) => new Vec3((sbyte)packed, (sbyte)(packed >> 8), (sbyte)(packed >> 16)) / 127;

    /// <summary>Four shares of 0 to 1 in a byte each.</summary>
    public static uint Pack(float a, float b, float c, float d)
    {
        static uint Byte(float f) => (uint)Math.Clamp(MathF.Round(f * 255), 0, 255);
        return Byte(a) | Byte(b) << 8 | Byte(c) << 16 | Byte(d) << 24;
    }
}
