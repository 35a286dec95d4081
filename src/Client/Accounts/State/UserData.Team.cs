using System.Globalization;
using K.HTTP;
using K.Utils;

namespace RuneClash.Accounts;

// The player's team, the card requests of its members, and his coins for the team shop.
public sealed partial class UserData
{
    private static readonly SeenFlags SeenMember = new(
        GameConfigForGantry.TEAM_MEMBERS_PREFS_KEY,
        GameConfigForGantry.TEAM_MEMBERS_LIST_PREFS_KEY
    );

    private LostTeam? lostTeam;

    public Team? m_PlayerTeam;
    public Dictionary<long, bool> cacheTeamMemberSeen = [];
    public List<CardExchange> cardExchanges = [];

    public Team? PlayerTeam
    {
        get => m_PlayerTeam;
        set => UpdateTeam(value);
    }

    public string PlayerTeamTag => m_PlayerTeam?.tag ?? "";

    public string PlayerTeamName => m_PlayerTeam?.name ?? "";

    public bool isNewTeamMember => OtherMembers.Any(static member => !GetTeamMemberSeen(member.uid));

    /// <summary>There are unread messages in the team's chat, or the player can take the cards that he requested.</summary>
    public bool isNewTeamMessage =>
        m_PlayerTeam != null
        && (
            isWishGranted
            || Array.Exists(Enum.GetValues<enumChatContainer>(), static room => TeamChatManager.Instance.GetUnreadCount(room) > 0)
        );

    /// <summary>Another member has given the cards that the player requested, and he can take them now.</summary>
    public bool isWishGranted => GetMyExchangeRequestInfo() is { state: CardExchangeState.DONATED_EXCHANGE };

    private static string TeamTimeKey => string.Format(CultureInfo.InvariantCulture, GameConfigForGantry.TEAM_MESSAGE_PREFS_KEY, PlayerId);

    private IEnumerable<TeamMember> OtherMembers => (m_PlayerTeam?.members ?? []).Where(static member => member.uid != MainSystem.userId);

    /// <summary>null or a team without a tag means that the player has no team.</summary>
    public void UpdateTeam(Team? team)
    {
        string before = PlayerTeamTag;
        m_PlayerTeam = string.IsNullOrEmpty(team?.tag) ? null : team;
        if (m_PlayerTeam != null && PlayerTeamTag != before)
            News.TellTeamEntered();
    }

    public void RemoveTeamByTag(string tag)
    {
        if (m_PlayerTeam?.tag == tag)
            m_PlayerTeam = null;
    }

    public void ClearTeamInfo()
    {
        Team? left = m_PlayerTeam;
        m_PlayerTeam = null;
        cardExchanges.Clear();
        foreach (long uid in left?.GetMemberUids() ?? [])
            LoseSight(uid);
        News.TellTeamLeft();
    }

    /// <summary>Keeps the message that the player was removed from his team, until the lobby can show it.</summary>
    public void NoteLostTeam(LostTeam lost) => lostTeam = lost;

    /// <summary>
    /// Returns the stored message only once. null if there is none, if the player has joined a team again, or if another account has signed
    /// in.
    /// </summary>
    public LostTeam? TakeLostTeam()
    {
        LostTeam? lost = lostTeam;
        lostTeam = null;
        return lost?.Player == userId && m_PlayerTeam == null ? lost : null;
    }

    public void UpdateMyTeamClearance(int clearance) => GetTeamMember(MainSystem.userId)?.clearance = clearance;

    public TeamMember? GetTeamMember(long uid) => m_PlayerTeam?.members?.Find(member => member.uid == uid);

    public bool GetIsMyTeamMember(long uid) => GetTeamMember(uid) != null;

    public int GetJoinedTimeStamp(long uid) => GetTeamMember(uid)?.joinTimestamp ?? 0;

    public static bool GetTeamMemberSeen(long uid) => SeenMember.Has(uid);

    public static void SetTeamMemberSeen(long uid, bool seen) => SeenMember.Set(uid, seen);

    public void SetCacheTeamMemberSeen()
    {
        cacheTeamMemberSeen.Clear();
        foreach (TeamMember member in OtherMembers)
            cacheTeamMemberSeen[member.uid] = GetTeamMemberSeen(member.uid);
    }

    public void SetCacheTeamMemberSeen(long uid, bool seen)
    {
        if (m_PlayerTeam != null)
            cacheTeamMemberSeen[uid] = seen;
    }

    public bool GetCacheTeamMemberSeen(long uid) => cacheTeamMemberSeen.GetValueOrDefault(uid);

    public void SetAllTeamMemberSeen()
    {
        foreach (TeamMember member in OtherMembers.Where(static member => !GetTeamMemberSeen(member.uid)))
            SetTeamMemberSeen(member.uid, true);
    }

    /// <summary>
    /// Despite its name, returns true if <paramref name="time"/> is later than the time that <see cref="SetTeamMessageLastTime"/> has
    /// stored.
    /// </summary>
    public static bool GetTeamMessageSeen(long time) => Prefs.GetLong(TeamTimeKey, 0) < time;

    public static void SetTeamMessageLastTime(long time) => Prefs.SetLong(TeamTimeKey, time);

    public void Parse_ResponseCardExchange(CardExchange[]? list)
    {
        if (list != null)
            cardExchanges = [.. list.Where(static request => request != null)];
    }

    /// <summary>Takes a new or changed card request. It replaces the member's former one, because each member has one at a time.</summary>
    public void Parse_ResponseCardExchange(CardExchange? request)
    {
        if (request is { uid: not 0 })
            cardExchanges.Renew(request, own => own.uid == request.uid);
    }

    public void RemoveMyCardExchangeData()
    {
        cardExchanges.RemoveAll(static request => request.uid == MainSystem.userId);
        RefreshMainUIBadge();
    }

    /// <summary>Marks the player's card request as fulfilled, because the chat reports that another member has given the cards.</summary>
    public void GrantMyCardExchange()
    {
        if (GetMyExchangeRequestInfo() is { state: CardExchangeState.PROCEED_EXCHANGE } own)
            own.state = CardExchangeState.DONATED_EXCHANGE;
    }

    public CardExchange? GetMyExchangeRequestInfo() => GetCardExchangeByUid(MainSystem.userId);

    public CardExchange? GetCardExchangeByUid(long uid) => cardExchanges.Find(request => request.uid == uid);

    public int GetCardDonationCount() => GetChargedItemCount(CardDonationId, 0);

    public void UpdateTeamCoin(AccumulateItems[]? list) => UpdateAccumulateItemsWithReturn(list);

    /// <returns>The change in each amount. null if there is no list.</returns>
    public List<AccumulateItems>? UpdateAccumulateItemsWithReturn(AccumulateItems[]? list)
    {
        if (list == null)
            return null;
        List<AccumulateItems> changes = [];
        foreach (AccumulateItems server in list.Where(static item => item != null))
        {
            if (!m_AccumulateItems.TryGetValue(server.id, out AccumulateItems? held))
            {
                held = new AccumulateItems { id = server.id };
                m_AccumulateItems.Add(server.id, held);
            }
            changes.Add(new AccumulateItems { id = server.id, count = server.count - held.count });
            held.count = server.count;
        }
        RefreshMainUIBadge();
        return changes;
    }

    public AccumulateItems? GetTeamCoin(enumCardRarity rarity) =>
        DB.Instance.FindCardRarityInfoProperty(rarity) is { } row ? GetAccumulateItem(row.COIN_ID) : null;

    public int GetTeamCoinCount(int id) => GetAccumulateItem(id)?.count ?? 0;
}
