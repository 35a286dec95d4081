using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_FriendPopupMenu : PopupShell
{
    public GUIWindow_FriendPopupMenu()
        : base("ui/popup/PopupFriend_Menu") => m_IsUseBlur = false;

    public override bool onBack() => CloseSilently();
}

/// <summary>What can be done about a friend, beside where he was touched.</summary>
public sealed class PopupFriend_PopupMenu : TouchMenu
{
    /// <summary>Of one entry, and of the ground above and below all of them.</summary>
    public int M_BTN_HEIGHT = 70;
    public int M_BTN_OFFSET = 30;

    public SceneObject? Obj_Team;
    public Grid? Grid;

    private PopupFriend? parent;
    private Friend friend = new();

    /// <param name="place">Where he was touched.</param>
    public void Begin(PopupFriend parent, Friend friend, Vec3 place)
    {
        (this.parent, this.friend) = (parent, friend);
        bool hasTeam = friend.teamTag.Length > 0;
        Obj_Team.Show(hasTeam);
        Grid.OrNone()?.Reposition();
        Spr_BG.OrNone()?.height = M_BTN_OFFSET + (hasTeam ? 3 : 2) * M_BTN_HEIGHT;
        PutAt(place);
    }

    [TrellisEventHandler]
    public void OnClick_Profile()
    {
        CloseWindow(false);
        PopupFriend.OnPlayerInfo(friend);
    }

    /// <summary>Whoever goes on from there to a member comes back all the way.</summary>
    [TrellisEventHandler]
    public void OnClick_TeamInfo()
    {
        CloseWindow(false);
        SceneLobby.ShowTeamInfo(friend.teamTag, OutGameUserInfoUI_Popup.CheckReshowDelegate, OutGameUserInfoUI_Popup.GetStackDataCount);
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
            null
        );
}
