using K.HTTP;
using K.Infra;

namespace RuneClash.HomeServer;

/// <summary>Replays of past battles. These methods also check who may watch them.</summary>
[Commands]
public static class ReplayCommands
{
    /// <summary>Returns the given replays that are shared with the player's team.</summary>
    public static Response List(Call call, ReplayListRequest request) =>
        new ReplayListResponse
        {
            replayHeaders =
            [
                .. (request.sns ?? [])
                    .Distinct()
                    .Select(call.Accounts.ReplayTitles.Find)
                    .OfType<ReplayTitle>()
                    .Select(static title => title.header)
                    .Where(header => IsShown(call, header) && IsOpenFor(call, header)),
            ],
        };

    /// <summary>
    /// Searches the player's own replays and those that members of his team have shared. The company code of the request can limit the
    /// search, see <see cref="CompanyCode"/>.
    /// </summary>
    public static Response Search(Call call, ReplaySearchRequest request)
    {
        IEnumerable<long> members = TeamCalls.FindOwn(call, call.Account)?.team.members.Select(static member => member.uid) ?? [];
        IEnumerable<Account> players = members.Prepend(call.Account.user.uid).Distinct().Select(call.Accounts.Find).OfType<Account>();
        IEnumerable<ReplayHeader> found = players
            .SelectMany(player => ReplayKeeper.Of(call.Accounts, player))
            .Where(header => IsOpenFor(call, header) && IsOf(request.companyCode, header) && header.HasPlayer(request.tag ?? ""));
        return new ReplaySearchResponse
        {
            replayHeaders =
            [
                .. found.DistinctBy(static header => header.gameId).OrderByDescending(static header => header.createTimestamp),
            ],
        };

        bool IsOf(CompanyCode company, ReplayHeader header) =>
            company == CompanyCode.VLOrvick || (company == CompanyCode.VLOrvick_Share && IsShown(call, header));
    }

    /// <summary>
    /// Sends a replay to the players of the battle, to spectators who have just seen its end, and to the team with which a player has
    /// shared it.
    /// </summary>
    public static Response Download(Call call, ReplayDownloadRequest request)
    {
        bool isAllowed = ReplayKeeper
            .TitlesOf(call.Accounts, request.gameId)
            .Any(title => IsOpenFor(call, title.header) || title.header.sn == call.Account.watched);
        if (!isAllowed || call.Accounts.Replays.Find(request.gameId) is not { } replay)
            throw new Refusal(Result.NEED_REFRESH);
        return new ReplayDownloadResponse { replay = replay };
    }

    public static Response End(Call call, ReplayEndRequest request) => new ReplayEndResponse();

    public static Response Share(Call call, ReplayShareRequest request)
    {
        if (!call.Account.replays.Contains(request.sn) || call.Accounts.ReplayTitles.Change(request.sn) is not { } title)
            return new ReplayShareResponse { chargedItems = [Charger.Of(call.Account, Charger.ReplayShare, call.Now)] };
        ReplayHeader header = title.header;
        // clients share the replays of friendly matches automatically, so that costs nothing
        if (
            header.friendly == 0
            && header.shareExpireTimestamp <= call.Now
            && !Charger.TryTake(call.Account, Charger.ReplayShare, call.Now)
        )
            throw new Refusal(Result.RESET_HIT_MAX);
        header.shareExpireTimestamp = header.createTimestamp + (ReplayKeeper.DaysKept * Days.Seconds);
        return new ReplayShareResponse
        {
            replayHeader = header,
            chargedItems = [Charger.Of(call.Account, Charger.ReplayShare, call.Now)],
            isExistReplay = 1,
        };
    }

    /// <summary>Adds a like to a replay. Each player can do that only once.</summary>
    public static Response Like(Call call, ReplayLikeRequest request)
    {
        if (
            call.Accounts.ReplayTitles.Find(request.sn) is not { } known
            || !(IsOpenFor(call, known.header) || request.sn == call.Account.watched)
        )
            throw new Refusal(Result.NEED_REFRESH);
        ReplayTitle title = call.Accounts.ReplayTitles.Change(request.sn)!;
        if (title.likes.Contains(call.Account.user.uid))
            throw new Refusal(Result.ALREADY_RECEIVE);
        title.likes.Add(call.Account.user.uid);
        title.header.like = title.likes.Count;
        ReplayLike like = new()
        {
            sn = request.sn,
            expireTimestamp = title.header.createTimestamp + (ReplayKeeper.DaysKept * Days.Seconds),
        };
        call.Account.likes.RemoveAll(old => old.expireTimestamp <= call.Now);
        call.Account.likes.Add(like);
        return new ReplayLikeResponse
        {
            user = call.Account.user,
            replayLike = like,
            likeCount = title.header.like,
        };
    }

    private static bool IsShown(Call call, ReplayHeader header) => header.shareExpireTimestamp > call.Now;

    private static bool IsOpenFor(Call call, ReplayHeader header) =>
        header.owner == call.Account.user.uid
        || (IsShown(call, header) && call.Account.teamId != 0 && call.Accounts.Find(header.owner)?.teamId == call.Account.teamId);
}
