/*
 * Turns events of a running battle into alerts, messages, sounds, vibration, score warnings and
 * target circles. Callers report an event through a public method, which passes it to the message
 * and alert displays, to the panels of the top and bottom player, or to CheckSoundEvent. Sounds,
 * vibration and gauge effects are skipped while IsCatchingUp is true, but the panels are still
 * told about lost score units. Circles stay in targetCircles from AddTargetCircle until they are
 * removed or cleared, and go back to the pool through Return. ScoreLabelWarnning and ShowNext keep
 * their progress between calls in scoreLabelWarnningTick and shownNext.
 */
namespace RuneClash.Battle;

// Shows the events of a battle: double mana, extra time, the score, and attacks on towers.
public sealed partial class InGameUI
{
    /// <summary>
    /// A message tells who leads only if the values of <see cref="RatioOf"/> for both players differ by at least this much.
    /// </summary>
    private const int ClearLead = 30;

    /// <summary>
    /// Up to this value of <see cref="RatioOf"/>, the colour of the weaker player's score pulses. Only
    /// <see cref="DefaultScoreLabelWarnning"/> uses this limit, and nothing calls that method at present.
    /// </summary>
    private const int Weak = 49;

    /// <summary>
    /// The key by which CheckSoundEvent finds the rows of inGameUISoundEventList.
    /// </summary>
    public enum enumSoundEvent
    {
        None = 0,
        Runeclash = 1,
        BaseGameEndSoon = 2,
        ExtraTime = 3,
        ExtraGameEndSoon = 4,
        CountDown = 5,

        /// <summary>The countdown has reached 0.</summary>
        LastCountDown = 6,
    }

    /// <summary>The sound of one event.</summary>
    [Authored]
    public sealed class InGameUIMgrSoundEvent
    {
        public enumSoundEvent soundEventType;
        public SoundClip? audioClip;
        public enumSoundChannel channel;
        public float volume = 1;
        public float pitch = 1;

        /// <summary>True for sounds that don't play in replays and for spectators.</summary>
        public bool onlyMyControlPlay;
    }

    /// <summary>
    /// Several rows may have the same event, and then each of them plays. An event without a row is
    /// silent.
    /// </summary>
    public List<InGameUIMgrSoundEvent> inGameUISoundEventList = [];

    /// <summary>
    /// Shown when any of the player's towers loses health. Empty at present, because the layout uses <see cref="InGameWarnning.targetObj"/>
    /// for this.
    /// </summary>
    public SceneObject?[] BattleWarningObj = [];

    public float hpWarnningFrameTime = 1;
    /// <summary>
    /// Length of one colour pulse, in the unit of Clock.Delta. With 3, a tick of 1.5 reads the
    /// colour curves at ratio 0.5.
    /// </summary>
    public float scoreLabelWarnningCoolTime = 3;
    /// <summary>
    /// One curve for each colour channel of the pulsing score. A channel without a curve stays at
    /// 1.
    /// </summary>
    public KeyCurve? scoreWarnningR;
    public KeyCurve? scoreWarnningG;
    public KeyCurve? scoreWarnningB;

    /// <summary>
    /// Keyed by EntityId, so a unit has one circle at most. The order matters too: AddTargetCircle
    /// derives the depths from it.
    /// </summary>
    private readonly OrderedDictionary<int, InGameTargetCircle> targetCircles = [];
    /// <summary>
    /// Position within the current pulse. Both players share it, so if the weaker side changes from
    /// one call to the next, the pulse continues on the other panel instead of starting again.
    /// </summary>
    private float scoreLabelWarnningTick;

    public void OnManaDoubleTimeAgo() => ShowInGameAlert(InGameAlert.enumAlertType.ManaDoubleTimeAgo);

    public void OnManaDoubleTime()
    {
        if (UserData.Option_Vibrate_Runeclash && !IsCatchingUp)
            MainSystem.Vibrate();
        ShowInGameAlert(InGameAlert.enumAlertType.ManaDoubleTime);
        CheckSoundEvent(enumSoundEvent.Runeclash);
    }

    /// <summary>
    /// Restarts the animations of the time label even while catching up; only the mana gauges are
    /// left out then. InActiveRuneclashTimeTrigger puts the label back to rest.
    /// </summary>
    public void OnRuneclash()
    {
        if (!IsCatchingUp)
        {
            topCostGauge.OrNone()?.OnRuneclash();
            bottomCostGauge.OrNone()?.OnRuneclash();
        }
        foreach (Tweener tween in TimeLabelTweens)
        {
            tween.PlayForward();
            tween.ResetToBeginning();
        }
        if (runeclashTimAnimation.IsAlive())
        {
            runeclashTimAnimation.Rewind();
            runeclashTimAnimation.Play();
        }
    }

    public void OnMoreBattleStartShow()
    {
        CheckSoundEvent(enumSoundEvent.ExtraTime);
        ShowInGameAlert(InGameAlert.enumAlertType.ExtraTime);
        // Moves the phase on to MoreDuringBattle and sets showCountTime to 0, so that extra time
        // doesn't continue with the count of the base time.
        OnMoreDuringBattle();
    }

    public void OnBaseTimeOverAgo()
    {
        ShowInGameAlert(InGameAlert.enumAlertType.BaseTimeOverAgo);
        CheckSoundEvent(enumSoundEvent.BaseGameEndSoon);
    }

    public void OnExtraTimeOverAgo()
    {
        ShowInGameAlert(InGameAlert.enumAlertType.ExtraTimeOverAgo);
        CheckSoundEvent(enumSoundEvent.ExtraGameEndSoon);
    }

    public void CheckSoundEvent(enumSoundEvent kind)
    {
        if (!Obj.Active || IsCatchingUp)
            return;
        // Without a match, rows with onlyMyControlPlay play as well, because the pattern only
        // matches an existing match that can't be controlled.
        foreach (InGameUIMgrSoundEvent row in inGameUISoundEventList)
            if (row.soundEventType == kind && row.audioClip.IsAlive() && !(row.onlyMyControlPlay && match is { IsCantControl: true }))
                UiSound.PlaySound(row.audioClip, row.volume, row.pitch, row.channel, false, true);
    }

    public void BattleInGameMessageRefresh()
    {
        if (!inGameMessage.IsAlive() || !inGameMessage.IsShowAllMessageByGameMode() || topUser == null || bottomUser == null)
            return;
        bool isTopMine = topUser.UserId == MainSystem.userId;
        // The lead from the player's own side. With 80 at the bottom and 45 at the top it is 35,
        // so the message says that he leads; if he is the top player, it is -35 and the message
        // says the opposite. From -29 to 29 nothing is shown. If neither user is the player, the
        // bottom one's view counts.
        int lead = (RatioOf(bottomUser) - RatioOf(topUser)) * (isTopMine ? -1 : 1);
        if (lead >= ClearLead)
            ShowInGameMessage(InGameMessage.enumMessageType.MoreThan30Percent);
        else if (lead <= -ClearLead)
            ShowInGameMessage(InGameMessage.enumMessageType.LessThan30Percent);
    }

    public void DefaultScoreEffectWarnning() => ScoreEffectWarnning();

    public void ExtraScoreEffectWarnning() => ScoreEffectWarnning();

    public void DefaultScoreWarnning() => DefaultScoreEffectWarnning();

    public void ExtraScoreWarnning() => ExtraScoreEffectWarnning();

    public void DefaultScoreLabelWarnning() => ScoreLabelWarnning(true);

    /// <summary>
    /// Passes false, so any difference is enough: at 90 against 91 the score with 90 pulses.
    /// </summary>
    public void ExtraScoreLabelWarnning() => ScoreLabelWarnning(false);

    public void MyNexusHPWarnning()
    {
        if (match is { IsObserve: false } && !IsCatchingUp)
            ShowInGameWarnning(hpWarnningFrameTime, null);
    }

    public void ShowInGameWarnning(float showTime, KeyCurve? useAlphaAni)
    {
        SetActive(BattleWarningObj, true);
        inGameWarnning.OrNone()?.ShowInGameWarnning(showTime, useAlphaAni);
    }

    public void UnShowInGameWarnning()
    {
        SetActive(BattleWarningObj, false);
        inGameWarnning.OrNone()?.UnShowInGameWarnning();
    }

    /// <summary>Shows that a tower was hit.</summary>
    public void DamagedUnit(Unit? target)
    {
        if (target is not { UnitProp: { UNIT_TYPE: enumUnitType.TOWER } row })
            return;
        // The message is only for the bottom side, while the panels below are told about hits on
        // towers of either team.
        if (row.HUDUI_SIZE == enumUnitHUDType.Nexus && target.Team == bottomUser?.Team)
            ShowInGameMessage(InGameMessage.enumMessageType.MainIsUnderAttack);
        if (topUser?.Team == target.Team)
            topUserInfoUI?.TopBarTowerAttackUI(target);
        else if (bottomUser?.Team == target.Team)
            bottomUserInfoUI?.TopBarTowerAttackUI(target);
    }

    public void CreateSubGuradian(enumTeam team, Unit unit, int index)
    {
        if (topUser?.Team == team)
            topUserInfoUI?.LinkSubGuadian(index, unit);
        else if (bottomUser?.Team == team)
            bottomUserInfoUI?.LinkSubGuadian(index, unit);
    }

    /// <summary>
    /// Goes by the team stored in the panels, not by topUser and bottomUser. Returns null if
    /// neither panel has this team.
    /// </summary>
    public BaseInGameUserInfo? GetInGameUserInfo(enumTeam team) =>
        bottomUserInfoUI?.Team == team ? bottomUserInfoUI
        : topUserInfoUI?.Team == team ? topUserInfoUI
        : null;

    public void ActiveScoreBoard(bool active, bool delay, bool fade)
    {
        bottomUserInfoUI?.ActiveScore(active, delay, fade);
        topUserInfoUI?.ActiveScore(active, delay, fade);
    }

    public void OnUnitDieEvent(Unit unit)
    {
        if (gameMode != enumGameMode.SCORE || match?.UnitManager_.IsUnitInLostScoreLists(unit) != true || Rule is not { } rule)
            return;
        // If the battle ends in the next frame, only the emoticon for the end is used, and the
        // panels don't get OnScoreUnitDie from here.
        if (rule.GetNextFrameWillGameOver())
            aiEmoticonSystem.UseAiEmoticon_GameEnd(unit);
        else
            OnScoreUnitDie(unit);
    }

    /// <summary>
    /// Does nothing until the unit manager reports that all units belonging to this lost score are
    /// dead. Both panels then get the unit, whichever team it had.
    /// </summary>
    public void OnScoreUnitDie(Unit unit)
    {
        if (match?.UnitManager_.IsAllDeadInLostScoreUnits(unit) != true)
            return;
        bottomUserInfoUI?.OnScoreUnitDie(unit);
        topUserInfoUI?.OnScoreUnitDie(unit);
        if (!IsCatchingUp)
            aiEmoticonSystem.OnScoreUnitDie(unit);
    }

    /// <summary>
    /// ReadyHuds calls this for all units, both when the intro ends and when the battle begins, so
    /// it is normal that a unit already has a circle.
    /// </summary>
    public void AddTargetCircle(Unit unit)
    {
        if (HUDRoot.go is not { } root || GameObjectPool.Borrow(PoolType.HUD, InGameTargetCircle.Template, true) is not { } obj)
            return;
        obj.SetLayerDeep(root.Layer);
        obj.Transform.SetParent(root.Transform, keepPlace: false);
        if (obj.Get<InGameTargetCircle>() is not { } circle)
            return;
        circle.Initialize(unit);
        // replace an older InGameTargetCircle of the same unit
        if (targetCircles.TryGetValue(unit.EntityId, out InGameTargetCircle? former))
            Return(former);
        targetCircles[unit.EntityId] = circle;
        // Hands out the depths 0, 10, 20 and so on in the order of the dictionary. Doing this for
        // all circles after each addition closes the gaps left by removed ones.
        for (int i = 0; i < targetCircles.Count; i++)
            targetCircles.GetAt(i).Value.OnAddDepth(10 * i);
    }

    public void OnAlertTargetCircle(Unit unit)
    {
        if (targetCircles.Count > 0 && !IsCatchingUp && targetCircles.TryGetValue(unit.EntityId, out InGameTargetCircle? circle))
            circle.OnAlert();
    }

    public void RemoveTargetCircle(Unit unit)
    {
        if (!targetCircles.TryGetValue(unit.EntityId, out InGameTargetCircle? circle))
            return;
        // The circle stays in the dictionary until OnDieOrInside calls back. Only then does it go
        // to the pool, so its closing effect can still be seen.
        circle.OnDieOrInside(
            isDie: true,
            () =>
            {
                Return(circle);
                targetCircles.Remove(unit.EntityId);
            }
        );
    }

    public void ClearTargetCircle()
    {
        foreach (InGameTargetCircle circle in targetCircles.Values)
            Return(circle);
        targetCircles.Clear();
    }

    public void SetTrainingStarIdx(int index, bool isSuccess) => cardTrainingStarUI.OrNone()?.SetCurStarIdx(index, isSuccess);

    /// <summary>
    /// The first access stores the list, even an empty one. Tweeners added to the label later are
    /// not found unless the field is cleared.
    /// </summary>
    private List<Tweener> TimeLabelTweens => runeclashTimeLabelTweens ??= timeText.OrNone()?.Obj.All<Tweener>(true) ?? [];

    private void InActiveRuneclashTimeTrigger()
    {
        foreach (Tweener tween in TimeLabelTweens)
        {
            tween.ResetToBeginning();
            tween.Enabled = false;
        }
        if (!runeclashTimAnimation.IsAlive())
            return;
        runeclashTimAnimation.Rewind();
        // Applies the rewound state to the objects before the animation stops. Otherwise they
        // could keep the pose in which they were interrupted.
        runeclashTimAnimation.Sample();
        runeclashTimAnimation.Stop();
    }

    private static void Return(InGameTargetCircle circle)
    {
        if (!circle.IsAlive())
            return;
        // Has to come before the return to the pool, so that no timer of this unit keeps running
        // in a circle that is lent to another one.
        circle.OnAllStopTimer();
        GameObjectPool.Return(circle.Obj);
    }

    /// <summary>
    /// What a player has left, in percent. The mode `SCORE` counts the points for his towers, the other modes count their health.
    /// </summary>
    private int RatioOf(GameUser user) => gameMode == enumGameMode.SCORE ? user.MyTowerCurRatio : user.HpRatio;

    /// <summary>
    /// Also switches the glow off again once a ratio is above the limit; a ratio equal to the limit
    /// still glows. Does nothing without a match or while the simulation is paused, so the glow
    /// then stays as it was.
    /// </summary>
    private void ScoreEffectWarnning()
    {
        if (match is not { Simulator_.IsUpdatePaused: false })
            return;
        int glow = Config.GetHpBarGlowPerent(gameMode);
        if (bottomUser != null)
            bottomUserInfoUI?.ActiveWarnningEffect(RatioOf(bottomUser) <= glow);
        if (topUser != null)
            topUserInfoUI?.ActiveWarnningEffect(RatioOf(topUser) <= glow);
    }

    private void ScoreLabelWarnning(bool checkPercent)
    {
        if (match is not { Simulator_.IsUpdatePaused: false } || bottomUser == null || topUser == null)
            return;
        int bottom = RatioOf(bottomUser);
        int top = RatioOf(topUser);
        // Equal ratios give no weaker side. At 55 against 60, the bottom player counts as weaker
        // only if checkPercent is false; at 40 against 60 he does in both cases.
        BaseInGameUserInfo? weak =
            bottom < top && (!checkPercent || bottom <= Weak) ? bottomUserInfoUI
            : top < bottom && (!checkPercent || top <= Weak) ? topUserInfoUI
            : null;
        // Takes the pulse colour off a panel that is not the weaker one now, which is both of them
        // if there is none.
        if (weak != bottomUserInfoUI)
            bottomUserInfoUI?.RevertScoreColor();
        if (weak != topUserInfoUI)
            topUserInfoUI?.RevertScoreColor();
        if (weak == null)
        {
            scoreLabelWarnningTick = 0;
            return;
        }
        if (scoreLabelWarnningTick < scoreLabelWarnningCoolTime)
        {
            // Advances by the time of one frame, so the pulse has its intended length only if this
            // method runs once per frame.
            scoreLabelWarnningTick += Clock.Delta;
            float ratio = scoreLabelWarnningTick / scoreLabelWarnningCoolTime;
            weak.RevertScoreColor();
            weak.SetScoreColor(
                new(scoreWarnningR?.AtRatio(ratio) ?? 1, scoreWarnningG?.AtRatio(ratio) ?? 1, scoreWarnningB?.AtRatio(ratio) ?? 1)
            );
        }
        if (scoreLabelWarnningTick > scoreLabelWarnningCoolTime)
            scoreLabelWarnningTick = 0;
    }

    /// <returns>0 once the double mana has begun.</returns>
    internal static int SecondsToDoubleMana(GameRule rule) =>
        rule.isTimeEvent(enumGameTimeEvent.ManaDoubleTime) ? 0 : (int)Math.Max((rule.manaDoubleTimeMs - rule.PlayTimeMs) / 1000, 0);

    /// <summary>Shows when the double mana begins, or that it has begun. Shows nothing in battles without double mana.</summary>
    private void ShowNext()
    {
        if (!nextText.IsAlive() || Rule is not { } rule)
            return;
        bool isDoubled = rule.isTimeEvent(enumGameTimeEvent.ManaDoubleTime);
        // The maximum marks that the double mana has begun. A plain 0 wouldn't do, because
        // SecondsToDoubleMana also returns it during the last second before: with 500 ms left, 500
        // / 1000 is 0.
        int seconds = isDoubled ? int.MaxValue : SecondsToDoubleMana(rule);
        // Builds the text only when the second changes or the double mana begins, not in each
        // call.
        if (seconds == shownNext)
            return;
        shownNext = seconds;
        nextText.text =
            isDoubled ? StringTable.Get("TXT_INGAME_MANA_DOUBLE")
            : rule.isRuneclash ? StringTable.GetFormat("TXT_INGAME_MANA_DOUBLE_IN", Numerals.Minutes(seconds))
            : "";
        // hides the mana stone beside the text, too
        nextText.Obj.SetActive(nextText.text != "");
    }

    /// <summary>
    /// What ShowNext displayed last. It starts at -1, which no countdown gives, so the first call
    /// writes the text.
    /// </summary>
    private int shownNext = -1;
}
