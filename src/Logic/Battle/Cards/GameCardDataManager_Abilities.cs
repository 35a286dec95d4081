using System.Collections.Generic;

namespace K.Logic;

/// <summary>Changes that abilities make to a player's cards.</summary>
public sealed partial class GameCardDataManager
{
    public UnitCardData? CopyNextCardtoExtraCard()
    {
        if (nextCardSlot?.cardData is not { } next)
            return null;
        UnitCardData card = next.Clone();
        card.slotUniqueId = GameConfig.Instance.ExtraDeckIndex;
        card.slotUniqueIdOrigin = next.slotUniqueId;
        return SetExtraCard(card);
    }

    public UnitCardData CopyCardIDtoExtraCard(int cardID, int skinID, int level)
    {
        UnitCardData card = CreateCard(cardID, skinID, level);
        card.slotUniqueId = GameConfig.Instance.ExtraDeckIndex;
        card.slotUniqueIdOrigin = -1;
        return SetExtraCard(card);
    }

    /// <summary>
    /// Fills all places of the hand with copies of one card. The replaced cards of the deck go back into the queue from which cards are
    /// drawn.
    /// </summary>
    public UnitCardData? AddCardIDtoHandCard(int cardID, int skinID, int level)
    {
        if (user == null || gameMain_ == null)
            return null;
        if (user.Team == gameMain_.UserManager_.MyTeam)
            Watchers.Tell(onAllUnSelect_);

        GameConfig config = GameConfig.Instance;
        int[] queued = shuffledCard_UniqueIds.ToArray();
        int empties = 0;
        UnitCardData? first = null;
        for (int i = 0; i < handCardArray.Length; i++)
        {
            int slot;
            if (handCardArray[i] is not { } old)
            {
                slot = config.TransformDeckIndex + (empties < queued.Length ? queued[empties] : empties);
                empties++;
            }
            else if (config.IsTransformDeckIndex(old.slotUniqueId) || config.IsEmptyDeckIndex(old.slotUniqueId))
            {
                slot = old.slotUniqueId;
            }
            else
            {
                shuffledCard_UniqueIds.Enqueue(old.slotUniqueId);
                slot = config.TransformDeckIndex + old.slotUniqueId;
            }
            // Commands refer to a card by its slot, so no two cards may have the same one. A card from an earlier replacement may still
            // have this slot.
            int slotCount = user.Deck.transformUnitCards.Length;
            for (int next = 0; next < slotCount && IsSlotOfOtherCard(slot, i); next++)
                slot = config.TransformDeckIndex + next;

            UnitCardData card = CreateCard(cardID, skinID, level);
            card.SetSlotUniqueId(slot);
            handCardArray[i] = card;
            user.Deck.SetCardWithUniqueId(slot, card);
            Watchers.Tell(onSetHandCard_, i, card);
            card.Show(true);
            card.RefreshCostSlider();
            first ??= card.Clone();
        }

        if (first != null)
        {
            SetAlreadySeenCard(first.CardBaseId, true);
            Watchers.Tell(onObserveCard_, first.CardBaseId);
        }
        return first;
    }

    /// <summary>
    /// Changes the cost of the cards of a type in the hand. UNKNOWN means all types. <see cref="BaseGameCardData.SetEffectCost"/> ignores
    /// cards with X mana. For each card the change lasts until it leaves the hand.
    /// </summary>
    public void SetHandCardCost(enumCardType filterCardType, int addCost)
    {
        foreach (UnitCardData? card in handCardArray)
        {
            if (card == null || (filterCardType != enumCardType.UNKNOWN && card.CardType != filterCardType))
                continue;
            card.SetEffectCost(card.EffectCost + addCost);
            if (onRefreshData_ != null)
            {
                onRefreshData_(card);
                card.RefreshCostSlider();
            }
        }
    }

    /// <summary>Removes the extra card when the player's last living unit with a COPY_CARD ability has died.</summary>
    public void OnUnitDie(Unit unit)
    {
        bool isRemoved = unit.isExistAbility(enumAbility.COPY_CARD) && !ExistAbilityOnField(enumAbility.COPY_CARD);
        if (isRemoved)
            extraCard = null;
        Watchers.Tell(onUnitDie_, unit, isRemoved);
    }

    public bool ExistAbilityOnField(enumAbility ability)
    {
        if (gameMain_ == null)
            return false;
        List<Unit> units = gameMain_.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
        {
            if (!units[i].IsDead && units[i].Team == TEAM && units[i].isExistAbility(ability))
                return true;
        }
        return false;
    }

    /// <summary>
    /// Marks a card as seen. From then on spectators see it in this player's hand. Without <paramref name="force"/> it does nothing while
    /// <see cref="GameConfig.LoadActors"/> is false, for example while <see cref="GameSimulator.Play"/> runs the past frames of a battle.
    /// </summary>
    public void SetAlreadySeenCard(int cardBaseId, bool force)
    {
        if (gameMain_ == null || user == null || (!force && !GameConfig.Instance.LoadActors))
            return;
        if (user.isBottomUser())
            gameMain_.AddMyCardUseCount(cardBaseId, 0, 0);
        else
            gameMain_.AddEnemyCardUseCount(cardBaseId, 0, 0);
    }

    private bool IsSlotOfOtherCard(int slot, int handIndex)
    {
        int holder = GetGameCardIndex(slot);
        return holder >= 0 && holder != handIndex;
    }

    private UnitCardData CreateCard(int cardId, int skinId, int level)
    {
        UnitCardData card = new();
        card.SetWithCardId(user, cardId, skinId);
        card.SetXManaCostnLevel(0, level);
        return card;
    }

    private UnitCardData SetExtraCard(UnitCardData card)
    {
        formerExtraCard = (extraCard, gameMain_!.Simulator_.CurrentPlayTimeMs + GameConfig.Instance.UnitCreateDelayMs);
        extraCard = card;
        user!.Deck.SetCardWithUniqueId(card.slotUniqueId, card);
        Watchers.Tell(onSetExtraCard_);
        card.Show(true);
        card.RefreshCostSlider();
        SetAlreadySeenCard(card.CardBaseId, true);
        Watchers.Tell(onObserveCard_, card.CardBaseId);
        return card;
    }
}
