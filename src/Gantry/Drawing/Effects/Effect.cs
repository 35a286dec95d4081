using System.IO;
using Gantry.Drawing;

namespace Gantry;

/// <summary>An effect in one colour. Nothing of it is stored while it plays: any moment can be worked out from the time alone.</summary>
public sealed class Effect : Asset
{
    /// <summary>Cells in a row of the picture that holds all sprites, and in a column.</summary>
    public const int SheetCells = 6;

    /// <summary>Width of one, in pixels.</summary>
    public const int SpriteSide = 128;

    /// <summary>Below them the same again at half the size, a quarter and so on, from left to right: small bits are drawn from there, together with large ones.</summary>
    public const int SmallerSheets = 4;

    /// <summary>Of the picture, in widths.</summary>
    public const float SheetHeight = 1.5f;

    private const uint Mark = 0x33584652; // "RFX3"

    public float Life { get; init; } = 1;
    public bool Loops { get; init; }
    public EffectLayer[] Layers { get; init; } = [];

    /// <summary>For each layer the colours that its bits take in turn.</summary>
    public Vec3[][] Paints { get; init; } = [];

    /// <summary>Where the sheet of all sprites stands in their picture, in widths of the largest: left, top, width.</summary>
    public static Vec3 SheetAt(int smaller)
    {
        float width = 1f / (1 << smaller);
        return smaller == 0 ? new Vec3(0, 0, 1) : new Vec3(1 - 2 * width, 1, width);
    }

    /// <summary>One pink spot.</summary>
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

    /// <exception cref="InvalidDataException">The file is damaged or no effect.</exception>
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
