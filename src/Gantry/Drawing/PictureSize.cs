using System.Buffers.Binary;
using System.IO;

namespace Gantry.Drawing;

/// <summary>Reads the size of a picture from the beginning of its file.</summary>
internal static class PictureSize
{
    /// <exception cref="InvalidDataException">The file is neither PNG nor WebP.</exception>
    public static (int Width, int Height) Of(ReadOnlySpan<byte> file)
    {
        if (file.Length >= 30 && file[1..].StartsWith("PNG\r\n"u8))
            return (BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..]));
        if (file.Length < 30 || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WEBP"u8))
            throw new InvalidDataException("no PNG or WebP picture");
        // WebP has three kinds of headers: VP8X for files with extras such as transparency, VP8L for lossless and VP8 for ordinary
        // pictures. The first two store each side minus 1.
        ReadOnlySpan<byte> kind = file[12..];
        if (kind.StartsWith("VP8X"u8))
            return (1 + (file[24] | file[25] << 8 | file[26] << 16), 1 + (file[27] | file[28] << 8 | file[29] << 16));
        if (kind.StartsWith("VP8L"u8))
        {
            uint sizes = BinaryPrimitives.ReadUInt32LittleEndian(file[21..]);
            return ((int)(sizes & 0x3fff) + 1, (int)(sizes >> 14 & 0x3fff) + 1);
        }
        return (BinaryPrimitives.ReadUInt16LittleEndian(file[26..]) & 0x3fff, BinaryPrimitives.ReadUInt16LittleEndian(file[28..]) & 0x3fff);
    }
}
