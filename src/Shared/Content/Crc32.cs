namespace RuneClash.Shared;

/// <summary>The checksum of a file's beginning, fed piece by piece: proving a download costs no second read.</summary>
public struct Crc32(long _size)
{
    /// <summary>So much of a file is looked at.</summary>
    public const int Span = 10240;

    private static readonly uint[] Table = MakeTable();

    private uint value;
    private long current;

    /// <returns>false: it has seen all it wants.</returns>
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
