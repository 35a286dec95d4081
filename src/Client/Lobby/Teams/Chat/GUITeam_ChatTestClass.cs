using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>The team chat. Shows entries of all kinds in order of time.</summary>
public sealed class GUITeam_ChatTestClass : Component
{
    /// <summary>Average height of a row.</summary>
    private const int UsualHeight = 100;

    /// <summary>Height of <see cref="Obj_RewardGuide"/> with its margin.</summary>
    private const int GuideHeight = 76;

    /// <summary>Kinds of entries that the player has hidden with the filters.</summary>
    private readonly HashSet<TeamChatFilter> hidden = [];

    private static readonly TeamChatFilter[] Kinds =
    [
        TeamChatFilter.Chat,
        TeamChatFilter.FriendlyMatch,
        TeamChatFilter.Replay,
        TeamChatFilter.CardExchange,
    ];

    public GUIMultipleScrollView? m_ScrollView;

    /// <summary>The templates of the rows.</summary>
    public SceneObject? Row_Chat;
    public SceneObject? Row_Notice;
    public SceneObject? Row_Emoticon;
    public SceneObject? Row_LumenPass;
    public SceneObject? Row_Offer;

    public InputField? m_Input;
    public GUIEmoticonQuickSlot_Chat? m_EmoticonQuickSlot;
    public GUITeam_TeamMission? m_TeamMission;

    /// <summary>Filter buttons. The first is for all kinds, then one follows for each of <see cref="Kinds"/>.</summary>
    public Toggle?[] m_Filters = [];

    /// <summary>Button that scrolls up to an entry with a gift for the player.</summary>
    public SceneObject? Obj_RewardGuide;

    /// <summary>Shown if replays were shared since the player last opened their list.</summary>
    public SceneObject? Notice_Replay;

    public UILabel? Label_NoticeReplay;

    private readonly List<TEAMCHAT> entries = [];
    private string teamTag = "";
    private int giftIndex = -1;
    private bool hasRows;

    /// <summary>
    /// Whether rows were filled while another window covered the chat. Hidden rows can't be measured, so their heights are wrong.
    /// </summary>
    private bool isUnmeasured;

    private static UserData User => MainSystem.userData;

    private static TeamChatManager Chat => TeamChatManager.Instance;

    public void Begin(string tag)
    {
        teamTag = tag;
        if (m_Input.IsAlive())
            m_Input.value = "";
        m_EmoticonQuickSlot.OrNone()?.Initialize(Chat.SendEmoticon);
        RefreshMissionInfo();
        BeginChat(GUIScrollViewScrollType.Top);
        Chat.AddRefreshUI(RecvChatData, enumChatContainer.Normal);
        Chat.AddHistoryRefreshUI(BeginChatForDelegate, enumChatContainer.Normal);
        Chat.AddChatRemoveRefreshUI(RemoveChatData);
        User.News.TeamMissionSeason -= RefreshMissionInfo;
        User.News.TeamMissionSeason += RefreshMissionInfo;
    }

    public void End()
    {
        User.News.TeamMissionSeason -= RefreshMissionInfo;
        Chat.RemoveRefreshUI(RecvChatData, enumChatContainer.Normal);
        Chat.RemoveHistoryRefreshUI(BeginChatForDelegate, enumChatContainer.Normal);
        Chat.RemoveChatRemoveRefreshUI(RemoveChatData);
        Chat.Send_ReadChatRoom(enumChatContainer.Normal);
        m_ScrollView.OrNone()?.Clear();
        entries.Clear();
        // request the shared replays again the next time, because other members may have liked them meanwhile
        User.ClearSharedReplay();
    }

    public void BeginChat(GUIScrollViewScrollType scrollType)
    {
        List<TEAMCHAT> all = Chat.GetAllTeamChatByContainerType(enumChatContainer.Normal);
        long now = KServerTime.GetTime();
        ReadOnlySpan<enumChatContainer> otherRooms =
        [
            enumChatContainer.Replay,
            enumChatContainer.FriendlyMatch,
            enumChatContainer.CardExchange,
        ];
        // Unlike GetAllTeamChatByContainerType, GetContainerByContainerType doesn't mark the entries as read. The pages for requests and
        // the popup with the replays do that.
        foreach (enumChatContainer room in otherRooms)
            all.AddRange(Chat.GetContainerByContainerType(room).Where(entry => entry.expireTimeStamp == 0 || entry.expireTimeStamp > now));
        IEnumerable<TEAMCHAT> visible = all.Concat(PassPosts()).Where(entry => !hidden.Contains(entry.FilterType));
        Show([.. visible.OrderBy(static entry => entry.TimeStamp)], scrollType);
        ShowFilters();
        ShowUnseenReplays();
    }

    /// <param name="list">Sorted by time.</param>
    public void Show(IReadOnlyList<TEAMCHAT> list, GUIScrollViewScrollType scrollType)
    {
        entries.Clear();
        isUnmeasured = false;
        foreach (TEAMCHAT entry in list)
            Add(entry);
        if (m_ScrollView.IsAlive())
        {
            RegistSlots(m_ScrollView);
            m_ScrollView.BeginScrollView(
                entries.Count,
                (index, isImmediately, checkScreen) => AddSlot(index, isImmediately, checkScreen, false),
                isImmediately: true,
                scrollType,
                UsualHeight
            );
        }
        FindGift();
    }

    [TrellisEventHandler]
    public void OnSubmit()
    {
        if (!m_Input.IsAlive() || m_Input.value.Trim().Length == 0)
            return;
        // a message that was not sent stays in the field for the next try
        if (Chat.SendMsg(m_Input.value))
            m_Input.value = "";
    }

    [TrellisEventHandler]
    public void OnClick_ShowSharedReplayPopup() => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamSharedReplayPopup>();

    [TrellisEventHandler]
    public void GoToFirstLumenPassReward()
    {
        if (giftIndex >= 0)
            m_ScrollView.OrNone()?.MoveToIndex(giftIndex);
    }

    /// <summary>
    /// Hides or shows kinds of entries. The filter for all kinds shows them all if any are hidden, otherwise it hides all
    /// <see cref="Kinds"/>.
    /// </summary>
    /// <param name="filter">0 = all kinds, else the index in <see cref="Kinds"/> + 1.</param>
    [TrellisEventHandler]
    public void OnClickFilter(int filter)
    {
        if (filter > 0)
        {
            if (!hidden.Remove(Kinds[filter - 1]))
                hidden.Add(Kinds[filter - 1]);
        }
        else if (hidden.Count > 0)
        {
            hidden.Clear();
        }
        else
        {
            hidden.UnionWith(Kinds);
        }
        BeginChat(GUIScrollViewScrollType.Top);
    }

    /// <summary>
    /// Shows or hides the button to a gift, removes entries that have expired, and fills the list again if it was filled while it was
    /// hidden. Runs late in the frame, so that the button is right in the frame in which the list is filled.
    /// </summary>
    protected override void HookLate()
    {
        if (Obj_RewardGuide.IsAlive() && m_ScrollView is { Panel: { } panel } list)
            ShowGuide(giftIndex >= 0 && list.GetYPositionByIndex(giftIndex) < -panel.clipOffset.Y - (panel.height / 2), panel);
        long now = KServerTime.GetTime();
        // scroll to the end again if the player was there, because the wrong heights have moved it
        if (isUnmeasured)
            BeginChat(m_ScrollView?.Obj_NewDataNotice is { OwnActive: true } ? GUIScrollViewScrollType.Stay : GUIScrollViewScrollType.Top);
        else if (entries.Exists(entry => entry.expireTimeStamp > 0 && entry.expireTimeStamp <= now))
            BeginChat(GUIScrollViewScrollType.Stay);
    }

    /// <summary>Shows or hides <see cref="Obj_RewardGuide"/>, and makes room for it above the list.</summary>
    private void ShowGuide(bool on, Panel list)
    {
        if (Obj_RewardGuide!.OwnActive == on)
            return;
        Obj_RewardGuide.SetActive(on);
        list.topAnchor?.absolute = on ? -GuideHeight : 0;
        list.UpdateAnchors();
        m_ScrollView!.FollowView();
    }

    private void RefreshMissionInfo() => m_TeamMission.OrNone()?.Begin();

    private void BeginChatForDelegate() => BeginChat(GUIScrollViewScrollType.Top);

    private void RegistSlots(GUIMultipleScrollView list)
    {
        if (hasRows)
            return;
        hasRows = true;
        list.Initialize();
        list.RegistSlot<GUITeam_TeamChatSlot>(Row_Chat!);
        list.RegistSlot<GUITeam_TeamChatNoticeSlot>(Row_Notice!);
        list.RegistSlot<GUITeam_TeamChatEmoticon>(Row_Emoticon!);
        list.RegistSlot<GUITeam_TeamChatLumenPass>(Row_LumenPass!);
        list.RegistSlot<GUITeam_TeamChatReplayAndFriendly>(Row_Offer!);
    }

    /// <summary>Adds a new entry, unless its kind is hidden. A cancel message removes an entry, so the list is filled again.</summary>
    private void RecvChatData(TEAMCHAT entry)
    {
        if (entry.Tag != teamTag)
            return;
        if (entry.FilterType is TeamChatFilter.FriendlyMatch_Cancel or TeamChatFilter.CardExchange_Cancel)
        {
            BeginChat(GUIScrollViewScrollType.Stay);
            return;
        }
        ShowUnseenReplays();
        if (hidden.Contains(entry.FilterType))
            return;
        int first = entries.Count;
        Add(entry);
        for (int i = first; i < entries.Count; i++)
            AddSlot(i, false, true, true);
        AudioManager.PlayEtc2D(entry.uId == MainSystem.userId ? "sound/UI/chat_out" : "sound/UI/chat_in", false);
        if (entry.uId == MainSystem.userId)
            m_ScrollView.OrNone()?.RefreshPosition();
    }

    private void RemoveChatData(TEAMCHAT dropped)
    {
        int at = entries.IndexOf(dropped);
        if (at < 0)
            return;
        RemoveAt(at);
        // remove the date too if no entry of that day is left
        if (
            at > 0
            && entries[at - 1].FilterType == TeamChatFilter.Calendar
            && (at == entries.Count || entries[at].FilterType == TeamChatFilter.Calendar)
        )
            RemoveAt(at - 1);
        FindGift();
    }

    private void RemoveAt(int index)
    {
        entries.RemoveAt(index);
        m_ScrollView.OrNone()?.RemoveAt(index);
    }

    /// <summary>Adds an entry, preceded by a date if it is the first of its day.</summary>
    private void Add(TEAMCHAT entry)
    {
        if (entries.Count == 0 || entries[^1].dateTime.Date != entry.dateTime.Date)
        {
            TEAMCHAT day = new();
            day.SetCalendar(entry.Tag, entry.dateTime);
            entries.Add(day);
        }
        entries.Add(entry);
    }

    /// <summary>
    /// Returns an entry for each member who has bought the season's pass since the player joined the team. The entries of other members
    /// offer the player a gift.
    /// </summary>
    private static IEnumerable<TEAMCHAT> PassPosts()
    {
        int season = User.lumenPassSeasonId;
        if (
            User.PlayerTeam is not { } team
            || !User.GetLumenPassSchedule(season, out LumenPassSchedule terms)
            || terms.endTimestamp <= KServerTime.GetTime()
        )
            yield break;
        int joined = User.GetJoinedTimeStamp(MainSystem.userId);
        foreach (TeamMember member in team.members.Where(member => member.buyPassSeasonId == season && member.buyPassTimestamp >= joined))
        {
            TEAMCHAT post = new() { Tag = team.tag, expireTimeStamp = terms.endTimestamp };
            post.SetLumenPassPurchase(member.uid, member.nick, member.iconId, season, member.buyPassTimestamp);
            yield return post;
        }
    }

    private void FindGift() =>
        giftIndex = entries.FindLastIndex(static entry =>
            entry.FilterType == TeamChatFilter.LumenPassPurchase && GUITeam_TeamChatLumenPass.CanTake(entry)
        );

    private void ShowFilters()
    {
        for (int i = 0; i < m_Filters.Length; i++)
            m_Filters[i].OrNone()?.Set(i == 0 ? hidden.Count == 0 : !hidden.Contains(Kinds[i - 1]), false);
    }

    internal void ShowUnseenReplays()
    {
        int unseen = Chat.GetUnreadCount(enumChatContainer.Replay);
        Notice_Replay.Show(unseen > 0);
        Label_NoticeReplay.Write(Numerals.Of(unseen));
    }

    /// <param name="isNew">Whether the entry has just arrived. Only then an emoticon plays its sound.</param>
    private void AddSlot(int index, bool isImmediately, bool checkScreen, bool isNew)
    {
        if (index >= entries.Count || !m_ScrollView.IsAlive())
            return;
        isUnmeasured |= !Obj.Active;
        TEAMCHAT entry = entries[index];
        if (entry is { isNotice: true } or { isObserverEnd: true } or { FilterType: TeamChatFilter.Calendar })
            Put<GUITeam_TeamChatNoticeSlot>(row => row.SetInfo(entry));
        else if (entry.isEmoticon)
            Put<GUITeam_TeamChatEmoticon>(row => row.Set(entry, isNew));
        else if (entry.FilterType == TeamChatFilter.LumenPassPurchase)
            Put<GUITeam_TeamChatLumenPass>(row => row.SetInfo(entry, () => BeginChat(GUIScrollViewScrollType.Stay)));
        else if (entry.FilterType == TeamChatFilter.Chat)
            Put<GUITeam_TeamChatSlot>(row => row.SetInfo(entry));
        else
            Put<GUITeam_TeamChatReplayAndFriendly>(row => row.SetInfo(entry));

        void Put<T>(Action<T> fill)
            where T : Component
        {
            if (m_ScrollView!.AllocSlot<T>() is not { } row)
                return;
            fill(row);
            m_ScrollView.AddSlot<T>(row.Obj, index, isImmediately, checkScreen);
        }
    }
}
