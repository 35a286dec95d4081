/*
 * Switches the player's team window between five pages and keeps its tabs and badges in step.
 * Begin subscribes to the badge news and opens a page, and End unsubscribes and closes it, so the
 * two belong together. A tab click runs through OnClickMenu to OpenPage, which ends the former
 * page, shows the new one, fills it with the team's data and redraws tabs and badges. Status is
 * the state they share: the tabs, the badges and the handlers for outside changes all read it to
 * decide what to update.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>The pages with the player's team. Off = none of them is open.</summary>
public enum UITeamMainStatus
{
    Chat = 0,
    Info = 1,
    FriendlyMatch = 2,
    CardExchange = 3,
    Shop = 4,
    /// <summary>
    /// Equals no page, so OpenPage(Off) hides all five pages, leaves every tab unselected and
    /// matches no case in Fill.
    /// </summary>
    Off = int.MaxValue,
}

/// <summary>Shows the player's team on five pages with tabs.</summary>
public sealed class GUITeam_Main : Component
{
    public UILabel? Label_Title;
    public Toggle? Btn_Chat;
    public Toggle? Btn_Info;
    public Toggle? Btn_FriendlyMatch;
    public Toggle? Btn_CardExchange;
    public Toggle? Btn_Shop;
    public GUITeam_ChatTestClass? m_Chat;
    public GUITeam_Info? m_Info;
    public GUITeam_FriendlyMatch? m_FriendlyMatch;
    public GUITeam_CardExchange? m_CardExchange;
    public GUITeam_Shop? m_Shop;

    /// <summary>
    /// The badges on the tabs. <see cref="Notice_Shop"/> is shown until the player first opens the shop. The others mark pages with news,
    /// and <see cref="Notice_CardExchange"/> is also shown until the player first opens that page.
    /// </summary>
    public SceneObject? Notice_Chat;
    public SceneObject? Notice_Friendly;
    public SceneObject? Notice_CardExchange;
    public SceneObject? Notice_Shop;

    public UIBadgeBtnTeamInfo? Badge_Info;

    /// <summary>
    /// Written only by OpenPage. While the info page waits for the server, this still names the
    /// former page.
    /// </summary>
    public UITeamMainStatus Status { get; private set; } = UITeamMainStatus.Off;

    private static UserData User => MainSystem.userData;

    private static TeamChatManager Chat => TeamChatManager.Instance;

    public void Begin(UITeamMainStatus page)
    {
        Label_Title.Write(User.PlayerTeamName);
        // Removing the handler first keeps a single subscription if Begin runs again without End,
        // for example to jump to another page.
        User.News.Badges -= RefreshUnreadNotice;
        User.News.Badges += RefreshUnreadNotice;
        OpenPage(page);
    }

    public void End()
    {
        User.News.Badges -= RefreshUnreadNotice;
        // Without this check, a second End would hide the pages and redraw the badges again for
        // nothing.
        if (Status != UITeamMainStatus.Off)
            OpenPage(UITeamMainStatus.Off);
    }

    /// <summary>Updates card requests, decks and Heralds, because they may have changed while another window covered the page.</summary>
    public void OnVisible()
    {
        // Chat, shop and Off have no branch, so nothing is updated for them here.
        if (Status == UITeamMainStatus.CardExchange)
            m_CardExchange.OrNone()?.OnVisible();
        else if (Status == UITeamMainStatus.FriendlyMatch)
            m_FriendlyMatch.OrNone()?.OnVisible();
        else if (Status == UITeamMainStatus.Info)
            m_Info.OrNone()?.UpdateOwnHerald();
    }

    [TrellisEventHandler]
    public void OnClick_Chat() => OnClickMenu(UITeamMainStatus.Chat);

    [TrellisEventHandler]
    public void OnClick_Info() => OnClickMenu(UITeamMainStatus.Info);

    [TrellisEventHandler]
    public void OnClick_FriendlyMatch() => OnClickMenu(UITeamMainStatus.FriendlyMatch);

    [TrellisEventHandler]
    public void OnClick_CardExchange()
    {
        // Stored before the page opens, because OpenPage finishes with RefreshUnreadNotice, which
        // reads this preference to decide whether the badge stays.
        NoteEntrance(ContentPrefsKey.TEAM_CARD_REQUEST_TAB_FIRST_OPEN);
        OnClickMenu(UITeamMainStatus.CardExchange);
        Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_Team_CardExchange);
    }

    [TrellisEventHandler]
    public void OnClick_TeamShop()
    {
        NoteEntrance(ContentPrefsKey.TEAM_SHOP_TAB_FIRST_OPEN);
        OnClickMenu(UITeamMainStatus.Shop);
        Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_Team_Shop);
    }

    /// <summary>Opens a page. For the info page, first asks the server for the members, because their data changes often.</summary>
    public void OnClickMenu(UITeamMainStatus page)
    {
        // A player without a team has no tag to ask for, so even the info page opens at once, but
        // OpenPage then leaves it unfilled.
        if (page != UITeamMainStatus.Info || User.PlayerTeam is not { } team)
        {
            OpenPage(page);
            return;
        }
        // Status has not changed yet, so this puts the tabs back to the former page until the
        // reply arrives. With Chat open and Info clicked, Chat stays selected meanwhile.
        SetBtnStatus();
        // The window may be closed before the reply arrives. End has then set Status to Off, and
        // the check below keeps the reply from opening a page again.
        Server.Ask<TeamInfoResponse>(
            new TeamInfoRequest(team.tag),
            reply =>
            {
                if (reply.team == null)
                {
                    MainSystem.ShowCenterToast(StringTable.Get("TXT_EXCEPTION_TEAM_INFO"));
                    User.ClearTeamInfo();
                }
                else if (Status != UITeamMainStatus.Off)
                    OpenPage(page);
            },
            Server.Stay
        );
    }

    /// <summary>
    /// Redraws only the info and chat pages. The chat keeps its scroll position, and the other
    /// pages get just the new title and badges.
    /// </summary>
    public void OnMembersChanged()
    {
        Label_Title.Write(User.PlayerTeamName);
        if (Status == UITeamMainStatus.Info)
        {
            // the page marks a new member, so the tab needs no badge for him
            User.SetAllTeamMemberSeen();
            m_Info.OrNone()?.OnMembersChanged();
        }
        else if (Status == UITeamMainStatus.Chat)
            m_Chat.OrNone()?.BeginChat(GUIScrollViewScrollType.Stay);
        RefreshUnreadNotice();
    }

    private static void NoteEntrance(ContentPrefsKey page)
    {
        if (!User.GetContentPref(page, false))
            User.SetContentPref(page, true);
    }

    private void OpenPage(UITeamMainStatus page)
    {
        UITeamMainStatus before = Status;
        // Set before the rest, because SetBtnStatus and RefreshUnreadNotice read Status and not
        // the parameter.
        Status = page;
        // Opening the same page again skips its End, yet Fill still begins it anew, so Begin and
        // Open on the pages must bear repeated calls. Info and shop have no End to call here.
        if (before == UITeamMainStatus.Chat && page != UITeamMainStatus.Chat)
            m_Chat.OrNone()?.End();
        else if (before == UITeamMainStatus.FriendlyMatch && page != UITeamMainStatus.FriendlyMatch)
            m_FriendlyMatch.OrNone()?.End();
        else if (before == UITeamMainStatus.CardExchange && page != UITeamMainStatus.CardExchange)
            m_CardExchange.OrNone()?.End();
        m_Chat.Show(page == UITeamMainStatus.Chat);
        m_Info.Show(page == UITeamMainStatus.Info);
        m_FriendlyMatch.Show(page == UITeamMainStatus.FriendlyMatch);
        m_CardExchange.Show(page == UITeamMainStatus.CardExchange);
        m_Shop.Show(page == UITeamMainStatus.Shop);
        SetBtnStatus();
        // Without a team the page is shown but not filled, while tabs and badges are still
        // updated.
        if (User.PlayerTeam is { } team)
            Fill(page, team);
        RefreshUnreadNotice();
    }

    private void Fill(UITeamMainStatus page, Team team)
    {
        switch (page)
        {
            case UITeamMainStatus.Chat:
                m_Chat.OrNone()?.Begin(team.tag);
                break;
            case UITeamMainStatus.Info:
                User.SetCacheTeamMemberSeen();
                User.SetAllTeamMemberSeen();
                Chat.SetTeamMessageChange(false);
                m_Info.OrNone()?.ClearPreviousData();
                m_Info.OrNone()?.Initialize(team, false, false);
                break;
            case UITeamMainStatus.FriendlyMatch:
                m_FriendlyMatch.OrNone()?.Begin();
                break;
            case UITeamMainStatus.CardExchange:
                m_CardExchange.OrNone()?.Open();
                break;
            case UITeamMainStatus.Shop:
                m_Shop.OrNone()?.Begin(GUIScrollViewScrollType.Top);
                break;
        }
    }

    private void SetBtnStatus()
    {
        Btn_Chat.OrNone()?.Set(Status == UITeamMainStatus.Chat, false);
        Btn_Info.OrNone()?.Set(Status == UITeamMainStatus.Info, false);
        Btn_FriendlyMatch.OrNone()?.Set(Status == UITeamMainStatus.FriendlyMatch, false);
        Btn_CardExchange.OrNone()?.Set(Status == UITeamMainStatus.CardExchange, false);
        Btn_Shop.OrNone()?.Set(Status == UITeamMainStatus.Shop, false);
    }

    private void RefreshUnreadNotice()
    {
        // this page shows the team's notice, so the player sees the change, and it counts as read
        if (Status == UITeamMainStatus.Info && TeamChatManager.TeamMessageChange)
        {
            // Cleared before the news is told. If telling it raises Badges, this method runs again
            // and must not enter this branch a second time.
            Chat.SetTeamMessageChange(false);
            User.News.TellTeamMembers();
        }
        m_Chat.OrNone()?.ShowUnseenReplays();
        // Either kind of unread entry is enough: 0 normal messages and 2 replays still show the
        // badge.
        Notice_Chat.Show(Chat.GetUnreadCount(enumChatContainer.Normal) > 0 || Chat.GetUnreadCount(enumChatContainer.Replay) > 0);
        Badge_Info.OrNone()?.onVisible();
        Notice_Friendly.Show(Chat.GetUnreadCount(enumChatContainer.FriendlyMatch) > 0);
        // Any one of three reasons shows the badge, so opening the page for the first time removes
        // only the last of them.
        Notice_CardExchange.Show(
            User.isWishGranted
                || Chat.GetUnreadCount(enumChatContainer.CardExchange) > 0
                || !User.GetContentPref(ContentPrefsKey.TEAM_CARD_REQUEST_TAB_FIRST_OPEN, false)
        );
        Notice_Shop.Show(!User.GetContentPref(ContentPrefsKey.TEAM_SHOP_TAB_FIRST_OPEN, false));
    }
}
