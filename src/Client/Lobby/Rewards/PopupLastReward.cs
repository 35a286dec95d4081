using System.Collections;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// Shell of <see cref="PopupLastReward"/>. The back key does nothing, because the player should see the whole animation. The window closes
/// by itself.
/// </summary>
public sealed class GUIWindow_PopupLastReward : PopupShell
{
    public GUIWindow_PopupLastReward()
        : base("ui/popup/popup_LastReward", Topmost) => m_IsUseBlur = false;

    public override bool onBack() => false;
}

/// <summary>Shows how the rewards of the last battle fly to their places in the lobby. A click speeds them up.</summary>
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
        // begin in the next frame, so that the time in which the window was loaded doesn't shorten the animation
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
