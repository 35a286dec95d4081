using System.Buffers.Binary;
using System.IO;
using Concentus;
using Concentus.Enums;

namespace Gantry;

/// <summary>Writes the files that <see cref="MusicSamples"/> reads.</summary>
public static class MusicWriter
{
    private const int BitsASecond = 72000;
    private const int LargestPacket = 4000;

    /// <param name="sides">One or two channels of the same length, with samples from −1 to 1.</param>
    /// <param name="loops">
    /// The music is played in a loop. The codec then gets the end of the music before its beginning, so that the transition can't be heard.
    /// </param>
    public static void Write(Stream to, float[][] sides, int rate, bool loops)
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        int count = sides[0].Length;
        Span<byte> header = stackalloc byte[MusicSamples.HeaderSize];
        MusicSamples.Mark.CopyTo(header);
        BinaryPrimitives.WriteInt32LittleEndian(header[4..], rate);
        BinaryPrimitives.WriteInt32LittleEndian(header[8..], sides.Length);
        BinaryPrimitives.WriteInt32LittleEndian(header[12..], count);
        to.Write(header);

        IOpusEncoder encoder = OpusCodecFactory.CreateEncoder(MusicSamples.CodecRate, sides.Length, OpusApplication.OPUS_APPLICATION_AUDIO);
        encoder.Bitrate = BitsASecond;
        encoder.UseVBR = true;
        encoder.SignalType = OpusSignal.OPUS_SIGNAL_MUSIC;
        float[] frame = new float[MusicSamples.Frame * sides.Length];
        byte[] packet = new byte[LargestPacket];
        // `at` is the index of the sample that the codec gets next. The codec delays all sound by `Lookahead` samples. With this start, the
        // first sample of the music comes out directly after the `Warmup` packets.
        int at = encoder.Lookahead - MusicSamples.Warmup * MusicSamples.Frame;
        for (int i = MusicSamples.PacketsFor(count); i > 0; i--)
        {
            for (int sample = 0; sample < frame.Length; at++)
                foreach (float[] side in sides)
                    frame[sample++] =
                        loops ? side[(at % count + count) % count]
                        : at >= 0 && at < count ? side[at]
                        : 0;
            int length = encoder.Encode(frame, MusicSamples.Frame, packet, packet.Length);
            BinaryPrimitives.WriteUInt16LittleEndian(header, (ushort)length);
            to.Write(header[..2]);
            to.Write(packet, 0, length);
        }
    }
}
