using System.IO;
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace RuneClash.HomeServer;

/// <summary>
/// The server's self-signed TLS certificate, by which other computers recognise it. The file with its private key lies beside the settings
/// and must stay secret.
/// </summary>
internal static class HouseCertificate
{
    private const string FileName = "home-server.key";

    /// <summary>Start and end of validity. Clients don't check them, only the fingerprint.</summary>
    private static readonly DateTimeOffset Begin = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
    private static readonly DateTimeOffset End = new(2999, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Loads the certificate, or creates it if the file is missing or damaged. Writes its fingerprint into the settings.</summary>
    public static SslServerAuthenticationOptions Load(HomeSettings settings, string folder)
    {
        string file = Path.Combine(folder, FileName);
        X509Certificate2 own = (File.Exists(file) ? Open(file) : null) ?? Make(file);
        string mark = SealedLine.MarkOf(own);
        if (settings.fingerprint.Length > 0 && settings.fingerprint != mark)
            Console.Error.WriteLine(
                $"{file} was lost or damaged, so a new one was created. Copy {Path.Combine(folder, HomeSettings.FileName)} to "
                    + "the other computers again, or they can't connect to this server."
            );
        settings.Learn(folder, known => known.fingerprint = mark);
        // create the context once, because otherwise each connection would create its own
        return new SslServerAuthenticationOptions
        {
            ServerCertificateContext = SslStreamCertificateContext.Create(own, null, offline: true),
        };
    }

    private static X509Certificate2? Open(string file)
    {
        // a file that was restored from a backup may be readable by everybody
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
