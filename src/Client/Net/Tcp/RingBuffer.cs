namespace K.Network;

/// <summary>
/// Holds received bytes until a complete record has arrived. One byte always stays free, because a full buffer would otherwise look empty.
/// </summary>
public sealed class RingBuffer(int size)
{
    private readonly byte[] buffer = new byte[size];
    private int beg;
    private int end;

    public int Free => size - BytesLeftToRead() - 1;

    public int BytesLeftToRead() => end - beg + (end < beg ? size : 0);

    /// <returns>False if the bytes don't fit. Then none of them is written.</returns>
    public bool Write(byte[] src, int srcOffset, int len)
    {
        if (len > Free)
            return false;
        int first = Math.Min(len, size - end);
        Array.Copy(src, srcOffset, buffer, end, first);
        Array.Copy(src, srcOffset + first, buffer, 0, len - first);
        end = (end + len) % size;
        return true;
    }

    /// <param name="consume">False: the bytes stay in the buffer.</param>
    /// <returns><paramref name="len"/>, or 0 if the buffer holds fewer bytes. Then nothing is copied.</returns>
    public int Read(byte[] dst, int dstOffset, int len, bool consume)
    {
        if (BytesLeftToRead() < len)
            return 0;
        int first = Math.Min(len, size - beg);
        Array.Copy(buffer, beg, dst, dstOffset, first);
        Array.Copy(buffer, 0, dst, dstOffset + first, len - first);
        if (consume)
            beg = (beg + len) % size;
        return len;
    }

    public int Peek(byte[] dst, int dstOffset, int len) => Read(dst, dstOffset, len, false);

    public void Clear()
    {
        Array.Clear(buffer);
        beg = end = 0;
    }
}
