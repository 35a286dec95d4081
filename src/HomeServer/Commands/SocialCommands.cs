using System.Globalization;
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Handles friends, and the players whom somebody follows.</summary>
[Commands]
public static class SocialCommands
{
    /// <summary>Separates the id of the inviting player from the random key in an invitation.</summary>
    private const char TokenSeparator = '-';

    /// <summary>Limited because the server reads all followed players at each sign-in.</summary>
    private const int MostFollowed = 200;

    public static Response List(Call call, FriendListRequest request) =>
        new FriendListResponse { friends = [.. FriendsOf(call, call.Account)] };

    public static Response Invite(Call call, FriendInviteRequest request)
    {
        string token = $"{call.Account.user.uid}{TokenSeparator}{Battles.NewKey()}";
        call.Account.invitations.Add(token);
        // keep only as many invitations as a player can have friends
        if (call.Account.invitations.Count > ServerTables.Rewards.Config.friends_count_max)
            call.Account.invitations.RemoveAt(0);
        return new FriendInviteResponse { tag = TagOf(call.Account), token = token };
    }

    public static Response Accept(Call call, FriendAddRequest request)
    {
        Account account = call.Account;
        int most = ServerTables.Rewards.Config.friends_count_max;
        // An invitation is a link that contains the name of the inviting player. The invited player was asked about this name,
        // `request.tag`. Somebody may have changed it in the link, so compare it with the real name.
        if (
            !long.TryParse(request.token.Split(TokenSeparator)[0], NumberStyles.None, CultureInfo.InvariantCulture, out long uid)
            || call.Accounts.Change(uid) is not { } host
            || !host.invitations.Contains(request.token)
            || request.tag != TagOf(host)
        )
            throw new Refusal(Result.NEED_REFRESH);
        if (uid == account.user.uid)
            throw new Refusal(Result.FRIEND_ONESELF);
        if (account.friends.Contains(uid))
            throw new Refusal(Result.FRIEND_ALREADY);
        if (account.friends.Count >= most || host.friends.Count >= most)
            throw new Refusal(Result.FRIEND_LIST_FULL);
        host.invitations.Remove(request.token);
        account.friends.Add(uid);
        host.friends.Add(account.user.uid);
        call.Api.Chat.Befriended(account.user.uid, uid);
        return new FriendAddResponse { friend = FriendOf(call, host) };
    }

    public static Response Remove(Call call, FriendRemoveRequest request)
    {
        if (EndFriendship(call.Accounts, call.Account.user.uid, request.fuid))
            call.Api.Chat.Unfriended(call.Account.user.uid, request.fuid);
        return new FriendRemoveResponse();
    }

    public static Response Follow(Call call, FollowAddRequest request)
    {
        Account followed = call.Accounts.Find(request.fuid) ?? throw new Refusal(Result.NO_FRIEND_ACCOUNT);
        if (followed != call.Account && !call.Account.follows.Contains(request.fuid))
        {
            if (call.Account.follows.Count >= MostFollowed)
                throw new Refusal(Result.FRIEND_LIST_FULL);
            call.Account.follows.Add(request.fuid);
        }
        return new FollowAddResponse { followee = FriendOf(call, followed) };
    }

    public static Response Unfollow(Call call, FollowRemoveRequest request)
    {
        call.Account.follows.Remove(request.fuid);
        return new FollowRemoveResponse();
    }

    public static Response ListFollowed(Call call, FollowingListRequest request) =>
        new FollowingListResponse { followings = [.. FollowedBy(call, call.Account)] };

    /// <returns>Whether they were friends.</returns>
    internal static bool EndFriendship(AccountStore accounts, long uid, long other)
    {
        accounts.Change(other)?.friends.Remove(uid);
        return accounts.Change(uid)?.friends.Remove(other) == true;
    }

    internal static IEnumerable<Friend> FollowedBy(Call call, Account account) =>
        account.follows.Select(call.Accounts.Find).OfType<Account>().Select(followed => FriendOf(call, followed));

    internal static IEnumerable<Friend> FriendsOf(Call call, Account account) =>
        account.friends.Select(call.Accounts.Find).OfType<Account>().Select(friend => FriendOf(call, friend));

    /// <summary>The name with the user id, because several players can have the same name.</summary>
    private static string TagOf(Account account)
    {
        string number = $"#{account.user.uid}";
        return account.user.nick == number ? number : account.user.nick + number;
    }

    private static Friend FriendOf(Call call, Account account)
    {
        Team? team = TeamCalls.FindOwn(call, account)?.team;
        PvpInfo pvp = SeasonBook.StandingOf(account, call.Now);
        Friend friend = new()
        {
            nick = account.user.nick,
            uid = account.user.uid,
            rank = pvp.seasonRank,
            point = pvp.seasonPoint,
            iconId = account.user.iconId,
            lastLoginTimestamp = account.LastHere,
            teamTag = team?.tag ?? "",
            teamName = team?.name ?? "",
            onlineState = call.Api.Chat.IsThere(account.user.uid) ? 1 : 0,
        };
        (friend.lastHrId, friend.lastHrSkinId, friend.lastHrMasteryPoint) = account.CurrentHerald;
        return friend;
    }
}
