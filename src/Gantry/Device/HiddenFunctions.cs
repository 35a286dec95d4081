using System.Buffers.Binary;
using System.IO;
using System.Runtime.InteropServices;
using System.Text;
using Raylib_cs;

namespace Gantry.Device;

/// <summary>Finds functions and data that the window library has but doesn't offer: its Linux build carries a table with all their names.</summary>
internal static class HiddenFunctions
{
    private const string Library = "raylib", Offered = "GetCharPressed";
    private const int SectionSize = 64, SymbolSize = 24, SymbolTable = 2;

    /// <returns>Their addresses and sizes; null when there is no such table or one of them is not in it.</returns>
    public static Dictionary<string, (nint Address, int Size)>? Find(params string[] names)
    {
        if (!OperatingSystem.IsLinux())
            return null;
        try
        {
            string? file = File.ReadLines("/proc/self/maps").Where(line => line.Contains($"lib{Library}.so", StringComparison.Ordinal)).Select(line => line[line.IndexOf('/')..]).FirstOrDefault();
            if (file == null || !NativeLibrary.TryLoad(Library, typeof(Raylib).Assembly, null, out nint library))
                return null;
            Dictionary<string, (nint Address, int Size)> places = Read(File.ReadAllBytes(file), [.. names, Offered]);
            if (places.Count != names.Length + 1)
                return null;
            nint start = NativeLibrary.GetExport(library, Offered) - places[Offered].Address;
            return places.ToDictionary(place => place.Key, place => (start + place.Value.Address, place.Value.Size));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    /// <summary>Places within the file, which is an ELF file of 64 bits or none at all.</summary>
    private static Dictionary<string, (nint Address, int Size)> Read(ReadOnlySpan<byte> file, HashSet<string> names)
    {
        Dictionary<string, (nint Address, int Size)> found = [];
        if (!file.StartsWith((ReadOnlySpan<byte>)[0x7f, (byte)'E', (byte)'L', (byte)'F', 2, 1]))
            return found;
        int sections = (int)BinaryPrimitives.ReadInt64LittleEndian(file[0x28..]), count = BinaryPrimitives.ReadUInt16LittleEndian(file[0x3c..]);
        for (int i = 0; i < count; i++)
        {
            ReadOnlySpan<byte> section = file.Slice(sections + i * SectionSize, SectionSize);
            if (BinaryPrimitives.ReadInt32LittleEndian(section[4..]) != SymbolTable)
                continue;
            ReadOnlySpan<byte> symbols = PartOf(file, section);
            ReadOnlySpan<byte> texts = PartOf(file, file[(sections + BinaryPrimitives.ReadInt32LittleEndian(section[0x28..]) * SectionSize)..]);
            for (; symbols.Length >= SymbolSize; symbols = symbols[SymbolSize..])
            {
                ReadOnlySpan<byte> name = texts[BinaryPrimitives.ReadInt32LittleEndian(symbols)..];
                string text = Encoding.ASCII.GetString(name[..name.IndexOf((byte)0)]);
                if (names.Contains(text))
                    found[text] = ((nint)BinaryPrimitives.ReadInt64LittleEndian(symbols[8..]), (int)BinaryPrimitives.ReadInt64LittleEndian(symbols[16..]));
            }
        }
        return found;
    }

    private static ReadOnlySpan<byte> PartOf(ReadOnlySpan<byte> file, ReadOnlySpan<byte> section) =>
        file.Slice((int)BinaryPrimitives.ReadInt64LittleEndian(section[0x18..]), (int)BinaryPrimitives.ReadInt64LittleEndian(section[0x20..]));
}
