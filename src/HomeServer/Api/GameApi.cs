using System.Net;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Everything that a command works with.</summary>
/// <param name="Player">null before the player has an account.</param>
/// <param name="Host">Name or address under which the client reached the server.</param>
public sealed record Call(GameApi Api, AccountStore Accounts, Account? Player, long Now, string Host)
{
    /// <summary>Address of the computer that sent the request; null = this computer.</summary>
    public IPAddress? From { get; init; }

    /// <summary>The player's account, for commands that need a sign-in.</summary>
    public Account Account => Player ?? throw new Refusal(Result.SESSION_EXPIRED);

    /// <summary>The server has replayed the card training of this request, and the player has won it.</summary>
    public bool HasSolved { get; init; }
}

/// <summary>Refuses a command. The client gets the result code, and nothing is changed.</summary>
public sealed class Refusal(Result result) : Exception(result.ToString())
{
    public Result Result { get; } = result;

    /// <summary>Text in the reply. Empty for all results but `SHOP_LIST_CHANGED`.</summary>
    public string Text => Result == Result.SHOP_LIST_CHANGED ? "shop_list_changed" : "";
}

/// <summary>
/// Marks a class that answers commands. Each of its public static methods takes a <see cref="Call"/> and a request and returns the reply.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CommandsAttribute : Attribute;

/// <summary>The HTTP API. Decrypts a request, runs its command, and encrypts the reply.</summary>
public sealed class GameApi(AccountStore accounts, Sessions sessions, Battles battles, ChatHall chat, TcpServer realTime, Func<long> clock)
{
    /// <summary>Number of accounts that other computers can create in an hour from one IPv4 address or IPv6 network.</summary>
    private const int MostNewcomers = 100;

    private static readonly Dictionary<string, MethodInfo> Answers = FindAnswers();

    private static readonly HashSet<string> BeforeSignIn =
    [
        nameof(enumCmd.channelaccountinfo),
        nameof(enumCmd.loginpre),
        nameof(enumCmd.login),
        nameof(enumCmd.firstLogin),
        nameof(enumCmd.getbundleversion),
        nameof(enumCmd.houseCodeUse),
    ];

    /// <summary>New players begin with the tutorials.</summary>
    public bool Teaches { get; init; } = true;

    public Sessions Sessions => sessions;

    public AccountStore Accounts => accounts;

    /// <summary>Seconds since 1970.</summary>
    public long Now => clock();

    public ChatHall Chat => chat;

    public HouseCodes Codes { get; } = new();

    /// <summary>Limits how many accounts other computers can create.</summary>
    internal RateLimit Newcomers { get; } = new(MostNewcomers, 3600);

    /// <summary>Limits the attempts, so that nobody finds a coupon code by trying.</summary>
    internal RateLimit CouponTries { get; } = new(10, 600);

    /// <summary>
    /// Address of the server for matches, battles and chat. It contains the host name under which the client reached this server, because a
    /// server that listens on all addresses has several names.
    /// </summary>
    public TcpServer RealTimeFor(string host) =>
        new()
        {
            serverId = realTime.serverId,
            host = host.Length > 0 ? host : realTime.host,
            port = realTime.port,
            name = realTime.name,
            region = realTime.region,
        };

    /// <summary>Names of all commands for which the server has a method.</summary>
    public static IReadOnlyCollection<string> Known => Answers.Keys;

    /// <summary>The running battle to which the player can return. All fields are empty when there is none.</summary>
    public Temp Unfinished(long uid)
    {
        if (battles.FindOf(uid) is not { } room || Array.Find([.. room.Seats], seat => seat.Player.uid == uid) is not { } seat)
            return new Temp();
        return new Temp
        {
            pvpResumeGame = true,
            pvpServerId = realTime.serverId,
            gameId = room.GameId,
            gameKey = seat.GameKey,
            friendly = room.IsFriendly,
            modeId = (int)room.Mode,
        };
    }

    /// <summary>Changes accounts without a command, for example at the end of a battle.</summary>
    public void Do(Action deed)
    {
        lock (accounts.Turn)
        {
            accounts.Do(() =>
            {
                deed();
                return true;
            });
        }
    }

    /// <summary>
    /// Signs in a temporary account, so that the runtime has compiled the code before the first player needs it. Nothing is stored, but the
    /// accounts at the top of the season's ranking are loaded into memory.
    /// </summary>
    public void Rehearse()
    {
        lock (accounts.Turn)
        {
            Account nobody = new();
            StartingAccount.Fill(nobody, Now);
            TimeGoesBy.Update(nobody, Now);
            Call call = new(this, accounts, nobody, Now, "");
            string reply = JsonFields.ToJson(LoginReply.Of(nobody, call, 0));
            JsonFields.FromJson<Account>(JsonFields.ToJson(nobody));
            // The server refuses this message, because it is not a request. But first it decrypts and reads it, and that code has to be
            // compiled, too.
            Answer([
                .. K.AESCipher.MakeHeader(0, 0, 0, isBigEndianHeader: true)!,
                .. K.AESCipher.Encrypt(Encoding.UTF8.GetBytes(reply), K.AESCipher.PROMISED_PASSWORD),
            ]);
            JsonFields.ToJson(RankingCommands.List(call, new RankerListRequest()));
        }
    }

    /// <param name="from">Address of another computer that asks; null = this one.</param>
    public byte[] Answer(byte[] frame, string host = "", IPAddress? from = null)
    {
        if (frame.Length < K.AESCipher.HeaderSize + 16)
            return Seal(Failure("", Result.DECRYPTION_FAILURE), null);

        long uid;
        int size;
        try
        {
            (_, size, uid) = K.AESCipher.ReadHeader(frame, isBigEndianHeader: true);
        }
        catch (CryptographicException)
        {
            return Seal(Failure("", Result.DECRYPTION_FAILURE), null);
        }
        (string? text, byte[]? key) = Open(frame, uid);
        if (text != null)
            return Seal(Carry(text, host, from), key);
        // a complete message that can't be decrypted comes from a session that ended, by another sign-in or a restart of the server
        bool isComplete = size == frame.Length - K.AESCipher.HeaderSize;
        return Seal(Failure("", isComplete ? Ended(uid) : Result.DECRYPTION_FAILURE), key);
    }

    /// <summary>
    /// Whether the request can make the server replay a card training. Such requests have a queue of their own, so that others don't wait
    /// behind them.
    /// </summary>
    public bool TakesLong(byte[] frame)
    {
        if (frame.Length < K.AESCipher.HeaderSize)
            return false;
        try
        {
            long uid = K.AESCipher.ReadHeader(frame, isBigEndianHeader: true).Uid;
            Heading? heading = JsonFields.FromJson<Heading>(Open(frame, uid).Text);
            return heading?._command == nameof(enumCmd.cardtrainingend);
        }
        catch (CryptographicException)
        {
            return false;
        }
    }

    /// <returns>
    /// `Text` is null when the message can't be decrypted. `Key` is the key for the reply; null =
    /// <see cref="K.AESCipher.PROMISED_PASSWORD"/>.
    /// </returns>
    private (string? Text, byte[]? Key) Open(byte[] frame, long uid)
    {
        ReadOnlySpan<byte> body = frame.AsSpan(K.AESCipher.HeaderSize);
        byte[]? key = sessions.Find(uid)?.Key;
        if (K.WireText.Open(body, key) is { } text)
            return (text, key);
        return (K.WireText.Open(body, K.AESCipher.PROMISED_PASSWORD), null);
    }

    /// <summary>Why a session is not valid: the server was restarted, or the player has signed in elsewhere.</summary>
    private Result Ended(long uid) => sessions.Find(uid) == null ? Result.SESSION_EXPIRED : Result.WRONG_SESSIONID;

    /// <summary>Carries out a request in plain text and returns the reply.</summary>
    public string Carry(string json, string host = "", IPAddress? from = null)
    {
        Heading heading = JsonFields.FromJson<Heading>(json) ?? new();
        try
        {
            // replays the training before taking the lock, so that other players need not wait
            bool hasSolved =
                heading._command == nameof(enumCmd.cardtrainingend)
                && sessions.IsOpen(heading._uid, heading._sid)
                && sessions.Find(heading._uid)!.Judge(() => TutorialCommands.IsSolved(JsonFields.FromJson<TrainingSaveRequest>(json)!));
            lock (accounts.Turn)
                return Carry(heading, json, host, from, hasSolved);
        }
        catch (Refusal refusal)
        {
            return Failure(heading._command, refusal.Result, refusal.Text);
        }
        catch (Exception e)
        {
            // only this request fails; the log gets the exception without the request, which may contain secrets
            Console.Error.WriteLine($"{heading._command}: {e}");
            return Failure(heading._command, Result.DATABASE_ERROR);
        }
    }

    private string Carry(Heading heading, string json, string host, IPAddress? from, bool hasSolved)
    {
        bool isSignIn = BeforeSignIn.Contains(heading._command);
        Account? player = isSignIn ? accounts.Find(heading._pid) : accounts.Find(heading._uid);
        if (!isSignIn && (player == null || !sessions.IsOpen(heading._uid, heading._sid)))
            throw new Refusal(Ended(heading._uid));
        Sessions.Session? session = isSignIn ? null : sessions.Find(heading._uid);
        if (session?.Look(heading._ckey, json) is { } before)
            return before;
        Call call = new(this, accounts, player, clock(), host) { HasSolved = hasSolved, From = from };
        string answer = accounts.Do(() =>
        {
            if (!isSignIn && player != null)
            {
                accounts.Change(player.user.uid);
                TimeGoesBy.Update(player, call.Now);
            }
            Response reply = Run(heading._command, json, call);
            reply._command = heading._command;
            reply._now = call.Now;
            reply._fq7 = player?.streak ?? 0;
            if (session != null && player!.lastLetter > session.LastLetter)
                reply.letters = [.. Mailbox.Of(player, call.Now).Where(letter => letter.sn > session.LastLetter)];
            return JsonFields.ToJson(reply);
        });
        session?.Keep(heading._ckey, json, answer);
        session?.LastLetter = player!.lastLetter;
        return answer;
    }

    /// <summary>Runs the method of a command. Commands without one get an empty reply.</summary>
    private static Response Run(string name, string json, Call call)
    {
        if (!Answers.TryGetValue(name, out MethodInfo? command))
            return new Response();
        Type type = command.GetParameters()[1].ParameterType;
        object request = JsonFields.FromJson(type, json) ?? throw new Refusal(Result.DECRYPTION_FAILURE);
        return Invoke(command, call, request);
    }

    private static Response Invoke(MethodInfo answer, Call call, object request)
    {
        try
        {
            return (Response)answer.Invoke(null, [call, request])!;
        }
        catch (TargetInvocationException e) when (e.InnerException is { } reason)
        {
            System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(reason);
            throw;
        }
    }

    private string Failure(string command, Result result, string text = "") =>
        JsonFields.ToJson(
            new Response
            {
                _command = command,
                _error = (int)result,
                _errormsg = text,
                _now = clock(),
            }
        );

    /// <summary>Encrypts a reply. Clients skip its header, so that stays empty.</summary>
    private static byte[] Seal(string reply, byte[]? key) =>
        [.. new byte[K.AESCipher.HeaderSize], .. K.AESCipher.Encrypt(Encoding.UTF8.GetBytes(reply), key ?? K.AESCipher.PROMISED_PASSWORD)];

    private static Dictionary<string, MethodInfo> FindAnswers()
    {
        Dictionary<string, MethodInfo> answers = new(StringComparer.Ordinal);
        foreach (Type type in typeof(GameApi).Assembly.GetTypes().Where(type => type.GetCustomAttribute<CommandsAttribute>() != null))
        {
            foreach (MethodInfo method in type.GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly))
            {
                Request request = (Request)K.Utils.Reflection.FindMaker(method.GetParameters()[1].ParameterType)!();
                answers.Add(request._command, method);
            }
        }
        return answers;
    }
}

/// <summary>Fields that every request has. They are read before the command is known.</summary>
public sealed class Heading
{
    public string _command = "";
    public string _pid = "";
    public string _sid = "";
    public long _uid;
    public float _ckey;
}
