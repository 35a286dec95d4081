using K.HTTP;

namespace RuneClash.Accounts;

// Friends are sorted by rank points when they are loaded or added. Followed players keep the server's order.
public sealed partial class UserData
{
    public OrderedDictionary<long, Friend> friendTable = [];

    /// <summary>
    /// The friends, sorted so that those who are online come first. Call <see cref="ChacheFriendOnlineState"/> to update it.
    /// </summary>
    public OrderedDictionary<long, Friend> friendTable_SortOnlineState = [];

    public OrderedDictionary<long, Friend> followTable = [];

    /// <summary>There was news about a player who is not in the list of friends, so the list may be out of date.</summary>
    public bool isChangedFriendList { get; private set; }

    public void SetFriends(Friend[]? friends)
    {
        if (friends == null)
            return;
        long[] former = GetFriendUids();
        friendTable = ByUid(friends);
        SortFriends();
        foreach (long gone in former.Where(uid => !isExistFriend(uid)))
        {
            // if he becomes a friend again, he counts as new
            SetFreindSeen(gone, false);
            LoseSight(gone);
        }
        News.TellFriends();
        News.TellFriendListReplaced();
        isChangedFriendList = false;
    }

    /// <returns>Whether the player was not a friend before.</returns>
    public bool AddFriend(Friend? friend)
    {
        if (friend == null)
            return false;
        bool isNew = !friendTable.ContainsKey(friend.uid);
        friendTable[friend.uid] = friend;
        SortFriends();
        if (TcpUserInfoManager.Instance.FindUserInfo(friend.uid) == null)
            News.TellFriendAdded(friend.uid);
        News.TellFriends();
        return isNew;
    }

    /// <summary>Takes the data that the client of a friend or team member has sent about its player.</summary>
    public void TakeProfile(Friend told)
    {
        if (GetTeamMember(told.uid) is { } member)
        {
            member.lastHrMasteryPoint = told.lastHrId == member.lastHrId ? member.lastHrMasteryPoint : 0;
            member.nick = told.nick;
            member.iconId = told.iconId;
            member.seasonRank = told.rank;
            member.point = told.point;
            member.lastHrId = told.lastHrId;
            member.lastHrSkinId = told.lastHrSkinId;
        }
        UpdateFriendInfo(told);
    }

    /// <summary>
    /// Takes the data that a friend's client has sent about its player. It lacks the time of his last login and the mastery points of his
    /// last Herald. The known time stays. The known points stay if the Herald is still the same, otherwise they become 0.
    /// </summary>
    public void UpdateFriendInfo(Friend? friend)
    {
        if (friend == null || !friendTable.TryGetValue(friend.uid, out Friend? held))
            return;
        friend.lastLoginTimestamp = held.lastLoginTimestamp;
        friend.lastHrMasteryPoint = friend.lastHrId == held.lastHrId ? held.lastHrMasteryPoint : 0;
        friendTable[friend.uid] = friend;
        ChacheFriendOnlineState();
        News.TellFriends();
    }

    public void RemoveFriend(long uid)
    {
        friendTable.Remove(uid);
        SetFreindSeen(uid, false);
        SetCacheFriendSeen(uid, false);
        LoseSight(uid);
        News.TellFriendRemoved(uid);
        News.TellFriends();
    }

    /// <summary>
    /// Removes the online state of a player who is neither friend nor team member, because the server no longer reports it.
    /// </summary>
    public void LoseSight(long uid)
    {
        if (!isExistFriend(uid) && GetTeamMember(uid) == null)
            TcpUserInfoManager.Instance.LeaveUserInfo(uid);
    }

    public bool isExistFriend(long uid) => friendTable.ContainsKey(uid);

    public bool ContainFriend(long uid) => friendTable.ContainsKey(uid);

    public Friend? FindFriend(long uid) => friendTable.GetValueOrDefault(uid);

    public long[] GetFriendUids() => [.. friendTable.Values.Select(static friend => friend.uid)];

    public void CheckChangedFriendList(long fuid) => isChangedFriendList |= !friendTable.ContainsKey(fuid);

    public void ChacheFriendOnlineState()
    {
        foreach (Friend friend in friendTable.Values)
            friend.onlineState = (int)(TcpUserInfoManager.Instance.FindUserInfo(friend.uid)?.State_ ?? TcpUserInfo.State.Offline);
        friendTable_SortOnlineState = ByUid(friendTable.Values.OrderBy(static friend => friend.onlineState == 0));
    }

    public void SetFollows(Friend[]? follows)
    {
        followTable = ByUid(follows ?? []);
        News.TellFollows();
    }

    public void AddFollow(Friend? follow)
    {
        if (follow != null)
            AddFollow(follow.uid, follow);
    }

    public void AddFollow(long uid, Friend follow)
    {
        followTable[uid] = follow;
        News.TellFollows();
    }

    public void RemoveFollow(long uid)
    {
        followTable.Remove(uid);
        News.TellFollows();
    }

    public bool isExistFollow(long uid) => followTable.ContainsKey(uid);

    private void SortFriends() => friendTable = ByUid(friendTable.Values.OrderByDescending(static friend => friend.point));

    /// <summary>Stores friends by their user ids, in the given order. If an id occurs twice, the later entry counts.</summary>
    private static OrderedDictionary<long, Friend> ByUid(IEnumerable<Friend> friends)
    {
        OrderedDictionary<long, Friend> table = [];
        foreach (Friend friend in friends)
        {
            if (friend != null)
                table[friend.uid] = friend;
        }
        return table;
    }
}
