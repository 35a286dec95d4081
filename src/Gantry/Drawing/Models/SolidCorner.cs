using System.Runtime.InteropServices;

namespace Gantry.Drawing;

/// <summary>A corner of a body as the graphics chip reads it, 28 bytes.</summary>
/// <param name="Outwards">Direction in which the corner is moved to draw the outline.</param>
/// <param name="Paint">Red, green and blue, then how much light from the surroundings reaches the corner.</param>
/// <param name="Matter">
/// Four values: shine, glow, which of its team's two colours the corner has (0 = none, 0.5 = the lighter one, 1 = the main one), and the
/// index of its part.
/// </param>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct SolidCorner(Vec3 Place, uint Normal, uint Outwards, uint Paint, uint Matter)
{
    public const int Size = 28;

    /// <summary>Index of the part that the corner belongs to, in <see cref="ModelMesh.Parts"/>.</summary>
    public readonly int Part => (int)(Matter >> 24);

    /// <summary>Packs a direction into three signed bytes.</summary>
    public static uint Pack(Vec3 direction)
    {
        static uint Byte(float f) => (byte)(sbyte)Math.Clamp(MathF.Round(f * 127), -127, 127);
        return Byte(direction.X) | Byte(direction.Y) << 8 | Byte(direction.Z) << 16;
    }

    /// <summary>Unpacks a direction. It is slightly rounded.</summary>
    public static Vec3 Direction(uint packed) => new Vec3((sbyte)packed, (sbyte)(packed >> 8), (sbyte)(packed >> 16)) / 127;

    /// <summary>Packs four values from 0 to 1 into one byte each.</summary>
    public static uint Pack(float a, float b, float c, float d)
    {
        static uint Byte(float f) => (uint)Math.Clamp(MathF.Round(f * 255), 0, 255);
        return Byte(a) | Byte(b) << 8 | Byte(c) << 16 | Byte(d) << 24;
    }
}
