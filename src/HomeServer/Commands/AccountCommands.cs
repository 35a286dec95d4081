using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Signs players in, and handles their names, icons and profiles.</summary>
[Commands]
public static class AccountCommands
{
    /// <summary>
    /// Includes the separators of chat messages, the brackets of colour tags, and `#`, which marks a name that the player has not chosen
    /// yet.
    /// </summary>
    private const string RefusedInNames = "&@=#[]<>";

    private const int LongestName = 20;

    /// <summary>
    /// Longest id of a platform account, installation, sign-in or country. Accounts store these and are converted to JSON at each command,
    /// so they have to be short.
    /// </summary>
    internal const int LongestId = 100;

    private const int MostMarks = 1000;

    /// <summary>Number of past sign-ins that an account remembers, so that nobody can record one and use it again.</summary>
    private const int SignInsKnown = 200;

    /// <summary>
    /// Tells the client whether the player has an account. If he has none, the reply contains an error. The client then sends a
    /// <see cref="FirstLoginRequest"/>, which creates the account, and a <see cref="LoginRequest"/> only after the first tutorial. Without
    /// tutorials the reply contains no error, so the client sends the <see cref="LoginRequest"/> at once, and this creates the account.
    /// </summary>
    public static Response Find(Call call, ChannelAccountInfoRequest request) =>
        call.Accounts.Find(request.pid) is { } account
            ? new ChannelAccountInfoResponse { nick = account.user.nick, level = account.pvp.seasonRank }
            : new ChannelAccountInfoResponse
            {
                _error =
                    call.Api.Teaches && DB.Instance.GetTutorialPropList_SortIndex().Count > 0 ? (int)Result.CHANNEL_ACCOUNT_NOTFOUND : 0,
            };

    public static Response Prepare(Call call, LoginPreRequest request) => new LoginPreResponse();

    public static Response SignIn(Call call, LoginRequest request) =>
        SignIn(
            call,
            request._pid,
            (request.deviceId, request.formerDeviceId, request.signIn),
            request.country,
            new(request._version, request.bundleVersion, request.dataVersion, request.logicVersion)
        );

    public static Response SignInFirst(Call call, FirstLoginRequest request) =>
        SignIn(call, request._pid, (request.deviceId, request.formerDeviceId, request.signIn), request.country, null);

    public static Response Refresh(Call call, RefreshRequest request) => new RefreshResponse();

    public static Response Rename(Call call, NickChangeRequest request)
    {
        string name = request.nick.Trim();
        if (!IsName(name))
            throw new Refusal(Result.NAME_REFUSED);
        call.Account.user.nick = name;
        return new NickChangeResponse { nick = name };
    }

    public static Response ChangeIcon(Call call, ChangePlayerIconRequest request)
    {
        if (!call.Account.icons.Exists(icon => icon.id == request.id))
            throw new Refusal(Result.FAIL_CONTENT_LOCK);
        call.Account.user.iconId = request.id;
        return new ChangePlayerIconResponse { user = call.Account.user };
    }

    public static Response SaveProgress(Call call, ContentProduceSaveRequest request)
    {
        call.Account.progress = [.. (request.progressData ?? []).Take(MostMarks)];
        return new ContentProduceSaveResponse();
    }

    public static Response Profile(Call call, UserInfoRequest request)
    {
        Account shown =
            call.Accounts.Find(request.fuid) ?? Guests.Find(request.fuid, call.Now) ?? throw new Refusal(Result.NO_FRIEND_ACCOUNT);
        SimpleDeck deck = shown.CurrentDeck;
        TeamState? team = TeamCalls.FindOwn(call, shown);
        CardProperty[] all = [.. DB.Instance.CardTable.Values.Where(static card => card.USE_ABLE && card.CARD_ID == card.CARD_BASE_ID)];
        return new UserInfoResponse
        {
            fteam = team == null ? null : call.Show(team),
            fuser = Face(shown),
            fpvp = SeasonBook.StandingOf(shown, call.Now),
            fdeck = new SimpleDeckForUserInfo
            {
                hrId = deck.hrId,
                hrSkinId = deck.hrSkinId,
                hrLevel = deck.hrLevel,
                mapColor = deck.mapColor,
                slots = deck.slots,
            },
            fcards = [.. shown.cards],
            fbestCardId =
                shown
                    .cards.Where(static card => card.winCount > 0 && !DeckCommands.IsHerald(card.cardBaseId))
                    .MaxBy(static card => card.winCount)
                    ?.cardBaseId
                ?? 0,
            totalHrCount = all.Count(static card => card.CARD_TYPE == enumCardType.HERALD),
            totalCardCount = all.Count(static card => card.CARD_TYPE != enumCardType.HERALD),
        };
    }

    /// <summary>The part of a player's <see cref="User"/> record that others may see.</summary>
    private static User Face(Account shown)
    {
        User user = shown.user;
        int heralds = shown.cards.Count(static card => DeckCommands.IsHerald(card.cardBaseId));
        return new User
        {
            uid = user.uid,
            nick = user.nick,
            nickTag = user.uid.ToString(CultureInfo.InvariantCulture),
            iconId = user.iconId,
            deckSlots = user.deckSlots,
            hrCount = heralds,
            cardCount = shown.cards.Count - heralds,
            winByDesTower = user.winByDesTower,
            winFromArena = user.winFromArena,
        };
    }

    /// <summary>Whether a name has a valid length and contains no forbidden characters or words.</summary>
    internal static bool IsName(string name) =>
        name.Length is > 0 and <= LongestName
        && !name.Any(static letter => RefusedInNames.Contains(letter) || IsUnseen(letter))
        && !ServerTables.Words.IsBadName(name)
        && !ServerTables.Words.IsBadName(Spelling.Plain(name));

    /// <summary>Invisible characters can hide a word in a name or reverse its direction.</summary>
    private static bool IsUnseen(char letter)
    {
        // invisible characters that Unicode counts as letters, symbols or marks
        if (letter is '\u115F' or '\u1160' or '\u3164' or '\uFFA0' or '\u2800' or '\u034F')
            return true;
        // variation selectors, which choose another form of the character before them; those above U+FFFF begin with the surrogate U+DB40
        if (letter is (>= '\u180B' and <= '\u180F') or (>= '\uFE00' and <= '\uFE0F') or '\uDB40')
            return true;
        return char.GetUnicodeCategory(letter)
            is UnicodeCategory.Control
                or UnicodeCategory.Format
                or UnicodeCategory.LineSeparator
                or UnicodeCategory.ParagraphSeparator
                or UnicodeCategory.PrivateUse
                or UnicodeCategory.OtherNotAssigned;
    }

    private static LoginResponse SignIn(
        Call call,
        string pid,
        (string Device, string Former, string Number) key,
        string country,
        Sessions.Build? build
    )
    {
        if (pid.Length == 0 || Array.Exists([pid, key.Device, key.Former, key.Number, country], static id => id.Length > LongestId))
            throw new Refusal(Result.CHANNEL_ACCOUNT_NOTFOUND);
        Account? account = call.Player == null ? null : call.Accounts.Change(call.Player.user.uid);
        if (account == null)
        {
            if (call.From is { } from && !call.Api.Newcomers.Allow(ConnectionLimit.NetworkOf(from).GetHashCode(), call.Now))
                throw new Refusal(Result.DATABASE_ERROR);
            account = call.Accounts.Create(pid);
            StartingAccount.Fill(account, call.Now);
            if (!call.Api.Teaches)
                StartingAccount.KnowEverything(account);
        }
        CheckKey(call, account, key);
        account.country = country;
        StartingAccount.Complete(account, call.Now);
        TimeGoesBy.Update(account, call.Now);
        RankingCommands.Settle(call, account);
        long before = account.user.lastLoginTimestamp;
        account.user.lastLoginTimestamp = call.Now;
        LoginResponse reply = LoginReply.Of(account, call, before);
        // on a bad connection the same sign-in can arrive twice, and the client may take either reply, so both name the same session
        if (key.Number.Length > 0 && FindUnused(call, account, key.Number) is { } unused)
        {
            reply.sid = unused.Sid;
            reply.newSeason |= unused.IsSeasonNew;
            return reply;
        }
        Sessions.Session session = Sessions.Make(account, key.Number, build) with { IsSeasonNew = reply.newSeason };
        reply.sid = session.Sid;
        // the player's older session ends only after the account was stored
        call.Accounts.Then(() => call.Api.Sessions.Open(session));
        return reply;
    }

    /// <summary>The session that this sign-in has opened. Null if there is none, or if a request has already used it.</summary>
    private static Sessions.Session? FindUnused(Call call, Account account, string signIn) =>
        call.Api.Sessions.Find(account.user.uid) is { IsUsed: false } session && session.SignIn == signIn ? session : null;

    /// <summary>Whether the account can be opened with that installation's key.</summary>
    internal static bool IsAt(Account account, string device)
    {
        byte[] key = Encoding.UTF8.GetBytes(device);
        return account
            .otherDevices.Prepend(account.device)
            .Any(own => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(own), key));
    }

    /// <summary>
    /// Checks that the installation may open the account, and that the sign-in was not used before. It is accepted again only while its
    /// session is unused, because the first reply may have been lost.
    /// </summary>
    private static void CheckKey(Call call, Account account, (string Device, string Former, string Number) key)
    {
        // the installation has a new key, which replaces the former one
        if (key is { Device.Length: > 0, Former.Length: > 0 } && key.Device != key.Former && IsAt(account, key.Former))
        {
            string[] devices =
            [
                .. account.otherDevices.Prepend(account.device).Select(own => own == key.Former ? key.Device : own).Distinct(),
            ];
            account.device = devices[0];
            account.otherDevices = [.. devices[1..]];
        }
        if (account.device.Length == 0)
            account.device = key.Device;
        else if (!IsAt(account, key.Device))
            throw new Refusal(Result.CHANNEL_ACCOUNT_NOTFOUND);
        if (key.Number.Length == 0)
            return;
        if (account.signIns.Contains(key.Number) && FindUnused(call, account, key.Number) == null)
            throw new Refusal(Result.SESSION_EXPIRED);
        account.signIns.Remove(key.Number);
        account.signIns.Add(key.Number);
        if (account.signIns.Count > SignInsKnown)
            account.signIns.RemoveAt(0);
    }
}
