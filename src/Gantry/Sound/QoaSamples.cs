using System.Buffers.Binary;
using System.IO;

namespace Gantry;

/// <summary>The "Quite OK Audio" format: a fifth of the size of a wave file. Each block can be unpacked by itself.</summary>
internal sealed class QoaSamples : Samples
{
    internal const int SliceLength = 20;

    /// <summary>
    /// Eight steps for each of sixteen scales. <see cref="Unpack"/> corrects each predicted sample by one step. The steps get larger, and
    /// positive and negative ones alternate.
    /// </summary>
    internal static readonly int[] Steps = MakeSteps();

    private readonly byte[] file;

    public QoaSamples(byte[] file)
    {
        this.file = file;
        if (file.Length < 16)
            throw new InvalidDataException("the sound file is cut short.");
        Count = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(4));
        Sides = file[8];
        Rate = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(8)) & 0xffffff;
        // All blocks but the last have the same size, so the size of the whole file can be calculated.
        long blocks = Count / Block;
        long rest = Count % Block;
        long size = 8 + blocks * BlockSize(Block) + (rest > 0 ? BlockSize((int)rest) : 0);
        if (Sides is 1 or 2 && size > file.Length)
            throw new InvalidDataException("the sound file is cut short.");
    }

    public override void Read(int block, Span<short> into)
    {
        // After its header of 8 bytes, a block has 16 bytes for each channel: the four samples before the block and the four weights. Then
        // the slices of the channels alternate, 8 bytes each.
        int at = 8 + block * BlockSize(Block);
        int count = Math.Min(Block, Count - block * Block);
        ReadOnlySpan<byte> data = file.AsSpan(at + 8);
        Span<int> history = stackalloc int[8];
        Span<int> weights = stackalloc int[8];
        for (int side = 0; side < Sides; side++, data = data[16..])
        {
            for (int i = 0; i < 4; i++)
            {
                history[side * 4 + i] = BinaryPrimitives.ReadInt16BigEndian(data[(2 * i)..]);
                weights[side * 4 + i] = BinaryPrimitives.ReadInt16BigEndian(data[(8 + 2 * i)..]);
            }
        }
        for (int from = 0; from < count; from += SliceLength)
        {
            int length = Math.Min(SliceLength, count - from);
            for (int side = 0; side < Sides; side++, data = data[8..])
                Unpack(
                    BinaryPrimitives.ReadUInt64BigEndian(data),
                    history.Slice(side * 4, 4),
                    weights.Slice(side * 4, 4),
                    into[(from * Sides + side)..],
                    length
                );
        }
    }

    /// <summary>
    /// Each sample is predicted from the last four and corrected by a coarse step. The weights for the prediction adapt to the steps. A
    /// slice consists of four bits for the scale, and then three bits for the step of each sample.
    /// </summary>
    private void Unpack(ulong slice, Span<int> history, Span<int> weights, Span<short> into, int length)
    {
        int scale = (int)(slice >> 60) * 8;
        for (int i = 0; i < length; i++)
        {
            int step = Steps[scale + (int)(slice >> (57 - 3 * i) & 7)];
            int guess = history[0] * weights[0] + history[1] * weights[1] + history[2] * weights[2] + history[3] * weights[3];
            int sample = Math.Clamp((guess >> 13) + step, short.MinValue, short.MaxValue);
            into[i * Sides] = (short)sample;
            int learned = step >> 4;
            for (int j = 0; j < 4; j++)
                weights[j] += history[j] < 0 ? -learned : learned;
            history[1..].CopyTo(history);
            history[3] = sample;
        }
    }

    private int BlockSize(int samples) => 8 + Sides * (16 + 8 * ((samples + SliceLength - 1) / SliceLength));

    private static int[] MakeSteps()
    {
        ReadOnlySpan<double> shares = [0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7];
        int[] steps = new int[16 * 8];
        for (int i = 0; i < steps.Length; i++)
            steps[i] = (int)Math.Round(Math.Round(Math.Pow(i / 8 + 1, 2.75)) * shares[i % 8], MidpointRounding.AwayFromZero);
        return steps;
    }
}
