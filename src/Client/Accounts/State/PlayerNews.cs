using K.HTTP;

namespace RuneClash.Accounts;

/// <summary>What changed of the player, told after it has changed. No rule hangs on anybody listening.</summary>
public sealed class PlayerNews
{
    /// <summary>The numbers in the bar at the top.</summary>
    public event Action? Goods;

    /// <summary>Red dots in the lobby may come or go.</summary>
    public event Action? Badges;

    public event Action? Friends;
    public event Action? Follows;
    public event Action? PlayerIcon;

    /// <summary>A new schedule of the ranked season runs.</summary>
    public event Action? RankSeason;

    /// <summary>A ranked season ended just now, and the server was asked for the next.</summary>
    public event Action? NewRankSeason;

    public event Action? TeamMissionSeason;

    /// <summary>An event began or ended, or the server changed them.</summary>
    public event Action? Events;

    /// <summary>The player has to fill his deck before he can fight.</summary>
    public event Action? DeckWanted;

    /// <summary>Letters have come.</summary>
    public event Action? Mail;

    /// <summary>He wants to see what has come by mail.</summary>
    public event Action? MailWanted;

    /// <summary>The player has no team any more: its chat goes too.</summary>
    public event Action? TeamLeft;

    /// <summary>The player belongs to a team that was not his before.</summary>
    public event Action? TeamEntered;

    /// <summary>Somebody came into the team, went, or has another rank there: whoever shows it asks anew.</summary>
    public event Action? TeamMembers;

    /// <summary>Somebody invites the player to a friendly match.</summary>
    public event Action? Invited;

    /// <summary>All that the login brought is merged: the chat takes its part of it.</summary>
    public event Action<LoginResponse>? Login;

    /// <summary>A quest came forward by so much; with its slot.</summary>
    public event Action<int, int>? Quest;

    /// <summary>The whole list of friends was replaced, or one came, or one went: the chat keeps who is online.</summary>
    public event Action? FriendListReplaced;
    public event Action<long>? FriendAdded;
    public event Action<long>? FriendRemoved;

    internal void TellGoods() => Goods?.Invoke();

    internal void TellBadges() => Badges?.Invoke();

    internal void TellFriends() => Friends?.Invoke();

    internal void TellFollows() => Follows?.Invoke();

    internal void TellPlayerIcon() => PlayerIcon?.Invoke();

    internal void TellRankSeason() => RankSeason?.Invoke();

    internal void TellNewRankSeason() => NewRankSeason?.Invoke();

    internal void TellTeamMissionSeason() => TeamMissionSeason?.Invoke();

    internal void TellEvents() => Events?.Invoke();

    internal void TellDeckWanted() => DeckWanted?.Invoke();

    internal void TellMail() => Mail?.Invoke();

    internal void TellMailWanted() => MailWanted?.Invoke();

    internal void TellTeamLeft() => TeamLeft?.Invoke();

    internal void TellTeamEntered() => TeamEntered?.Invoke();

    internal void TellTeamMembers() => TeamMembers?.Invoke();

    internal void TellInvited() => Invited?.Invoke();

    internal void TellLogin(LoginResponse reply) => Login?.Invoke(reply);

    internal void TellQuest(int gain, int slotNo) => Quest?.Invoke(gain, slotNo);

    internal void TellFriendListReplaced() => FriendListReplaced?.Invoke();

    internal void TellFriendAdded(long uid) => FriendAdded?.Invoke(uid);

    internal void TellFriendRemoved(long uid) => FriendRemoved?.Invoke(uid);
}
