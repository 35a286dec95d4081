using System.IO;
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace RuneClash.HomeServer;

/// <summary>By it other machines know this server. Its key lies beside the settings and is never copied.</summary>
internal static class HouseCertificate
{
    private const string FileName = "home-server.key";

    /// <summary>Clients look at neither date: a house's clock may be wrong.</summary>
    private static readonly DateTimeOffset Begin = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero), End = new(2999, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Made at the first start at which others can reach the server. From then on the settings name it.</summary>
    public static SslServerAuthenticationOptions Load(HomeSettings settings, string folder)
    {
        string file = Path.Combine(folder, FileName);
        X509Certificate2 own = (File.Exists(file) ? Open(File.ReadAllBytes(file)) : null) ?? Make(file);
        settings.Remember(folder, SealedLine.MarkOf(own));
        // looked at once: for each new line that takes longer than all the rest
        return new SslServerAuthenticationOptions { ServerCertificateContext = SslStreamCertificateContext.Create(own, null, offline: true) };
    }

    private static X509Certificate2? Open(byte[] kept)
    {
        try
        {
            return X509CertificateLoader.LoadPkcs12(kept, null);
        }
        catch (CryptographicException)
        {
            return null;
        }
    }

    private static X509Certificate2 Make(string file)
    {
        using ECDsa key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        using X509Certificate2 made = new CertificateRequest("CN=Rune Clash", key, HashAlgorithmName.SHA256).CreateSelfSigned(Begin, End);
        byte[] whole = made.Export(X509ContentType.Pkcs12);
        HomeSettings.WritePrivately(file, whole);
        return X509CertificateLoader.LoadPkcs12(whole, null);
    }
}
