using System.Collections;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Waits until the player has seen it: the back key does nothing.</summary>
public sealed class GUIWindow_PopupLastReward : PopupShell
{
    public GUIWindow_PopupLastReward()
        : base("ui/popup/popup_LastReward", Topmost) => m_IsUseBlur = false;

    public override bool onBack() => false;
}

/// <summary>The gains of the last battle, each flying to where the lobby counts it. A press makes them hurry.</summary>
public sealed class PopupLastReward : GUIWindowBase
{
    public Grid? uiGrid;
    public List<LastRewardSlot> slots = [];

    private NoticeBase? notice;
    private Routine? show;
    private int playing;

    public void SetData(
        NoticeBase told,
        int rankWinCount,
        int gainLumenPoint,
        int rankPoint,
        float befRankPer,
        float curRankPer,
        bool isLevelUP,
        int hrMasteryPoint
    )
    {
        notice = told;
        if (MainUI.Shown is not { } lobby)
        {
            CloseWindow(true);
            return;
        }
        foreach (LastRewardSlot slot in slots)
        {
            slot.Init();
            switch (slot.rewardType)
            {
                case LastRewardType.RankPoint:
                    lobby.AwaitRankPoints(slot, rankPoint, befRankPer, curRankPer, isLevelUP);
                    break;
                case LastRewardType.LumenPass:
                    lobby.AwaitPassPoints(slot, gainLumenPoint);
                    break;
                case LastRewardType.WinReward:
                    lobby.AwaitWins(slot, rankWinCount);
                    break;
                case LastRewardType.HrMastery:
                    lobby.AwaitMastery(slot, hrMasteryPoint);
                    break;
            }
        }
        _owner?.SetOverrideOnClickUI(_ => slots.ForEach(static slot => slot.SpeedUp()));
        uiGrid.OrNone()?.Reposition();
        EndRoutine(show);
        show = RunRoutine(FlyAsync());
    }

    public override void onClose()
    {
        NoticeBase? told = notice;
        notice = null;
        told?.SetComplete(true);
        base.onClose();
    }

    private IEnumerator FlyAsync()
    {
        // the lobby has just come into view
        yield return null;
        playing = 0;
        foreach (LastRewardSlot slot in slots)
            if (slot.Play(() => playing--))
                playing++;
        while (playing > 0)
            yield return null;
        CloseWindow(false);
    }
}
