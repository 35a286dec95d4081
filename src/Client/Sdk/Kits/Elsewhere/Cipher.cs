using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>Methods of encryption that <see cref="Cipher"/> can use.</summary>
public enum CipherType
{
    RC4_40,
    AES_128_CBC,
}

/// <summary>
/// Lets the platform encrypt and decrypt texts with its own key. Not supported by <see cref="RuneClash.Sdk.HomePlatform"/>.
/// </summary>
public sealed class Cipher(CipherType cipherType, string? secretKey, string? aesInitialVector)
{
    private static readonly Kit Kit = new("Cipher", "com.velmora.gantry.VLGCipherGantry");

    public CipherType CipherType { get; } = cipherType;

    public string? SecretKey { get; } = secretKey;

    public string? AESInitialVector { get; } = aesInitialVector;

    public string? Encrypt(string cleartext) => Kit.Get<string>("Encrypt", "vlg_cipher_encrypt", cleartext, (int)CipherType);

    public string? Decrypt(string encrypted) => Kit.Get<string>("Decrypt", "vlg_cipher_decrypt", encrypted, (int)CipherType);

    internal static Cipher From(CallbackMessage data) =>
        new((CipherType)data.GetInt("cipherTypeNum"), data.GetString("secretKey"), data.GetString("aesInitialVector"));
}
