/*
 * Holds a player's Herald and deck cards, and the cards that are added during the battle: one
 * extra card, transformed cards and those in empty slots. InitCardDeck builds the first group and
 * resets the rest. SetSlotUniqueId or ShuffleCard must follow, because only they give the cards
 * the slot ids by which GetCardWithUniqueId finds them. Cards added later go through
 * SetCardWithUniqueId, where the range of the slot index decides which container takes them.
 */
using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>All cards of one player in a battle. Finds the card for the slot that a command names.</summary>
public sealed class UnitCardDeck
{
    public GameUser? user;
    public List<UnitCardData> unitCards = [];
    public UnitCardData?[] transformUnitCards = [];
    public int lastEmptyUnitCardIdx;
    public OrderedDictionary<int, UnitCardData> emptyUnitCardDic = [];
    public UnitCardData? heraldCard;
    public UnitCardData? extraCard;
    public int heraldLevel = 1;
    public int heraldMasteryPoint;

    public delegate void OnCallback(UnitCardData card);

    public List<UnitCardData> UnitCardList => unitCards;
    public UnitCardData? HeraldCard => heraldCard;
    public int HeraldLevel => heraldLevel;
    public int HeraldMasteryPoint => heraldMasteryPoint;
    public CardProperty? HeraldCardProp => heraldCard?.CardProp;
    public int HeraldSkilnID => heraldCard?.SkinID ?? 0;
    public UpGradeHRProperty? HeraldUpgradeProp => heraldCard?.UpgradeProp as UpGradeHRProperty;
    public UnitProperty? HeraldUnitProp => heraldCard?.UnitProp;

    public void InitCardDeck(GameUser user, CardDeck deck)
    {
        this.user = user;
        heraldCard = null;
        extraCard = null;
        if (deck.hr != null)
        {
            // Also changes the caller's deck. This has to come before CreateCard, which copies the
            // skin id into the battle card.
            if (deck.hr.skinId < 1)
                deck.hr.skinId = DB.Instance.GetDefaultHrSkinId(deck.hr.cardBaseId);
            heraldCard = CreateCard(deck.hr);
            heraldLevel = deck.hr.level;
            heraldMasteryPoint = deck.hr.masteryPoint;
        }

        unitCards = new List<UnitCardData>(deck.cards.Length + 1);
        foreach (Card card in deck.cards)
        {
            // Empty entries are skipped, so later cards move up and the list can be shorter than
            // the deck.
            if (card != null)
                unitCards.Add(CreateCard(card));
        }
        // Sized after the loop, so that there is one place for each card that was really added.
        transformUnitCards = new UnitCardData?[unitCards.Count];
        lastEmptyUnitCardIdx = GameConfig.Instance.EmptyDeckIndex;
        emptyUnitCardDic.Clear();
    }

    /// <summary>
    /// The id of a deck card is its position in the list, so the third card gets 2. The Herald has
    /// a fixed index of its own.
    /// </summary>
    public void SetSlotUniqueId()
    {
        for (int i = 0; i < unitCards.Count; i++)
            unitCards[i].SetSlotUniqueId(i);
        heraldCard?.SetSlotUniqueId(GameConfig.Instance.HrDeckIndex);
    }

    /// <summary>
    /// The ids are given out again after the shuffle, so they match the new positions. An id read
    /// before it may then mean another card.
    /// </summary>
    public void ShuffleCard(int randomSeed)
    {
        ContainerExtension.Shuffle(unitCards, randomSeed);
        SetSlotUniqueId();
    }

    /// <summary>
    /// Takes a position in the list, not a slot id. The two agree only once the ids are set.
    /// </summary>
    public UnitCardData? GetCardData(int idx) => idx >= 0 && idx < unitCards.Count ? unitCards[idx] : null;

    /// <summary>Stores a card that was created during the battle.</summary>
    public void SetCardWithUniqueId(int slotDeckIndex, UnitCardData card)
    {
        GameConfig config = GameConfig.Instance;
        if (slotDeckIndex == config.ExtraDeckIndex)
            extraCard = card;
        else if (config.IsTransformDeckIndex(slotDeckIndex) && slotDeckIndex - config.TransformDeckIndex < transformUnitCards.Length)
            transformUnitCards[slotDeckIndex - config.TransformDeckIndex] = card;
        else if (config.IsEmptyDeckIndex(slotDeckIndex))
            emptyUnitCardDic[slotDeckIndex] = card;
        else
            LogSlotError(slotDeckIndex);
    }

    public UnitCardData? GetCardWithUniqueId(int slotDeckIndex)
    {
        // Deck cards are matched by their stored id, the others by the index ranges below.
        for (int i = 0; i < unitCards.Count; i++)
        {
            if (unitCards[i].slotUniqueId == slotDeckIndex)
                return unitCards[i];
        }

        GameConfig config = GameConfig.Instance;
        if (slotDeckIndex == config.HrDeckIndex)
            return heraldCard;
        if (slotDeckIndex == config.ExtraDeckIndex)
            return extraCard;
        if (config.IsTransformDeckIndex(slotDeckIndex) && slotDeckIndex - config.TransformDeckIndex < transformUnitCards.Length)
            return transformUnitCards[slotDeckIndex - config.TransformDeckIndex];
        // An empty slot without a card gives null and no error, unlike an index outside all
        // ranges.
        if (config.IsEmptyDeckIndex(slotDeckIndex))
            return emptyUnitCardDic.GetValueOrDefault(slotDeckIndex);
        LogSlotError(slotDeckIndex);
        return null;
    }

    /// <summary>
    /// Increments first, so the first index after InitCardDeck is EmptyDeckIndex + 1.
    /// </summary>
    public int GetLastEmptyUnitCardIdx() => ++lastEmptyUnitCardIdx;

    /// <summary>
    /// Visits the Herald first, then the deck cards, but none that were added during the battle.
    /// The callback must not add or remove deck cards, as that breaks the loop.
    /// </summary>
    public void CallbackCardAll(OnCallback? callback)
    {
        if (callback == null)
            return;
        if (heraldCard != null)
            callback(heraldCard);
        foreach (UnitCardData card in unitCards)
            callback(card);
    }

    /// <summary>
    /// Appends to the list without clearing it.
    /// </summary>
    public void GetUnitCardList(List<UnitCardData> list)
    {
        if (heraldCard != null)
            list.Add(heraldCard);
        list.AddRange(unitCards);
    }

    private static void LogSlotError(int slotDeckIndex) =>
        LogicMain.DebugLog_.LogErrorFormat("[E] UnitCardDeck : slotIndex error = {0}", [slotDeckIndex]);

    private UnitCardData CreateCard(Card card)
    {
        UnitCardData data = new();
        data.Set(user, card);
        // Set leaves the level alone, so it has to be applied separately.
        data.SetXManaCostnLevel(0, card.level);
        return data;
    }
}
