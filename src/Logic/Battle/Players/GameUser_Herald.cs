using K.NetworkPackets;

namespace K.Logic;

/// <summary>Royalty, which summons the Herald, and skill points, which let him act.</summary>
public sealed partial class GameUser
{
    /// <summary>An AI player leaves this long between the death of a Herald and the next one.</summary>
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

    /// <summary>There is one Herald at a time: on the field, about to get up again, somebody else for a while, or on his way.</summary>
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

    /// <summary>Fills the royalty up, or adds what a time event brings where the configuration says so.</summary>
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

    /// <summary>Lets the Herald use his skill as soon as he can, or takes that back.</summary>
    public void SetHrSkillReserve(bool bReserve, GamePacket? data)
    {
        if (cardDeck.HeraldCard != null)
            gameMain_.UserAiMgr_?.OnUsedCardFromAI(UserId, cardDeck.HeraldCard.slotUniqueId);
        if (hrUnit_ == null)
            return;

        // Asked for while he still uses it, the skill would begin anew without its cool time; while it cools down, it would only take him out of his fight.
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
                // Not any blow that he begins in this very frame: his card would wait for it for ever.
                if (
                    hrUnit_.Fsm.NewState?.stateEnum == enumUnitState.UseSkill
                    && hrUnit_.SkillCtrl.CurrentUsingSkill == hrUnit_.SkillCtrl.activeHrSkill
                )
                {
                    Watchers.Tell(OnHrSkillReserveListner, true, data);
                    return;
                }
                // A skill that is not ready leaves no aim behind, or the Herald would go and fight the empty ground.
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
