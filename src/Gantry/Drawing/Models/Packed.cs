using System.IO;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Gantry.Drawing;

/// <summary>
/// Writes arrays as they lie in memory, each after its length. A file begins with a mark for its kind and version, and a checksum.
/// </summary>
internal static class Packed
{
    public static void WriteFile(Stream target, uint mark, Action<BinaryWriter> write)
    {
        using MemoryStream content = new();
        using BinaryWriter to = new(content);
        write(to);
        Span<byte> bytes = content.GetBuffer().AsSpan(0, (int)content.Length);
        target.Write(MemoryMarshal.AsBytes<uint>([mark, ChecksumOf(bytes)]));
        target.Write(bytes);
    }

    public static void Write<T>(BinaryWriter to, T[] values)
        where T : unmanaged
    {
        to.Write(values.Length);
        to.Write(MemoryMarshal.AsBytes<T>(values));
    }

    public static void Write(BinaryWriter to, string text) => Write(to, Encoding.UTF8.GetBytes(text));

    public static uint ChecksumOf(ReadOnlySpan<byte> bytes)
    {
        uint sum = uint.MaxValue;
        foreach (ulong eight in MemoryMarshal.Cast<byte, ulong>(bytes))
            sum = BitOperations.Crc32C(sum, eight);
        foreach (byte one in bytes[(bytes.Length & ~7)..])
            sum = BitOperations.Crc32C(sum, one);
        return sum;
    }
}

/// <summary>
/// Reads files that <see cref="Packed"/> has written. The checksum proves that a file is complete, so the lengths in it need no further
/// checks.
/// </summary>
internal struct PackedReader
{
    private readonly byte[] bytes;
    private int at;

    /// <exception cref="InvalidDataException">The file is of another kind or version, or it is damaged.</exception>
    public PackedReader(byte[] bytes, uint mark)
    {
        this.bytes = bytes;
        if (bytes.Length < 8)
            throw new InvalidDataException("the file is cut short");
        if (One<uint>() != mark)
            throw new InvalidDataException(
                "the file is of another kind or version: delete the folder with the packed content, and the next start packs it again"
            );
        if (One<uint>() != Packed.ChecksumOf(bytes.AsSpan(at)))
            throw new InvalidDataException(
                "the file is damaged: delete the folder with the packed content, and the next start packs it again"
            );
    }

    public T One<T>()
        where T : unmanaged => MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));

    public T[] Many<T>()
        where T : unmanaged => MemoryMarshal.Cast<byte, T>(Take(One<int>() * Unsafe.SizeOf<T>())).ToArray();

    public string Text() => Encoding.UTF8.GetString(Take(One<int>()));

    private ReadOnlySpan<byte> Take(int length)
    {
        at += length;
        return bytes.AsSpan(at - length, length);
    }
}
