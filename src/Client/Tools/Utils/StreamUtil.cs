using System.IO;
using System.Security.Cryptography;
using RuneClash.App;

namespace K.Utils;

public static class StreamUtil
{
    private const int BufferSize = 81920;

    public static byte[] CreateBuffer() => new byte[BufferSize];

    /// <summary>Copies everything up to the end of the source. The last block of a cipher is written, too.</summary>
    /// <returns>False after a failure, which is logged.</returns>
    public static bool CopyTo(Stream from, Stream to)
    {
        try
        {
            from.CopyTo(to, BufferSize);
            (to as CryptoStream)?.FlushFinalBlock();
            return true;
        }
        catch (Exception e) when (e is IOException or CryptographicException or NotSupportedException or ObjectDisposedException)
        {
            Debug.LogError(e.ToString());
            return false;
        }
    }
}
