/*
 * Connects a player's card data with the hand on the screen through callbacks, and completes the
 * use of a card. A listener registers with SetEventCallback and SetHrEventCallback, and the
 * methods here pass events to it through Watchers.Tell. When CardPlay.Run plays a command, Take
 * has already changed the hand before TellUsed reports it; when a command fails, Return calls one
 * of the return methods, which leave the hand data as it is. Callbacks must be registered after
 * Initialize, because that clears them.
 */
using System;
using System.Text;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// Events for the visible hand, and what happens when a card is played, or when it can't be played and returns to the hand.
/// </summary>
public sealed partial class GameCardDataManager
{
    public Action? onExtraUnSelect_;
    public Action? onAllUnSelect_;
    public Action<GameCardDataManager, int>? onUseCard_;
    public Action<GameCardDataManager, int>? onUseExtraCard_;
    public Action<GameCardDataManager>? onUseHrCard_;
    public Action<GameCardDataManager, int>? returnCard_;
    public Action<GameCardDataManager, int>? returnExtraCard_;
    public Action<GameCardDataManager>? returnHrCard_;
    /// <summary>
    /// The index in the data is -1 when a new next card is set, and a place in the hand when a card
    /// is drawn.
    /// </summary>
    public Action<NextCardData>? onNextCardEvent_;
    public Action<float>? onUpdate_;
    public Action? onSetExtraCard_;
    public Action<int, UnitCardData>? onSetHandCard_;
    /// <summary>
    /// The bool is true if this death also removed the extra card; extraCard is already null by
    /// then.
    /// </summary>
    public Action<Unit, bool>? onUnitDie_;
    public Action<CardProperty, BaseUpGradeProperty?>? onSummonAlert_;
    public Action<int, bool>? onCardPick_;
    public Action<int, int>? onXManaCharge_;
    public Action<int, float, float, float>? onCardDrag_;
    /// <summary>
    /// SetHandCardCost calls this directly after storing the new cost, and refreshes the card's
    /// cost slider only if a callback is set.
    /// </summary>
    public Action<UnitCardData>? onRefreshData_;
    public Action? onCheckLeftMana_;
    public Action<int>? onObserveCard_;
    public Action<Unit>? onHrSummon_;
    public Action<Unit>? onHrDamage_;
    public Action<Unit>? onHrSkill_;
    public Action<Unit>? onHrDie_;
    public Action<Unit>? onHrRemove_;
    public Action<Unit>? onHrTransform_;

    /// <summary>
    /// Replaces the whole set: a callback that is left out becomes null, so a second call with one
    /// argument drops those registered before. ClearCallbacks relies on this. The Herald's
    /// callbacks are set separately.
    /// </summary>
    public void SetEventCallback(
        Action? _onExtraUnSelect = null,
        Action? _onAllUnSelect = null,
        Action<GameCardDataManager, int>? _onUseCard = null,
        Action<GameCardDataManager, int>? _onUseExtraCard = null,
        Action<GameCardDataManager>? _onUseHrCard = null,
        Action<GameCardDataManager, int>? _returnCard = null,
        Action<GameCardDataManager, int>? _returnExtraCard = null,
        Action<GameCardDataManager>? _returnHrCard = null,
        Action<NextCardData>? _onNextCardEvent = null,
        Action<float>? _onUpdate = null,
        Action? _onSetExtraCard = null,
        Action<int, UnitCardData>? _onSetHandCard = null,
        Action<Unit, bool>? _onUnitDie = null,
        Action<CardProperty, BaseUpGradeProperty?>? _onSummonAlert = null,
        Action<int, bool>? _onCardPick = null,
        Action<int, int>? _onXManaCharge = null,
        Action<int, float, float, float>? _onCardDrag = null,
        Action<UnitCardData>? _onRefreshData = null,
        Action? _onCheckLeftMana = null,
        Action<int>? _onObserveCard = null
    )
    {
        onExtraUnSelect_ = _onExtraUnSelect;
        onAllUnSelect_ = _onAllUnSelect;
        onUseCard_ = _onUseCard;
        onUseExtraCard_ = _onUseExtraCard;
        onUseHrCard_ = _onUseHrCard;
        returnCard_ = _returnCard;
        returnExtraCard_ = _returnExtraCard;
        returnHrCard_ = _returnHrCard;
        onNextCardEvent_ = _onNextCardEvent;
        onUpdate_ = _onUpdate;
        onSetExtraCard_ = _onSetExtraCard;
        onSetHandCard_ = _onSetHandCard;
        onUnitDie_ = _onUnitDie;
        onSummonAlert_ = _onSummonAlert;
        onCardPick_ = _onCardPick;
        onXManaCharge_ = _onXManaCharge;
        onCardDrag_ = _onCardDrag;
        onRefreshData_ = _onRefreshData;
        onCheckLeftMana_ = _onCheckLeftMana;
        onObserveCard_ = _onObserveCard;
    }

    public void SetHrEventCallback(
        Action<Unit>? onHrSummon = null,
        Action<Unit>? onHrDamage = null,
        Action<Unit>? onHrSkill = null,
        Action<Unit>? onHrDie = null,
        Action<Unit>? onHrRemove = null,
        Action<Unit>? onHrTransform = null
    )
    {
        onHrSummon_ = onHrSummon;
        onHrDamage_ = onHrDamage;
        onHrSkill_ = onHrSkill;
        onHrDie_ = onHrDie;
        onHrRemove_ = onHrRemove;
        onHrTransform_ = onHrTransform;
    }

    public void onHrSummon(Unit unit) => Watchers.Tell(onHrSummon_, unit);

    public void onHrDamage(Unit unit) => Watchers.Tell(onHrDamage_, unit);

    public void onHrSkill(Unit unit) => Watchers.Tell(onHrSkill_, unit);

    public void onHrDie(Unit unit) => Watchers.Tell(onHrDie_, unit);

    public void onHrRemove(Unit unit) => Watchers.Tell(onHrRemove_, unit);

    public void onHrTransform(Unit unit) => Watchers.Tell(onHrTransform_, unit);

    public void OnCheckLeftMana() => Watchers.Tell(onCheckLeftMana_);

    public void OnAllUnSelectCard() => Watchers.Tell(onAllUnSelect_);

    public void OnSummonAlert(CardProperty cardProp, BaseUpGradeProperty? upgradeProp) =>
        Watchers.Tell(onSummonAlert_, cardProp, upgradeProp);

    /// <summary>
    /// Removes a card from the hand by its slot and reports it, without any payment. With slots 3,
    /// 7, 1, 5 in the hand, slot 7 is found at index 1; that place becomes null and 7 goes to the
    /// end of the queue, unless it is a transform or empty deck index. Returns false and changes
    /// nothing if the slot isn't in the hand.
    /// </summary>
    public bool OnUseCard(int slotUniqueId)
    {
        int index = GetGameCardIndex(slotUniqueId);
        if (index < 0)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] GameCardDataManger OnUseCard - Fail. handCardArray({0}) <= index({1}) _slotUniqueId({2})",
                [DescribeHand(), index, slotUniqueId]
            );
            return false;
        }

        // Must be read before PutIntoCycle, which empties the place. It can't be null, because
        // GetGameCardIndex matches only occupied places.
        UnitCardData card = handCardArray[index]!;
        PutIntoCycle(card);
        TellUsedCard(card);
        return true;
    }

    /// <summary>
    /// Only informs the listener. A failed command never reached Take, so the card doesn't have to
    /// be put back into handCardArray.
    /// </summary>
    public bool returnCard(int slotUniqueId)
    {
        Watchers.Tell(returnCard_, this, slotUniqueId);
        return true;
    }

    public void OnUseExtraCard(int slotUniqueId)
    {
        UnitCardData? card = extraCard;
        // Cleared before the report, because TellUsedExtraCard hides the card and calls
        // onUseExtraCard_ only when the extra slot is empty.
        extraCard = null;
        TellUsedExtraCard(card, slotUniqueId);
    }

    public void returnExtraCard(int slotUniqueId)
    {
        Watchers.Tell(returnExtraCard_, this, slotUniqueId);
        // This is the current extra card, which may be a later copy than the one the command
        // meant, or null if OnUnitDie has removed it.
        extraCard?.Show(true);
        extraCard?.RefreshCostSlider();
    }

    public void OnUseHrCard() => Watchers.Tell(onUseHrCard_, this);

    public void returnHrCard() => Watchers.Tell(returnHrCard_, this);

    public void CardPick(GamePacket data)
    {
        if (IsShownHandOf(data))
            Watchers.Tell(onCardPick_, data.int1, data.int3 == 1);
    }

    public void CardXManaCharge(GamePacket data)
    {
        if (IsShownHandOf(data))
            Watchers.Tell(onXManaCharge_, data.int1, data.int3);
    }

    public void CardDrag(GamePacket data)
    {
        if (IsShownHandOf(data))
            Watchers.Tell(onCardDrag_, data.int1, data.float1, data.float2, 0);
    }

    /// <summary>Informs the visible hand that the card of a command was paid and played.</summary>
    internal void TellUsed(GamePacket command, UnitCardData? card)
    {
        // An ordinary card can be null here: CardPlay.Run takes the played card from the deck, so
        // it may have left the hand already. Then only this mana check is reported.
        OnCheckLeftMana();
        if (command.Type_ == GamePacket.Type.HrSummon)
            OnUseHrCard();
        else if (command.Type_ == GamePacket.Type.ExtraSummon)
            TellUsedExtraCard(card, command.slotUnitqueIdOfDeck);
        else if (card != null)
            TellUsedCard(card);
    }

    private void TellUsedCard(UnitCardData card)
    {
        Watchers.Tell(onObserveCard_, card.CardBaseId);
        Watchers.Tell(onUseCard_, this, card.slotUniqueId);
    }

    /// <summary>
    /// Example: copy A is replaced by copy B, and a command from just before still plays A. Take
    /// leaves B in extraCard, so A is only reported as observed; it isn't hidden and
    /// onUseExtraCard_ isn't called.
    /// </summary>
    private void TellUsedExtraCard(UnitCardData? card, int slotUniqueId)
    {
        // The extra card is a copied card beside the hand. If another copy has already replaced the played one, that copy must stay
        // visible.
        bool isLeftEmpty = extraCard == null;
        if (card != null)
        {
            if (isLeftEmpty)
                card.Show(false);
            SetAlreadySeenCard(card.CardBaseId, false);
            Watchers.Tell(onObserveCard_, card.CardBaseId);
        }
        if (isLeftEmpty)
            Watchers.Tell(onUseExtraCard_, this, slotUniqueId);
    }

    /// <summary>
    /// Picks, charges and drags from packets are shown only in a replay or while observing, and
    /// only in the hand of the player who sent them.
    /// </summary>
    private bool IsShownHandOf(GamePacket data) =>
        gameMain_ != null && (gameMain_.IsReplay || gameMain_.IsObserve) && user?.UserId == data.userid;

    /// <summary>
    /// Needs a nextCardSlot, which the callers check first. Call it after the slot was changed,
    /// because drawToHandTime is read from the slot even when the card is a different one, as in a
    /// forced draw.
    /// </summary>
    private void TellNextCard(int index, UnitCardData? card, NextCardSlot.State state, bool isStartDraw)
    {
        Watchers.Tell(
            onNextCardEvent_,
            new NextCardData
            {
                drawToHandTime = nextCardSlot!.drawToHandTime,
                index = index,
                cardData = card,
                state = state,
                isStartDraw = isStartDraw,
            }
        );
    }

    private void ClearCallbacks()
    {
        SetEventCallback();
        SetHrEventCallback();
    }

    /// <summary>
    /// Text for the error log: a hand with slot 3 and one free place gives "[0] 3, [1] Null, ".
    /// </summary>
    private string DescribeHand()
    {
        StringBuilder text = new();
        for (int i = 0; i < handCardArray.Length; i++)
            text.Append('[').Append(i).Append("] ").Append(handCardArray[i] is { } card ? card.slotUniqueId : "Null").Append(", ");
        return text.ToString();
    }
}
