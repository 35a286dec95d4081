using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using static System.Buffers.Binary.BinaryPrimitives;

namespace K;

/// <summary>
/// Encrypts and decrypts the messages between client and servers. Each message has a header of one cipher block, and then a body. The
/// header contains type, length and user id. In replies of the HTTP API it is not used and consists of zeros.
/// </summary>
public static class AESCipher
{
    public const int HeaderSize = 16;

    private const int PlainHeaderSize = 12;
    private const int TypeLimit = 65536;
    private const int BodyLimit = 32768;

    private static readonly Dictionary<string, int> CommandMap = [];

    /// <summary>
    /// The key for headers, and for bodies without a session key. Clients and servers read the same 16 bytes from their settings.
    /// </summary>
    public static byte[] PROMISED_PASSWORD { get; private set; } = [];

    public static void SetPromisedPassword(byte[] key)
    {
        if (key.Length != 16)
            throw new ArgumentException("The envelope key has 16 bytes.");
        PROMISED_PASSWORD = key;
    }

    public static byte[] Encrypt(ReadOnlySpan<byte> bytes, byte[] key)
    {
        using Aes cipher = Aes.Create();
        cipher.Key = key;
        return cipher.EncryptCbc(bytes, key);
    }

    public static byte[] Decrypt(ReadOnlySpan<byte> bytes, byte[] key)
    {
        using Aes cipher = Aes.Create();
        cipher.Key = key;
        return cipher.DecryptCbc(bytes, key);
    }

    /// <returns>Null if type or size is out of range.</returns>
    public static byte[]? MakeHeader(long uid, int type, int size, bool isBigEndianHeader)
    {
        if (type is < 0 or >= TypeLimit || size is < 0 or >= BodyLimit)
            return null;
        Span<byte> plain = stackalloc byte[PlainHeaderSize];
        if (isBigEndianHeader)
        {
            WriteUInt16BigEndian(plain, (ushort)type);
            WriteUInt16BigEndian(plain[2..], (ushort)size);
            WriteInt64BigEndian(plain[4..], uid);
        }
        else
        {
            WriteUInt16LittleEndian(plain, (ushort)type);
            WriteUInt16LittleEndian(plain[2..], (ushort)size);
            WriteInt64LittleEndian(plain[4..], uid);
        }
        return Encrypt(plain, PROMISED_PASSWORD);
    }

    /// <summary>Throws an exception if the header was encrypted with another key.</summary>
    public static (int Type, int Size, long Uid) ReadHeader(ReadOnlySpan<byte> header, bool isBigEndianHeader)
    {
        byte[] plain = Decrypt(header[..HeaderSize], PROMISED_PASSWORD);
        if (plain.Length != PlainHeaderSize)
            throw new CryptographicException("That is no header.");
        ReadOnlySpan<byte> type = plain;
        ReadOnlySpan<byte> size = type[2..];
        ReadOnlySpan<byte> uid = type[4..];
        return isBigEndianHeader
            ? (ReadUInt16BigEndian(type), ReadUInt16BigEndian(size), ReadInt64BigEndian(uid))
            : (ReadUInt16LittleEndian(type), ReadUInt16LittleEndian(size), ReadInt64LittleEndian(uid));
    }

    /// <returns>Null if the content is too long for one message, or the type is out of range.</returns>
    public static byte[]? Pack(long uid, int type, ReadOnlySpan<byte> content, byte[]? password, bool isBigEndianHeader)
    {
        byte[] body = Encrypt(content, password ?? PROMISED_PASSWORD);
        return MakeHeader(uid, type, body.Length, isBigEndianHeader) is { } header ? [.. header, .. body] : null;
    }

    public static byte[]? Pack(long uid, string command, ReadOnlySpan<byte> content, byte[]? password, bool isBigEndianHeader) =>
        Pack(uid, TypeOf(command), content, password, isBigEndianHeader);

    public static byte[] Unpack(ReadOnlySpan<byte> frame, byte[]? password) => Decrypt(frame[HeaderSize..], password ?? PROMISED_PASSWORD);

    /// <summary>The number that stands for a command of the HTTP API in the header. It is the beginning of a hash of the name.</summary>
    public static int TypeOf(string command)
    {
        lock (CommandMap)
        {
            if (CommandMap.TryGetValue(command, out int known))
                return known;
            string hash = MD5Sum(command.ToLowerInvariant());
            int type = int.Parse(hash.AsSpan(0, 4), NumberStyles.HexNumber, CultureInfo.InvariantCulture);
            CommandMap[command] = type;
            return type;
        }
    }

    public static string MD5Sum(string text) => BinToHexString(MD5.HashData(Encoding.ASCII.GetBytes(text)));

    public static string BinToHexString(byte[] bytes) => Convert.ToHexStringLower(bytes);
}
