using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A friend in the list. A click opens his menu.</summary>
public sealed class FriendSlot : UserSlot
{
    /// <summary>Marks a friend who is new in the list. A click on the row removes the mark.</summary>
    public SceneObject? Obj_Badge;

    public override void Refresh()
    {
        base.Refresh();
        Obj_Badge.Show(!MainSystem.userData.GetCacheFriendSeen(userData.uid));
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        MainSystem.userData.SetCacheFriendSeen(userData.uid, true);
        Obj_Badge.Show(false);
        Vec3 place = Touch.MouseToTrellisPosition();
        MainSystem.GUIMgr.ShowUI<GUIWindow_FriendPopupMenu>(window =>
            window.GetUI<PopupFriend_PopupMenu>()?.Begin(popupFriend!, userData, place)
        );
    }

    protected override void HookEnabled()
    {
        base.HookEnabled();
        TcpUserInfoManager.Instance.onUpdateTcpUserInfo += Follow;
        // the friend's state may have changed while the row was hidden
        if (popupFriend != null)
            Refresh();
    }

    protected override void HookDisabled()
    {
        TcpUserInfoManager.Instance.onUpdateTcpUserInfo -= Follow;
        base.HookDisabled();
    }

    private void Follow(TcpUserInfo info)
    {
        if (info.uid == userData.uid)
            Refresh();
    }
}
