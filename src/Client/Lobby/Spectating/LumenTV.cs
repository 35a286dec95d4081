/*
 * Builds the list of watchable battles from the TCP user table and lets the player choose a colour
 * filter. Opening the window runs Begin, which closes the filter, rebuilds the rows and scrolls to
 * the top. While the window follows user updates, each one rebuilds the rows but keeps the scroll
 * position. RefreshObserverList must run before BeginScrollView, because the scroll view takes its
 * count and rows from the shared list. The filter popup and its click handler are switched on and
 * off together.
 */
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_LumenTV() : PopupShell("ui/LumenTV/PopupLumenTv")
{
    public override bool onBack() => CloseSilently();
}

/// <summary>Lists battles of friends and of the team that the player can watch. A button searches for a battle of any player.</summary>
public sealed class LumenTV : GUIWindowBase
{
    /// <summary>
    /// One slot for all colours plus five for single colours. Slots beyond this count are not set
    /// up.
    /// </summary>
    private const int Colors = 6;

    public Toggle? Toggle_Alaram;

    /// <summary>Shown while there is nothing to watch.</summary>
    public SceneObject? Obj_Empty;

    public UILabel? Label_EmptyObserver;
    public UIReuseScrollView? m_ScrollView;
    public SceneObject? Obj_BottomNoticeArrow;
    public SceneObject? Popup_Filter;
    public SceneObject? filterBtn;
    public List<LumenTVColorFilterSlot> m_ColorFilterSlots = [];

    private List<LumenTVUserData> shown = [];

    private static UserData User => MainSystem.userData;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        Begin();
    }

    /// <summary>
    /// Also called by LumenTVObserverSlot when a clicked battle can no longer be watched, so it
    /// must work repeatedly while the window is open.
    /// </summary>
    public void Begin()
    {
        HideFilterPopup();
        Toggle_Alaram.OrNone()?.Set(Prefs.GetBool("_option_observeNotice", true), false);
        RefreshObserverList();
        BeginScrollView(GUIScrollViewScrollType.Top);
    }

    /// <summary>
    /// Hiding the filter also removes CheckClick, which would otherwise stay registered after the
    /// window has closed.
    /// </summary>
    public override void onClose()
    {
        HideFilterPopup();
        base.onClose();
    }

    [TrellisEventHandler]
    public void OnToggleChanged_Alaram() => Prefs.SetBool("_option_observeNotice", Toggle_Alaram is { value: true });

    [TrellisEventHandler]
    public void OnClick_FilterBtn()
    {
        UICamera.ExpectDoubleClick();
        if (Popup_Filter is { OwnActive: true })
            HideFilterPopup();
        else
            ShowFilterPopup();
    }

    [TrellisEventHandler]
    public void OnClick_MoveToBottom() => m_ScrollView.OrNone()?.SetDragAmount(0, 1, false);

    [TrellisEventHandler]
    public void OnClick_EnterLumenTV() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_MatchingLumenTvBg>(static window =>
        {
            if (window.GetUI<MatchingLumenTvBg>() is not { } search)
                return;
            search.Set(true);
            search.TryMatch();
        });

    /// <summary>
    /// Takes the first players from <c>UserTable</c> who can be watched, up to the limit of the list, and sorts them. The latest battle
    /// comes first.
    /// </summary>
    public void RefreshObserverList()
    {
        User.ObserverLastCheckTime_Team = User.ObserverLastCheckTime_Friend = KServerTime.GetTime();
        // Players who are neither friends nor team members become null and are dropped here, so
        // they don't use up places in the limit applied below.
        IEnumerable<LumenTVUserData> known = TcpUserInfoManager
            .Instance.UserTable.Values.Where(static info => info.CanObserve())
            .Select(Of)
            .OfType<LumenTVUserData>();
        // Battles with the same timestamp are ordered by point, lowest first.
        shown =
        [
            .. known
                .Take(OutGameConfigration.configData.MAX_SPECTATE_LIST)
                .OrderByDescending(static row => row.tcpUserinfo.ingame!.timestamp)
                .ThenBy(static row => row.point),
        ];
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
            TcpUserInfoManager.Instance.onUpdateTcpUserInfo += UpdateFromTcp;
        else
            TcpUserInfoManager.Instance.onUpdateTcpUserInfo -= UpdateFromTcp;
    }

    protected override void HookFrame()
    {
        // Shows the arrow until the view is within one cell of the last row's offset. With an
        // offset of 900 and cells of 100, it shows at 799 and hides at 800.
        if (m_ScrollView.IsAlive() && Obj_BottomNoticeArrow.IsAlive())
            Obj_BottomNoticeArrow.SetActive(
                m_ScrollView.Transform.LocalPosition.Y < m_ScrollView.GetScrollOffsetByIndex(shown.Count - 1).Y - m_ScrollView.CellHeight
            );
    }

    /// <summary>
    /// Someone who is both a friend and a team member is listed as a friend.
    /// </summary>
    private static LumenTVUserData? Of(TcpUserInfo info)
    {
        if (User.FindFriend(info.uid) is { } friend)
            return LumenTVUserData.Of(friend, info);
        return User.GetTeamMember(info.uid) is { } member ? LumenTVUserData.Of(member, info) : null;
    }

    /// <summary>
    /// The changed user is ignored, because any update can add, remove or reorder rows.
    /// </summary>
    private void UpdateFromTcp(TcpUserInfo info)
    {
        RefreshObserverList();
        BeginScrollView(GUIScrollViewScrollType.Stay);
    }

    private void BeginScrollView(GUIScrollViewScrollType scroll)
    {
        Obj_Empty.Show(shown.Count == 0);
        Label_EmptyObserver.Write(shown.Count == 0 ? StringTable.Get("TXT_SPECTATE_NONE") : "");
        m_ScrollView
            .OrNone()
            ?.Init(
                shown.Count,
                (item, index) =>
                {
                    // Reads the field when a row is filled, so the index is checked against the
                    // list current at that moment.
                    if (index < shown.Count)
                        item.Target?.Get<LumenTVObserverSlot>()?.SetInfo(shown[index]);
                },
                scrollType: scroll
            );
    }

    private void ShowFilterPopup()
    {
        // Slot 0 gets ALL; each later slot gets one bit: slot 1 gives 1 << 0 = 1, slot 5 gives 1
        // << 4 = 16.
        for (int i = 0; i < m_ColorFilterSlots.Count && i < Colors; i++)
            m_ColorFilterSlots[i]
                .SetInfo(
                    i == 0 ? enumCardColor.ALL : (enumCardColor)(1 << (i - 1)),
                    chosen =>
                    {
                        UserData.SettLumenTV_Colors(chosen);
                        HideFilterPopup();
                    }
                );
        Popup_Filter.Show(true);
        TrellisExtensions.AddClickDelegate(CheckClick);
    }

    private void HideFilterPopup()
    {
        Popup_Filter.Show(false);
        TrellisExtensions.RemoveClickDelegate(CheckClick);
    }

    private void CheckClick(SceneObject? surface)
    {
        // Clicks on the filter button are left to OnClick_FilterBtn, which toggles the popup
        // itself. Clicks inside the popup keep it open; a click that hits nothing closes it.
        if (surface == filterBtn || (surface != null && GantryObj.CheckTransform(Popup_Filter.OrNone()?.Transform, surface)))
            return;
        AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
        HideFilterPopup();
        // The handler is removed already. `true` also cancels the click, so that it does nothing but close the filter.
        TrellisExtensions.RemoveClickDelegate(CheckClick, true);
    }
}
