using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.HomeServer;

/// <summary>
/// The last session of each player who has signed in. Session keys are kept in memory only, so everybody signs in again after a restart of
/// the server.
/// </summary>
public sealed class Sessions
{
    private const int IdLength = 16;

    private readonly ConcurrentDictionary<long, Session> open = new();

    /// <summary>
    /// Versions of a player's game and data. Players with different ones are not matched, because they could see different battles.
    /// </summary>
    /// <param name="Game">Increases with each version of the game.</param>
    /// <param name="Content">Version of the whole content, with pictures and sounds.</param>
    /// <param name="Data">Version of the part of the content that battles use.</param>
    /// <param name="Rules">Version of the battle rules, which are part of the program.</param>
    public sealed record Build(int Game, string Content, string Data, string Rules);

    /// <param name="Build">null for a new player, until his game signs in again after the first battle.</param>
    public sealed record Session(long Uid, string Id, byte[] Key, Build? Build)
    {
        /// <summary>The session id and key, as the login reply contains them.</summary>
        public string Sid => Id + Convert.ToBase64String(Key);

        /// <summary>Random id of the sign-in that opened the session.</summary>
        public string SignIn { get; init; } = "";

        /// <summary>The reply to the sign-in has announced a new season. A repeated reply has to announce it, too.</summary>
        public bool IsSeasonNew { get; init; }

        /// <summary><c>_ckey</c> of the newest request that was carried out. The client gives each new request a higher one.</summary>
        private float newest;

        /// <summary>
        /// The request with the key <see cref="newest"/>, and its reply. A repeated request gets the same reply and changes nothing.
        /// </summary>
        private (string Request, string Reply) last = ("", "");

        /// <summary>Serial number of the newest letter that the client has received.</summary>
        public long LastLetter { get; set; }

        public bool IsUsed => newest > 0;

        /// <returns>The reply, if the last request has arrived again; null for a new request.</returns>
        /// <exception cref="Refusal">
        /// Any other request whose key is not higher than the last one. Somebody may have recorded it and now sends it again, perhaps with
        /// changes.
        /// </exception>
        public string? Look(float key, string request)
        {
            if (key > newest)
                return null;
            return key == newest && request == last.Request ? last.Reply : throw new Refusal(K.HTTP.Result.SESSION_EXPIRED);
        }

        public void Keep(float key, string request, string reply) => (newest, last) = (key, (request, reply));

        private int judging;

        /// <summary>
        /// Checks the result of a card training: <paramref name="judge"/> plays the player's commands again and returns whether they win.
        /// Only one such check at a time is allowed for each player, because it keeps a processor core busy.
        /// </summary>
        public bool Judge(Func<bool> judge)
        {
            if (System.Threading.Interlocked.Exchange(ref judging, 1) == 1)
                throw new Refusal(K.HTTP.Result.SESSION_EXPIRED);
            try
            {
                return judge();
            }
            finally
            {
                judging = 0;
            }
        }
    }

    /// <summary>Raised when a player signs in again, while his older session can still be used to send him a message.</summary>
    public event Action<long>? Ending;

    /// <summary>Adds a session. The player's older one ends.</summary>
    public void Open(Session session)
    {
        if (open.ContainsKey(session.Uid))
            Ending?.Invoke(session.Uid);
        open[session.Uid] = session;
    }

    public static Session Make(Account account, string signIn, Build? build) =>
        new(account.user.uid, RandomNumberGenerator.GetHexString(IdLength, lowercase: true), RandomNumberGenerator.GetBytes(16), build)
        {
            SignIn = signIn,
            LastLetter = account.lastLetter,
        };

    public Session? Find(long uid) => open.TryGetValue(uid, out Session? session) ? session : null;

    public bool IsOpen(long uid, string id) =>
        Find(uid) is { } session && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(session.Id), Encoding.UTF8.GetBytes(id));
}
