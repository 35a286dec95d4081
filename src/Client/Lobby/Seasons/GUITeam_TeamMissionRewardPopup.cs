using System;
using System.Linq;
using Gantry;
using K.HTTP;
using K.Logic;
using K.Utils;
using RuneClash.Ui;
using Trellis;

namespace RuneClash.Lobby;

public sealed class GUIWindow_TeamMissionRewardPopup() : PopupShell("ui/Team/GUITeam_MissionRewardPopup");

/// <summary>How far the player's team came with its last mission, and what it brings him. Whoever closes it takes his reward.</summary>
public sealed class GUITeam_TeamMissionRewardPopup : GUIWindowBase
{
    private const float CountTime = 1;

    public UILabel? Label_MissionName, Label_MissionPoint, Label_MyContribution;
    public GUIGauge? Gauge_Mission;
    public OutGameModeRewardListSlot? Slot_Reward;

    private Action? m_CompleteAct;

    /// <summary>One press takes one reward.</summary>
    private bool isAsked;

    private TeamMissionProperty? missionProp;
    private TeamMissionTierProperty? missionStepProp;
    private int m_MissionTotalPoint, m_MyContribute;

    /// <param name="completeAct">Runs when the player has his reward.</param>
    public void Begin(TeamMissionRewardCheckResponse reply, Action? completeAct)
    {
        (m_CompleteAct, isAsked, missionProp, missionStepProp) = (completeAct, false, null, null);
        if (reply is { teamMission: { } mission, team: { } team })
            Show(mission, team);
    }

    [TrellisEventHandler]
    public void OnClick_Confirm()
    {
        if (isAsked)
            return;
        isAsked = true;
        MainSystem.HttpClient?.send<TeamMissionRewardGetResponse>(new TeamMissionRewardGetRequest(), OnReceived, null, true, true);
    }

    public override bool onBack()
    {
        OnClick_Confirm();
        return false;
    }

    private void Show(TeamMission mission, Team team)
    {
        int season = mission.prevSeasonId;
        if (MainSystem.userData.FindTeamMissionScheduleBySeasonId(season) is not { } schedule || DB.Instance.FindTeamMissionProperty(schedule.teamMissionId) is not { } row)
            return;
        m_MissionTotalPoint = mission.prevTotalCount;
        m_MyContribute = team.members.Find(static member => member.uid == MainSystem.userId)?.GetContributionPointBySeasonId(season) ?? 0;
        missionProp = row;
        missionStepProp = DB.Instance.FindTeamMissionTierProperty(schedule.teamMissionTierTableGroupId).Where(tier => tier.MISSION_POINT <= m_MissionTotalPoint).MaxBy(static tier => tier.MISSION_TIER);
        int most = DB.Instance.FindTeamMissionTierHighestProperty(schedule.teamMissionTierTableGroupId)?.MISSION_POINT ?? 0;
        int place = 1 + team.members.Count(member => member.GetContributionPointBySeasonId(season) > m_MyContribute);

        Pictures.Write(Label_MissionName, StringTable.Get(row.MISSION_TITLE));
        Pictures.Write(Label_MissionPoint, StringTable.GetFormat("TEAM_MISSION_REWARD_POPUP_MISSION_POINT", m_MissionTotalPoint.ToCommaString(), most.ToCommaString(), missionStepProp?.MISSION_TIER ?? 0));
        Gauge_Mission.OrNone()?.Begin(m_MissionTotalPoint, most, m_MissionTotalPoint, most, false, false, true, CountTime, 0);
        Pictures.Write(Label_MyContribution, StringTable.GetFormat("TEAM_MISSION_REWARD_POPUP_MY_CONTRIBUTION", m_MyContribute.ToCommaString(), place));
        Slot_Reward.OrNone()?.SetInfo(missionStepProp?.REWARD_TYPE ?? REWARD_TYPE.NONE, missionStepProp?.REWARD_VALUE ?? 0, missionStepProp?.REWARD_COUNT ?? 0);
    }

    private bool OnReceived(TeamMissionRewardGetResponse reply)
    {
        if (missionProp != null && missionStepProp != null)
            MainSystem.LogManager.TeamMissionReward((int)missionProp.MISSION_TYPE, m_MissionTotalPoint, missionStepProp.MISSION_TIER, m_MyContribute, reply);
        // the scene took the window away meanwhile
        if (!Obj.Active)
            return true;
        Action? then = m_CompleteAct;
        m_CompleteAct = null;
        CloseWindow(true);
        Gifts.Show(reply, then);
        return true;
    }
}
