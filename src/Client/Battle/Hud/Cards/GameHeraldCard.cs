using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// One of the Herald's two cards, or a pip that stands for a royalty point. The layout sets the mode, which never changes:
/// <see cref="GameCard.CardMode.Summon"/> summons the Herald, <see cref="GameCard.CardMode.Skill"/> uses his skill.
/// </summary>
public partial class GameHeraldCard : GameCard
{
    private const float NotEnoughSeconds = 2;

    // Layouts can set these, but nothing reads them.
    public SceneObject? heraldFaceRoot;
    public SceneObject? heraldSkillRoot;
    public UISprite? heraldSkillReserve;

    /// <summary>Covers the whole card after <see cref="BlockCardUI"/>.</summary>
    public UISprite? herald_block;

    public SceneObject? fillEffect;
    public UILabel? heraldSkillCooltime;
    public UISprite? heraldSkill_card;

    /// <summary>Covers the share of the skill's cooldown that is left, or the whole card while it can't be used.</summary>
    public UISprite? heraldSkill_block;

    public TweenPlayerSelector? tweenPlayerSelector;

    private UIFxComponent? fillEffectFxComponent;
    private int hr_Skill_Id;
    private bool bSkillReserved;
    private bool bHRCardDragging_TargetSkillRangeShownAndNeedUpdate;
    private float prevSkillCoolTimeRatio = 1;

    public SkillProperty? skillProp { get; private set; }

    /// <summary>Whether the skill was requested, and has neither taken effect, ended nor been refused.</summary>
    public bool SkillReserved => bSkillReserved;

    public Unit? HR_Unit => user?.HrUnit;

    public bool IsHRUnitHasSkill => HR_Unit is { Actor: not null, SkillCtrl.HR_SKILL: not null };

    private UnitSkill? HeraldSkill => HR_Unit?.SkillCtrl.HR_SKILL;

    private bool IsSkillMode => CardMode_ == CardMode.Skill;

    public override void Init(GameCardManager manager)
    {
        base.Init(manager);
        heraldSkillCooltime.Show(false);
        SetFillEffectScale();
    }

    public void SetFillEffectScale()
    {
        fillEffectFxComponent ??= fillEffect.OrNone()?.Get<UIFxComponent>();
        if (fillEffectFxComponent.IsAlive())
            fillEffectFxComponent.m_Scale = user?.GameMain_ is { } match && (match.IsReplay || match.IsObserve) ? 0.7f : 1;
    }

    /// <summary>Does nothing: only the layout sets the mode.</summary>
    public override void SetCardMode(CardMode mode) { }

    public override void SetData(UnitCardData? data, float previewUseCost, CardMode mode, bool transformed, bool clone, bool debug)
    {
        if (clone)
            data = data?.Clone();
        SetBaseData(data, debug);
        Show(data != null);
        if (data?.UnitProp is { } unit)
        {
            hr_Skill_Id = unit.HR_SKILL_ID < 1 ? unit.INSTANT_HR_SKILL_ID : unit.HR_SKILL_ID;
            skillProp = DB.Instance.FindSkillProperty(hr_Skill_Id);
            if (skillProp == null)
            {
                AddCardLock(enumCardLockFlag.Error);
                LogMissingSkill();
                return;
            }
            Refresh();
            DrawSkill();
        }
        bSkillReserved = false;
    }

    /// <summary>
    /// Shows the skill of the unit into which the Herald has turned, or locks the card if that unit is no Herald or has no HR_SKILL_ID. No
    /// skill in the tables transforms Heralds.
    /// </summary>
    public void SwitchHrUnit(UnitProperty? unit)
    {
        if (unit == null)
        {
            Debug.LogErrorFormat("[E] SwitchHrUnit : UnitProp is null. CardId({0})", baseGameCardData?.CardId ?? 0);
            return;
        }
        if (unit is not { UNIT_TYPE: enumUnitType.HERALD, HR_SKILL_ID: > 0 })
        {
            AddCardLock(enumCardLockFlag.RemainTime);
            return;
        }
        hr_Skill_Id = unit.HR_SKILL_ID;
        if (DB.Instance.FindSkillProperty(hr_Skill_Id) is not { } skill)
        {
            LogMissingSkill();
            return;
        }
        skillProp = skill;
        if (!heraldSkill_card.IsAlive())
            return;
        DrawSkill();
        RemoveCardLock(enumCardLockFlag.Hide);
    }

    public override void Show(bool visible)
    {
        base.Show(visible);
        heraldSkill_card.Show(visible);
        heraldSkill_block.Show(visible);
        cardbackSprite.Show(false);
        if (!visible)
            UnBlockCardUI();
    }

    public override void Active(bool active, bool isColliderContained)
    {
        if (isColliderContained)
        {
            Obj.SetActive(active);
            rootObject.Show(active);
        }
        else
        {
            (rootObject.OrNone() ?? Obj).SetActive(active);
        }
    }

    public void SetBlockCardUI(bool isBlocked)
    {
        if (isBlocked)
            BlockCardUI();
        else
            UnBlockCardUI();
    }

    public void BlockCardUI() => Cover(1);

    public void UnBlockCardUI() => Cover(0);

    /// <summary>
    /// Plays the animation with which the card appears or disappears, then calls <paramref name="done"/>. If the layout has no animation,
    /// calls <paramref name="done"/> at once.
    /// </summary>
    /// <param name="depth">Has no effect, because `TweenPlayerSelector` ignores it.</param>
    /// <param name="number">Not used.</param>
    public void PointFill(int depth, int number, bool forward, float delay, Action? done)
    {
        if (tweenPlayerSelector.IsAlive())
            tweenPlayerSelector.OnPlay(depth, forward, done, delay);
        else
            done?.Invoke();
    }

    public void PointFillEnd() => tweenPlayerSelector.OrNone()?.OnStop();

    /// <summary>Ends any animation and shows the card at its full size.</summary>
    public void TurnUp()
    {
        PointFill(depth: 0, number: 0, forward: true, delay: 0, done: null);
        tweenPlayerSelector.OrNone()?.OnEnding();
    }

    public void FillEffect(bool isShown) => fillEffect.Show(isShown);

    public void ResetLock() =>
        RemoveCardLock(enumCardLockFlag.CoolTime | enumCardLockFlag.RemainTime | enumCardLockFlag.OnUseCard | enumCardLockFlag.DiffMode);

    public void RefreshRoyaltyPoint()
    {
        if (CardMode_ == CardMode.Summon)
            Lock(enumCardLockFlag.NotEnoughRoyalty, (user?.Royalty ?? 0) < 1);
    }

    public void RefreshSkillPoint()
    {
        if (IsSkillMode)
            Lock(enumCardLockFlag.NotEnoughSkillPoint, (user?.SkillPoint ?? 0) < 1);
    }

    public void UpdateSkillCoolTimeValue()
    {
        prevSkillCoolTimeRatio = HeraldSkill?.CooltimeAlpha ?? 1;
        if (heraldSkill_block.IsAlive())
            heraldSkill_block.fillAmount = 1 - prevSkillCoolTimeRatio;
    }

    public override void UpdateDesc(GameCardToolTip? tooltip, float cost)
    {
        if (CardProp is { } row)
            tooltip
                .OrNone()
                ?.SetData(OriginCardProp, row, skillProp, baseGameCardData, DB.Instance.FindSlotLayoutProperty(row.CARD_ID), CardMode_);
    }

    public override bool isCanConsumeCost()
    {
        if (inGameCardData is not { } data || !data.IsCanConsumeCost(true))
            return false;
        UnBlockCardUI();
        return true;
    }

    /// <summary>Called when the card was dropped. The card of the skill sends a request to use the skill.</summary>
    public override void OnUseCard()
    {
        if (!IsInPlay)
            return;
        if (IsSkillMode && HeraldSkill is { IsRemainCoolTime: false } skill && HR_Unit is { } herald && !ReserveSkill(herald, skill))
            return;
        AddCardLock(enumCardLockFlag.OnUseCard);
    }

    /// <summary>
    /// Called when the battle has accepted or refused a request for the skill, when the skill has taken effect or ended, and when the
    /// Herald has died.
    /// </summary>
    /// <param name="reserved">
    /// true if the request was accepted. false in all other cases, even after an instant skill, which has already taken effect.
    /// </param>
    /// <param name="command">The request that was accepted or refused. null in the other cases.</param>
    public void OnReservedSkill(bool reserved, GamePacket? command)
    {
        // After an instant skill the answer is false, too, but the cooldown has already begun.
        bool isRefused = !reserved && command != null && bSkillReserved && HeraldSkill is not { IsRemainCoolTime: true };
        if (reserved)
        {
            RemoveCardLock(enumCardLockFlag.OnUseCard);
            AddCardLock(enumCardLockFlag.CoolTime);
            CardManager?.CheckSoundEvent(GameCardManager.enumSoundEvent.heraldSkillUse);
        }
        else
        {
            HR_Unit?.Actor?.Hud_StopHrSkilReadyTimer();
            // `ActiveHrCard` below uncovers the card, with an animation. The local player's card is covered when he sends a request, that
            // of another player only when the request is accepted. AI players repeat refused requests, and the animation must not run each
            // time.
            bool wasCovered = command == null || bSkillReserved;
            bSkillReserved = false;
            // A request that was refused or came too late must not leave the hand locked.
            HrSkillActive(false);
            if (wasCovered && HR_Unit is { IsDead: false })
                CardManager?.ActiveHrCard(false);
        }

        if (user?.GameMain_ is not { } match)
            return;
        if (!match.IsCantControl && IsMine)
        {
            if (!reserved)
                ShowSkillRange(false);
            if (isRefused)
                CardManager?.CheckSoundEvent(GameCardManager.enumSoundEvent.Refused);
            return;
        }
        if (command is not { Type_: GamePacket.Type.HrSkill } || HeraldSkill is not { } skill)
            return;
        if (reserved && (!skill.IsUsingSkill || skill.IsRemainCoolTime))
        {
            BlockCardUI();
            bSkillReserved = true;
            HR_Unit?.Actor?.Hud_PlayHrSkillReadyTimer();
        }
        else
        {
            HR_Unit?.Actor?.Hud_StopHrSkilReadyTimer();
        }
    }

    /// <summary>
    /// Locks all other cards, or unlocks them. They are locked from the request for an instant skill until the skill is used or the request
    /// is refused.
    /// </summary>
    public void HrSkillActive(bool active)
    {
        if (CardManager is not { } hand)
            return;
        if (active)
            hand.AddLockAllGameCardInHand(enumCardLockFlag.HRInstanceSkill);
        else
            hand.RemoveLockAllGameCardInHand(enumCardLockFlag.HRInstanceSkill);
    }

    public override void OnPress(bool pressed)
    {
        base.OnPress(pressed);
        if (!pressed)
            StopAiming();
    }

    /// <summary>A card that is hidden because the Herald fell during the touch isn't told when the touch ends.</summary>
    protected override void HookDisabled()
    {
        base.HookDisabled();
        StopAiming();
    }

    protected override void HookFrame()
    {
        if (!IsInPlay)
            return;
        if (isHeld)
            CardManager!.OnPressCard(this);
        if (aimedAt is { } place && IsHRUnitHasSkill && skillProp is { } aimed)
            Aim(HR_Unit!, aimed, place);
        if (!CardLock && IsHRUnitHasSkill && skillProp is { SKILL_TYPE: enumSkillType.HRAttack_Unit_Find_Target })
        {
            bool isLocked = SkillLock(false);
            if (bHRCardDragging_TargetSkillRangeShownAndNeedUpdate)
                ShowSkillRange(!isLocked);
            else
                SetBlockCardUI(isLocked);
        }
        AdvanceSelection(Clock.Delta);
    }

    /// <returns>false when no command was sent.</returns>
    private bool ReserveSkill(Unit herald, UnitSkill skill)
    {
        // A dying Herald's card is still there. The server may count a request for a dead Herald as a violation.
        if (bSkillReserved || skill.IsUsingSkill || herald.IsDead || user is not { } owner)
            return false;
        if (!owner.CheckCanConsumeSkillPoint(skill.skillProp.HRSKILL_COST))
        {
            MainSystem.ShowTopToast(StringTable.Get("NOT_ENOUGH_ROYALTY"), false, NotEnoughSeconds);
            return false;
        }
        herald.Actor?.OnUseSkillCard(skill);
        Vec3 aim = default;
        if (skillProp is { } row && row.IsUserInputDummyTargetType())
        {
            if (AimOf(herald) is not { } aimed)
                return false;
            aim = aimed.Position;
        }
        if (UnitProp is { INSTANT_HR_SKILL_ID: > 0 })
            owner.HrSkillActive(true);
        bSkillReserved = true;
        BlockCardUI();
        GameUserInput.Instance?.CreateHrSkillReserve(owner.UserId, true, aim.X, aim.Z);
        herald.Actor?.Hud_PlayHrSkillReadyTimer();
        return true;
    }

    private void StopAiming()
    {
        bHRCardDragging_TargetSkillRangeShownAndNeedUpdate = false;
        aimedAt = null;
    }

    private void Cover(float amount)
    {
        if (herald_block.IsAlive())
            herald_block.fillAmount = amount;
        if (heraldSkill_block.IsAlive())
            heraldSkill_block.fillAmount = amount;
        heraldSkillCooltime.Write("");
    }

    private void Lock(enumCardLockFlag flag, bool isOn)
    {
        if (isOn)
            AddCardLock(flag);
        else
            RemoveCardLock(flag);
    }

    private void DrawSkill()
    {
        if (skillProp is { } skill)
            Draw(heraldSkill_card, skill.IN_ATLAS, skill.IN_IMAGE);
    }

    private void LogMissingSkill() => Debug.LogErrorFormat("[E] Not found Hr skill Property. hrSkilId= {0}", hr_Skill_Id);
}
