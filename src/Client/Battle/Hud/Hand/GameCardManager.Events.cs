namespace RuneClash.Battle;

// Handles the events that the battle logic sends to the hand.
public sealed partial class GameCardManager
{
    private int extraTweenerCount;

    /// <summary>Whether the place of the extra card is open. An ability can put a copied card there, beside the usual hand.</summary>
    public bool ExtraShow { get; private set; }

    private void Listen(GameCardDataManager cards)
    {
        cards.SetEventCallback(
            onEvent_ExtraCardUnSelect,
            onEvent_AllCardDragUnSelect,
            OnEvent_UseCard,
            OnEvent_UseExtraCard,
            OnEvent_UseHrCard,
            OnEvent_ReturnCard,
            OnEvent_ReturnExtraCard,
            OnEvent_ReturnHrCard,
            OnNextCardEvent,
            OnUpdate,
            OnEvent_SetExtraCard,
            OnEvent_SetHandCard,
            OnEvent_UnitDie,
            OnEvent_SummonAlert,
            OnEvent_CardPick,
            OnEvent_CardXManaCharge,
            OnEvent_CardDrag,
            OnEvent_Refresh,
            onCheckLeftMana,
            OnEvent_ObserveCard
        );
        cards.SetHrEventCallback(onHrRemove: onEvent_HrRemove, onHrTransform: HrUnitSwitch);
    }

    /// <summary>Called in each frame of the battle logic. The screen can draw more or fewer frames than that.</summary>
    private void OnUpdate(float seconds)
    {
        if (cardDataManger is not { } cards)
            return;
        ShowNextCardDelay(cards);
        if (!IsPlaying)
            return;
        lastPressedTime += seconds;
        ProcessReserveGameCard();
        FollowHerald();
        ReplayWaitingPackets(seconds);
    }

    private GameCard? GetGameCardInHand(int slotId)
    {
        if (heraldCardUI.IsAlive() && slotId == GameConfig.Instance.HrDeckIndex)
            return heraldCardUI;
        foreach (GameHandCard? widget in cardUIList)
            if (widget?.inGameCardData is { } data && data.slotUniqueId == slotId)
                return widget;
        return extraCardUI.IsAlive() && extraCardUI.inGameCardData is { } extra && extra.slotUniqueId == slotId ? extraCardUI : null;
    }

    private void OnEvent_UseCard(GameCardDataManager cards, int slotId)
    {
        int baseId = -1;
        if (GetGameCardInHand(slotId) is { } widget)
        {
            if (widget.inGameCardData is { } data)
            {
                CheckSoundEvent(
                    data.CardType != enumCardType.HERALD ? enumSoundEvent.CardUse
                    : hrCardMode == GameCard.CardMode.Skill ? enumSoundEvent.heraldSkillUse
                    : enumSoundEvent.heraldCardUse
                );
                baseId = data.CardBaseId;
            }
            if (selectGameCard == widget)
                UnSelected(true);
            UnSelectCard(widget);
            widget.SetEmpty();
            widget.RemoveCardLock(enumCardLockFlag.OnUseCard);
        }
        OnEvent_ObserveCard(baseId);
    }

    /// <summary>
    /// The command of this card was received, but the card wasn't played, for example because mana was missing. Shows the card in the hand
    /// again if it is still there.
    /// </summary>
    private void OnEvent_ReturnCard(GameCardDataManager cards, int slotId)
    {
        previewMan.OrNone()?.WaitObj_Hide(slotId);
        if (GetGameCardInHand(slotId) is not { } widget)
            return;
        UnSelectCard(widget);
        widget.RemoveCardLock(enumCardLockFlag.OnUseCard);
        widget.Active(true, true);
        widget.Show(true);
        Refuse(widget);
    }

    private void OnEvent_UseHrCard(GameCardDataManager cards)
    {
        heraldCardUI.OrNone()?.RemoveCardLock(enumCardLockFlag.OnUseCard);
        CheckSoundEvent(enumSoundEvent.heraldCardUse);
    }

    private void OnEvent_ReturnHrCard(GameCardDataManager cards)
    {
        if (heraldCardUI.OrNone() is not { } widget)
            return;
        widget.RemoveCardLock(enumCardLockFlag.OnUseCard);
        widget.Active(true, true);
        widget.Show(true);
        previewMan.OrNone()?.WaitObj_Hide(GameConfig.Instance.HrDeckIndex);
    }

    private void OnEvent_SetHandCard(int index, UnitCardData card)
    {
        if (index < 0 || index >= cardUIList.Length || cardUIList[index] is not { } widget)
            return;
        // Another card is being drawn to this place and will replace `card`.
        if (
            cardDataManger?.nextCardSlot is { State_: GameCardDataManager.NextCardSlot.State.Begin_DrawNextToHand } dealt
            && dealt.drawToHandIndex == index
        )
            return;
        widget.SetData(card, transformed: true);
        widget.RemoveCardLock(enumCardLockFlag.Init | enumCardLockFlag.Show | enumCardLockFlag.OnUseCard);
        // The widget may still be hidden, because its former card was dragged out of the hand. But while the animation of a drawn card is
        // still flying here, `DrawCardDone` shows the widget later.
        if (!widget.ContainCardLock(enumCardLockFlag.Draw))
            widget.Active(true, true);
    }

    private void OnEvent_Refresh(UnitCardData card) => GetGameCardInHand(card.slotUniqueId)?.SetData(card);

    /// <summary>Returns the selected card to the hand when the player has too little mana left for it.</summary>
    private void onCheckLeftMana()
    {
        if (selectGameCard is not { } held || held.CheckManaResult())
            return;
        held.Active(true, true);
        UnSelected(true);
        Refuse(held);
    }

    /// <summary>
    /// Updates whether spectators see this card, wherever it lies. They see it once they have watched the player play it, or when he got it
    /// from an ability.
    /// </summary>
    private void OnEvent_ObserveCard(int baseId)
    {
        if (baseId < 1 || Match is not { IsObserve: true })
            return;
        foreach (GameHandCard? widget in cardUIList)
            Reveal(widget);
        Reveal(extraCardUI);
        foreach (GameCard? next in nextCardUIArray)
            Reveal(next);

        void Reveal(GameCard? widget)
        {
            if (widget.IsAlive() && widget.inGameCardData is { } data && data.CardBaseId == baseId)
                widget.ObserveCardLastShow();
        }
    }

    private void OnEvent_SetExtraCard()
    {
        // the former extra card may be selected or reserved
        onEvent_ExtraCardUnSelect();
        ShowExtraCard();
        if (ExtraShow || !extraCardUI.IsAlive())
            return;
        ExtraShow = true;
        Play(ExtraTweener, TweenDirection.Forward);
        Play(DeckTweener, TweenDirection.Forward);
    }

    private void OnEvent_ReturnExtraCard(GameCardDataManager cards, int slotId)
    {
        onEvent_ExtraCardUnSelect();
        previewMan.OrNone()?.WaitObj_Hide(slotId);
        if (cards.extraCard == null || extraCardUI.OrNone() is not { } widget)
            return;
        ShowExtraCard();
        Refuse(widget);
    }

    private void OnEvent_UseExtraCard(GameCardDataManager cards, int slotId)
    {
        CheckSoundEvent(enumSoundEvent.CardUse);
        onEvent_ExtraCardUnSelect();
        HideExtraCard();
        extraCardUI.OrNone()?.RemoveCardLock(enumCardLockFlag.OnUseCard);
    }

    private void OnEvent_UnitDie(Unit unit, bool removesExtraCard)
    {
        if (!removesExtraCard)
            return;
        onEvent_ExtraCardUnSelect();
        HideExtraCard();
    }

    /// <summary>Announces a card that the opponent has played. Its `CARD_USE_NOTICE` in the tables can switch this off.</summary>
    private void OnEvent_SummonAlert(CardProperty card, BaseUpGradeProperty? upgrade)
    {
        if (
            Match is not { Simulator_.DoingSkipAhead: false } match
            || UserData.Option_SummonAlert == 0
            || (match.PlayMode_ == enumPlayMode.Replay && !match.IsMulti)
            || TEAM == match.UserManager_.MyTeam
            || upgrade is { CARD_USE_NOTICE: 0 }
        )
            return;
        int cost = card.CARD_TYPE != enumCardType.HERALD && upgrade is UpGradeProperty unit ? unit.X_MANA_COST : 0;
        SummonAlertManager.Instance?.ApplySignal(card, cost, TEAM);
    }

    /// <summary>
    /// Called when a Herald has left the board. The area that he opened for cards is closed then. Checks again where the selected card can
    /// be dropped.
    /// </summary>
    private void onEvent_HrRemove(Unit unit) => CheckDragOutnDragEvent(selectGameCard);

    private void ShowExtraCard()
    {
        if (!extraCardUI.IsAlive() || cardDataManger is not { } cards)
            return;
        extraCardUI.ColliderActive(true);
        extraCardUI.Active(true, true);
        extraCardUI.SetData(cards.extraCard);
        extraCardUI.RemoveCardLock(enumCardLockFlag.Init | enumCardLockFlag.Hide | enumCardLockFlag.Show | enumCardLockFlag.OnUseCard);
        UnSelectCard(extraCardUI);
    }

    private void HideExtraCard()
    {
        extraCardUI.OrNone()?.ColliderActive(false);
        extraCardUI.OrNone()?.AddCardLock(enumCardLockFlag.Hide);
        if (!ExtraShow)
            return;
        ExtraShow = false;
        extraTweenerCount = ExtraTweener.Length;
        Play(ExtraTweener, TweenDirection.Reverse);
        foreach (Tweener? tween in ExtraTweener)
            tween.OrNone()?.onFinished.Set(OnFinish_HideExtraCard);
        Play(DeckTweener, TweenDirection.Reverse);
    }

    private void OnFinish_HideExtraCard()
    {
        if (--extraTweenerCount <= 0)
            extraCardUI.OrNone()?.Show(false);
    }

    private void CloseExtraSlot()
    {
        ExtraShow = false;
        foreach (Tweener?[] tweens in (Tweener?[][])[ExtraTweener, DeckTweener])
        {
            // puts the tweens into their first state without running them
            Play(tweens, TweenDirection.Forward);
            foreach (Tweener? tween in tweens)
                if (tween.IsAlive())
                    tween.Enabled = false;
        }
    }

    private static void Play(Tweener?[] tweens, TweenDirection direction)
    {
        foreach (Tweener? tween in tweens)
        {
            if (!tween.IsAlive())
                continue;
            tween.Enabled = false;
            tween.onFinished.Clear();
            if (direction == TweenDirection.Forward)
                tween.PlayForward();
            else
                tween.PlayReverse();
            tween.ResetToBeginning();
        }
    }
}
