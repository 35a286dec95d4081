namespace RuneClash.Shared;

/// <summary>Checksum of the beginning of a file. The bytes can be added in parts, for example while the file is downloaded.</summary>
public struct Crc32(long _size)
{
    /// <summary>Number of bytes at the beginning of a file that are checked.</summary>
    public const int Span = 10240;

    private static readonly uint[] Table = MakeTable();

    private uint value;
    private long current;

    /// <returns>False if <c>_size</c> bytes were added before. The new bytes are ignored then.</returns>
    public bool Calculate(byte[] _byteList, int _offset, long _length)
    {
        if (current >= _size)
            return false;
        int length = (int)Math.Min(_length, _size - current);
        uint rest = ~value;
        foreach (byte next in _byteList.AsSpan(_offset, length))
            rest = Table[(byte)(rest ^ next)] ^ (rest >> 8);
        value = ~rest;
        current += length;
        return true;
    }

    public readonly uint GetValue() => value;

    public readonly long GetSize() => _size;

    private static uint[] MakeTable()
    {
        const uint polynomial = 0xEDB88320;
        uint[] table = new uint[256];
        for (uint i = 0; i < table.Length; i++)
        {
            uint entry = i;
            for (int bit = 0; bit < 8; bit++)
                entry = (entry & 1) != 0 ? (entry >> 1) ^ polynomial : entry >> 1;
            table[i] = entry;
        }
        return table;
    }
}
