using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using K.HTTP;

namespace RuneClash.HomeServer;

[Commands]
public static class SocialCommands
{
    /// <summary>One-time words that make whoever brings them a friend.</summary>
    private static readonly ConcurrentDictionary<string, long> Invitations = new(StringComparer.Ordinal);

    public static Response List(Call call, FriendListRequest request) => new FriendListResponse { friends = [.. FriendsOf(call, call.Account)] };

    public static Response Invite(Call call, FriendInviteRequest request)
    {
        string token = Battles.NewKey();
        Invitations[token] = call.Account.user.uid;
        return new FriendInviteResponse { tag = $"{call.Account.user.uid}", token = token };
    }

    public static Response Accept(Call call, FriendAddRequest request)
    {
        const int self = 1175, full = 1160, already = 1171;
        Account account = call.Account;
        int most = ServerTables.Rewards.Config.friends_count_max;
        if (!Invitations.TryGetValue(request.token, out long uid) || call.Accounts.Find(uid) is not { } host)
            throw new Refusal(Result.NO_FRIEND_ACCOUNT);
        if (uid == account.user.uid)
            throw new Refusal((Result)self);
        if (account.friends.Contains(uid))
            throw new Refusal((Result)already);
        if (account.friends.Count >= most || host.friends.Count >= most)
            throw new Refusal((Result)full);
        Invitations.TryRemove(request.token, out _);
        call.Accounts.Touch(host);
        account.friends.Add(uid);
        host.friends.Add(account.user.uid);
        return new FriendAddResponse { friend = FriendOf(host) };
    }

    public static Response Remove(Call call, FriendRemoveRequest request)
    {
        call.Account.friends.Remove(request.fuid);
        if (call.Accounts.Find(request.fuid) is { } other)
        {
            call.Accounts.Touch(other);
            other.friends.Remove(call.Account.user.uid);
        }
        return new FriendRemoveResponse();
    }

    internal static IEnumerable<Friend> FriendsOf(Call call, Account account) => account.friends.Select(call.Accounts.Find).OfType<Account>().Select(FriendOf);

    private static Friend FriendOf(Account account) => new()
    {
        nick = account.user.nick,
        uid = account.user.uid,
        rank = account.pvp.seasonRank,
        point = account.pvp.seasonPoint,
        iconId = account.user.iconId,
        lastHrId = account.CurrentDeck.hrId,
        lastHrSkinId = account.CurrentDeck.hrSkinId,
        lastLoginTimestamp = account.user.lastLoginTimestamp,
    };
}
