using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A player on a list: who he is, how good, and where he is just now.</summary>
public abstract class UserSlot : cUIScrollListBase
{
    /// <summary>How pale the face of somebody is who has gone.</summary>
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

    /// <summary>Seen while he is there.</summary>
    public SceneObject? loginingRoot;

    /// <summary>Seen while his battle may be watched.</summary>
    public SceneObject? observeBtn;

    public Grid? btnGrid;

    /// <summary>None until the row stands for somebody.</summary>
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
        // of whom nothing is told here the server knew it when it was asked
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

    /// <summary>It may have ended since the row was drawn.</summary>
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
