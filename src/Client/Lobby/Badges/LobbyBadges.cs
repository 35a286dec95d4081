namespace RuneClash.Lobby;

// Badges, most of them on buttons. If a class has its own `OnClick`, the layout calls it when the player clicks the button.

/// <summary>Shows a badge while the player can take today's reward of an attendance calendar.</summary>
public sealed class UIBadgeBtnLobbyAttendance : UIBadgeBtn
{
    /// <summary>null means all calendars.</summary>
    public K.HTTP.Attendance? Calendar { get; set; }

    public override bool isNew => Calendar?.canReceive ?? User.IsNewAttendance();
}

public sealed class UIBadgeBtnLobbyEvent : UIBadgeBtn
{
    public override bool isNew => User.IsNewAttendance();
}

public sealed class UIBadgeBtnLobbyCardBook : UIBadgeBtn
{
    public override bool isNew => User.isNewCardOwn;
}

public sealed class UIBadgeBtnLobbyCardMaking : UIBadgeBtn
{
    public override bool isNew => User.isNewCardTraining;
}

public sealed class UIBadgeBtnSubPopupFriend : UIBadgeBtn
{
    public override bool isNew => User.isNewFriend;
}

/// <summary>The menu button. Its badge stands for new emoticons and card trainings, which are opened from the menu.</summary>
public sealed class UIBadgeBtnSubMenu : UIBadgeBtn
{
    public override bool isNew => User.isNewOwnEmoticon || User.isNewCardTraining;
}

public sealed class UIBadgeBtnLobbyDeckEdit : UIBadgeBtn
{
    public override bool isNew => User.isNewCardOwn || User.isNewOwnHr || User.isNewOwnSkin;

    /// <summary>The player can upgrade a card of one of his decks.</summary>
    public override bool isNew2 => Array.Exists(User.decks ?? [], User.CanRaise);

    public override void OnClick() => SceneLobby.ShowDeckEditorUI();
}

public sealed class UIBadgeBtnLobbyMail : UIBadgeBtn
{
    public override bool isNew => User.IsNewMessage();

    public override void OnClick() => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessage>();
}

public sealed class UIBadgeBtnLobbyPlayerInfo : UIBadgeBtn
{
    public override bool isNew => User.isNewFriend || User.isNewOwnPlayerIcon;

    public override void OnClick() => SceneLobby.ShowUserInfoUI(MainSystem.userId, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
}

public sealed class UIBadgeBtnPlayerInfoFriend : UIBadgeBtn
{
    public override bool isNew => User.isNewFriend;

    public override void OnClick() => Obj.Above<OutGameUserInfoUI_Popup>()?.OnClick_Friend();
}

public sealed class UIBadgeBtnPlayerInfoPlayerIcon : UIBadgeBtn
{
    public override bool isNew => User.isNewOwnPlayerIcon;

    public override void OnClick() => Obj.Above<OutGameUserInfoUI_Popup>()?.OnClick_PlayerIconChange();
}

public sealed class UIBadgeBtnLobbyShop : UIBadgeBtn
{
    protected override bool isClosed => !K.Utils.ContentLock.IsOpen(eContentLockType.Shop);

    public override bool isNew => ShopManager.Instance.IsFreeShopDaily() || ShopManager.Instance.IsNewShopDaily();

    public override bool isNew2 => ShopManager.Instance.IsNewShopPackageHash() || ShopManager.Instance.IsNewShopDataTab();

    public override void OnClick()
    {
        if (isClosed)
            SceneLobby.TellLocked(eContentLockType.Shop);
        else
            SceneLobby.ShowShopUI();
    }
}

public sealed class UIBadgeBtnLobbyLumenPass : UIBadgeBtn
{
    protected override bool isClosed => !K.Utils.ContentLock.IsOpen(eContentLockType.LumenPass);

    public override bool isNew => User.isNewLumenPassSeason;

    public override bool isNew2 => User.isNewLumenPassReward || User.isLumenPassQuestNew || User.isLumenPassQuestClear;

    public override void OnClick() =>
        MainUI.Enter(
            ContentPrefsKey.CONTENT_LOCK_FIRST_ENTRANCE_LUMENPASS,
            static () =>
            {
                UserData.lumenPassCurSeasonId = User.lumenPassSeasonId;
                SceneLobby.ShowLumenPassUI();
            }
        );
}

public sealed class UIBadgeBtnLobbyTeam : UIBadgeBtn
{
    protected override bool isClosed => !K.Utils.ContentLock.IsOpen(eContentLockType.Team);

    public override bool isNew => User.isNewTeamMessage || User.isNewTeamMember || TeamChatManager.TeamMessageChange;

    public override void OnClick()
    {
        if (isClosed)
            SceneLobby.TellLocked(eContentLockType.Team);
        else
            MainUI.Enter(ContentPrefsKey.CONTENT_LOCK_FIRST_ENTRANCE_TEAM, static () => GUITeam.Open());
    }
}

/// <summary>Shows a badge when the player's team has a new member or a new notice.</summary>
public sealed class UIBadgeBtnTeamInfo : UIBadgeBtn
{
    public override bool isNew => User.isNewTeamMember || TeamChatManager.TeamMessageChange;

    protected override void HookEnabled() => onVisible();
}

/// <summary>Marks a quest of the Lumen Pass that the player has not seen yet.</summary>
public sealed class UIBadgeBtnLumenPassQuest : UIBadgeBtn
{
    public UserData.QuestItem? Quest { get; set; }

    public override bool isNew => Quest is { newFlag: true };
}

public sealed class UIBadgeBtnLobbyArena : UIBadgeBtn
{
    /// <summary>Describes the arena, or says that the player has not finished his battles there yet.</summary>
    public UILabel? noteLabel;

    protected override bool isClosed => !K.Utils.ContentLock.IsOpen(eContentLockType.Arena);

    public override bool isNew => User.isNewArenaReward;

    public override bool isNew2 => !IsInProgress && User.isNewArena;

    /// <summary>
    /// The player's run in his current arena is not over, and no arena reward waits for him. `ArenaCurModeData` can't tell that, because it
    /// is only updated when the server sends the list of modes.
    /// </summary>
    private static bool IsInProgress => !User.isNewArenaReward && User.ArenaModeDatas.Exists(HasRun);

    public override void onVisible()
    {
        base.onVisible();
        noteLabel.Say(IsInProgress ? "TXT_LOBBY_ARENA_RUN" : "TXT_LOBBY_ARENA_DESC");
    }

    public override void OnClick()
    {
        if (isClosed)
            SceneLobby.TellLocked(eContentLockType.Arena);
        else
            User.ShowServerNoticePopup(ServerNoticeEnum.Maintenance, GUIOutgameModeSystem.OpenArena);
    }

    private static bool HasRun(ModeInfoData mode)
    {
        int season = mode.m_Info!.seasonId;
        return season == User.USER?.modeSeasonId
            && User.GetModeStatus(season, mode.m_Table!.EVENT_ID) is ModeSystemJoinStatus.Joined or ModeSystemJoinStatus.Mid_Reward;
    }
}

public sealed class UIBadgeBtnDeckEditEmoticon : UIBadgeBtn
{
    public override bool isNew => User.isNewOwnEmoticon;
}

/// <summary>
/// Shows a badge when a friend or a team member has begun a battle that can be watched, and that the player has not seen in a list yet.
/// </summary>
public sealed class UIBadgeBtnLumenTV : UIBadgeBtn
{
    public override bool isNew
    {
        get
        {
            foreach (TcpUserInfo info in TcpUserInfoManager.Instance.UserTable.Values)
                if (info.CanObserve() && IsNewBattle(info.uid, info.Ingame_!.timestamp))
                    return true;
            return false;
        }
    }

    private static bool IsNewBattle(long player, long begin)
    {
        if (User.GetTeamMember(player) != null)
            return User.ObserverLastCheckTime_Team < begin;
        return User.FindFriend(player) != null && User.ObserverLastCheckTime_Friend < begin;
    }
}
