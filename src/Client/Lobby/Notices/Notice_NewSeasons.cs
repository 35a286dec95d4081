using K.HTTP;
using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>A ranked season began. First the player hears what the last one brought him, if it brought him anything.</summary>
public sealed class Notice_RankNewSeason : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_RankNewSeason;

    public override void Begin()
    {
        UserData player = MainSystem.userData;
        if (!MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
            PutOff();
        else if (player.IsCanSeasonReward())
            MainSystem.HttpClient?.send<RankerListResponse>(new RankerListRequest(0, 1), ShowResult, _ => PutOff());
        else
            GUIRankNewSeasonPopup.Open(player.PvpInfo, Finish);
    }

    /// <summary>The reward may have been taken on another machine meanwhile.</summary>
    private bool ShowResult(RankerListResponse last)
    {
        // whoever has left tells nobody; the next lobby begins anew
        if (!MainSystem.IsLobby)
            return true;
        if (!MainSystem.userData.IsCanSeasonReward())
        {
            GUIRankNewSeasonPopup.Open(last.pvp, Finish);
            return true;
        }
        MainSystem.GUIMgr.ShowUI<GUIWindow_RankSeasonReward>(window =>
        {
            if (window.GetUI<GUIRankSeasonReward>() is { } view)
                view.Begin(last, Finish, PutOff);
            else
                Finish();
        });
        return true;
    }

    /// <summary>The lobby tells it when the player is back.</summary>
    private void PutOff()
    {
        MainSystem.userData.NewSeason = true;
        SetComplete(true);
    }

    private void Finish() => SetComplete(true);
}

/// <summary>The player's team has a new mission, and the reward of the last one may wait.</summary>
public sealed class Notice_TeamMissionNewSeason : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_TeamMissionNewSeason;

    public override void Begin()
    {
        if (MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
            MainSystem.HttpClient?.send<TeamMissionRewardCheckResponse>(new TeamMissionRewardCheckRequest(), ShowResult, _ => PutOff());
        else
            PutOff();
    }

    private void PutOff()
    {
        MainSystem.userData.NewTeamMissionSeason = true;
        SetComplete(true);
    }

    private bool ShowResult(TeamMissionRewardCheckResponse reply)
    {
        if (!MainSystem.IsLobby)
            return true;
        if (!reply.teamMissionReward)
        {
            Finish();
            return true;
        }
        MainSystem.GUIMgr.ShowUI<GUIWindow_TeamMissionRewardPopup>(window =>
        {
            if (window.GetUI<GUITeam_TeamMissionRewardPopup>() is { } view)
                view.Begin(reply, Finish, PutOff);
            else
                Finish();
        });
        return true;
    }

    /// <summary>Once for each mission, not with each return to the lobby.</summary>
    private void Finish()
    {
        (MainSystem.userData.TeamMissionReward, MainSystem.userData.NewTeamMissionSeason) = (false, false);
        SetComplete(true);
    }
}
