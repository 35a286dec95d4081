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
    private static readonly DateTimeOffset Begin = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
    private static readonly DateTimeOffset End = new(2999, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Made at the first start at which others can reach the server. From then on the settings name it.</summary>
    public static SslServerAuthenticationOptions Load(HomeSettings settings, string folder)
    {
        string file = Path.Combine(folder, FileName);
        X509Certificate2 own = (File.Exists(file) ? Open(file) : null) ?? Make(file);
        string mark = SealedLine.MarkOf(own);
        if (settings.fingerprint.Length > 0 && settings.fingerprint != mark)
            Console.Error.WriteLine(
                $"{file} was lost or damaged, and a new one was made. Copy {Path.Combine(folder, HomeSettings.FileName)} to the other machines again: they speak to no server that it does not name."
            );
        settings.Learn(folder, known => known.fingerprint = mark);
        // looked at once: for each new line that takes longer than all the rest
        return new SslServerAuthenticationOptions
        {
            ServerCertificateContext = SslStreamCertificateContext.Create(own, null, offline: true),
        };
    }

    private static X509Certificate2? Open(string file)
    {
        // a copy that somebody has put back may be open to all
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        try
        {
            return X509CertificateLoader.LoadPkcs12(File.ReadAllBytes(file), null);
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
