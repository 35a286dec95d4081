using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A player in a list, with his rank and his online state.</summary>
public abstract class UserSlot : cUIScrollListBase
{
    /// <summary>Opacity of the picture of a player who is offline.</summary>
    private const float Away = 0.55f;

    public UILabel? nick;
    public UILabel? teamName;
    public UILabel? taglabel;
    public UILabel? time;
    public UILabel? rankPoint;
    public UISprite? icon;
    public UISprite? lastHrIcon;
    public UISprite? playerIcon;
    public UISprite? masteryIcon;

    /// <summary>Shown while the player is online.</summary>
    public SceneObject? loginingRoot;

    /// <summary>Shown while his battle can be watched.</summary>
    public SceneObject? observeBtn;

    public Grid? btnGrid;

    /// <summary>null until the row shows a player.</summary>
    protected PopupFriend? popupFriend { get; private set; }

    protected Friend userData { get; private set; } = new();

    private TcpUserInfo? Presence => TcpUserInfoManager.Instance.FindUserInfo(userData.uid);

    public void OnInit(PopupFriend popupFriend, Friend userData)
    {
        (this.popupFriend, this.userData) = (popupFriend, userData);
        Refresh();
    }

    public virtual void Refresh()
    {
        TcpUserInfo? presence = Presence;
        // the chat server reports only friends and team members; for others, use the state that came with the list
        bool isThere = presence?.IsOnline() ?? userData.onlineState != 0;
        nick.Write(userData.nick);
        teamName.WriteOrHide(userData.teamName);
        taglabel.Write($"#{userData.uid}");
        Pictures.ShowRank(icon, userData.rank);
        time.Age(() =>
            isThere ? StringTable.Get(presence is { IsFighting: true } ? "TXT_USER_STATE_INGAME" : "TXT_ONLINE") : LastSeen(presence)
        );
        loginingRoot.Show(isThere);
        observeBtn.Show(presence?.CanObserve() == true);
        Pictures.ShowHerald(lastHrIcon, userData.lastHrId, userData.lastHrSkinId);
        Pictures.ShowFace(playerIcon, userData.iconId);
        PlayerIconUtil.SetSpriteColor(playerIcon, userData.rank);
        playerIcon.OrNone()?.alpha = isThere ? 1 : Away;
        rankPoint.Write(StringTable.GetNumber("N0", userData.point));
        Pictures.ShowMastery(masteryIcon, userData.lastHrMasteryPoint);
        btnGrid.OrNone()?.Reposition();
    }

    /// <summary>Joins the battle of the player as a spectator, unless it has ended since the row was updated.</summary>
    [TrellisEventHandler]
    public void OnObserve()
    {
        if (Presence is { } presence && presence.CanObserve())
            SceneLobby.ConnectToGame_ByObserve(UserData.enumPrevUIType.userInfoFriend, presence.Ingame_!, null);
    }

    [TrellisEventHandler]
    public void OnPlayerInfo() => PopupFriend.OnPlayerInfo(userData);

    private string LastSeen(TcpUserInfo? presence) =>
        TimeUtil.GetTimeString(KServerTime.GetTime(), long.Max(userData.lastLoginTimestamp, presence?.LogoutTimeStamp ?? 0));
}
