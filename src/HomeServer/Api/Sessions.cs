using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.HomeServer;

/// <summary>Who is signed in. The keys live in memory only: after a restart of the server everybody signs in again.</summary>
public sealed class Sessions
{
    private const int IdLength = 16;

    private readonly ConcurrentDictionary<long, Session> open = new();

    /// <summary>What a player plays with. Two who differ in any of it would see different battles.</summary>
    /// <param name="Game">Grows from version to version.</param>
    /// <param name="Data">Of the tables by which battles run.</param>
    public sealed record Build(int Game, string Content, string Data, string Rules);

    /// <param name="Build">None until a newcomer's game has all of its content.</param>
    public sealed record Session(long Uid, string Id, byte[] Key, Build? Build)
    {
        /// <summary>As the login reply hands it over: the id, then the key.</summary>
        public string Sid => Id + Convert.ToBase64String(Key);

        /// <summary>The sign-in that began it.</summary>
        public string SignIn { get; init; } = "";

        /// <summary>The newest request with its key and its reply: a repeat gets the same one and changes nothing.</summary>
        private float newest;

        private (string Request, string Reply) last = ("", "");

        /// <summary>The newest letter of which the player knows.</summary>
        public long LastLetter { get; set; }

        public bool IsUsed => newest > 0;

        /// <returns>The reply, when the same request was carried out already.</returns>
        /// <exception cref="Refusal">Keys of one session only grow: anything else is a recorded request that somebody sends again, perhaps with a bit changed where nobody looks.</exception>
        public string? Look(float key, string request)
        {
            if (key > newest)
                return null;
            return key == newest && request == last.Request ? last.Reply : throw new Refusal(K.HTTP.Result.SESSION_EXPIRED);
        }

        public void Keep(float key, string request, string reply) => (newest, last) = (key, (request, reply));

        private int judging;

        /// <summary>A training that is played again for him keeps a core busy: one at a time.</summary>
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

    /// <summary>Told of a player who signs in anew, while his older session can still be spoken to.</summary>
    public event Action<long>? Ending;

    /// <summary>Ends the player's older session.</summary>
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
