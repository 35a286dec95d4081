using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.HomeServer;

/// <summary>Who is signed in. The keys live in memory only: after a restart of the server everybody signs in again.</summary>
public sealed class Sessions
{
    private const int IdLength = 16;

    private readonly ConcurrentDictionary<long, Session> open = new();

    /// <param name="Version">Of the player's game and its content.</param>
    /// <param name="Data">Of the content alone.</param>
    public sealed record Session(long Uid, string Id, byte[] Key, string Version, string Data)
    {
        /// <summary>As the login reply hands it over: the id, then the key.</summary>
        public string Sid => Id + Convert.ToBase64String(Key);
    }

    /// <summary>Ends the player's older session.</summary>
    public Session Open(long uid, string version, string data) => open[uid] = new Session(uid, RandomNumberGenerator.GetHexString(IdLength, lowercase: true), RandomNumberGenerator.GetBytes(16), version, data);

    public Session? Find(long uid) => open.TryGetValue(uid, out Session? session) ? session : null;

    public bool IsOpen(long uid, string id) =>
        Find(uid) is { } session && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(session.Id), Encoding.UTF8.GetBytes(id));
}
