using K.HTTP;
using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>
/// Tells that a new ranked season has begun. If the last season has a reward for the player, <see cref="GUIRankSeasonReward"/> shows its
/// result first, and then announces the new season.
/// </summary>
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

    /// <summary>Shows the result of the last season, unless the player has taken its reward on another computer meanwhile.</summary>
    private bool ShowResult(RankerListResponse last)
    {
        // The player has left the lobby. `NoticeManager` keeps the notice, and begins it again when he is back.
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

    /// <summary>Ends the notice. The lobby adds it again the next time its main window is shown.</summary>
    private void PutOff()
    {
        MainSystem.userData.NewSeason = true;
        SetComplete(true);
    }

    private void Finish() => SetComplete(true);
}

/// <summary>Shows the result of the team's last mission, if there is a reward for the player.</summary>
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

    /// <summary>Resets both flags, because otherwise the lobby would add this notice again.</summary>
    private void Finish()
    {
        (MainSystem.userData.TeamMissionReward, MainSystem.userData.NewTeamMissionSeason) = (false, false);
        SetComplete(true);
    }
}
