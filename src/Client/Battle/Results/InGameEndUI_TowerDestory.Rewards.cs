/*
 * Fills the columns of gains as soon as the result is known, but holds back the bar animations
 * until the player opens the page. SetResult calls ResetReward and then SetReward, which lets four
 * methods fill their columns and report whether they have something to show, then lines up the
 * visible columns. The joined reports go into rewardExist, which helps HasMore decide whether the
 * page is offered. The mastery and rank methods leave actions in gaugePlays, and SetPagePhase runs
 * them through PlayGauges. Both bars move through Run. When the grade or rank changes, its
 * callback swaps the icon and starts a second run within the new range.
 */
using K.HTTP;

namespace RuneClash.Battle;

// The second page: what the player has gained in a match. These are points of the season's pass, wins for the reward boxes, the Herald's
// mastery and rank points.
public sealed partial class InGameEndUI_TowerDestory
{
    /// <summary>Seconds that a bar pauses at a new grade or rank if the animation for it is missing.</summary>
    private const float DelayWithoutClip = 0.5f;

    /// <summary>
    /// Has to match the number of candidates that PlaceColumns lists, because the wider spacing is
    /// derived from it.
    /// </summary>
    private const int MaxColumns = 4;

    /// <summary>Distance between the columns with the gains when there are four. Fewer columns stand farther apart.</summary>
    public float columnStep = 376;

    /// <summary>Scale of the columns when there are fewer than four.</summary>
    public float scaleOfFew = 1.2f;

    /// <summary>
    /// Column for the reward boxes. SetWinPointLabel fills it, and its own Set decides whether
    /// there is something to show.
    /// </summary>
    public InGameUIBoosterSlot? inGameUIBoosterSlot;

    public SceneObject? lumenPassFullTodayPage;
    public UILabel? lumenPassDailyCountLabel;
    public SceneObject? lumenPassItemObj;
    public UILabel? lumenPassItemCountLabel;
    public SceneObject? lumenPassEventObj;
    public UILabel? lumenPassEventLabel;
    public UIFxComponent?[] lumenPassEventFx = [];

    public SceneObject? hrMasteryRoot;
    public SceneObject? hrMasteryToolTipeRoot;
    public UILabel? hrMasteryTooltipLbl;
    public ClipPlayer? hrMasteryAnimation;
    public string hrMasterLevelUpClipName = "Gauge_full";
    public UILabel? hrMasteryLbl;
    public UISprite? hrMasteryFace;
    public UISprite? hrMasteryIcon;
    public GUIGauge? hrMasteryGauge;
    /// <summary>
    /// Seconds for the whole run of the bar. If the grade changes, the runs before and after the
    /// change take half of it each.
    /// </summary>
    public float hrMasteryGaugeTime = 1;

    public SceneObject? rankPointRoot;
    public SceneObject? rankPointToolTipeRoot;
    public SceneObject? rankPoint_MasteryBenefitRoot;
    public SceneObject? rankPoint_MasteryBenefitTooltip;
    public UILabel? masteryBenefitLabel;
    public UILabel? masteryBenefitNote;
    public UILabel? rankPointLbl;
    public UISprite? rankPointIcon;
    public ClipPlayer? rankPointAnimation;
    public string rankPointUpClipName = "Gauge_full";
    public string rankPointDownClipName = "Gauge_full";
    public GUIGauge? rankPointGauge;
    /// <summary>
    /// Seconds for the whole run, halved for each of the two runs when the rank changes. Half of it
    /// is also the pause before an empty bar leaves its old rank.
    /// </summary>
    public float rankPointGaugeTime = 1;

    /// <summary>At a new grade or rank, the bar pauses for the length of an animation plus this number of seconds.</summary>
    public float animationDelayOffset = -1;

    /// <summary>
    /// Bar animations and the ranking display, prepared while the first page is still visible.
    /// PlayGauges runs them once, and ResetReward drops those that were never played.
    /// </summary>
    private readonly List<Action> gaugePlays = [];

    /// <summary>
    /// Has to run before SetReward. The methods there mostly switch their parts on and return early
    /// when they have nothing to show, so they rely on the columns being hidden already.
    /// </summary>
    public void ResetReward()
    {
        // HasMore reads this, so without a following SetReward, as in practice or a replay, the
        // second page is not offered.
        rewardExist = false;
        gaugePlays.Clear();
        foreach (
            SceneObject? part in (ReadOnlySpan<SceneObject?>)
                [
                    lumenPassItemObj,
                    lumenPassFullTodayPage,
                    lumenPassEventObj,
                    inGameUIBoosterSlot.OrNone()?.Obj,
                    hrMasteryRoot,
                    rankPointRoot,
                ]
        )
            part.Show(false);
        // The effects are stopped separately, because SetLumenPassItem starts them only when there
        // is a bonus and otherwise leaves them alone.
        SetLumenPassFx(false);
    }

    /// <summary>
    /// Needs ResetReward first. The parameters concern only the rank points; the other three
    /// methods read their values from the player's data and the managers.
    /// </summary>
    public void SetReward(List<Item>? modifyItems, enumWinType outcome, int benefitRatio)
    {
        // `|` instead of `||`, because all four methods have to be called
        rewardExist = SetLumenPass() | SetWinPointLabel() | SetHrMastery() | SetRankPoint(modifyItems, outcome, benefitRatio);
        // Has to come last, because the placement depends on which columns the four methods have
        // switched on.
        PlaceColumns();
    }

    [TrellisEventHandler]
    public void OnClickHrMastery() => Toggle(hrMasteryToolTipeRoot);

    /// <summary>
    /// This note and the one for the mastery benefit take the same place, so opening either one
    /// closes the other.
    /// </summary>
    [TrellisEventHandler]
    public void OnClickRankPoint() => Toggle(rankPointToolTipeRoot, rankPoint_MasteryBenefitTooltip);

    [TrellisEventHandler]
    public void OnClickMasteryBenefit() => Toggle(rankPoint_MasteryBenefitTooltip, rankPointToolTipeRoot);

    /// <summary>
    /// Centres the visible columns around x = 0, in the order of the array from left to right.
    /// Missing and hidden columns leave no gap.
    /// </summary>
    private void PlaceColumns()
    {
        // The pass has two alternative contents, the gain or the notice that the day's points are
        // used up. Either one makes its column count.
        bool hasPass = lumenPassItemObj is { OwnActive: true } || lumenPassFullTodayPage is { OwnActive: true };
        SceneObject?[] columns = Array.FindAll(
            [rankPointRoot, inGameUIBoosterSlot.OrNone()?.Obj, hrMasteryRoot, hasPass ? lumenpassRewardRoot : null],
            // after a ranked match, lumenpassRewardRoot becomes active only when this page is shown
            column => column is { OwnActive: true } || (column != null && column == lumenpassRewardRoot)
        );
        bool areFew = columns.Length < MaxColumns;
        // With the default step of 376, fewer than four columns stand 376 * 4 / 3, or about 501,
        // apart.
        float step = areFew ? columnStep * MaxColumns / (MaxColumns - 1) : columnStep;
        float scale = areFew ? scaleOfFew : 1;
        for (int i = 0; i < columns.Length; i++)
        {
            // Subtracting half of the last index centres the row. Four columns stand at -564,
            // -188, 188 and 564, three at about -501, 0 and 501, and two at about -251 and 251.
            columns[i]!.Transform.LocalPosition = new((i - ((columns.Length - 1) / 2f)) * step, 0, 0);
            columns[i]!.Transform.LocalScale = new(scale, scale, 1);
        }
    }

    /// <summary>Starts the prepared animations of the bars. Called when the player sees this page.</summary>
    private void PlayGauges()
    {
        // The actions must not add to gaugePlays, since changing a list during foreach throws.
        // This also holds for the callbacks of Run, which it calls at once when there is no range
        // to fill.
        foreach (Action play in gaugePlays)
            play();
        // Emptied so that showing the page again does not repeat the animations.
        gaugePlays.Clear();
    }

    /// <summary>
    /// Compares the day's points cached earlier with the current ones. A lower count gives no
    /// meaningful gain, so the column stays hidden and the last reward is left as it was. An equal
    /// count still returns true, with a gain of 0.
    /// </summary>
    private bool SetLumenPass()
    {
        int before = Player.cachedLumenPassDailyPoint;
        int now = Player.CurrentLumenPass.GetDailyPoint(true);
        if (now < before)
            return false;
        if (!Room.isFriendlyMatch)
        {
            // The gain comes first, because the next call may hide it again in favour of the
            // notice for a used-up day.
            SetLumenPassItem(now - before);
            SetLumenDailyPrevNext(before, now);
        }
        Player.lastReward_LumenPoint = now - before;
        return true;
    }

    /// <summary>
    /// Shows the gain, and the event's mark if there is a bonus. With a server configuration, the
    /// gain appears only once the required wins are reached; without one it always appears.
    /// </summary>
    private void SetLumenPassItem(int gain)
    {
        if (MainSystem.configByServer != null && !Player.IsLumenPassWinCountReached())
            return;
        lumenPassItemObj.Show(true);
        lumenPassItemCountLabel.Write(Signed(gain));
        int bonus = Player.CurrentLumenPass.battle_point_bonus_rate;
        if (bonus < 1)
            return;
        lumenPassEventObj.Show(true);
        // The bonus is a percentage on top of the normal points, and the text takes the resulting
        // factor. Integer division drops the rest: 100 gives 2, 150 also gives 2, and 400 gives 5.
        lumenPassEventLabel.Say("TXT_INGAME_RESULT_SPARK_EVENT500", (bonus / 100) + 1);
        SetLumenPassFx(true);
    }

    private void SetLumenPassFx(bool isOn)
    {
        foreach (UIFxComponent? fx in lumenPassEventFx)
        {
            if (isOn)
                fx.OrNone()?.OnPlay();
            else
                fx.OrNone()?.OnStop();
        }
    }

    /// <summary>
    /// Writes how many points are left today, and decides between the gain and the notice that the
    /// day is used up.
    /// </summary>
    private void SetLumenDailyPrevNext(int before, int now)
    {
        int limit = Player.CurrentLumenPass.GetDailyPointLimit(true);
        lumenPassDailyCountLabel.Say("TXT_LUMENPASS_POINT_COUNT", limit - now, limit);
        // Tests the count before the match, so the match that reaches the limit still shows its
        // gain. With a limit of 100, going from 90 to 100 shows +10, and only the next match,
        // starting at 100, shows the notice.
        bool wasUsedUp = limit - before <= 0 && Player.IsLumenPassWinCountReached();
        lumenPassFullTodayPage.Show(wasUsedUp);
        if (wasUsedUp)
            lumenPassItemObj.Show(false);
    }

    /// <summary>
    /// Runs Result_MatchReward before the slot is filled. A missing slot counts as nothing to show.
    /// </summary>
    private bool SetWinPointLabel()
    {
        Result_MatchReward();
        return inGameUIBoosterSlot.OrNone()?.Set() == true;
    }

    /// <summary>
    /// Fills the mastery column and queues its bar. The gain is recorded even for a friendly match,
    /// which then gets no column. If either grade is unknown, the column still shows the gain, but
    /// its bar is not prepared.
    /// </summary>
    private bool SetHrMastery()
    {
        int gain = MainSystem.HrMasteryManager_.GetHrGainMasteryPoint();
        Player.lastReward_HrMastetyPoint = gain;
        if (!IsLiveMatch || Room.isFriendlyMatch)
            return false;
        hrMasteryRoot.Show(true);
        Card? held = MainSystem.HrMasteryManager_.GetPrevHr();
        int before = held?.masteryPoint ?? 0;
        // Falls back to the old points when there is no current Herald, so that the bar stays
        // where it is.
        int after = HrMasteryManager.GetCurHr()?.masteryPoint ?? before;
        DrawMasteryOf(held);
        hrMasteryLbl.Write(Signed(gain));
        HRMasteryProperty? old = HrMasteryManager.GetCurGradeData(before);
        HRMasteryProperty? reached = HrMasteryManager.GetCurGradeData(after);
        if (old == null || reached == null)
            return true;
        DrawGrade(old);
        hrMasteryAnimation.OrNone()?.Rewind(hrMasterLevelUpClipName);
        hrMasteryAnimation.OrNone()?.Sample();
        hrMasteryAnimation.OrNone()?.Stop();
        // The bar covers only the current grade. If it starts at 100 and the next at 300, going
        // from 150 to 250 moves the bar from 50 to 150 of 200. Without a next grade the span is 0,
        // which SetBar and Run show as a full bar.
        int span = (HrMasteryManager.GetNextGradeData(before)?.EXP ?? old.EXP) - old.EXP;
        int from = before - old.EXP;
        int to = after - old.EXP;
        // Sets the starting position now, so that the bar is right when the page appears and
        // before the queued run begins.
        SetBar(hrMasteryGauge, from, span);
        if (old.GRADE == reached.GRADE)
            gaugePlays.Add(() => Run(hrMasteryGauge, from, to, span, hrMasteryGaugeTime, 0, null));
        else
            gaugePlays.Add(() => Run(hrMasteryGauge, from, to, span, hrMasteryGaugeTime / 2, 0, () => RaiseGrade(reached, after)));
        return true;
    }

    /// <summary>
    /// Second half of a change of grade, called when the first run is done. It goes straight to the
    /// grade reached, without stopping at grades in between.
    /// </summary>
    private void RaiseGrade(HRMasteryProperty reached, int after)
    {
        float delay = PlayOver(hrMasteryAnimation, hrMasterLevelUpClipName, "SetHrMastery");
        DrawGrade(reached);
        // Measured from the start of the new grade. If that is 300 and the next is 600, 350 points
        // fill 50 of 300.
        int span = (HrMasteryManager.GetNextGradeData(after)?.EXP ?? reached.EXP) - reached.EXP;
        Run(hrMasteryGauge, 0, after - reached.EXP, span, hrMasteryGaugeTime / 2, delay, null);
    }

    /// <summary>
    /// Draws the Herald's face and the title of the tooltip. If the card or its portrait is
    /// missing, it logs an error and leaves both unchanged. A skin id below 1 means the default
    /// skin.
    /// </summary>
    private void DrawMasteryOf(Card? herald)
    {
        if (herald == null)
        {
            Log.Error("[E] InGameEndUI_TowerDestory SetHrMastery prevHrCard is null");
            return;
        }
        int skin = herald.skinId < 1 ? DB.Instance.GetDefaultHrSkinId(herald.cardBaseId) : herald.skinId;
        if (DB_OutGame.Instance.FindCardPortrait(herald.cardBaseId, skin) is not { } portrait)
        {
            Log.Error($"[E] InGameEndUI_TowerDestory SetHrMastery cardPortraitProp is null. cardId({herald.cardBaseId}) skinId({skin})");
            return;
        }
        Draw(hrMasteryFace, portrait.REPLAY_ATLAS, portrait.REPLAY_PREFAB);
        hrMasteryTooltipLbl.Say("TXT_HR_MASTERY_TITLE", StringTable.Get(portrait.HR_NAME));
    }

    private void DrawGrade(HRMasteryProperty grade) => Draw(hrMasteryIcon, grade.ATLAS, grade.FRAME);

    /// <summary>
    /// Returns false without a result item among the changed items, also when the list is null.
    /// Otherwise it fills the panel of the player and queues the ranking, and in a live match that
    /// is not friendly also the column with its bar.
    /// </summary>
    private bool SetRankPoint(List<Item>? modifyItems, enumWinType outcome, int benefitRatio)
    {
        if (modifyItems?.Find(static item => UserData.isGameResultItem(item.itemId)) == null)
            return false;
        int before = Player.matchPoint_pre;
        int after = Player.matchPoint;
        bool isNewSeason = Player.prevSeasonKey != Player.curSeasonKey || Player.NewSeason;
        // a new season can lower the points to SEASON_RESET_POINT, but never raises them
        if (isNewSeason && DB.Instance.FindTierRankProperty_Point(before) is { SEASON_RESET_POINT: > 0 } reset)
            before = Math.Min(before, reset.SEASON_RESET_POINT);
        // Everything from here on uses the lowered value. If 2400 points were reset to 2000 and
        // the player now has 2030, the gain is +30.
        meUserInfo.OrNone()?.SetRankPoint(before, after);
        meUserInfo.OrNone()?.SetActiveSeasonChange(isNewSeason);
        gaugePlays.Add(ShowPlace);

        TierRankProperty? old = DB.Instance.FindTierRankProperty_Point(before);
        TierRankProperty? reached = DB.Instance.FindTierRankProperty_Point(after);
        // Stays 0 unless the player wins a live match that is not friendly.
        Player.lastReward_RankRewardPoint = 0;
        if (IsLiveMatch && !Room.isFriendlyMatch)
        {
            if (outcome == enumWinType.Win)
                Player.lastReward_RankRewardPoint = after - before;
            rankPointRoot.Show(true);
            // Signed would turn 0 into "+0", so an unchanged score is written separately.
            rankPointLbl.Write(after == before ? "0" : Signed(after - before));
            if (old != null && reached != null)
                PrepareRankGauge(before, after, old, reached);
        }
        ShowMasteryBenefit(benefitRatio);
        if (old != null && reached != null && old.INDEX != reached.INDEX)
            TellRankChange(old, reached);
        return true;
    }

    /// <summary>Shows the player's place in the ranking, unless it is too low to be listed.</summary>
    private void ShowPlace()
    {
        // Read when the page opens, not when SetRankPoint queues this method, so a place that has
        // been updated in between is shown.
        int place = Player.Ranking_New;
        bool isListed = place > 0 && place <= DB.Instance.ConfigData.DISPLAY_RANKING_NUMBER;
        meUserInfo.OrNone()?.SetRanking(isListed, "TXT_LOADING_RANKING", Player.Ranking_Bef, place, higherIsBetter: false);
    }

    /// <param name="percent">Percentage by which the Herald's mastery has reduced the loss of rank points.</param>
    internal void ShowMasteryBenefit(int percent)
    {
        rankPoint_MasteryBenefitRoot.Show(percent > 0);
        string share = StringTable.GetFormat("COMMON_DATATYPE2", percent);
        masteryBenefitLabel.Write(share);
        masteryBenefitNote.Say("TXT_RESULT_SOFTENED", share);
        rankPoint_MasteryBenefitTooltip.Show(false);
    }

    /// <summary>
    /// Draws the old rank and queues the run away from it. The bar counts from the start of the
    /// rank, while its label shows total points. In a rank from 1000 to 1200, 1150 points fill 150
    /// of 200 and the label gets 1150 and 1200.
    /// </summary>
    private void PrepareRankGauge(int before, int after, TierRankProperty old, TierRankProperty reached)
    {
        rankPointAnimation.OrNone()?.Rewind();
        rankPointAnimation.OrNone()?.Sample();
        rankPointAnimation.OrNone()?.Stop();
        Draw(rankPointIcon, old.ATLAS, old.IMAGE);
        // 0 stands for no higher rank. The range then is not positive, and the bar is shown full.
        int next = DB.Instance.FindNextTierRankProperty_Point(before)?.REQ_POINT ?? 0;
        bool isSame = old.INDEX == reached.INDEX;
        SetBar(rankPointGauge, before - old.REQ_POINT, next - old.REQ_POINT, before, next);
        // If the player had only just the points that his old rank requires, the bar starts empty. Show it for a moment before the rank
        // changes.
        float pause = isSame || before > old.REQ_POINT ? 0 : rankPointGaugeTime / 2;
        gaugePlays.Add(() =>
            Run(
                rankPointGauge,
                from: before - old.REQ_POINT,
                to: after - old.REQ_POINT,
                max: next - old.REQ_POINT,
                shownFrom: before,
                shownTo: after,
                shownMax: next,
                seconds: isSame ? rankPointGaugeTime : rankPointGaugeTime / 2,
                delay: pause,
                done: isSame ? null : () => ChangeTier(after, old, reached)
            )
        );
    }

    /// <summary>
    /// Second half of a change of rank. Only now do the icon and the player's panel switch to the
    /// new rank, so they do not give away the change before the bar gets there.
    /// </summary>
    private void ChangeTier(int after, TierRankProperty old, TierRankProperty reached)
    {
        bool isUp = old.INDEX < reached.INDEX;
        float delay = PlayOver(rankPointAnimation, isUp ? rankPointUpClipName : rankPointDownClipName, "SetRankPoint");
        Draw(rankPointIcon, reached.ATLAS, reached.IMAGE);
        meUserInfo.OrNone()?.ShowRank(reached);
        int next = DB.Instance.FindNextTierRankProperty_Point(after)?.REQ_POINT ?? 0;
        int span = Math.Max(next - reached.REQ_POINT, 0);
        // After a rise the bar starts empty, after a fall it starts full. Falling to 980 in a rank
        // from 800 to 1000 moves it from 200 to 180 of 200, labelled from 1000 to 980.
        Run(
            rankPointGauge,
            from: isUp ? 0 : span,
            to: after - reached.REQ_POINT,
            max: span,
            shownFrom: isUp ? reached.REQ_POINT : next,
            shownTo: after,
            shownMax: next,
            seconds: rankPointGaugeTime / 2,
            delay: delay,
            done: null
        );
    }

    /// <returns>Seconds to wait before the bar goes on.</returns>
    private float PlayOver(ClipPlayer? player, string clip, string step)
    {
        if (player.IsAlive() && player.Play(clip))
        {
            player.Rewind(clip);
            // With the default offset of -1, a clip of 1.5 seconds holds the bar for 0.5, and a
            // clip of up to 1 second does not hold it.
            return Math.Max(player.Length(clip) + animationDelayOffset, 0);
        }
        Log.Error($"[E] InGameEndUI_TowerDestory {step}. there is no clip ({clip})");
        return DelayWithoutClip;
    }

    private void SetBar(GUIGauge? bar, int amount, int max) => SetBar(bar, amount, max, amount, max);

    /// <summary>
    /// Sets the bar without animation. The filling and the label have separate numbers, because
    /// rank points are shown as totals. Negative amounts count as 0.
    /// </summary>
    private void SetBar(GUIGauge? bar, int amount, int max, int shown, int shownMax)
    {
        if (!bar.IsAlive())
            return;
        if (max > 0)
        {
            bar.SetImmediately(Math.Max(amount, 0), max, Math.Max(shown, 0), shownMax);
            return;
        }
        bar.SetMaxnCount(1, 1, 1, 1);
        // There is no higher grade or rank. Rank points are shown nevertheless, because they decide the player's place in the ranking.
        bar.Label_Amount.Write(bar == rankPointGauge ? StringTable.GetNumber("N0", Math.Max(shown, 0)) : "");
    }

    /// <summary>
    /// For bars whose label shows the same numbers as the filling, as with mastery.
    /// </summary>
    private void Run(GUIGauge? bar, int from, int to, int max, float seconds, float delay, Action? done) =>
        Run(bar, from, to, max, from, to, max, seconds, delay, done);

    /// <summary>
    /// Animates the bar. In the highest grade or rank <paramref name="max"/> is 0 or less. Then the bar is shown full at once.
    /// </summary>
    private void Run(
        GUIGauge? bar,
        int from,
        int to,
        int max,
        int shownFrom,
        int shownTo,
        int shownMax,
        float seconds,
        float delay,
        Action? done
    )
    {
        if (!bar.IsAlive())
            return;
        bar.SetActiveLabel(true);
        if (max <= 0)
        {
            SetBar(bar, to, 0, shownTo, 0);
            // Called at once, so that a fall from the highest rank still goes on to the new one.
            done?.Invoke();
            return;
        }
        // Only the filling ends at the edge of the old rank. Falling from 1010 to 980 in a rank
        // that starts at 1000 empties the bar, but the label still counts down to 980.
        bar.Begin(
            new(Math.Max(from, 0), Math.Max(to, 0), max),
            new(Math.Max(shownFrom, 0), Math.Max(shownTo, 0), shownMax),
            seconds,
            delay,
            done
        );
    }

    /// <summary>
    /// Puts a plus before 0 as well.
    /// </summary>
    private static string Signed(int gain) => gain < 0 ? Numerals.Of(gain) : "+" + Numerals.Of(gain);

    /// <param name="neighbour">Another note in the same place. It is hidden.</param>
    private static void Toggle(SceneObject? note, SceneObject? neighbour = null)
    {
        UICamera.ExpectDoubleClick();
        neighbour.Show(false);
        note.Show(note is { OwnActive: false });
    }

    private static void Draw(UISprite? sprite, string atlas, string image)
    {
        if (!sprite.IsAlive() || atlas == "")
            return;
        sprite.atlas = MainSystem.AtlasManager.GetAtlas(atlas);
        sprite.spriteName = image;
    }
}
