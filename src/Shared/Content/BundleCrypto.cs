using System.IO;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.Shared;

/// <summary>The password with which a document was encrypted.</summary>
public enum BundlePasswordEnum
{
    None = 0,

    /// <summary>The version of the data that battles use, see <see cref="ContentVersion"/>.</summary>
    Prefix1 = 1,

    /// <summary>The version of the game.</summary>
    Prefix2 = 2,

    /// <summary>The <see cref="HomeSettings.bundlePassword"/> in the settings of the home server.</summary>
    Prefix3 = 3,
}

/// <summary>
/// Encrypts documents that clients download from the home server, with AES-256. The first four bytes of the result tell which password was
/// used.
/// </summary>
public sealed class BundleCrypto
{
    private const int prefixLength = 4;

    private static readonly byte[][] prefixTable =
    [
        [0x5B, 0x22, 0x2D, 0x2B],
        [0x22, 0x3C, 0x2A, 0x3D],
        [0x3F, 0x3A, 0x5F, 0x3E],
    ];

    private readonly byte[] key;
    private readonly byte[] iv;

    public BundleCrypto(string _password)
    {
        key = SHA256.HashData(GetBytes(_password));
        iv = key[..16];
    }

    public static byte[] GetBytes(string _s) => Encoding.UTF8.GetBytes(_s);

    public static string GetString(byte[] _data) => Encoding.UTF8.GetString(_data);

    public static bool IsStartsWith(byte[] _data, byte[] _prefix) =>
        _data.Length >= prefixLength && _data.AsSpan(0, prefixLength).SequenceEqual(_prefix);

    public static BundlePasswordEnum GetPasswordType(byte[]? _data) =>
        _data == null
            ? BundlePasswordEnum.None
            : (BundlePasswordEnum)(Array.FindIndex(prefixTable, prefix => IsStartsWith(_data, prefix)) + 1);

    public static byte[] Compress(byte[] _data)
    {
        using MemoryStream packed = new();
        using (GZipStream zip = new(packed, CompressionLevel.Optimal))
            zip.Write(_data);
        return packed.ToArray();
    }

    /// <returns>Null if the data can't be decompressed.</returns>
    public static byte[]? Decompress(byte[] _data)
    {
        try
        {
            using MemoryStream plain = new();
            using (GZipStream zip = new(new MemoryStream(_data), CompressionMode.Decompress))
                zip.CopyTo(plain);
            return plain.ToArray();
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }

    /// <summary>Decrypts the data with this object's password. Ignores the first four bytes, which only name the password.</summary>
    /// <returns>Usually null if the password is wrong or the data is damaged. The cipher does not notice every error.</returns>
    public byte[]? Decrypt(byte[] _data)
    {
        if (_data.Length <= prefixLength)
            return null;
        try
        {
            using Aes cipher = Aes.Create();
            cipher.Key = key;
            return cipher.DecryptCbc(_data.AsSpan(prefixLength), iv);
        }
        catch (CryptographicException)
        {
            return null;
        }
    }

    public byte[] Encrypt(BundlePasswordEnum _type, byte[] _data)
    {
        using Aes cipher = Aes.Create();
        cipher.Key = key;
        return
        [
            .. _type == BundlePasswordEnum.None ? new byte[prefixLength] : prefixTable[(int)_type - 1],
            .. cipher.EncryptCbc(_data, iv),
        ];
    }

    public byte[] GetKey() => key;

    public byte[] GetIv() => iv;
}
