using System.IO;
using System.Net.Http;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Threading.Tasks;

namespace RuneClash.Shared;

/// <summary>
/// TLS connections of a client to the home server. They are used if other computers can reach the server. Only the certificate that the
/// settings name is accepted.
/// </summary>
public static class SealedLine
{
    /// <summary>
    /// SHA-256 of the server's certificate, in hexadecimal digits. Empty if only this computer can reach the server. Connections don't use
    /// TLS then.
    /// </summary>
    public static string Expected { get; set; } = "";

    public static string MarkOf(X509Certificate certificate) => Convert.ToHexStringLower(SHA256.HashData(certificate.GetRawCertData()));

    /// <summary>The server's certificate is self-signed. Its name and dates say nothing, so only its fingerprint is checked.</summary>
    public static SslClientAuthenticationOptions Trust(Func<string, bool> isOurs) =>
        new()
        {
            TargetHost = "home",
            // Only the fingerprint counts. So don't use the certificate authorities of this system, and check nothing online.
            CertificateChainPolicy = new X509ChainPolicy
            {
                TrustMode = X509ChainTrustMode.CustomRootTrust,
                RevocationMode = X509RevocationMode.NoCheck,
                DisableCertificateDownloads = true,
            },
            RemoteCertificateValidationCallback = (_, certificate, _, _) => certificate != null && isOurs(MarkOf(certificate)),
        };

    /// <summary>For the game's HTTP requests.</summary>
    public static SocketsHttpHandler MakeHandler(TimeSpan connectTimeout) =>
        new()
        {
            ConnectTimeout = connectTimeout,
            // Don't keep unused connections for long. After a change of network a request on an old one would wait for half a minute.
            PooledConnectionIdleTimeout = TimeSpan.FromSeconds(2),
            SslOptions = Trust(static mark => mark == Expected),
        };

    /// <exception cref="AuthenticationException">The certificate is not that of the server.</exception>
    public static async Task<Stream> Greet(Socket line)
    {
        SslStream talk = new(new NetworkStream(line));
        await talk.AuthenticateAsClientAsync(Trust(static mark => mark == Expected)).ConfigureAwait(false);
        return talk;
    }
}
