using System.Buffers.Binary;
using System.IO;
using System.Runtime.InteropServices;
using System.Text;
using Raylib_cs;

namespace Gantry.Device;

/// <summary>
/// Finds functions and variables of the window library that it doesn't export. Its files for Linux and macOS contain a table with the names
/// of all of them.
/// </summary>
internal static partial class HiddenFunctions
{
    private const string Library = "raylib";

    /// <summary>An exported function. Its address and its position in the file show where the library was loaded.</summary>
    private const string Offered = "GetCharPressed";
    private const int SectionSize = 64;
    private const int SymbolSize = 24;
    private const int SymbolTable = 2;

    /// <summary>What macOS tells about an address: the library that contains it, and the nearest function.</summary>
    private struct Image
    {
        public nint File;
        public nint Start;
        public nint Name;
        public nint Address;
    }

    /// <returns>
    /// Addresses and sizes by name; on macOS all sizes are 0. null on Windows, and when the table can't be read or lacks one of the names.
    /// </returns>
    public static Dictionary<string, (nint Address, int Size)>? Find(params string[] names)
    {
        if (OperatingSystem.IsWindows())
            return null;
        try
        {
            if (!NativeLibrary.TryLoad(Library, typeof(Raylib).Assembly, null, out nint library) || FileOf(library) is not { } file)
                return null;
            Dictionary<string, (nint Address, int Size)> places = Read(File.ReadAllBytes(file), [.. names, Offered]);
            if (places.Count != names.Length + 1)
                return null;
            nint start = NativeLibrary.GetExport(library, Offered) - places[Offered].Address;
            return places.ToDictionary(place => place.Key, place => (start + place.Value.Address, place.Value.Size));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return null;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    /// <summary>The path of the file from which the library was loaded.</summary>
    private static string? FileOf(nint library)
    {
        if (OperatingSystem.IsMacOS())
            return Describe(NativeLibrary.GetExport(library, Offered), out Image image) != 0 ? Marshal.PtrToStringUTF8(image.File) : null;
        return File.ReadLines("/proc/self/maps")
            .Where(line => line.Contains($"lib{Library}.so", StringComparison.Ordinal))
            .Select(line => line[line.IndexOf('/')..])
            .FirstOrDefault();
    }

    /// <summary>
    /// Reads the positions of the named symbols from a 64-bit library for Linux or macOS, and for Linux also their sizes.
    /// </summary>
    internal static Dictionary<string, (nint Address, int Size)> Read(ReadOnlySpan<byte> file, HashSet<string> names) =>
        file.StartsWith((ReadOnlySpan<byte>)[0xcf, 0xfa, 0xed, 0xfe]) ? ReadMac(file, names) : ReadLinux(file, names);

    private static Dictionary<string, (nint Address, int Size)> ReadMac(ReadOnlySpan<byte> file, HashSet<string> names)
    {
        const int header = 32;
        const int symbolSize = 16;
        Dictionary<string, (nint Address, int Size)> found = [];
        // In the file's header, the number of commands is at 16. A command contains its kind at 0 and its length at 4. That of the symbol
        // table also contains position and number of the symbols at 8 and 12, and position and length of their names at 16 and 20. A symbol
        // contains the position of its name at 0 and its address at 8.
        int commands = BinaryPrimitives.ReadInt32LittleEndian(file[16..]);
        ReadOnlySpan<byte> next = file[header..];
        for (int i = 0; i < commands; i++)
        {
            ReadOnlySpan<byte> command = next;
            next = command[BinaryPrimitives.ReadInt32LittleEndian(command[4..])..];
            if (BinaryPrimitives.ReadInt32LittleEndian(command) != SymbolTable)
                continue;
            ReadOnlySpan<byte> symbols = file.Slice(
                BinaryPrimitives.ReadInt32LittleEndian(command[8..]),
                BinaryPrimitives.ReadInt32LittleEndian(command[12..]) * symbolSize
            );
            ReadOnlySpan<byte> texts = file.Slice(
                BinaryPrimitives.ReadInt32LittleEndian(command[16..]),
                BinaryPrimitives.ReadInt32LittleEndian(command[20..])
            );
            for (; symbols.Length > 0; symbols = symbols[symbolSize..])
            {
                // on macOS each name begins with an additional "_"
                string text = TextAt(texts, BinaryPrimitives.ReadInt32LittleEndian(symbols));
                if (text.Length > 0 && names.Contains(text[1..]))
                    found[text[1..]] = ((nint)BinaryPrimitives.ReadInt64LittleEndian(symbols[8..]), 0);
            }
        }
        return found;
    }

    private static Dictionary<string, (nint Address, int Size)> ReadLinux(ReadOnlySpan<byte> file, HashSet<string> names)
    {
        Dictionary<string, (nint Address, int Size)> found = [];
        if (!file.StartsWith((ReadOnlySpan<byte>)[0x7f, (byte)'E', (byte)'L', (byte)'F', 2, 1]))
            return found;
        // In the file's header, the position of the section headers is at 0x28, and their number at 0x3c. A section header contains the
        // kind of the section at 4, its position at 0x18 and its size at 0x20. That of a symbol table also contains, at 0x28, the index of
        // the section with the names. A symbol contains the position of its name at 0, its address at 8 and its size at 16.
        int sections = (int)BinaryPrimitives.ReadInt64LittleEndian(file[0x28..]);
        int count = BinaryPrimitives.ReadUInt16LittleEndian(file[0x3c..]);
        for (int i = 0; i < count; i++)
        {
            ReadOnlySpan<byte> section = file.Slice(sections + i * SectionSize, SectionSize);
            if (BinaryPrimitives.ReadInt32LittleEndian(section[4..]) != SymbolTable)
                continue;
            ReadOnlySpan<byte> symbols = PartOf(file, section);
            ReadOnlySpan<byte> texts = PartOf(
                file,
                file[(sections + BinaryPrimitives.ReadInt32LittleEndian(section[0x28..]) * SectionSize)..]
            );
            for (; symbols.Length >= SymbolSize; symbols = symbols[SymbolSize..])
            {
                string text = TextAt(texts, BinaryPrimitives.ReadInt32LittleEndian(symbols));
                if (names.Contains(text))
                    found[text] = (
                        (nint)BinaryPrimitives.ReadInt64LittleEndian(symbols[8..]),
                        (int)BinaryPrimitives.ReadInt64LittleEndian(symbols[16..])
                    );
            }
        }
        return found;
    }

    private static string TextAt(ReadOnlySpan<byte> texts, int at) => Encoding.ASCII.GetString(texts[at..][..texts[at..].IndexOf((byte)0)]);

    private static ReadOnlySpan<byte> PartOf(ReadOnlySpan<byte> file, ReadOnlySpan<byte> section) =>
        file.Slice(
            (int)BinaryPrimitives.ReadInt64LittleEndian(section[0x18..]),
            (int)BinaryPrimitives.ReadInt64LittleEndian(section[0x20..])
        );

    [LibraryImport("libSystem.dylib", EntryPoint = "dladdr")]
    private static partial int Describe(nint address, out Image image);
}
