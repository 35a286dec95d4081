using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace K;

/// <summary>Decrypts the bodies of received messages.</summary>
public static class WireText
{
    /// <summary>
    /// Returns the text of a message, or null if the key is wrong or the message is damaged. One wrong key in 256 is not noticed by the
    /// cipher itself, so the text must also be a JSON object.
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
