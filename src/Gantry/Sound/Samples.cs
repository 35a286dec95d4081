using System.Buffers.Binary;
using System.IO;

namespace Gantry;

/// <summary>The samples of a sound file. They are decoded in blocks, so that long music is never decoded as a whole.</summary>
internal abstract class Samples
{
    /// <summary>Number of samples per channel in one block.</summary>
    public const int Block = 5120;

    public int Rate { get; private protected set; }

    /// <summary>Number of channels.</summary>
    public int Sides { get; private protected set; }

    /// <summary>Number of samples per channel.</summary>
    public int Count { get; private protected set; }

    public float Length => (float)Count / Rate;

    /// <summary>Writes the samples of a block. With two channels, left and right samples alternate.</summary>
    public abstract void Read(int block, Span<short> into);

    /// <exception cref="InvalidDataException">The file is no sound that can be read.</exception>
    public static Samples From(byte[] file)
    {
        ReadOnlySpan<byte> start = file;
        Samples samples =
            start.StartsWith("qoaf"u8) ? new QoaSamples(file)
            : start.StartsWith(MusicSamples.Mark) ? new MusicSamples(file)
            : new WaveSamples(file);
        if (samples.Sides is not (1 or 2) || samples.Rate <= 0 || samples.Count <= 0)
            throw new InvalidDataException("a sound needs one or two channels and at least one sample.");
        return samples;
    }

    private sealed class WaveSamples : Samples
    {
        private readonly byte[] file;
        private readonly int start;

        public WaveSamples(byte[] file)
        {
            this.file = file;
            if (file.Length < 12 || !file.AsSpan().StartsWith("RIFF"u8))
                throw new InvalidDataException("this is not a sound file.");
            for (int at = 12; at + 8 <= file.Length; )
            {
                ReadOnlySpan<byte> name = file.AsSpan(at, 4);
                int size = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at + 4));
                at += 8;
                if (name.SequenceEqual("fmt "u8) && at + 16 <= file.Length)
                {
                    if (BinaryPrimitives.ReadInt16LittleEndian(file.AsSpan(at + 14)) != 16)
                        throw new InvalidDataException("only wave files with 16 bits can be read.");
                    Sides = BinaryPrimitives.ReadInt16LittleEndian(file.AsSpan(at + 2));
                    Rate = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at + 4));
                }
                else if (name.SequenceEqual("data"u8) && Sides > 0)
                {
                    start = at;
                    Count = Math.Min(size, file.Length - at) / (2 * Sides);
                    return;
                }
                if (size < 0 || size > file.Length - at)
                    break;
                at += size + (size & 1);
            }
            throw new InvalidDataException("the sound file is cut short.");
        }

        public override void Read(int block, Span<short> into)
        {
            int from = block * Block * Sides;
            int count = Math.Min(Block * Sides, Count * Sides - from);
            for (int i = 0; i < count; i++)
                into[i] = BinaryPrimitives.ReadInt16LittleEndian(file.AsSpan(start + 2 * (from + i)));
        }
    }
}
