/*
 * Drives three displays that change with time. HookFrame polls the skill chosen by
 * InitSkillWaitGauge and shows its remaining wait, while a coroutine fills the gauge of the
 * Herald's skill. Tutorial values are animated by Update_TutorialType, which HookFrame calls in
 * place of Update_Default while the display type is Tutorial. A tutorial therefore needs both
 * SetTutorialDisplayDataType and SetTutorialDisplayData before its values appear.
 */
using System.Collections;

namespace RuneClash.Battle;

// Gauges that change with time: cooldowns of skills, the delay after the card of a Herald's skill was played, and values that a tutorial
// sets.
public sealed partial class UnitHud
{
    /// <summary>
    /// Has to be negative, since a time of 0 already means that a value is shown at once.
    /// </summary>
    private const float NoTutorial = -1;

    private UnitSkill? skillToShowWaitGauge;
    private Routine? hrSkillreadyCoroutine;
    private HUD_DisplayDataType displayDataType;
    private float tutorialHP_from;
    private float tutorialHP_to;
    private float tutorialHP_time = NoTutorial;
    private float tutorialHP_tick;

    public enum HUD_DisplayDataType
    {
        Unit = 0,

        /// <summary>The gauge shows values that a tutorial has set.</summary>
        Tutorial = 1,
    }

    public HUD_DisplayDataType DisplayDataType => displayDataType;

    /// <summary>
    /// Has to run after Reset, which clears the chosen skill. Init does so for a bar that CreateHud
    /// has reset.
    /// </summary>
    public void InitSkillWaitGauge(Unit unit)
    {
        if (!spr_skillWaitingGauge.IsAlive())
            return;
        UnitProperty row = unit.UnitProp;
        // TIMER_SKILL says which field of the same row holds the id of the skill to show; any
        // other value looks up id 0.
        int skillId = row.TIMER_SKILL switch
        {
            enumTimerSkill.SKILL_ID1 => row.SKILL_ID1,
            enumTimerSkill.SKILL_ID2 => row.SKILL_ID2,
            enumTimerSkill.SKILL_ID3 => row.SKILL_ID3,
            enumTimerSkill.SKILL_ID4 => row.SKILL_ID4,
            enumTimerSkill.HR_SKILL_ID => row.HR_SKILL_ID,
            enumTimerSkill.INSTANT_HR_SKILL_ID => row.INSTANT_HR_SKILL_ID,
            enumTimerSkill.SKILL_ONCREATE => row.SKILL_ONCREATE,
            enumTimerSkill.SKILL_ONDIE => row.SKILL_ONDIE,
            _ => 0,
        };
        skillToShowWaitGauge = unit.SkillCtrl.GetSkill(skillId);
    }

    /// <summary>Fills the gauge after the card of the Herald's skill was played.</summary>
    public void PlayHrSkillReadyTimer(int durationMs)
    {
        if (!hrSkillReadyRoot.IsAlive())
            return;
        // A routine that still runs would write to the same sprite as the new one. On an inactive
        // bar no new routine starts and the gauge stays empty.
        EndRoutine(hrSkillreadyCoroutine);
        hrSkillreadyCoroutine = null;
        SetFill(hrSkillSpr, 0);
        if (Obj.Active)
            hrSkillreadyCoroutine = RunRoutine(FillHrSkill(durationMs * 0.001f));
    }

    public void StopHrSkilReadyTimer()
    {
        EndRoutine(hrSkillreadyCoroutine);
        hrSkillreadyCoroutine = null;
        SetFill(hrSkillSpr, 0);
    }

    public void SetTutorialDisplayDataType(HUD_DisplayDataType type, bool refresh)
    {
        displayDataType = type;
        // Without a refresh, the fill that the tutorial left can stay until the hit points are
        // next set.
        if (type == HUD_DisplayDataType.Unit && refresh)
            UpdateWithUnit(unit);
    }

    /// <param name="time">Seconds. 0 shows <paramref name="from"/> at once.</param>
    public void SetTutorialDisplayData(float from, float to, float time)
    {
        tutorialHP_from = from;
        tutorialHP_to = to;
        tutorialHP_time = time;
        tutorialHP_tick = 0;
    }

    private IEnumerator FillHrSkill(float duration)
    {
        // With a duration of 2 seconds, the fill is 0.25 after half a second, and at the end the
        // gauge is emptied. A duration of 0 skips the loop, so nothing is divided by 0.
        for (float elapsed = 0; elapsed < duration; elapsed += Clock.Delta)
        {
            SetFill(hrSkillSpr, elapsed / duration);
            yield return null;
        }
        SetFill(hrSkillSpr, 0);
    }

    private void UpdateSkillWaitingGauge()
    {
        // The parent of the sprite is what gets shown and hidden, so a sprite without one is left
        // alone.
        if (!spr_skillWaitingGauge.IsAlive() || spr_skillWaitingGauge.Transform.Parent is not { } root)
            return;
        bool isShown = false;
        float ratio = 0;
        if (unit != null && skillToShowWaitGauge is { } skill)
        {
            switch (unit.UnitProp.TIMER_TYPE)
            {
                case enumTimerType.COOLTIME:
                    (isShown, ratio) = (skill.IsRemainCoolTime, skill.CoolTimeRemainRatio);
                    break;
                case enumTimerType.FIRST_COOL_TIME:
                    (isShown, ratio) = (skill.IsRemainCoolTime && skill.IsFirstCooltime, skill.FirstCoolTimeRemainRatio);
                    break;
                // This gauge appears when the skill takes effect. No unit uses these two types at present.
                case enumTimerType.VALUE_REPEAT or enumTimerType.VALUE_ONCE:
                    bool repeats = unit.UnitProp.TIMER_TYPE == enumTimerType.VALUE_REPEAT;
                    // While the gauge is hidden, the signal of the skill starts the countdown for
                    // both types. Once it is shown, VALUE_ONCE can't start again until it has been
                    // hidden.
                    bool starts = root.Obj.OwnActive ? repeats : skill.isRecvSkillSignal;
                    if (starts)
                        skill.SetCustomCoolTime(unit.UnitProp.TIMER_VALUE * 0.001f);
                    (isShown, ratio) = (skill.IsRemainCustomCoolTime, skill.CustomCoolTimeRemainRatio);
                    break;
            }
        }
        // Acting only on a change keeps the tables from being laid out every frame. A gauge that
        // appears also brings back a hidden bar.
        if (root.Obj.OwnActive != isShown)
        {
            root.Obj.SetActive(isShown);
            RePosition();
            if (isShown && !isShowHpBar())
                ShowHpBar(true);
        }
        if (isShown)
            SetFill(spr_skillWaitingGauge, ratio);
    }

    private void Update_TutorialType()
    {
        if (tutorialHP_time < 0)
            return;
        tutorialHP_tick += Clock.Delta;
        // Going past the end sets the target itself, as Lerp could overshoot it. From 1 to 0.5 in
        // 2 seconds, one second gives 0.75.
        bool isDone = tutorialHP_time == 0 || tutorialHP_tick > tutorialHP_time;
        if (tutorialHP_time == 0)
            SetHP_Tutorial(tutorialHP_from);
        else if (isDone)
            SetHP_Tutorial(tutorialHP_to);
        else
            SetHP_Tutorial(float.Lerp(tutorialHP_from, tutorialHP_to, tutorialHP_tick / tutorialHP_time));
        // Stops the animation but not the tutorial display, so the last fill stays in place.
        if (isDone)
            ResetTutorial();
    }

    private void SetHP_Tutorial(float ratio)
    {
        // Writes past the TrailingGauge, which keeps the state of the last SetHp. The number loses
        // its fraction: half of 1501 is shown as 750.
        SetFill(spr_hpgauge, ratio);
        if (UseHpText)
            label_hp.OrNone()?.SetNumber((int)((unit?.Status.MaxHp ?? 0) * ratio));
    }

    private void ResetTutorial() => SetTutorialDisplayData(0, 0, NoTutorial);
}
