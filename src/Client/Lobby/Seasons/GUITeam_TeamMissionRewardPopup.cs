using K.HTTP;
using K.Utils;
using RuneClash.Ui;

namespace RuneClash.Lobby;

public sealed class GUIWindow_TeamMissionRewardPopup() : PopupShell("ui/Team/GUITeam_MissionRewardPopup");

/// <summary>
/// Shows the result of the team's last mission, and the player's reward. When the player closes the window, he gets the reward.
/// </summary>
public sealed class GUITeam_TeamMissionRewardPopup : GUIWindowBase
{
    /// <summary>Seconds in which the gauge fills.</summary>
    private const float CountTime = 1;

    public UILabel? Label_MissionName;
    public UILabel? Label_MissionPoint;
    public UILabel? Label_MyContribution;
    public GUIGauge? Gauge_Mission;
    public OutGameModeRewardListSlot? Slot_Reward;

    private Action? whenTaken;
    private Action? whenGivenUp;

    /// <summary>Whether the player has already clicked. More clicks must not request the reward again.</summary>
    private bool isAsked;

    private TeamMissionProperty? task;
    private TeamMissionTierProperty? reached;
    private int total;
    private int own;

    /// <param name="completeAct">
    /// Runs when the player has seen his reward. Doesn't run if a battle has begun before the reply arrived.
    /// </param>
    /// <param name="givenUp">Runs if the player gives up after an error. He can take the reward later.</param>
    public void Begin(TeamMissionRewardCheckResponse reply, Action? completeAct, Action? givenUp = null)
    {
        (whenTaken, whenGivenUp, isAsked, task, reached) = (completeAct, givenUp, false, null, null);
        if (reply is { teamMission: { } mission, team: { } team })
            Show(mission, team);
    }

    [TrellisEventHandler]
    public void OnClick_Confirm()
    {
        if (isAsked)
            return;
        isAsked = true;
        MainSystem.HttpClient?.send<TeamMissionRewardGetResponse>(new TeamMissionRewardGetRequest(), OnReceived, _ => GiveUp());
    }

    public override bool onBack()
    {
        OnClick_Confirm();
        return false;
    }

    private void Show(TeamMission mission, Team team)
    {
        int season = mission.prevSeasonId;
        if (
            MainSystem.userData.FindTeamMissionScheduleBySeasonId(season) is not { } schedule
            || DB.Instance.FindTeamMissionProperty(schedule.teamMissionId) is not { } row
        )
            return;
        total = mission.prevTotalCount;
        own = team.members.Find(static member => member.uid == MainSystem.userId)?.GetContributionPointBySeasonId(season) ?? 0;
        task = row;
        reached = DB
            .Instance.FindTeamMissionTierProperty(schedule.teamMissionTierTableGroupId)
            .Where(tier => tier.MISSION_POINT <= total)
            .MaxBy(static tier => tier.MISSION_TIER);
        int most = DB.Instance.FindTeamMissionTierHighestProperty(schedule.teamMissionTierTableGroupId)?.MISSION_POINT ?? 0;
        int place = 1 + team.members.Count(member => member.GetContributionPointBySeasonId(season) > own);

        Label_MissionName.Say(row.MISSION_TITLE);
        Label_MissionPoint.Say(
            "TEAM_MISSION_REWARD_POPUP_MISSION_POINT",
            total.ToCommaString(),
            most.ToCommaString(),
            reached?.MISSION_TIER ?? 0
        );
        Gauge_Mission.OrNone()?.Begin(new(0, total, most), new(0, total, most), CountTime, 0, labelMinMax: true, labelPercent: true);
        Label_MyContribution.Say("TEAM_MISSION_REWARD_POPUP_MY_CONTRIBUTION", own.ToCommaString(), place);
        Slot_Reward.OrNone()?.SetInfo(reached?.REWARD_TYPE ?? REWARD_TYPE.NONE, reached?.REWARD_VALUE ?? 0, reached?.REWARD_COUNT ?? 0);
    }

    private void GiveUp()
    {
        CloseWindow(true);
        whenGivenUp?.Invoke();
    }

    private bool OnReceived(TeamMissionRewardGetResponse reply)
    {
        if (task != null && reached != null)
            MainSystem.LogManager.TeamMissionReward((int)task.MISSION_TYPE, total, reached.MISSION_TIER, own, reply);
        Action? then = whenTaken;
        whenTaken = null;
        // the window is gone if a battle has begun meanwhile
        if (this.IsAlive())
            CloseWindow(true);
        Gifts.Show(reply, then);
        return true;
    }
}
