using System.IO;
using Gantry.Drawing;

namespace Gantry;

/// <summary>
/// An effect that consists of layers of sprites. <see cref="EffectBits"/> calculates each frame anew, so no state of single sprites is
/// stored.
/// </summary>
public sealed class Effect : Asset
{
    /// <summary>
    /// Number of columns, and also of rows, in the sheet of all sprites. The sheet is the upper part of the texture "effects/sprites".
    /// </summary>
    public const int SheetCells = 6;

    /// <summary>Width and height of one sprite in pixels.</summary>
    public const int SpriteSide = 128;

    /// <summary>
    /// Number of smaller copies of the sheet. They lie below it in the same texture, at 1/2, 1/4, 1/8 and 1/16 of its size. They replace
    /// mipmaps: without a graphics chip, small sprites in the 3D world are drawn from them.
    /// </summary>
    public const int SmallerSheets = 4;

    /// <summary>Height of the texture, divided by its width.</summary>
    public const float SheetHeight = 1.5f;

    private const uint Mark = 0x33584652; // "RFX3"

    /// <summary>Seconds until the effect ends, or begins again if it loops.</summary>
    public float Life { get; init; } = 1;
    public bool Loops { get; init; }
    public EffectLayer[] Layers { get; init; } = [];

    /// <summary>For each layer the colours that its sprites get in turn.</summary>
    public Vec3[][] Paints { get; init; } = [];

    /// <summary>
    /// Position of a sheet in the texture: X = left, Y = top, Z = width, all divided by the width of the texture. <c>smaller</c> = 0 is the
    /// sheet in full size, 1 its copy at half the size, and so on.
    /// </summary>
    public static Vec3 SheetAt(int smaller)
    {
        float width = 1f / (1 << smaller);
        return smaller == 0 ? new Vec3(0, 0, 1) : new Vec3(1 - 2 * width, 1, width);
    }

    /// <summary>The stand-in for effects, see <see cref="Assets.SetStandIn{T}"/>: one pink sprite.</summary>
    internal static Effect MakeStandIn() =>
        new()
        {
            Layers =
            [
                new EffectLayer
                {
                    Count = 1,
                    Life = Vec2.One,
                    Size = Vec2.One,
                    Alpha = 1,
                    Traits = EffectTrait.Steady,
                },
            ],
            Paints =
            [
                [new Vec3(1, 0, 0.8f)],
            ],
        };

    public static void Write(Stream target, Effect effect) =>
        Packed.WriteFile(
            target,
            Mark,
            to =>
            {
                to.Write(effect.Life);
                to.Write(effect.Loops);
                Packed.Write(to, effect.Layers);
                foreach (Vec3[] paints in effect.Paints)
                    Packed.Write(to, paints);
            }
        );

    /// <exception cref="InvalidDataException">The file is damaged, or it is no effect of this version.</exception>
    public static Effect Read(string name, byte[] bytes)
    {
        PackedReader from = new(bytes, Mark);
        float life = from.One<float>();
        bool loops = from.One<bool>();
        EffectLayer[] layers = from.Many<EffectLayer>();
        Vec3[][] paints = new Vec3[layers.Length][];
        for (int i = 0; i < paints.Length; i++)
            paints[i] = from.Many<Vec3>();
        return new Effect
        {
            Name = name,
            Life = life,
            Loops = loops,
            Layers = layers,
            Paints = paints,
        };
    }
}
