namespace RuneClash.Battle;

// The Herald has two cards that take turns. One summons him and costs royalty. The other uses his skill while he is on the board and costs
// skill points.
public sealed partial class GameCardManager
{
    private GameCard.CardMode hrCardMode;

    /// <summary>
    /// Called when the battle begins. Plays the animation with which the Herald's card appears. Before it, one pip appears for each point
    /// of royalty beyond the first.
    /// </summary>
    public void PlayGame()
    {
        heraldCardUI.OrNone()?.RemoveCardLock(enumCardLockFlag.Init);
        heraldSkillCardUI.OrNone()?.RemoveCardLock(enumCardLockFlag.Init);
        int royalty = user?.Royalty ?? 0;
        for (int i = 0; i < heraldCardUIStock.Length; i++)
        {
            if (heraldCardUIStock[i].OrNone() is not { } pip)
                continue;
            bool isOwned = i + 1 < royalty;
            pip.Show(isOwned);
            pip.FillEffect(isOwned);
            if (isOwned)
                pip.PointFill(0, i + 1, true, (royalty - 1 - i) * hrCardEachDelay, null);
            else
                pip.PointFillEnd();
        }
        if (heraldCardUI.OrNone() is { } card)
        {
            card.Show(true);
            card.FillEffect(true);
            card.PointFill(0, 0, true, royalty * hrCardEachDelay, () => card.RemoveCardLock(enumCardLockFlag.Draw));
        }
        CheckSoundEvent(enumSoundEvent.heraldCardDraw);
    }

    /// <summary>Shows the Herald's cards and pips as the player's royalty and skill points allow.</summary>
    /// <param name="isTimeEvent">
    /// true after royalty was gained, and when the hand is set up. If the summon card is the current one, true animates only the new points
    /// of royalty, and false all points.
    /// </param>
    public void ActiveHrCard(bool isTimeEvent)
    {
        if (user is not { } owner)
            return;
        if (hrCardMode == GameCard.CardMode.Summon)
            ShowSummonCard(owner, isTimeEvent);
        else if (hrCardMode == GameCard.CardMode.Skill)
            ShowSkillCard(owner, isTimeEvent);
    }

    private void BindHerald(UnitCardData? herald)
    {
        if (heraldCardUI.OrNone() is { } card)
        {
            Bind(card, herald, isTouched: true);
            card.Active(true, true);
            card.PointFillEnd();
        }
        foreach (GameHeraldCard? pip in heraldCardUIStock)
            BindPip(pip.OrNone(), herald);
        if (heraldSkillCardUI.OrNone() is { } skill)
        {
            Bind(skill, herald, isTouched: true);
            if (user is { } owner)
            {
                owner.OnHrSkillReserveListner = skill.OnReservedSkill;
                owner.OnHrSkillActiveListner = skill.HrSkillActive;
            }
            skill.Active(false, true);
            skill.PointFillEnd();
        }
        foreach (GameHeraldCard? pip in heraldSkillCardUIStock)
            BindPip(pip.OrNone(), herald);

        hrCardMode = GameCard.CardMode.None;
        SetCardMode(GameCard.CardMode.Summon, true);

        // The card and the pips stay hidden until `PlayGame`.
        if (heraldCardUI.OrNone() is { } covered)
        {
            covered.AddCardLock(enumCardLockFlag.Draw);
            covered.Show(false);
            covered.FillEffect(false);
            covered.PointFillEnd();
        }
        foreach (GameHeraldCard? pip in heraldCardUIStock)
        {
            if (pip.OrNone() is not { } own)
                continue;
            own.Show(false);
            own.SetBlockCardUI(true);
            own.FillEffect(false);
            own.PointFillEnd();
        }
    }

    private void Bind(GameHeraldCard card, UnitCardData? herald, bool isTouched)
    {
        card.Init(this);
        card.ColliderActive(isTouched);
        if (isTouched)
            card.AddCardLock(enumCardLockFlag.Init);
        card.SetData(herald);
    }

    private void BindPip(GameHeraldCard? pip, UnitCardData? herald)
    {
        if (pip == null)
            return;
        Bind(pip, herald, isTouched: false);
        pip.Active(true, true);
        pip.PointFillEnd();
        pip.Show(false);
    }

    private void SetCardMode(GameCard.CardMode mode, bool isTimeEvent)
    {
        if (hrCardMode == mode)
            return;
        hrCardMode = mode;
        // A spectator who comes late knows this Herald, too, because he sees him on the board.
        if (mode == GameCard.CardMode.Skill && Match is { IsObserve: true } && user?.Deck.HeraldCard is { } herald)
            cardDataManger?.SetAlreadySeenCard(herald.CardBaseId, force: true);
        if (heraldCardUI.OrNone() is { } summon && heraldSkillCardUI.OrNone() is { } skill)
        {
            summon.ResetLock();
            skill.ResetLock();
            if (mode == GameCard.CardMode.Skill)
            {
                summon.AddCardLock(enumCardLockFlag.DiffMode);
                skill.RefreshSkillPoint();
            }
            else
            {
                skill.AddCardLock(enumCardLockFlag.DiffMode);
                summon.RefreshRoyaltyPoint();
            }
        }
        ActiveHrCard(isTimeEvent);
    }

    /// <summary>Switches between the two cards when the Herald appears or leaves, and shows the cooldown of his skill.</summary>
    private void FollowHerald()
    {
        if (heraldCardUI.OrNone() is not { } summon || heraldSkillCardUI.OrNone() is not { } skillCard || user is not { } owner)
            return;
        if (owner.HrUnit is not { } herald)
        {
            if (!owner.IsSwitchedHRToNormalUnit)
                SetCardMode(GameCard.CardMode.Summon, false);
            return;
        }
        if (owner.SkillPoint <= 0)
            return;
        if (!herald.IsReady)
        {
            summon.AddCardLock(enumCardLockFlag.RemainTime);
            return;
        }
        SetCardMode(GameCard.CardMode.Skill, false);
        skillCard.ResetLock();
        if (skillCard.SkillReserved || herald.SkillCtrl.HR_SKILL is { IsUsingSkill: true })
            return;
        skillCard.UpdateSkillCoolTimeValue();
        if (herald.SkillCtrl.HR_SKILL is { IsRemainCoolTime: true })
            skillCard.AddCardLock(enumCardLockFlag.CoolTime);
        else
            skillCard.RemoveCardLock(enumCardLockFlag.CoolTime);
    }

    private void ShowSummonCard(GameUser owner, bool isTimeEvent)
    {
        int former = owner.PrevRoyalty;
        int royalty = owner.Royalty;
        if (selectGameCard != null && selectGameCard == heraldSkillCardUI)
            UnSelected(true);
        if (heraldCardUI.OrNone() is { } card)
        {
            if (royalty < 1)
            {
                card.Active(false, true);
                card.PointFillEnd();
            }
            else if (!isTimeEvent || former == 0)
            {
                Deal(card, isTimeEvent, enumSoundEvent.heraldCardDraw);
            }
        }
        for (int i = 0; i < heraldCardUIStock.Length; i++)
        {
            if (heraldCardUIStock[i].OrNone() is not { } pip)
                continue;
            int number = i + 1;
            pip.FillEffect(false);
            if (!isTimeEvent || (number >= former && number < royalty))
                Refill(pip, number, number < royalty);
        }
        PutAway(heraldSkillCardUI.OrNone());
        HidePips(heraldSkillCardUIStock);
    }

    private void ShowSkillCard(GameUser owner, bool isTimeEvent)
    {
        if (heraldSkillCardUI.OrNone() is { } card)
        {
            if (owner.SkillPoint < 1)
            {
                card.Active(false, true);
                card.PointFillEnd();
            }
            // The animation locks the card, so it would take the card away from a player who is aiming the skill.
            else if (!isTimeEvent || selectGameCard != card)
            {
                Deal(card, isTimeEvent, enumSoundEvent.heraldSkillDraw);
            }
        }
        HidePips(heraldSkillCardUIStock);
        PutAway(heraldCardUI.OrNone());
        // The summon card, which usually stands for one point of royalty, is hidden. So the pips show all points.
        for (int i = 0; i < heraldCardUIStock.Length; i++)
        {
            if (heraldCardUIStock[i].OrNone() is not { } pip)
                continue;
            int number = i + 1;
            bool isOwned = number <= owner.Royalty;
            pip.FillEffect(false);
            if (isTimeEvent)
            {
                Refill(pip, number, isOwned);
                continue;
            }
            // End a running animation first. At its end it would show the former number of points.
            pip.TurnUp();
            pip.Show(isOwned);
            pip.SetBlockCardUI(isOwned);
        }
    }

    /// <summary>Plays the animation with which one of the Herald's cards appears. The card is locked until it ends.</summary>
    private void Deal(GameHeraldCard card, bool isTimeEvent, enumSoundEvent sound)
    {
        card.Active(true, true);
        card.PointFillEnd();
        card.AddCardLock(enumCardLockFlag.Draw);
        card.FillEffect(false);
        if (isTimeEvent)
        {
            Uncover();
            return;
        }
        card.Show(false);
        card.PointFill(depth: 0, number: 0, forward: false, delay: 0, Uncover);

        void Uncover()
        {
            card.Show(true);
            card.FillEffect(true);
            CheckSoundEvent(sound);
            card.PointFill(depth: 1, number: 0, forward: true, delay: 0, () => card.RemoveCardLock(enumCardLockFlag.Draw));
        }
    }

    /// <summary>Makes the pip disappear, and then appear again if the player has its point of royalty.</summary>
    private static void Refill(GameHeraldCard pip, int number, bool isOwned) =>
        pip.PointFill(
            depth: 0,
            number,
            forward: false,
            delay: 0,
            () =>
            {
                pip.Show(isOwned);
                pip.SetBlockCardUI(isOwned);
                if (isOwned)
                {
                    pip.FillEffect(true);
                    pip.PointFill(depth: 1, number, forward: true, delay: 0, done: null);
                }
                else
                {
                    pip.PointFillEnd();
                }
            }
        );

    private static void PutAway(GameHeraldCard? card)
    {
        card?.Active(false, true);
        card?.PointFillEnd();
    }

    private static void HidePips(GameHeraldCard?[] pips)
    {
        foreach (GameHeraldCard? pip in pips)
            pip.OrNone()?.Show(false);
    }

    private void HrUnitSwitch(Unit unit)
    {
        if (unit.OwnerUserId != user?.UserId)
            return;
        heraldSkillCardUI.OrNone()?.SwitchHrUnit(unit.UnitProp);
        foreach (GameHeraldCard? pip in heraldSkillCardUIStock)
            pip.OrNone()?.SwitchHrUnit(unit.UnitProp);
    }
}
