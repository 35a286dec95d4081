namespace RuneClash.Lobby;

// The buttons of the lobby and its menu that tell of news. Those without a click action of their own only carry the mark.

public sealed class UIBadgeBtnLobbyAttendance : UIBadgeBtn
{
    public override bool isNew => User.IsNewAttendance();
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

public sealed class UIBadgeBtnSubMenu : UIBadgeBtn
{
    public override bool isNew => User.IsNewMessage() || User.isNewOwnEmoticon || User.isNewCardOwn;
}

public sealed class UIBadgeBtnLobbyDeckEdit : UIBadgeBtn
{
    public override bool isNew => User.isNewOwnEmoticon;

    public override void OnClick() => SceneLobby.ShowDeckEditorUI();
}

public sealed class UIBadgeBtnLobbyMail : UIBadgeBtn
{
    public override bool isNew => User.IsNewMessage();

    public override void OnClick() => SceneLobby.TellNotReady();
}

public sealed class UIBadgeBtnLobbyPlayerInfo : UIBadgeBtn
{
    public override bool isNew => User.isNewFriend || User.isNewOwnPlayerIcon;

    public override void OnClick() => SceneLobby.TellNotReady();
}

public sealed class UIBadgeBtnLobbyShop : UIBadgeBtn
{
    public override void OnClick() => SceneLobby.TellNotReady();
}

public sealed class UIBadgeBtnLobbyLumenPass : UIBadgeBtn
{
    public override void OnClick() => SceneLobby.TellNotReady();
}

public sealed class UIBadgeBtnLobbyTeam : UIBadgeBtn
{
    public override void OnClick() => SceneLobby.TellNotReady();
}

public sealed class UIBadgeBtnDeckEditEmoticon : UIBadgeBtn
{
    public override bool isNew => User.isNewOwnEmoticon;
}

/// <summary>Somebody whom the player knows began a battle since he last looked.</summary>
public sealed class UIBadgeBtnLumenTV : UIBadgeBtn
{
    public override bool isNew
    {
        get
        {
            foreach (TcpUserInfo info in TcpUserInfoManager.Instance.UserTable.Values)
            {
                if (!info.CanObserve())
                    continue;
                if (User.GetTeamMember(info.uid) != null ? User.ObserverLastCheckTime_Team < info.Ingame_!.timestamp
                    : User.FindFriend(info.uid) != null && User.ObserverLastCheckTime_Friend < info.Ingame_!.timestamp)
                {
                    return true;
                }
            }
            return false;
        }
    }
}
