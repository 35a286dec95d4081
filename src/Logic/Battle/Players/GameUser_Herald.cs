using K.NetworkPackets;

namespace K.Logic;

/// <summary>The player's Herald: royalty points pay for summoning him, skill points for his skill. "Hr" in names means Herald.</summary>
public sealed partial class GameUser
{
    /// <summary>An AI player waits this long after the death animation of its Herald before it summons him again.</summary>
    private const int AiHeraldPauseMs = 2000;

    public int Royalty => royalty;
    public int PrevRoyalty => prev_royalty;
    public bool RoyaltyIsFull => royalty >= RoyaltyMax;
    public bool HasRoyaltyCostForUseHr => royalty >= HrSummonRoyaltyCost;

    public int RoyaltyMax
    {
        get
        {
            if (cardDeck.HeraldUpgradeProp is not { } row)
                return 0;
            return Config.GetRoyaltyType(Mode) == 0 ? row.ROYALTY : Config.GetRoyaltyInitial(Mode, TimeEvents);
        }
    }

    public int HrSummonRoyaltyCost
    {
        get
        {
            if (cardDeck.HeraldUnitProp is { } row)
                return row.ROYALTY_COST;
            string deck =
                player.deck == null ? "Null." : "Exist. DeckHr is" + (cardDeck.HeraldCard == null ? "Null." : cardDeck.HeraldCard.CardId);
            LogicMain.DebugLog_.LogErrorFormat("[E] User({0}) : Deck is {1}", [UserId, deck]);
            return 0;
        }
    }

    public int SkillPoint => skillpoint;
    public int PrevSkillPoint => prev_skillpoint;
    public int SkillPointMax => Config.HR_SKILL_POINT;

    public Unit? HrUnit
    {
        get => hrUnit_;
        set => hrUnit_ = value;
    }

    public long HrDeadTimeMs
    {
        get => hrDeadTimeMs_;
        set => hrDeadTimeMs_ = value;
    }

    public bool IsHrActive => hrUnit_ is { IsDead: false };

    /// <summary>
    /// Whether the player's Herald is on the board. Also true while he waits for his revival, is transformed into another unit, or has been
    /// summoned but not created yet.
    /// </summary>
    public bool HasHerald =>
        IsHrActive
        || hrUnit_?.Fsm.CurState is UnitState_DieAndRevive
        || IsSwitchedHRToNormalUnit
        || gameMain_.UnitManager_.IsHeraldComing(UserId);

    public bool HasSkillPointForUseHrSkill =>
        hrUnit_ is { IsDead: false, SkillCtrl.HR_SKILL: { } skill } && skillpoint >= skill.skillProp.HRSKILL_COST;

    private enumGameMode Mode => gameMain_.Rule_.GameMode;

    private enumGameTimeEvent TimeEvents => (enumGameTimeEvent)gameMain_.Rule_.TimeEventMode;

    public bool ConsumeRoyaltyPoint(int cost)
    {
        if (royalty < cost)
            return false;
        prev_royalty = royalty;
        royalty -= cost;
        return true;
    }

    public bool IsNotEnoughRoyaltyPoint(int cost) => royalty < cost;

    public void AddRoyaltyByGameEvent(enumGameEvent gameEvent)
    {
        if (gameEvent != enumGameEvent.EnemySubGuardianDeatroyed)
            return;
        prev_royalty = royalty;
        royalty += Config.HR_ADD_TOWER_DESTROY;
    }

    /// <summary>
    /// Sets the royalty points to their full value. When double mana or the extra time begins (<paramref name="bIsTimeEvent"/>), some
    /// points are added instead, if the configuration says so. A card training always sets them to its <c>MY_HR_ROYALTY</c>.
    /// </summary>
    public void SetRoyaltyMax(bool bInit, bool bIsTimeEvent)
    {
        if (gameMain_.IsCardTraining && gameMain_.CardTrainingConfig is { } stage)
        {
            prev_royalty = bInit ? stage.MY_HR_ROYALTY : royalty;
            royalty = stage.MY_HR_ROYALTY;
            return;
        }

        if (Config.GetRoyaltyType(Mode) != 0)
        {
            if (bIsTimeEvent)
            {
                int added = Config.GetRoyaltyAdd(Mode, TimeEvents);
                prev_royalty = bInit ? prev_royalty + added : royalty;
                royalty += added;
                return;
            }
            int initial = Config.GetRoyaltyInitial(Mode, TimeEvents);
            prev_royalty = bInit ? initial : royalty;
            royalty = initial;
            return;
        }

        int full = cardDeck.HeraldUpgradeProp?.ROYALTY ?? 0;
        prev_royalty = bInit ? full : royalty;
        royalty = full;
    }

    public void SetSkillMax(bool bInit)
    {
        prev_skillpoint = bInit ? SkillPointMax : skillpoint;
        skillpoint = SkillPointMax;
    }

    public bool ConsumeSkillPoint(int cost)
    {
        if (!CheckCanConsumeSkillPoint(cost))
            return false;
        prev_skillpoint = skillpoint;
        skillpoint -= cost;
        return true;
    }

    public bool CheckCanConsumeSkillPoint(int cost) => skillpoint >= cost;

    public void HrSkillActive(bool active) => Watchers.Tell(OnHrSkillActiveListner, active);

    public void UseInstantHrSkill()
    {
        if (hrUnit_?.UnitProp is not { INSTANT_HR_SKILL_ID: > 0 } unitProp)
            return;
        HrSkillActive(false);
        if (DB.Instance.FindSkillProperty(unitProp.INSTANT_HR_SKILL_ID) is { } skillProp)
        {
            hrUnit_.UserSkilllwithSkillProp(skillProp, -1, true);
            ConsumeSkillPoint(skillProp.HRSKILL_COST);
            Watchers.Tell(gameMain_.GameUI_.OnAfter_ConsumeSkillPoint, this, skillProp);
        }

        if (hrUnit_.SkillCtrl.InstantHrSkill is { } skill)
        {
            skill.OnBeginSkill(hrUnit_);
            skill.OnSkillSignal(hrUnit_);
            skill.OnEndSkill(hrUnit_, false);
        }
    }

    /// <summary>
    /// Makes the Herald use his skill now. If he can't, the request is dropped. With <paramref name="bReserve"/> false, only clears the
    /// last request, for example when the skill has taken effect.
    /// </summary>
    public void SetHrSkillReserve(bool bReserve, GamePacket? data)
    {
        if (cardDeck.HeraldCard != null)
            gameMain_.UserAiMgr_?.OnUsedCardFromAI(UserId, cardDeck.HeraldCard.slotUniqueId);
        if (hrUnit_ == null)
            return;

        // Refuse a request while the Herald still uses the skill, because it would start again without a cool time. Also refuse it during
        // the cool time, because it would only interrupt his fight.
        bool isReady = !bReserve || (hrUnit_.SkillCtrl.activeHrSkill is { IsUsingSkill: false } skill && skill.CanUseSkill());
        if (
            isReady
            && hrUnit_.UnitProp is { HR_SKILL_ID: > 0 }
            && hrUnit_.CanBeAttack(UnitSkill.Category.HrSkill)
            && hrUnit_.CanUseHRSkill()
        )
        {
            hrUnit_.SkillCtrl.Reserved_HrSkill = bReserve;
            if (data != null)
            {
                hrUnit_.SkillCtrl.Reserved_HrSkill_PositionX = data.float1;
                hrUnit_.SkillCtrl.Reserved_HrSkill_PositionZ = data.float2;
            }
            if (bReserve)
            {
                hrUnit_.ClearTarget();
                FsmStateCommon.FindTargetOrUseSkill(hrUnit_, false, UnitSkill.Category.HrSkill);
                // The Herald may have started another skill than the requested one. Treat that as a refusal, or the card of the requested
                // skill would wait forever.
                if (
                    hrUnit_.Fsm.NewState?.stateEnum == enumUnitState.UseSkill
                    && hrUnit_.SkillCtrl.CurrentUsingSkill == hrUnit_.SkillCtrl.activeHrSkill
                )
                {
                    Watchers.Tell(OnHrSkillReserveListner, true, data);
                    return;
                }
                // The skill has not started. Remove the point on the ground at which it was aimed, or the Herald would attack that point.
                if (hrUnit_.targetCtrl.Target_ is DummyTarget)
                    hrUnit_.ClearTarget();
            }
        }

        hrUnit_.SkillCtrl.Reserved_HrSkill = false;
        Watchers.Tell(OnHrSkillReserveListner, false, data);
    }

    public bool IsSummonableHrUnitForUserAI() =>
        hrUnit_ == null && royalty >= HrSummonRoyaltyCost && gameMain_.Rule_.PlayTimeMs >= hrDeadTimeMs_ + AiHeraldPauseMs && !HasHerald;
}
