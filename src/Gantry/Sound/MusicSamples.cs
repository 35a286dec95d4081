using System.Buffers.Binary;
using System.IO;
using Concentus;

namespace Gantry;

/// <summary>
/// Music as a series of Opus packets, which needs about a twentieth of the space of a wave file. Each packet builds on those before it, so
/// reading from the middle starts a few packets earlier. The codec assumes 48,000 samples per second. Music with another rate is encoded
/// unchanged and played at its own rate.
/// </summary>
internal sealed class MusicSamples : Samples
{
    /// <summary>Number of samples per channel in one packet.</summary>
    internal const int Frame = 960;

    /// <summary>
    /// Number of packets that the decoder needs after a reset until the sound is right. Each file has as many extra packets before the
    /// music.
    /// </summary>
    internal const int Warmup = 10;

    internal const int CodecRate = 48000;
    internal const int HeaderSize = 16;

    internal static ReadOnlySpan<byte> Mark => "tune"u8;

    private readonly byte[] file;
    private readonly int[] packets;
    private readonly IOpusDecoder decoder;
    private readonly short[] unpacked;

    /// <summary>Index of the packet that lies in <see cref="unpacked"/>; −1 = none.</summary>
    private int held = -1;

    /// <summary>Uses the managed codec on all computers, so that music sounds the same everywhere.</summary>
    static MusicSamples() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    public MusicSamples(byte[] file)
    {
        this.file = file;
        if (file.Length < HeaderSize)
            throw new InvalidDataException("the sound file is cut short.");
        Rate = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(4));
        Sides = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(8));
        Count = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(12));
        if (Sides is not (1 or 2) || Count <= 0)
            throw new InvalidDataException("a sound needs one or two channels and at least one sample.");
        packets = new int[PacketsFor(Count)];
        int at = HeaderSize;
        for (int i = 0; i < packets.Length; i++)
        {
            packets[i] = at;
            bool hasLength = at + 2 <= file.Length;
            if (hasLength)
                at += 2 + BinaryPrimitives.ReadUInt16LittleEndian(file.AsSpan(at));
            if (!hasLength || at > file.Length)
                throw new InvalidDataException("the sound file is cut short.");
        }
        decoder = OpusCodecFactory.CreateDecoder(CodecRate, Sides);
        unpacked = new short[Frame * Sides];
    }

    internal static int PacketsFor(int count) => Warmup + (count + Frame - 1) / Frame;

    public override void Read(int block, Span<short> into)
    {
        int at = Warmup * Frame + block * Block;
        int end = at + Math.Min(Block, Count - block * Block);
        while (at < end)
        {
            Unpack(at / Frame);
            int from = at % Frame;
            int length = Math.Min(Frame - from, end - at);
            unpacked.AsSpan(from * Sides, length * Sides).CopyTo(into);
            into = into[(length * Sides)..];
            at += length;
        }
    }

    private void Unpack(int packet)
    {
        if (packet == held)
            return;
        int next = held + 1;
        if (packet != next)
        {
            decoder.ResetState();
            next = packet - Warmup;
        }
        for (; next <= packet; next++)
        {
            int at = packets[next];
            decoder.Decode(file.AsSpan(at + 2, BinaryPrimitives.ReadUInt16LittleEndian(file.AsSpan(at))), unpacked, Frame);
        }
        held = packet;
    }
}
