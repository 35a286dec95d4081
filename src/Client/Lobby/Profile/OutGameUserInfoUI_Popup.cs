using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_OutGameUserInfoPopup() : PopupShell("ui/lobby/popup_UserInfoUI");

/// <summary>
/// Shows the profile of a player. Other profiles and teams can be opened from it. When the player goes back, the window shows the earlier
/// profile again.
/// </summary>
public sealed class OutGameUserInfoUI_Popup : GUIWindowBase
{
    public enum UserInfoUIWindows
    {
        BasicInfo,
        BattleInfo,
        Friend,
        PlayerIcon,
    }

    public UILabel? Label_CurPlayerName;
    public UILabel? Label_CurPlayerTag;
    public Table? Table_Name;

    /// <summary>Only shown in the player's own profile.</summary>
    public SceneObject? Btn_Rename;

    public OutGameUserInfoUI_BasicInfo? BasicInfo;
    public OutGameUserInfoUI_BattleInfo? BattleInfo;
    public PopupFriend? FriendInfo;
    public OutGameUserInfoUI_PlayerIcon? PlayerIcon;

    public UIButtonSwitch? Btn_Basic;
    public UIButtonSwitch? Btn_BattleInfo;
    public UIButtonSwitch? Btn_FriendInfo;
    public Grid? Table_Btn;
    public SceneObject? Obj_InfoGroup;
    public SceneObject? Obj_IconGroup;
    public SceneObject? Btn_PreviousBack;

    /// <summary>Shown if there is a player to show.</summary>
    public SceneObject? Obj_On;

    /// <summary>Shown if there is no player to show.</summary>
    public SceneObject? Obj_Off;

    public UIBadgeBtn[] badgeBtn = [];

    private readonly List<DuplicatedWindow_UserInfo> stack = [];

    /// <summary>Whether a page hides this popup.</summary>
    private bool isCovered;

    public DuplicatedWindow_UserInfo? CurrentData => stack.Count == 0 ? null : stack[^1];

    public int CurrentDataCount => stack.Count;

    private UserInfoUIWindows Page => CurrentData?.Page ?? UserInfoUIWindows.BasicInfo;

    public Team? Team => CurrentData?.Data?.fteam is { tag: not (null or "") } team ? team : null;

    public bool IsOwn => CurrentData?.Data?.fuser?.uid == MainSystem.userId;

    /// <summary>The player's own profile each time that it is in <see cref="stack"/>.</summary>
    private IEnumerable<UserInfoResponse> OwnProfiles =>
        stack.Select(static profile => profile.Data).OfType<UserInfoResponse>().Where(static data => data.fuser?.uid == MainSystem.userId);

    /// <summary>
    /// The popup, also while it is closed, because it still has the profiles that it will show again. null if it was not opened in this
    /// scene yet.
    /// </summary>
    internal static OutGameUserInfoUI_Popup? View =>
        MainSystem.wasCreated ? MainSystem.GUIMgr.GetUI<GUIWindow_OutGameUserInfoPopup>()?.Obj.Below<OutGameUserInfoUI_Popup>(true) : null;

    /// <summary>Shows the profile again. Windows that were opened from it call this when the player goes back.</summary>
    public static void CheckReshowDelegate() => View?.CheckReshowPopup();

    public static int GetStackDataCount() => View?.CurrentDataCount ?? 0;

    /// <summary>Updates the icon after the player has chosen another one.</summary>
    public static void TakePlayerIcon()
    {
        if (View is not { } view)
            return;
        foreach (UserInfoResponse own in view.OwnProfiles)
            own.fuser!.iconId = MainSystem.userData.PlayerIconId;
        if (view is { IsOwn: true, Page: UserInfoUIWindows.BasicInfo })
            view.RefreshUI();
    }

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        isCovered = false;
        _owner?.SetOverrideOnClickUI(_ => OnClick_ForceExit());
    }

    public override void onInvisible()
    {
        base.onInvisible();
        isCovered = true;
    }

    /// <summary>
    /// Updates the profile after a page has covered it, because the player may have got cards or a picture, or chosen another deck there.
    /// </summary>
    public override void onEnable()
    {
        base.onEnable();
        if (!isCovered)
            return;
        isCovered = false;
        if (IsOwn)
            AskForOwn();
        else
            RefreshUI();
        if (Page == UserInfoUIWindows.PlayerIcon)
            PlayerIcon.OrNone()?.Refresh();
    }

    public void Begin(UserInfoResponse? response, UserInfoUIWindows windowType, Action? closeAct, Func<int>? previousDataCountFunc)
    {
        User? user = response is { _error: not (int)Result.NO_FRIEND_ACCOUNT } ? response.fuser : null;
        Obj_On.Show(user != null);
        Obj_Off.Show(user == null);
        Table_Btn.Show(user != null);
        Label_CurPlayerTag.Show(user != null);
        if (user == null)
        {
            Label_CurPlayerName.Say("TXT_PROFILE_TITLE");
            Btn_PreviousBack.Show(false);
            Btn_Rename.Show(false);
            Table_Name.OrNone()?.Reposition();
            return;
        }
        stack.Add(
            new()
            {
                Data = response,
                Page = windowType,
                CloseAct = closeAct,
                PreviousDataCountFunc = previousDataCountFunc,
            }
        );
        // only the player's own profile has these pages
        SetPage(
            !IsOwn && windowType is UserInfoUIWindows.Friend or UserInfoUIWindows.PlayerIcon ? UserInfoUIWindows.BasicInfo : windowType
        );
        SetData(user);
        RefreshUI();
    }

    /// <summary>Shows the last profile in <see cref="stack"/> again.</summary>
    public void Begin()
    {
        if (CurrentData?.Data?.fuser is not { } user)
        {
            CloseWindow(true);
            return;
        }
        SetPage(Page);
        SetData(user);
        if (Page == UserInfoUIWindows.Friend)
            FriendInfo.OrNone()?.ComeBack();
        else
            RefreshPage();
        RefreshButtons();
    }

    /// <summary>Switches to a page without filling it. <see cref="RefreshUI"/> fills it.</summary>
    public void SetPage(UserInfoUIWindows windowType)
    {
        CurrentData?.Page = windowType;
        Obj_InfoGroup.Show(windowType != UserInfoUIWindows.PlayerIcon);
        Obj_IconGroup.Show(windowType == UserInfoUIWindows.PlayerIcon);
        Btn_Basic.OrNone()?.Set(windowType == UserInfoUIWindows.BasicInfo);
        Btn_BattleInfo.OrNone()?.Set(windowType == UserInfoUIWindows.BattleInfo);
        Btn_FriendInfo.OrNone()?.Set(windowType == UserInfoUIWindows.Friend);
        BasicInfo.Show(windowType == UserInfoUIWindows.BasicInfo);
        BattleInfo.Show(windowType == UserInfoUIWindows.BattleInfo);
        FriendInfo.Show(windowType == UserInfoUIWindows.Friend);
    }

    public void RefreshUI()
    {
        RefreshPage();
        RefreshButtons();
    }

    private void RefreshPage()
    {
        switch (Page)
        {
            case UserInfoUIWindows.BasicInfo:
                BasicInfo.OrNone()?.Begin(this);
                break;
            case UserInfoUIWindows.BattleInfo:
                BattleInfo.OrNone()?.Begin(this);
                break;
            case UserInfoUIWindows.Friend:
                FriendInfo.OrNone()?.OnInit();
                break;
            default:
                PlayerIcon.OrNone()?.Begin();
                break;
        }
    }

    private void RefreshButtons()
    {
        Btn_PreviousBack.Show(CurrentData?.PreviousDataCountFunc?.Invoke() > 0);
        BadgeRefresh();
    }

    public void BadgeRefresh()
    {
        foreach (UIBadgeBtn button in badgeBtn)
            if (button.IsAlive())
                button.onVisible();
    }

    [TrellisEventHandler]
    public void OnClick_Rename()
    {
        // Usually `NoticeManager` opens the popup as a notice. While notices have to wait, open it directly, because the player has asked
        // for it.
        if (NoticeManager.Instance.IsPause())
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNickInput>(window => window.GetUI<PopupNickInput>()?.Show(TakeName, null));
        else
            NoticeManager.Instance.AddIfNotExist<Notice_PopupNickInput>().SetData(true, TakeName, null);
    }

    /// <summary>
    /// Opens the first page. Marks all new player icons as seen, because the player may come from the page with the icons.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_BasicInfo()
    {
        if (Page == UserInfoUIWindows.BasicInfo)
            return;
        MarkPicturesSeen();
        Open(UserInfoUIWindows.BasicInfo);
    }

    [TrellisEventHandler]
    public void OnClick_BattleInfo() => Open(UserInfoUIWindows.BattleInfo);

    [TrellisEventHandler]
    public void OnClick_Friend() => Open(UserInfoUIWindows.Friend);

    public void OnClick_PlayerIconChange()
    {
        if (IsOwn)
            Open(UserInfoUIWindows.PlayerIcon);
    }

    [TrellisEventHandler]
    public void OnClick_Previous()
    {
        // the earlier profile is shown in this window too, so there is no need to close it
        if (stack.Count > 1 && CurrentData?.CloseAct == CheckReshowDelegate)
        {
            stack.RemoveAt(stack.Count - 1);
            AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
            UICamera.ExpectDoubleClick();
            UICamera.Refill(Transform, Begin);
            return;
        }
        CloseWindow(true);
        if (CurrentData is not { } closed)
            return;
        stack.RemoveAt(stack.Count - 1);
        closed.CloseAct?.Invoke();
    }

    /// <summary>Closes the popup without showing the earlier profiles and teams again.</summary>
    [TrellisEventHandler]
    public void OnClick_ForceExit()
    {
        ClearPreviousData();
        CloseWindow(true);
        GUITeam_Info.CloseAll();
    }

    /// <summary>Closes the popup, and forgets all profiles that were opened in it.</summary>
    internal static void CloseAll()
    {
        if (View is not { } popup)
            return;
        popup.ClearPreviousData();
        if (popup.Obj.Active)
            popup.CloseWindow(false);
    }

    public void ClearPreviousData() => stack.Clear();

    /// <summary>Shows the popup again. Does nothing if it is still open, or if it has no profile to show.</summary>
    public void CheckReshowPopup()
    {
        if (CurrentData != null && _owner?.IsVisible() != true)
            MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(static window => window.GetUI<OutGameUserInfoUI_Popup>()?.Begin());
    }

    public override bool onBack()
    {
        if (Page == UserInfoUIWindows.PlayerIcon)
            OnClick_BasicInfo();
        else
            OnClick_Previous();
        return false;
    }

    protected override void Follow(bool isOn)
    {
        PlayerNews news = MainSystem.userData.News;
        if (isOn)
        {
            news.Friends += BadgeRefresh;
            news.TeamMembers += AskForOwn;
            news.TeamEntered += AskForOwn;
            news.TeamLeft += AskForOwn;
        }
        else
        {
            news.Friends -= BadgeRefresh;
            news.TeamMembers -= AskForOwn;
            news.TeamEntered -= AskForOwn;
            news.TeamLeft -= AskForOwn;
        }
    }

    /// <summary>Updates the player's own profile, for example after he has joined or left a team.</summary>
    private void AskForOwn()
    {
        if (CurrentData is { Data: not null } shown && IsOwn)
            Server.Refresh<UserInfoResponse>(
                new UserInfoRequest(MainSystem.userId),
                reply =>
                {
                    shown.Data = reply;
                    if (CurrentData == shown && Page is UserInfoUIWindows.BasicInfo or UserInfoUIWindows.BattleInfo)
                        RefreshUI();
                }
            );
    }

    /// <summary>Updates the player's own profile, to which he can go back, after he has copied the deck of another player.</summary>
    internal void TakeDeck(SimpleDeck copy)
    {
        foreach (UserInfoResponse own in OwnProfiles)
            own.fdeck = new()
            {
                hrId = copy.hrId,
                hrSkinId = copy.hrSkinId,
                hrLevel = copy.hrLevel,
                mapColor = copy.mapColor,
                slots = copy.slots,
            };
        MainSystem.userData.News.TellTeamMembers();
    }

    private void TakeName()
    {
        MainUI.Shown?.UpdateNick();
        foreach (UserInfoResponse own in OwnProfiles)
            own.fuser!.nick = MainSystem.userData.nick;
        if (IsOwn)
            SetData(CurrentData!.Data!.fuser!);
        MainSystem.userData.News.TellTeamMembers();
    }

    private static void MarkPicturesSeen()
    {
        MainSystem.userData.SetOwnAllPlayerIconSeen();
        MainSystem.userData.RefreshMainUIBadge();
    }

    private void Open(UserInfoUIWindows windowType)
    {
        if (Page == windowType)
            return;
        if (Page == UserInfoUIWindows.PlayerIcon)
            MarkPicturesSeen();
        SetPage(windowType);
        RefreshUI();
    }

    private void SetData(User user)
    {
        Label_CurPlayerName.Say("TXT_PROFILE_POPUP_TITLE", user.nick);
        Label_CurPlayerTag.Write($"#{user.nickTag}");
        Btn_Rename.Show(IsOwn);
        Table_Name.OrNone()?.Reposition();
        Btn_FriendInfo.Show(IsOwn);
        Table_Btn.OrNone()?.Reposition();
    }
}
