using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_FriendPopupMenu : PopupShell
{
    public GUIWindow_FriendPopupMenu()
        : base("ui/popup/PopupFriend_Menu") => m_IsUseBlur = false;

    public override bool onBack() => CloseSilently();
}

/// <summary>The menu of a friend, at the position of the click. It can offer to invite him to the player's team.</summary>
public sealed class PopupFriend_PopupMenu : OwnTeamMenu
{
    /// <summary>Height of an entry.</summary>
    public int M_BTN_HEIGHT = 70;

    /// <summary>Sum of the margins above the first and below the last entry.</summary>
    public int M_BTN_OFFSET = 30;

    public SceneObject? Obj_Team;

    /// <summary>Shown instead of <see cref="Obj_Team"/> if only the player has a team.</summary>
    public SceneObject? Obj_Invite;

    public Grid? Grid;

    private PopupFriend? parent;
    private Friend friend = new();

    /// <param name="place">The position of the click.</param>
    public void Begin(PopupFriend parent, Friend friend, Vec3 place)
    {
        (this.parent, this.friend) = (parent, friend);
        bool hasTeam = friend.teamTag.Length > 0;
        bool canInvite = !hasTeam && MainSystem.userData.PlayerTeam != null;
        Obj_Team.Show(hasTeam);
        Obj_Invite.Show(canInvite);
        Grid.OrNone()?.Reposition();
        Spr_BG.OrNone()?.height = M_BTN_OFFSET + (hasTeam || canInvite ? 3 : 2) * M_BTN_HEIGHT;
        PutAt(place);
    }

    [TrellisEventHandler]
    public void OnClick_Profile()
    {
        CloseWindow(false);
        PopupFriend.OnPlayerInfo(friend);
    }

    /// <summary>Opens the team of the friend. When the player goes back, he sees the friend list again.</summary>
    [TrellisEventHandler]
    public void OnClick_TeamInfo()
    {
        CloseWindow(false);
        SceneLobby.ShowTeamInfo(friend.teamTag, OutGameUserInfoUI_Popup.CheckReshowDelegate, OutGameUserInfoUI_Popup.GetStackDataCount);
    }

    [TrellisEventHandler]
    public void OnClick_Invite()
    {
        CloseWindow(false);
        if (MainSystem.userData.PlayerTeam is { } team)
            GUITeam_InviteTypeSelect.Invite(team, friend);
    }

    [TrellisEventHandler]
    public void OnClick_Delete() =>
        MainSystem.GUIMgr.ShowPopupOkCancel(
            StringTable.GetFormat("TXT_FRIEND_DELETE", friend.nick),
            () =>
            {
                CloseWindow(true);
                parent?.OnRemove_Friend(friend.uid);
            },
            cancel: null
        );
}
