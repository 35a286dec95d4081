/*
 * Switches the parts of the bar on and off and fades the whole. ShowHpBar chooses between barrier
 * and hit points, ShowGauge applies the choice, SwitchHudPhase plays the effect that belongs to
 * the change, and RePosition lays out the tables again. Fades work on the alpha of widgetRoot with
 * one coroutine at a time, apart from the active state of the bar's own object, and ShowHudRoot
 * brings both together for a bar that has a unit.
 */
using System.Collections;

namespace RuneClash.Battle;

// Shows and hides the parts of the bar.
public sealed partial class UnitHud
{
    private enumHudPhase hudPhase;
    private Routine? fadeCoroutine;

    /// <summary>The gauge that was shown last.</summary>
    public enum enumHudPhase
    {
        HIDE = 0,
        HP = 1,
        BARRIER = 2,
    }

    /// <summary>The unit has replaced another unit, whose bar was visible.</summary>
    public bool bShowHPBarFromTransformOriginUnit { get; private set; }

    public void ShowHPBarFromTransformOriginUnit() => bShowHPBarFromTransformOriginUnit = true;

    /// <summary>Shows or hides the gauge: that of the barrier while the unit has one, otherwise that of the hit points.</summary>
    public void ShowHpBar(bool isVisible)
    {
        // A layout without a barrier part keeps showing the hit points, even if the unit has a
        // barrier.
        bool hasBarrier = barrier_root.IsAlive() && unit is { Status.Barrier: > 0 };
        ShowGauge(barrier_root, isVisible && hasBarrier, enumHudPhase.BARRIER);
        SetActive(barrier_Icon, isVisible && hasBarrier);
        ShowGauge(hp_root, isVisible && !hasBarrier, enumHudPhase.HP);
    }

    /// <summary>
    /// The enemy marker counts as the bar only in layouts that have neither gauge.
    /// </summary>
    public bool isShowHpBar() =>
        hp_root.IsAlive() || barrier_root.IsAlive()
            ? hp_root is { OwnActive: true } || barrier_root is { OwnActive: true }
            : enemyMarker_root is { OwnActive: true };

    public void SwitchHudPhase(enumHudPhase next, bool hasEffect)
    {
        // The "or" belongs to the pattern, so this means HIDE or HP before and BARRIER next. A
        // change such as HIDE to HP matches neither line and turns both effects off.
        bool getsBarrier = hudPhase is enumHudPhase.HIDE or enumHudPhase.HP && next == enumHudPhase.BARRIER;
        bool losesBarrier = hudPhase == enumHudPhase.BARRIER && next == enumHudPhase.HP;
        SetActive(effect_HpToBarrier, hasEffect && getsBarrier);
        SetActive(effect_BarrierToHp, hasEffect && losesBarrier);
        hudPhase = next;
    }

    public void RePosition()
    {
        if (uiTable2.IsAlive())
        {
            // Lines the cells up on the left beside a visible gauge and centres them when no gauge
            // is shown.
            uiTable2.alignInCell =
                hp_root is { OwnActive: true } || barrier_root is { OwnActive: true } ? UIWidget.Pivot.Left : UIWidget.Pivot.Center;
            uiTable2.Reposition();
        }
        uiTable.OrNone()?.Reposition();
    }

    public void ShowRoot(bool isVisible)
    {
        // Can only show the bar; a call with false changes nothing.
        if (!isVisible)
            return;
        ShowHudRoot(true);
        ShowEnemyMarker(false);
    }

    public void ShowHudRoot(bool isVisible)
    {
        SetActive(Obj, isVisible);
        // Ends a running fade and makes the bar opaque at once; otherwise a bar that had faded
        // away would stay invisible. During the Reset in CreateHud there is no unit yet, so the
        // alpha is left as it is.
        if (isVisible && unit != null)
            FadeOut(0);
    }

    public void ShowEnemyMarker(bool isVisible) => SetActive(enemyMarker_root, isVisible);

    /// <summary>
    /// Shows the marker above an enemy whose bar is hidden. The marker disappears when the enemy has arrived and can fight.
    /// </summary>
    public void SetEnemyMarker(enumTeam team)
    {
        if (isShowHpBar() || !enemyMarker_root.IsAlive())
            return;
        bool isEnemy = SceneGame.Instance != null && unit != null && team != unit.GameMain_.UserManager_.MyTeam;
        if (isEnemy)
            ShowHudRoot(true);
        ShowEnemyMarker(isEnemy);
    }

    public void ShowScrifice(bool isVisible)
    {
        if (!sacrificeRoot.IsAlive() || sacrificeRoot.OwnActive == isVisible)
            return;
        // A request to show is granted only if the unit has a count and wants it displayed.
        SetActive(sacrificeRoot, isVisible && sacrificeNum >= 0 && isShowSacrificeNum);
        RePosition();
    }

    /// <summary>Makes the bar disappear, despite the name.</summary>
    public void FadeIn(float duration) => Fade(false, duration);

    /// <summary>Makes the bar appear, despite the name.</summary>
    public void FadeOut(float duration) => Fade(true, duration);

    private void ShowGauge(SceneObject? gauge, bool isVisible, enumHudPhase phase)
    {
        // Returning when nothing changes keeps the effect from starting over on each update of the
        // same gauge.
        if (!gauge.IsAlive() || gauge.OwnActive == isVisible)
            return;
        gauge.SetActive(isVisible);
        if (isVisible)
            SwitchHudPhase(phase, true);
        RePosition();
    }

    private void Fade(bool appears, float duration)
    {
        if (!widgetRoot.IsAlive())
            return;
        EndRoutine(fadeCoroutine);
        fadeCoroutine = null;
        // An inactive bar, or a duration of 0, gets the final state at once.
        if (duration > 0 && Obj.Active)
        {
            SetActive(widgetRoot.Obj, true);
            // A timed fade starts from fully hidden or fully visible, even if it interrupts
            // another one.
            widgetRoot.alpha = appears ? 0 : 1;
            fadeCoroutine = RunRoutine(FadeSteps(widgetRoot, appears, duration));
            return;
        }
        SetActive(widgetRoot.Obj, appears);
        widgetRoot.alpha = appears ? 1 : 0;
    }

    private static IEnumerator FadeSteps(UIWidget faded, bool appears, float duration)
    {
        float share = 0;
        // The loop tests the capped share and not the time, so the last step lands exactly on 1. A
        // fade of 0.25 seconds with frames of 0.1 gives 0.4, 0.8 and 1. The duration must be above
        // 0, which Fade has checked.
        for (float elapsed = 0; share < 1; )
        {
            elapsed += Clock.Delta;
            share = MathF.Min(1, elapsed / duration);
            faded.alpha = appears ? share : 1 - share;
            yield return null;
        }
    }
}
