/*
 * Shows a team's mission to its members: a page with the current progress, and popups for the
 * details, the reward steps and the members' contributions. The page's Begin and each popup's
 * onShow read the schedule, team data and tables from MainSystem, TeamHelper and DB, then write
 * the result into labels, gauges and scroll rows. Those values are a snapshot that stays until the
 * method runs again. The remaining time is different: HookLate rewrites it from the server clock,
 * and the page's TimeLeft serves the mission popup too. The popups derive from OwnTeamWindow, so
 * they also close when the player loses the team.
 */
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Shows the team's current mission, its progress and the reward reached so far.</summary>
public sealed class GUITeam_TeamMission : Component
{
    public UILabel? Label_Name;
    public UILabel? Label_Desc;
    public UILabel? Label_Score;
    public UILabel? Label_Percent;
    public UILabel? Label_Contribute;
    public UILabel? Label_Time;
    public UILabel? Label_RewardStep;
    public ProgressBar? Gauge;
    public ModeRewardSlotBase? RewardSlot;

    /// <summary>Shown until the team has reached the first step of the mission.</summary>
    public SceneObject? Obj_NoReward;

    /// <summary>
    /// Server time at which the current mission ends, set by Begin and read by HookLate. It is 0
    /// without a mission, which TimeLeft turns into an empty text because the difference is not
    /// positive.
    /// </summary>
    private long end;

    private static UserData User => MainSystem.userData;

    /// <summary>
    /// Must run again after a change of mission or points, since HookLate refreshes nothing but the
    /// time. Without a schedule each lookup falls back to null or 0, so the texts of an earlier
    /// mission are cleared instead of left standing.
    /// </summary>
    public void Begin()
    {
        TeamMissionSchedule? season = User.GetCurrentTeamMissionSchedule();
        TeamMissionProperty? task = season == null ? null : DB.Instance.FindTeamMissionProperty(season.teamMissionId);
        end = season?.endTimestamp ?? 0;
        int total = TeamHelper.GetCurrentMissionTotalPoint();
        // Points of the highest step, which count as 100 percent. The value is 0 if there is no
        // schedule or the group has no steps.
        int most =
            season == null ? 0 : DB.Instance.FindTeamMissionTierHighestProperty(season.teamMissionTierTableGroupId)?.MISSION_POINT ?? 0;
        TeamMissionTierProperty? reached =
            season == null ? null : TeamHelper.FindTeamMissionTierStepPropertyByPoint(season.teamMissionTierTableGroupId, total);
        // The cast comes before the division, as two integers would give 0 until the goal is
        // reached. With 1,500 of 2,000 points the share is 0.75; with 2,500 it is capped at 1. A
        // goal of 0 gives 0 instead of a division by zero.
        float share = most == 0 ? 0 : MathF.Min(1, (float)total / most);
        Label_Name.Write(task == null ? "" : StringTable.Get(task.MISSION_TITLE));
        Label_Desc.Write(task == null ? "" : StringTable.Get(task.MISSION_DESC));
        Label_Score.Say("TEAM_MISSION_UI_POINT", total.ToCommaString(), most.ToCommaString());
        // The cast cuts off the fraction, so 1,999 of 2,000 points shows 99 and not 100.
        Label_Percent.Say("TEAM_MISSION_UI_GRAPH_PERCENT", (int)(share * 100));
        Gauge.OrNone()?.value = share;
        Label_Contribute.Say(
            "TEAM_MISSION_SHARE",
            (User.GetTeamMember(MainSystem.userId)?.GetContributePointByCurrentSeason() ?? 0).ToCommaString()
        );
        Obj_NoReward.Show(reached == null);
        RewardSlot.Show(reached != null);
        Label_RewardStep.Write(reached == null ? "" : StringTable.GetFormat("TEAM_MISSION_STEP_REACHED", reached.MISSION_TIER));
        // Below the first step there is no reward row to read, and the slot has just been hidden,
        // so its old content can stay.
        if (reached != null)
            RewardSlot.OrNone()?.SetInfo(reached.REWARD_TYPE, reached.REWARD_VALUE, reached.REWARD_COUNT);
    }

    [TrellisEventHandler]
    public void OnClick_ContributeList() => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamContributeListPopup>();

    [TrellisEventHandler]
    public void OnClick_MissionInfo() => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamMissionProcess>();

    [TrellisEventHandler]
    public void OnClick_RewardInfo() => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamMissionTierListPopup>();

    /// <summary>
    /// Text for the time until <paramref name="end"/>, with one unit if it is longer than a day, otherwise with up to two. Empty if the
    /// time is over.
    /// </summary>
    internal static string TimeLeft(long end) =>
        (end - KServerTime.GetTime()) switch
        {
            <= 0 => "",
            > 86400 and var days => TimeUtil.GetOneTimeString(days),
            var hours => TimeUtil.GetTwoTimeString(hours),
        };

    /// <summary>
    /// Updates the remaining time. Runs late in the frame, so that the time is there in the frame in which the page opens.
    /// </summary>
    protected override void HookLate() => Label_Time.Write(TimeLeft(end));
}

/// <summary>
/// Window type that OnClick_MissionInfo passes to ShowUI. The path ends in a different name from
/// the class, so a search for the class name does not lead to the layout.
/// </summary>
public sealed class GUIWindow_TeamMissionProcess() : PopupShell("ui/Team/GUITeam_MissionInfoPopup");

/// <summary>Shows the progress of the mission, and announces the next one.</summary>
public sealed class GUITeam_MissionProcess : OwnTeamWindow
{
    public UILabel? Label_Title;
    public UILabel? Label_MissionDesc;
    public UILabel? Label_MainMissionCount;
    public UILabel? Label_NextMissionTitle;
    public ProgressBar? Gauge_Main;

    /// <summary>
    /// Shown for missions that count points by colour. The colour is that of the played card, or of the Herald who has won.
    /// </summary>
    public SceneObject? Obj_Multicolor;

    /// <summary>Shown for missions against towers. Their points have no colour.</summary>
    public SceneObject? Obj_CommonColor;

    /// <summary>In the order white, blue, black, red, green.</summary>
    public TeamMissionProcessSlot?[] MultiSlots = [];

    /// <summary>
    /// Mission that follows the current one, or null if none is scheduled. HookLate uses it for the
    /// countdown and for closing the window.
    /// </summary>
    private TeamMissionSchedule? next;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        UserData player = MainSystem.userData;
        // Both patterns must match for season and task to be assigned, so the return below is
        // required as well as the close: the rest of the method reads them.
        if (
            player.GetCurrentTeamMissionSchedule() is not { } season
            || DB.Instance.FindTeamMissionProperty(season.teamMissionId) is not { } task
        )
        {
            CloseWindow(false);
            return;
        }
        next = player.FindTeamNextMissionByCurSeasonId(season.id);
        // An empty mission stands in when the team has no record yet, so the colour counts can be
        // read without null checks.
        TeamMission mission = TeamHelper.CurTeamMission ?? new();
        int goal = DB.Instance.FindTeamMissionTierHighestProperty(season.teamMissionTierTableGroupId)?.MISSION_POINT ?? 0;
        int total = TeamHelper.GetCurrentMissionTotalPoint();
        // Each type other than GuardianAttack is treated as coloured, including any type added to
        // the enum later.
        bool isColored = task.MISSION_TYPE != enumTeamMission.GuardianAttack;
        Label_Title.Say(task.MISSION_TITLE);
        Label_MissionDesc.Say(task.MISSION_DESC);
        Label_MainMissionCount.Say("TEAM_MISSION_INFO_POPUP_CURRENT_MISSION_POINT", total.ToCommaString(), goal.ToCommaString());
        Gauge_Main.OrNone()?.value = goal == 0 ? 0 : MathF.Min(1, (float)total / goal);
        Obj_Multicolor.Show(isColored);
        Obj_CommonColor.Show(!isColored);
        // The order must match names below and the slots in MultiSlots, because one index reads
        // all three. Swapping two entries in one place would show a count under the wrong colour.
        int[] counts = [mission.white, mission.blue, mission.black, mission.red, mission.green];
        string[] names = ["WHITE", "BLUE", "BLACK", "RED", "GREEN"];
        // The slots compare a number of their own kind with the goal, so the goal in points is
        // first converted according to the mission type.
        int goalOfColor = TeamHelper.GetRealMissionPoint(task.MISSION_TYPE, goal);
        // Stops at the shorter array: with three slots, white, blue and black are filled. Index 1
        // reads the text whose key ends in BLUE together with mission.blue.
        for (int i = 0; i < MultiSlots.Length && i < counts.Length; i++)
            MultiSlots[i].OrNone()?.SetInfo(StringTable.Get($"TEAM_MISSION_INFO_POPUP_CURRENT_MISSION_{names[i]}"), counts[i], goalOfColor);
    }

    /// <summary>
    /// Updates the text about the next mission, and closes the window when that mission begins. Runs late in the frame, so that the text is
    /// there in the frame in which the window opens.
    /// </summary>
    protected override void HookLate()
    {
        // A following mission without a table row gets an empty text, but the check below still
        // closes the window at its start time.
        if (next != null && DB.Instance.FindTeamMissionProperty(next.teamMissionId) is { } nextTask)
            Label_NextMissionTitle.Say(
                "TEAM_MISSION_NEXT",
                StringTable.Get(nextTask.MISSION_TITLE),
                GUITeam_TeamMission.TimeLeft(next.startTimestamp)
            );
        else
            Label_NextMissionTitle.Write("");
        // What onShow wrote belongs to the mission that was current then, so the window closes
        // rather than show outdated progress.
        if (next != null && next.startTimestamp <= KServerTime.GetTime())
            CloseWindow(false);
    }
}

public sealed class TeamMissionProcessSlot : Component
{
    public UILabel? Label_Title;
    public UILabel? Label_Count;
    public ProgressBar? Gauge;

    /// <summary>
    /// The text is not capped but the gauge is: 150 of 120 reads "150 / 120" with a full gauge. A
    /// goal of 0 leaves the gauge empty.
    /// </summary>
    public void SetInfo(string title, int count, int goal)
    {
        Label_Title.Write(title);
        Label_Count.Write($"{count.ToCommaString()} / {goal.ToCommaString()}");
        Gauge.OrNone()?.value = goal == 0 ? 0 : MathF.Min(1, (float)count / goal);
    }
}

public sealed class GUIWindow_TeamMissionTierListPopup() : PopupShell("ui/Team/GUITeam_MissionTierListPopup");

/// <summary>Lists the steps of the mission and their rewards, the highest first.</summary>
public sealed class GUITeam_MissionTierListPopup : OwnTeamWindow
{
    public UIReuseScrollView? m_ScrollView;
    public SceneObject? Obj_EmptyList;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        TeamMissionSchedule? season = MainSystem.userData.GetCurrentTeamMissionSchedule();
        // Without a schedule the array is empty, which leads to the empty-list notice and a scroll
        // view with no rows.
        TeamMissionTierProperty[] steps =
            season == null
                ? []
                :
                [
                    .. DB
                        .Instance.FindTeamMissionTierProperty(season.teamMissionTierTableGroupId)
                        .OrderByDescending(static step => step.MISSION_TIER),
                ];
        TeamMissionTierProperty? reached =
            season == null
                ? null
                : TeamHelper.FindTeamMissionTierStepPropertyByPoint(
                    season.teamMissionTierTableGroupId,
                    TeamHelper.GetCurrentMissionTotalPoint()
                );
        // Position in the descending list, not the tier number: with tiers 5 to 1, a reached tier
        // 2 is at index 3. If no step is reached, nothing equals null and the result is -1, so no
        // row is marked.
        int now = Array.FindIndex(steps, step => step.NUM == reached?.NUM);
        Obj_EmptyList.Show(steps.Length == 0);
        m_ScrollView
            .OrNone()
            ?.Init(
                steps.Length,
                (item, index) =>
                {
                    if (index < steps.Length)
                        item.GetContent<GUITeam_MissionTierSlot>()?.SetInfo(steps[index], index == now);
                }
            );
        // Runs after Init, which gives the view its rows. Both -1 (no step reached) and 0 (the top
        // row) need no scrolling.
        if (now > 0 && m_ScrollView.IsAlive() && m_ScrollView.EnableScroll(steps.Length))
            m_ScrollView.MoveToIndex(now, true);
    }
}

public sealed class GUITeam_MissionTierSlot : cUIScrollListBase
{
    public UILabel? Label_StepName;
    public UILabel? Label_Score;
    public ModeRewardSlotBase? RewardSlot;
    public SceneObject? Obj_Select;

    /// <summary>
    /// Sets the mark for both values of isSelect, so a row that showed the reached step before
    /// loses it when it is filled with another.
    /// </summary>
    public void SetInfo(TeamMissionTierProperty step, bool isSelect)
    {
        Label_StepName.Say("TEAM_MISSION_TIER_POPUP_TIER_LIST", step.MISSION_TIER);
        Label_Score.Write(step.MISSION_POINT.ToCommaString());
        RewardSlot.OrNone()?.SetInfo(step.REWARD_TYPE, step.REWARD_VALUE, step.REWARD_COUNT);
        Obj_Select.Show(isSelect);
    }
}

public sealed class GUIWindow_TeamContributeListPopup() : PopupShell("ui/Team/GUITeam_ContributeListPopup");

/// <summary>Lists how much each member has contributed to the mission.</summary>
public sealed class GUITeam_ContributeListPopup : OwnTeamWindow
{
    public UIReuseScrollView? m_ScrollView;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        // Equal contributions are ordered by the higher seasonRank, then by name. Members with 50
        // points and ranks 3 and 7 follow one with 80 as rank 7, then rank 3. Without a team the
        // list is empty.
        TeamMember[] members =
        [
            .. (MainSystem.userData.PlayerTeam?.members ?? [])
                .OrderByDescending(static member => member.GetContributePointByCurrentSeason())
                .ThenByDescending(static member => member.seasonRank)
                .ThenBy(static member => member.nick, StringComparer.CurrentCulture),
        ];
        m_ScrollView
            .OrNone()
            ?.Init(
                members.Length,
                (item, index) =>
                {
                    // The place is the row index plus one, so members with equal points still get
                    // different places, such as 1 and 2.
                    if (index < members.Length)
                        item.GetContent<GUITeam_ContributeSlot>()?.SetInfo(index + 1, members[index]);
                }
            );
    }
}

public sealed class GUITeam_ContributeSlot : cUIScrollListBase
{
    public UISprite? Spr_Rank;
    public UISprite? Spr_PlayerIcon;
    public UISprite? Spr_HrIcon;
    public UISprite? Spr_MasteryIcon;
    public UISprite? Spr_Tier;
    public UILabel? Label_Rank;
    public UILabel? Label_Name;
    public UILabel? Label_Contribute;
    public SceneObject? Obj_IsMine;

    public void SetInfo(int place, TeamMember member)
    {
        GUIRankUserRankSlot.ShowPlace(Label_Rank, Spr_Rank, place);
        Pictures.ShowFace(Spr_PlayerIcon, member.iconId);
        PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, member.seasonRank);
        // A skin id of 0 or less means that none is recorded, so the default skin of that Herald
        // is shown.
        Pictures.ShowHerald(
            Spr_HrIcon,
            member.lastHrId,
            member.lastHrSkinId > 0 ? member.lastHrSkinId : DB.Instance.GetDefaultHrSkinId(member.lastHrId)
        );
        Pictures.ShowMastery(Spr_MasteryIcon, member.lastHrMasteryPoint);
        Pictures.ShowRank(Spr_Tier, member.seasonRank);
        Label_Name.Write(member.nick);
        Label_Contribute.Write(member.GetContributePointByCurrentSeason().ToCommaString());
        // Compares ids rather than names, and also hides the mark when the row goes to another
        // member.
        Obj_IsMine.Show(member.uid == MainSystem.userId);
    }
}
