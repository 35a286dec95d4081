using K.HTTP;

namespace RuneClash.Accounts;

/// <summary>
/// Events for windows and for the chat, most of them about changes in the player's data. They are raised after the change.
/// </summary>
public sealed class PlayerNews
{
    /// <summary>The bar at the top should show the current amounts of gems and gold.</summary>
    public event Action? Goods;

    /// <summary>The marks for new things in the lobby may have changed.</summary>
    public event Action? Badges;

    public event Action? Friends;
    public event Action? Follows;
    public event Action? PlayerIcon;

    /// <summary>A new schedule of the ranked season is valid.</summary>
    public event Action? RankSeason;

    /// <summary>A ranked season has just ended, and the server has sent the schedule of the next one.</summary>
    public event Action? NewRankSeason;

    public event Action? TeamMissionSeason;

    /// <summary>The server has sent the list of timed events, or the server time was corrected.</summary>
    public event Action? Events;

    /// <summary>The deck editor should open, because the player needs a complete deck for a battle.</summary>
    public event Action? DeckWanted;

    /// <summary>Mail has arrived.</summary>
    public event Action? Mail;

    /// <summary>The mail window should open.</summary>
    public event Action? MailWanted;

    /// <summary>The player has no team any more. The chat is cleared, too.</summary>
    public event Action? TeamLeft;

    /// <summary>The game has learned, for example at the login, that the player has a team, or another one than before.</summary>
    public event Action? TeamEntered;

    /// <summary>The team or its members may have changed. Windows that show them load them again.</summary>
    public event Action? TeamMembers;

    /// <summary>Somebody has invited the player to a friendly match.</summary>
    public event Action? Invited;

    /// <summary>
    /// <see cref="UserData"/> has taken the data from the reply to a login. The chat finds the id of its server in this reply.
    /// </summary>
    public event Action<LoginResponse>? Login;

    /// <summary>
    /// A quest has made progress. The arguments are the progress and the quest's slot. Not raised for online battles: the lobby calculates
    /// their progress from <see cref="UserData.prevQuestTable"/>.
    /// </summary>
    public event Action<int, int>? Quest;

    /// <summary>The list of friends was replaced. The chat needs this event and the next two to know who is online.</summary>
    public event Action? FriendListReplaced;

    /// <summary>
    /// The player has a new friend. Not raised if the online state of this friend is already known, for example because he is in the same
    /// team.
    /// </summary>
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
