using System.Buffers.Binary;
using System.IO;
using System.Runtime.Intrinsics;

namespace Gantry;

/// <summary>
/// Writes the files that <see cref="QoaSamples"/> reads. Each slice of 20 samples is encoded with each of the sixteen scales in
/// <see cref="QoaSamples.Steps"/>, and the best result is kept. Vectors calculate eight scales at the same time.
/// </summary>
public static class QoaWriter
{
    private const int Lanes = 8;
    private const int Slice = QoaSamples.SliceLength;

    private static readonly Scales[] Halves = [new(0), new(Lanes)];

    /// <param name="sides">One or two channels of the same length, with samples from −1 to 1.</param>
    public static void Write(Stream to, float[][] sides, int rate)
    {
        int count = sides[0].Length;
        Predictor[] predictors = [.. sides.Select(_ => new Predictor())];
        byte[] block = new byte[8 + sides.Length * (16 + 8 * Samples.Block / Slice)];
        "qoaf"u8.CopyTo(block);
        BinaryPrimitives.WriteInt32BigEndian(block.AsSpan(4), count);
        to.Write(block, 0, 8);
        for (int from = 0; from < count; from += Samples.Block)
        {
            int length = Math.Min(Samples.Block, count - from);
            int at = 8;
            foreach (Predictor predictor in predictors)
                predictor.Write(block, ref at);
            for (int slice = from; slice < from + length; slice += Slice)
            for (int side = 0; side < sides.Length; side++, at += 8)
                BinaryPrimitives.WriteUInt64BigEndian(
                    block.AsSpan(at),
                    Pack(sides[side].AsSpan(slice, Math.Min(Slice, from + length - slice)), ref predictors[side])
                );
            BinaryPrimitives.WriteUInt64BigEndian(block, (ulong)sides.Length << 56 | (ulong)rate << 32 | (ulong)length << 16 | (uint)at);
            to.Write(block, 0, at);
        }
    }

    /// <summary>Encodes a slice in 64 bits: four bits for the scale, then three for each sample.</summary>
    private static ulong Pack(ReadOnlySpan<float> samples, ref Predictor predictor)
    {
        float least = float.PositiveInfinity;
        ulong best = 0;
        Predictor start = predictor;
        for (int half = 0; half < Halves.Length; half++)
        {
            Predictor trial = start;
            Vector256<float> error = Try(samples, ref trial, Halves[half], out Vector256<int> early, out Vector256<int> late);
            for (int lane = 0; lane < Lanes; lane++)
            {
                if (error[lane] >= least)
                    continue;
                least = error[lane];
                best = (ulong)(half * Lanes + lane) << 60 | (ulong)early[lane] << 30 | (uint)late[lane];
                predictor = trial.Only(lane);
            }
        }
        return best;
    }

    /// <param name="early">Codes of the first half of the slice, three bits each.</param>
    /// <param name="late">Codes of the second half.</param>
    private static Vector256<float> Try(
        ReadOnlySpan<float> samples,
        ref Predictor predictor,
        in Scales scales,
        out Vector256<int> early,
        out Vector256<int> late
    )
    {
        Vector256<float> error = default;
        early = late = default;
        for (int i = 0; i < Slice; i++)
        {
            Vector256<int> code = default;
            if (i < samples.Length)
            {
                Vector256<int> wanted = Vector256.Create((int)MathF.Round(Math.Clamp(samples[i], -1, 1) * short.MaxValue));
                Vector256<int> next = predictor.Next;
                Vector256<int> step = scales.Nearest(wanted - next, out code);
                Vector256<int> got = Vector256.Clamp(
                    next + step,
                    Vector256.Create((int)short.MinValue),
                    Vector256.Create((int)short.MaxValue)
                );
                Vector256<float> off = Vector256.ConvertToSingle(wanted - got);
                Vector256<float> wild = predictor.Wildness;
                error += off * off + wild * wild;
                predictor.Learn(got, step);
            }
            if (i < Slice / 2)
                early = early << 3 | code;
            else
                late = late << 3 | code;
        }
        return error;
    }

    /// <summary>Changes the sign of those numbers whose counterpart in <paramref name="like"/> is negative.</summary>
    private static Vector256<int> Signed(Vector256<int> size, Vector256<int> like)
    {
        Vector256<int> sign = like >> 31;
        return (size ^ sign) - sign;
    }

    /// <summary>
    /// The four positive steps of eight scales. They are stored as the smallest step, the differences to the next larger ones, and the
    /// limits between them.
    /// </summary>
    private readonly struct Scales
    {
        private readonly Vector256<int> first;
        private readonly Vector256<int> more1;
        private readonly Vector256<int> more2;
        private readonly Vector256<int> more3;
        private readonly Vector256<int> limit1;
        private readonly Vector256<int> limit2;
        private readonly Vector256<int> limit3;

        public Scales(int from)
        {
            Vector256<int> second = Steps(from, 1);
            Vector256<int> third = Steps(from, 2);
            Vector256<int> fourth = Steps(from, 3);
            first = Steps(from, 0);
            (more1, more2, more3) = (second - first, third - second, fourth - third);
            (limit1, limit2, limit3) = (first + second >> 1, second + third >> 1, third + fourth >> 1);
        }

        public Vector256<int> Nearest(Vector256<int> missing, out Vector256<int> code)
        {
            Vector256<int> size = Vector256.Abs(missing);
            Vector256<int> over1 = Vector256.GreaterThan(size, limit1);
            Vector256<int> over2 = Vector256.GreaterThan(size, limit2);
            Vector256<int> over3 = Vector256.GreaterThan(size, limit3);
            // A comparison gives −1 where it is true. Positive and negative steps alternate, so the codes of the negative ones are odd.
            code = -(over1 + over2 + over3 << 1) - (missing >> 31);
            return Signed(first + (over1 & more1) + (over2 & more2) + (over3 & more3), missing);
        }

        private static Vector256<int> Steps(int from, int which) =>
            Vector256.Create<int>([.. Enumerable.Range(from, Lanes).Select(scale => QoaSamples.Steps[scale * 8 + which * 2])]);
    }

    /// <summary>Predicts the next sample from the last four, separately for eight scales.</summary>
    private struct Predictor
    {
        private Vector256<int> last0;
        private Vector256<int> last1;
        private Vector256<int> last2;
        private Vector256<int> last3;
        private Vector256<int> weight0;
        private Vector256<int> weight1;
        private Vector256<int> weight2;
        private Vector256<int> weight3;

        public Predictor()
        {
            weight2 = Vector256.Create(-(1 << 13));
            weight3 = Vector256.Create(1 << 14);
        }

        public readonly Vector256<int> Next => last0 * weight0 + last1 * weight1 + last2 * weight2 + last3 * weight3 >> 13;

        /// <summary>
        /// Penalty for large weights. The file has only 16 bits for each, so scales that let them grow further are avoided.
        /// </summary>
        public readonly Vector256<float> Wildness
        {
            get
            {
                Vector256<float> a = Vector256.ConvertToSingle(weight0);
                Vector256<float> b = Vector256.ConvertToSingle(weight1);
                Vector256<float> c = Vector256.ConvertToSingle(weight2);
                Vector256<float> d = Vector256.ConvertToSingle(weight3);
                return Vector256.Max((a * a + b * b + c * c + d * d) * (1f / (1 << 18)) - Vector256.Create(2303f), default);
            }
        }

        public void Learn(Vector256<int> sample, Vector256<int> step)
        {
            Vector256<int> change = step >> 4;
            weight0 += Signed(change, last0);
            weight1 += Signed(change, last1);
            weight2 += Signed(change, last2);
            weight3 += Signed(change, last3);
            (last0, last1, last2, last3) = (last1, last2, last3, sample);
        }

        /// <summary>A predictor in which all eight scales continue from the state of the one in <paramref name="lane"/>.</summary>
        public readonly Predictor Only(int lane) =>
            new()
            {
                last0 = Vector256.Create(last0[lane]),
                last1 = Vector256.Create(last1[lane]),
                last2 = Vector256.Create(last2[lane]),
                last3 = Vector256.Create(last3[lane]),
                weight0 = Vector256.Create(weight0[lane]),
                weight1 = Vector256.Create(weight1[lane]),
                weight2 = Vector256.Create(weight2[lane]),
                weight3 = Vector256.Create(weight3[lane]),
            };

        public readonly void Write(Span<byte> to, ref int at)
        {
            foreach (Vector256<int> value in (ReadOnlySpan<Vector256<int>>)[last0, last1, last2, last3, weight0, weight1, weight2, weight3])
            {
                BinaryPrimitives.WriteInt16BigEndian(to[at..], (short)value[0]);
                at += 2;
            }
        }
    }
}
