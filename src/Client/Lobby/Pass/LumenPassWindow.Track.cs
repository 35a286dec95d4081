using System.Collections;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

// The way of the season, and the points that run along it.
public sealed partial class LumenPassWindow
{
    private const int AllTracks = 4;

    /// <summary>Of one purchase of points and of six; the line between them decides, and neither end is passed.</summary>
    private const float Shortest = 1;
    private const float Longest = 4;

    private const float Hurry = 5;

    private float timeScale = 1;

    /// <summary>The player has asked for it.</summary>
    private bool isLeaving;
    private bool isTakingAll;

    /// <summary>The pass was bought.</summary>
    private void OnLumenActivate()
    {
        if (track == null)
            return;
        track.IsPaid = Season.is_lumen;
        ShowState();
        // the costumes hide this window until they are gone
        mustUnlock = !Obj.Active;
        if (!mustUnlock)
            Show(Unlock());
    }

    /// <summary>Sparks are worth more from now on, or no more.</summary>
    internal void RefreshEvent()
    {
        ShowState();
        RefreshQuest();
    }

    /// <summary>Something was taken.</summary>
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

    /// <summary>All steps. In the middle stands the one that somebody asked for, else the first that can be taken, else the one that is being filled.</summary>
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

    /// <summary>Somebody came to see this one: he reads what it is as soon as all has come to rest.</summary>
    private IEnumerator Explain(REWARD_TYPE type, int id)
    {
        while (IsBlocking)
            yield return null;
        int index = IndexOf(type, id);
        if (index < 0 || !rowScroll.IsAlive())
            yield break;
        // points that were counted up meanwhile have led away from it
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
        float unit = PointProduct?.rewardAmount ?? 0;
        float seconds =
            from == to ? 0
            : unit == 0 ? Shortest
            : Math.Clamp(Shortest + (Longest - Shortest) * (Math.Abs(to - from) / unit - 1) / 5, Shortest, Longest);
        if (seconds > 0)
        {
            AudioManager.PlayEtc2D(EnumSoundData.lumen_pass_get_point, true);
            // beside the counting, not in its place
            AudioManager.PlaySFX2D("sound/UI/lumen_pass_gauge_up", AudioManager.GetChannelIdx(enumSoundChannel.Sfx));
        }
        for (float time = 0; time < seconds; time += Clock.Delta * timeScale)
        {
            int before = track.Now;
            ShowPoint(from + (to - from) * time / seconds);
            if (track.Now != before)
            {
                rowScroll.OrNone()?.MoveToIndex(track.Now, false);
                // of steps that fill at once only some ring
                AudioManager.PlaySFX2D(
                    AudioClipCache.GetAudioClip("sound/UI/lumen_pass_gauge_full", AudioClipCache.Type.Ui),
                    AudioManager.GetChannelIdx(enumSoundChannel.Button),
                    0.3f,
                    1,
                    false
                );
            }
            yield return null;
        }
        if (seconds > 0)
            AudioManager.StopEtcSFX2D();
        ShowPoint(to);
        ShowState();
        // the clocks of the next wishes stood still behind a full-screen window, and one that was fulfilled may still hang there
        RefreshQuest();
        EndHurry();
        if (isLeaving)
            CloseWindow(true);
        else if (isTakingAll)
            TakeAll();
    }

    private void ShowPoint(float point)
    {
        track!.Point = point;
        pointLabel.Write(((int)point).ToCommaString());
        ShowRows();
    }

    /// <summary>The premium steps open from the first one on.</summary>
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
