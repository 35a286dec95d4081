using System;
using System.IO;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Gantry.Drawing;

/// <summary>Lists of plain values as they lie in memory, each with its length before it.</summary>
internal static class Packed
{
    public static void Write<T>(BinaryWriter to, T[] values) where T : unmanaged
    {
        to.Write(values.Length);
        to.Write(MemoryMarshal.AsBytes<T>(values));
    }
}

/// <summary>Reads them back and refuses lengths that the file cannot hold.</summary>
internal struct PackedReader(byte[] bytes)
{
    private int at;

    private ReadOnlySpan<byte> Take(long length)
    {
        if (length < 0 || length > bytes.Length - at) throw new InvalidDataException($"the file ends at byte {bytes.Length}, in the middle of something");
        var span = bytes.AsSpan(at, (int)length);
        at += (int)length;
        return span;
    }

    public T One<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));

    /// <summary>A length that cannot be longer than what is left of the file.</summary>
    public int Count()
    {
        int count = One<int>();
        return count >= 0 && count <= bytes.Length - at ? count : throw new InvalidDataException($"{count} is no length");
    }

    public T[] Many<T>() where T : unmanaged
    {
        int count = One<int>();
        return MemoryMarshal.Cast<byte, T>(Take((long)count * Unsafe.SizeOf<T>())).ToArray();
    }

    public string Text()
    {
        int length = 0;
        for (int shift = 0; ; shift += 7)
        {
            byte b = One<byte>();
            length |= (b & 127) << shift;
            if (b < 128) break;
            if (shift > 14) throw new InvalidDataException("a name is too long");
        }
        return System.Text.Encoding.UTF8.GetString(Take(length));
    }
}
