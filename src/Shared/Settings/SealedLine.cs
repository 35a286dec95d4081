using System.IO;
using System.Net.Http;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Threading.Tasks;

namespace RuneClash.Shared;

/// <summary>How a client speaks to a server on another machine: sealed, and only with the one whose certificate the settings name.</summary>
public static class SealedLine
{
    /// <summary>SHA-256 of the server's certificate, in hexadecimal digits; none = the server is on this machine, and lines go in the open.</summary>
    public static string Expected { get; set; } = "";

    public static string MarkOf(X509Certificate certificate) => Convert.ToHexStringLower(SHA256.HashData(certificate.GetRawCertData()));

    /// <summary>Names and dates of a certificate that a house has made for itself say nothing; which one it is says all.</summary>
    public static SslClientAuthenticationOptions Trust(Func<string, bool> isOurs) =>
        new()
        {
            TargetHost = "home",
            // the authorities of this system are not asked
            CertificateChainPolicy = new X509ChainPolicy
            {
                TrustMode = X509ChainTrustMode.CustomRootTrust,
                RevocationMode = X509RevocationMode.NoCheck,
                DisableCertificateDownloads = true,
            },
            RemoteCertificateValidationCallback = (_, certificate, _, _) => certificate != null && isOurs(MarkOf(certificate)),
        };

    /// <summary>For what the web clients of the game fetch.</summary>
    public static SocketsHttpHandler MakeHandler(TimeSpan connectTimeout) =>
        new()
        {
            ConnectTimeout = connectTimeout,
            // a machine that has moved to another network would ask on a line that is dead, and wait for half a minute: none is left when the player has looked at the last answer
            PooledConnectionIdleTimeout = TimeSpan.FromSeconds(2),
            SslOptions = Trust(static mark => mark == Expected),
        };

    /// <exception cref="AuthenticationException">Somebody else answers there.</exception>
    public static async Task<Stream> Greet(Socket line)
    {
        SslStream talk = new(new NetworkStream(line));
        await talk.AuthenticateAsClientAsync(Trust(static mark => mark == Expected)).ConfigureAwait(false);
        return talk;
    }
}
