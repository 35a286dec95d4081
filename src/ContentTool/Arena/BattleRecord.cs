using System.IO;
using System.IO.Compression;
using System.Text;
using Spectre.Console;

namespace RuneClash.ContentTool.Arena;

/// <summary>
/// Reads and writes files with the state of a battle in each frame, to find out whether another run is the same. A frame contains only the
/// values that changed since the frame before. The name of a field is written only once. After that, a number stands for it.
/// </summary>
public static class BattleRecord
{
    private const int End = -1;

    /// <summary>
    /// Plays a battle to its end, and writes its frames to a file, compares them with a recorded file, or both. Stops at the first
    /// difference.
    /// </summary>
    /// <param name="writeTo">The file to write. null for none.</param>
    /// <param name="compareWith">The recorded file. null for none.</param>
    /// <returns>False if there is a difference.</returns>
    public static bool WriteOrCompare(HeadlessMatch match, string? writeTo, string? compareWith)
    {
        // Open this file first. If it is missing or the same as the other one, nothing is overwritten.
        using Reader? reader = compareWith == null ? null : new Reader(File.OpenRead(compareWith));
        using Writer? writer = writeTo == null ? null : new Writer(File.Create(writeTo));
        MatchDifference? difference = null;
        List<MatchValue> values = [];
        while (!match.IsOver && difference == null)
        {
            int frame = match.Frame;
            match.Step();
            MatchState.Read(match.Main, values);
            writer?.Write(values);
            if (reader == null)
                continue;
            difference = reader.Read() is { } recorded
                ? MatchComparer.FindDifference(frame, values, recorded)
                : new MatchDifference(frame, null, null);
        }
        if (difference == null && reader?.Read() != null)
            difference = new MatchDifference(match.Frame, null, null);

        if (difference is { First: null, Second: null })
            AnsiConsole.WriteLine($"frame {difference.Frame}: only one of the two battles is over");
        else if (difference != null)
            AnsiConsole.WriteLine($"{difference} in the record");
        else
            AnsiConsole.WriteLine($"{match.Frame} frames" + (reader == null ? " recorded" : ", no difference"));
        return difference == null;
    }

    private sealed class Writer(Stream stream) : IDisposable
    {
        private readonly BinaryWriter writer = new(new BrotliStream(stream, CompressionLevel.Fastest), Encoding.UTF8);
        private readonly Dictionary<MatchField, int> numbers = [];
        private readonly List<MatchValue> before = [];

        public void Write(List<MatchValue> values)
        {
            writer.Write7BitEncodedInt(values.Count);
            int same = 0;
            for (int i = 0; i < values.Count; i++)
            {
                MatchValue value = values[i];
                if (i < before.Count && value == before[i])
                {
                    same++;
                    continue;
                }
                writer.Write7BitEncodedInt(same);
                same = 0;
                bool isKnown = numbers.TryGetValue(value.Field, out int number);
                if (!isKnown)
                    numbers.Add(value.Field, number = numbers.Count);
                writer.Write7BitEncodedInt(number);
                if (!isKnown)
                    writer.Write(value.Field.Name);
                writer.Write7BitEncodedInt64(value.Owner);
                writer.Write7BitEncodedInt64(value.Bits);
            }
            writer.Write7BitEncodedInt(same);
            before.Clear();
            before.AddRange(values);
        }

        public void Dispose()
        {
            writer.Write7BitEncodedInt(End);
            writer.Dispose();
        }
    }

    private sealed class Reader(Stream stream) : IDisposable
    {
        private readonly BinaryReader reader = new(new BrotliStream(stream, CompressionMode.Decompress), Encoding.UTF8);
        private readonly List<MatchField> fields = [];
        private readonly List<MatchValue> values = [];

        /// <summary>Reads the next frame. Returns null after the last one.</summary>
        public List<MatchValue>? Read()
        {
            int count = reader.Read7BitEncodedInt();
            if (count == End)
                return null;
            if (values.Count > count)
                values.RemoveRange(count, values.Count - count);
            for (int i = reader.Read7BitEncodedInt(); i < count; i += 1 + reader.Read7BitEncodedInt())
            {
                int number = reader.Read7BitEncodedInt();
                // `MatchField.Of` returns a known field with its real type. The type `long` is only used for a field that the played battle
                // has not had so far. Its values are then shown as plain numbers.
                if (number == fields.Count)
                    fields.Add(MatchField.Of(reader.ReadString(), typeof(long)));
                MatchValue value = new(fields[number], reader.Read7BitEncodedInt64(), reader.Read7BitEncodedInt64());
                if (i < values.Count)
                    values[i] = value;
                else
                    values.Add(value);
            }
            return values;
        }

        public void Dispose() => reader.Dispose();
    }
}
