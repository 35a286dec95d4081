using System.Linq;
using K.HTTP;

namespace RuneClash.HomeServer;

[Commands]
public static class AccountCommands
{
    /// <summary>Signs that the chat's grammar cannot carry, and the one that marks a name not chosen yet.</summary>
    private const string RefusedInNames = "&@=#";

    private const int LongestName = 20;

    public static Response Find(Call call, ChannelAccountInfoRequest request) => call.Accounts.Find(request.pid) is { } account
        ? new ChannelAccountInfoResponse { nick = account.user.nick, level = account.pvp.seasonRank }
        : new ChannelAccountInfoResponse { _error = (int)Result.CHANNEL_ACCOUNT_NOTFOUND };

    public static Response Prepare(Call call, LoginPreRequest request) => new LoginPreResponse();

    public static Response SignIn(Call call, LoginRequest request) => SignIn(call, request._pid);

    public static Response SignInFirst(Call call, FirstLoginRequest request) => SignIn(call, request._pid);

    public static Response Refresh(Call call, RefreshRequest request) => new RefreshResponse();

    public static Response Rename(Call call, NickChangeRequest request)
    {
        string name = request.nick.Trim();
        if (name.Length is 0 or > LongestName || name.Any(letter => RefusedInNames.Contains(letter) || char.IsControl(letter)))
            throw new Refusal(Result.DATABASE_ERROR);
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
        call.Account.progress = [.. request.progressData ?? []];
        return new ContentProduceSaveResponse();
    }

    public static Response Profile(Call call, UserInfoRequest request)
    {
        Account shown = call.Accounts.Find(request.fuid) ?? throw new Refusal(Result.NO_FRIEND_ACCOUNT);
        SimpleDeck deck = shown.CurrentDeck;
        return new UserInfoResponse
        {
            fuser = shown.user,
            fpvp = shown.pvp,
            fdeck = new SimpleDeckForUserInfo { hrId = deck.hrId, hrSkinId = deck.hrSkinId, hrLevel = deck.hrLevel, mapColor = deck.mapColor, slots = deck.slots },
            fcards = [.. shown.cards],
            fbestCardId = shown.cards.MaxBy(card => card.winCount)?.cardBaseId ?? 0,
            totalHrCount = shown.decks.Select(own => own.hrId).Distinct().Count(),
            totalCardCount = shown.cards.Count,
        };
    }

    private static LoginResponse SignIn(Call call, string pid)
    {
        if (pid.Length == 0)
            throw new Refusal(Result.CHANNEL_ACCOUNT_NOTFOUND);
        Account? account = call.Accounts.Find(pid);
        if (account == null)
        {
            account = call.Accounts.Create(pid);
            StartingAccount.Fill(account);
        }
        call.Accounts.Touch(account);
        (long before, account.user.lastLoginTimestamp) = (account.user.lastLoginTimestamp, call.Now);
        LoginResponse reply = LoginReply.Of(account, call, before);
        reply.sid = call.Api.Sessions.Open(account.user.uid).Sid;
        return reply;
    }
}
