using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace K;

/// <summary>Opens what the other side has sealed.</summary>
public static class WireText
{
    /// <summary>
    /// A wrong key passes the cipher's own check once in 256 times, so only what reads as JSON counts as opened.
    /// </summary>
    public static string? Open(ReadOnlySpan<byte> body, byte[]? key)
    {
        if (key == null || body.Length == 0 || body.Length % 16 != 0)
            return null;
        try
        {
            byte[] text = AESCipher.Decrypt(body, key);
            Utf8JsonReader reader = new(text);
            if (!reader.Read() || reader.TokenType != JsonTokenType.StartObject || !reader.TrySkip())
                return null;
            return Encoding.UTF8.GetString(text);
        }
        catch (Exception e) when (e is CryptographicException or JsonException)
        {
            return null;
        }
    }
}
