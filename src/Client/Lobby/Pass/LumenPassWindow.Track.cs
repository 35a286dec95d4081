using System.Collections;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

// The steps of the pass, and the animation that counts up new points.
public sealed partial class LumenPassWindow
{
    /// <summary>
    /// Written to the log when the player takes all rewards at once. For a single reward, its <see cref="LumenPassRewardEnum"/> is written.
    /// </summary>
    private const int AllTracks = 4;

    /// <summary>
    /// Shortest and longest time in seconds in which new points are counted up. The time depends on the number of points, measured in units
    /// of the shop's product: one unit or less takes <see cref="Shortest"/>, <see cref="UnitsForLongest"/> or more take
    /// <see cref="Longest"/>, and in between the time grows evenly.
    /// </summary>
    private const float Shortest = 1;
    private const float Longest = 4;
    private const int UnitsForLongest = 6;

    /// <summary>Factor by which a click or the back key speeds up the animation.</summary>
    private const float Hurry = 5;

    private float timeScale = 1;

    /// <summary>Whether to close the window when the animation ends.</summary>
    private bool isLeaving;

    /// <summary>Whether to take all rewards when the animation ends.</summary>
    private bool isTakingAll;

    /// <summary>Call this when the player has bought the pass. Shows the rewards that it unlocks.</summary>
    private void OnLumenActivate()
    {
        if (track == null)
            return;
        track.IsPaid = Season.is_lumen;
        ShowState();
        // if another window hides this one, `onVisible` starts the animation later
        mustUnlock = !Obj.Active;
        if (!mustUnlock)
            Show(Unlock());
    }

    /// <summary>Call this when an event that gives more points has begun or ended.</summary>
    internal void RefreshEvent()
    {
        ShowState();
        RefreshQuest();
    }

    /// <summary>Updates the window after the player has taken a reward.</summary>
    private void ShowChanges()
    {
        ShowState();
        ShowRows();
    }

    private void Show(IEnumerator steps)
    {
        StopShow();
        (timeScale, isLeaving, isTakingAll) = (1, false, false);
        TrellisExtensions.AddClickDelegate(SpeedUp, true);
        running = RunPatiently(steps);
    }

    private void StopShow()
    {
        if (running is not { Done: false })
            return;
        EndRoutine(running);
        AudioManager.StopEtcSFX2D();
        EndHurry();
    }

    private void EndHurry() => TrellisExtensions.RemoveClickDelegate(SpeedUp, false, true);

    private void SpeedUp(SceneObject? pressed) => timeScale = Hurry;

    /// <summary>
    /// Shows the steps of the pass. Scrolls to the step with the wanted reward, else to the first with a reward to take, else to the
    /// current one.
    /// </summary>
    private void ShowTrack()
    {
        if (track == null || !rowScroll.IsAlive())
            return;
        pointLabel.Write(((int)track.Point).ToCommaString());
        PassTrack shown = track;
        rowScroll.Init(
            shown.Count,
            (item, index) =>
            {
                if (index < shown.Count)
                    item.GetContent<LumenPassRewardRow>()?.Refresh(shown, index);
            }
        );
        rowScroll.MoveByIndex(IndexOf(wanted.Type, wanted.Id) is >= 0 and int index ? index : shown.FirstReady, true);
    }

    /// <summary>
    /// Waits for the animations to end, then scrolls to the reward and opens its tooltip. Does neither if the player has left meanwhile.
    /// </summary>
    private IEnumerator Explain(REWARD_TYPE type, int id)
    {
        while (IsBlocking)
            yield return null;
        int index = IndexOf(type, id);
        if (isLeaving || index < 0 || !rowScroll.IsAlive())
            yield break;
        // the animation of the points may have scrolled to another step
        rowScroll.MoveByIndex(index, true);
        rowScroll.GetItem(index)?.GetContent<LumenPassRewardRow>()?.Explain(type, id);
    }

    private int IndexOf(REWARD_TYPE type, int id)
    {
        for (int i = 0; type != REWARD_TYPE.NONE && i < track!.Count; i++)
        {
            if (
                (track[i].FREE_REWARD_TYPE, track[i].FREE_REWARD_VALUE) == (type, id)
                || (track[i].LUMEN_REWARD_TYPE, track[i].LUMEN_REWARD_VALUE) == (type, id)
            )
                return i;
        }
        return -1;
    }

    private void ShowRows()
    {
        if (track == null || !rowScroll.IsAlive())
            return;
        if (rowScroll.ItemCount != track.Count)
            rowScroll.Init(
                track.Count,
                (item, index) => item.GetContent<LumenPassRewardRow>()?.Refresh(track, index),
                scrollType: GUIScrollViewScrollType.Stay
            );
        foreach (UIListItem item in rowScroll.mList)
            item.GetContent<LumenPassRewardRow>()?.Refresh(track, item.Index);
    }

    private void ShowState()
    {
        if (track == null)
            return;
        buyLumenToggle.Show(!track.IsPaid);
        pointPlusToggle.Show(track.IsPaid);
        receiveAllToggle.OrNone()?.isEnabled = Season.IsAvailableRewardExist();
        pointEventEffect.Show(User.FindEvent(UserData.EventEnum.SPARK_BONUS_RATE_GAMEEND, false) != null);
        PassRewardProperty? next = track.IsPaid ? track.NextHighlight() : null;
        adObj.Show(!track.IsPaid || next != null);
        if (!track.IsPaid)
            adLabel.Say(
                track.Worth > 0 ? "TXT_LUMENPASS_BANNER2_UPGRADE_INDUCING" : "TXT_LUMENPASS_BANNER1_UPGRADE_INDUCING",
                (track.Worth > 0 ? track.Worth : Season.GetLastRewardWorth()).ToCommaString()
            );
        else if (next != null)
        {
            CommonReward.GetNameAndDesc(next.LUMEN_REWARD_TYPE, next.LUMEN_REWARD_VALUE, out string name, out _);
            adLabel.Say("TXT_LUMENPASS_BANNER3_NEXT_REWARD", name, (next.POINT - (int)track.Point).ToCommaString());
        }
    }

    private IEnumerator RunTo(int to)
    {
        float from = track!.Point;
        cachedPoint = to;
        float seconds = SecondsFor(Math.Abs(to - from));
        if (seconds > 0)
        {
            AudioManager.PlayEtc2D(EnumSoundData.lumen_pass_get_point, true);
            // use another channel, so that the sound of the counting goes on
            AudioManager.PlaySFX2D("sound/UI/lumen_pass_gauge_up", AudioManager.GetChannelIdx(enumSoundChannel.Sfx));
        }
        for (float time = 0; time < seconds; time += Clock.Delta * timeScale)
        {
            int before = track.Now;
            ShowPoint(from + (to - from) * time / seconds);
            if (track.Now != before)
            {
                rowScroll.OrNone()?.MoveToIndex(track.Now, false);
                // plays at most once in 0.3 seconds, because several steps can fill in that time
                AudioManager.PlaySFX2D(
                    AudioClipCache.GetAudioClip("sound/UI/lumen_pass_gauge_full", AudioClipCache.Type.Ui),
                    AudioManager.GetChannelIdx(enumSoundChannel.Button),
                    limitSeconds: 0.3f,
                    volumeRatio: 1,
                    oneShot: false
                );
            }
            yield return null;
        }
        if (seconds > 0)
            AudioManager.StopEtcSFX2D();
        ShowPoint(to);
        ShowState();
        // `Collect` updates the quests at its end. This animation may have interrupted it, so update them here.
        RefreshQuest();
        EndHurry();
        if (isLeaving)
            CloseWindow(true);
        else if (isTakingAll)
            TakeAll();
    }

    private float SecondsFor(float points)
    {
        if (points == 0)
            return 0;
        float pointsInUnit = PointProduct?.rewardAmount ?? 0;
        if (pointsInUnit == 0)
            return Shortest;
        float units = points / pointsInUnit;
        return Math.Clamp(Shortest + (Longest - Shortest) * (units - 1) / (UnitsForLongest - 1), Shortest, Longest);
    }

    private void ShowPoint(float point)
    {
        track!.Point = point;
        pointLabel.Write(((int)point).ToCommaString());
        ShowRows();
    }

    /// <summary>Shows the rewards that the pass unlocks, from the first step on.</summary>
    private IEnumerator Unlock()
    {
        rowScroll.OrNone()?.MoveToIndex(0, true);
        yield return null;
        ShowRows();
        PopupLumenPassNotice.Open(Season, "LUMENPASS_UI_UPGRADE_COMPLEAT", EnumSoundData.lumen_pass_upgrade_complete);
        yield return WaitForClose<GUIWindow_PopupLumenPassNotice>();
        yield return RunTo(Season.GetPoint());
    }
}
