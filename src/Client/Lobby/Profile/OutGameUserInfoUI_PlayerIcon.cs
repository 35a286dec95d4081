using K.HTTP;
using K.Network;

namespace RuneClash.Lobby;

/// <summary>Page with the player icons. The player can choose among those that he has. The others say how to get them.</summary>
public sealed class OutGameUserInfoUI_PlayerIcon : GUIWindowBase
{
    public UIReuseScrollView? m_ScrollView;
    public UILabel? Label_UnlockIconCount;

    /// <summary>Shortest time between two choices, in seconds.</summary>
    public float ClickDelay = 1;

    private List<PlayerIconProperty> icons = [];
    private double lastChoice;

    private static UserData User => MainSystem.userData;

    /// <summary>
    /// Fills the page. No icon can be chosen during the first `ClickDelay` seconds, because a click may still be meant for the previous
    /// page.
    /// </summary>
    public void Begin()
    {
        // Leave out the icons of later season passes, but not those that the player has. The passes are numbered anew each year, so his
        // icon of last year can have a higher number than the present pass.
        icons =
        [
            .. User
                .PlayerIcons.Select(static icon => DB_OutGame.Instance.FindPlayerIconProperty(icon.id))
                .OfType<PlayerIconProperty>()
                .Where(static row => row.LUMENPASS_GROUP_ID <= User.CurrentLumenPass.group_id || User.IsHavePlayerIconById(row.GetKey()))
                .OrderBy(static row => row.DISPLAY)
                .ThenBy(static row => row.GetKey()),
        ];
        lastChoice = Clock.UnscaledNow;
        ShopManager.Instance.BuyPacketSucc -= Refresh;
        ShopManager.Instance.BuyPacketSucc += Refresh;
        UpdateBadges();
        m_ScrollView
            .OrNone()
            ?.Init(
                icons.Count,
                (item, index) =>
                {
                    if (item.Target?.Get<PlayerIconSlot>() is not { } slot)
                        return;
                    slot.SetInfo(icons[index], OnSelectSlot);
                    slot.SetSelect(icons[index].GetKey() == User.PlayerIconId);
                }
            );
    }

    public void Refresh()
    {
        UpdateBadges();
        m_ScrollView.OrNone()?.Refresh();
    }

    public override void onClose()
    {
        ShopManager.Instance.BuyPacketSucc -= Refresh;
        if (Obj.Active)
            User.SetOwnAllPlayerIconSeen();
        base.onClose();
    }

    /// <summary>Finds the new icons, and updates the badges and the counter.</summary>
    private void UpdateBadges()
    {
        User.SetCacheOwnAllPlayerIcon();
        Obj.Above<OutGameUserInfoUI_Popup>()?.BadgeRefresh();
        Label_UnlockIconCount.Say("TXT_PLAYER_ICON_COUNT", icons.Count(static row => User.IsHavePlayerIconById(row.GetKey())), icons.Count);
    }

    private void OnSelectSlot(int id)
    {
        if (Clock.UnscaledNow - lastChoice < ClickDelay || id == User.PlayerIconId)
            return;
        lastChoice = Clock.UnscaledNow;
        MainSystem.HttpClient?.send<ChangePlayerIconResponse>(
            new ChangePlayerIconRequest(id),
            reply =>
            {
                if (!reply.IsSuccess())
                    return true;
                Refresh();
                TcpClients.Instance.chat.Send_FriendInfoUpdate();
                // the list of members shows it, too
                User.News.TellTeamMembers();
                return true;
            },
            static _ => { }
        );
    }
}
