using K.HTTP;

namespace RuneClash.Accounts;

// What screens ask about cards, skins, emoticons and icons.
public sealed partial class UserData
{
    public Card? GetCard(int baseId) => cardById.TryGetValue(baseId, out Card? card) ? card : null;

    public Card? GetHaveCard(int id) => GetCard(id) is { state: (int)CardDataState.Own } card ? card : null;

    public int GetCardState(int baseId) => GetCard(baseId)?.state ?? (int)CardDataState.Lock;

    public int GetCardCount(int cardBaseId) => GetCard(cardBaseId)?.count ?? 0;

    public int GetCardLevel(int cardBaseId) => GetCard(cardBaseId)?.level ?? 1;

    public int GetCardWInCount(int cardBaseId) => GetHaveCard(cardBaseId)?.winCount ?? 0;

    public bool IsHaveCard(int baseId) => GetHaveCard(baseId) != null;

    /// <summary>The player has, or has used, enough copies of the card for its highest level.</summary>
    public bool IsHaveFullCard(int baseId) =>
        GetHaveCard(baseId) is { } card
        && (card.level >= DB.Instance.GetMaxLevel(baseId) || GetCardAccumulateCount(baseId) >= DB.Instance.GeMaxLevelNeedCardCount(baseId));

    /// <summary>The copies that the player has, and those that he used for upgrades.</summary>
    public int GetCardAccumulateCount(int cardBaseId)
    {
        if (GetCard(cardBaseId) is not { } card || DB.Instance.FindCardProperty(cardBaseId) is not { } row)
            return 0;
        int count = card.count;
        for (int level = 1; level <= card.level; level++)
            count += DB.Instance.FindCardUpgradeCostWithLevel(row.CARD_RARITY, level)?.REQ_COUNT ?? 0;
        return count;
    }

    /// <summary>The level that a card has in battle, which the rank limits.</summary>
    public static int GetCardConfigLevel(int rankId, int level, out bool isLimited)
    {
        int most = rankId < 1 ? DB.Instance.ConfigData.MAX_LEVEL : rankId + OutGameConfigration.configData.CARD_LEVELUP_LIMITED;
        isLimited = level > most;
        return isLimited ? most : level;
    }

    /// <summary>The level up to which this rank allows upgrades, or <paramref name="level"/> if the card's level is higher.</summary>
    public static int GetCardCurrentMaxLevel(int rankId, int level, out bool isReached)
    {
        int most = rankId + OutGameConfigration.configData.CARD_LEVELUP_LIMITED;
        isReached = most <= level;
        return isReached ? level : most;
    }

    /// <summary>
    /// The first rank at which a card of that level can be upgraded. If the player has lost ranks, it can be several ranks above his own.
    /// </summary>
    public static int GetRankToRaise(int level) => level + 1 - OutGameConfigration.configData.CARD_LEVELUP_LIMITED;

    /// <summary>The player has enough copies and gold for the next level, and his rank allows it.</summary>
    public bool CanRaise(int cardBaseId)
    {
        if (
            GetHaveCard(cardBaseId) is not { } card
            || DB.Instance.FindCardProperty(cardBaseId) is not { CARD_TYPE: not enumCardType.HERALD } row
        )
            return false;
        GetCardCurrentMaxLevel(rankID, card.level, out bool isReached);
        return !isReached
            && DB.Instance.FindCardUpgradeCostWithNextLevel(row.CARD_RARITY, card.level) is { REQ_COUNT: > 0 } next
            && card.count >= next.REQ_COUNT
            && GetItemCount(GoldItemId, 0) >= next.REQ_GOLD;
    }

    /// <summary>At least one card of the deck can be upgraded.</summary>
    public bool CanRaise(SimpleDeck? deck) => (deck?.slots ?? []).Any(slot => CanRaise(slot.cardBaseId));

    /// <summary>At least one card has a higher level than the rank allows in battle.</summary>
    public bool isAnyConfigCard
    {
        get
        {
            foreach (Card card in cards ?? [])
            {
                if (
                    card.state != (int)CardDataState.Own
                    || DB.Instance.FindCardProperty(card.cardBaseId) is null or { CARD_TYPE: enumCardType.HERALD }
                )
                    continue;
                GetCardConfigLevel(rankID, card.level, out bool isLimited);
                if (isLimited)
                    return true;
            }
            return false;
        }
    }

    /// <summary>The player owns this skin. The default skin of a Herald does not count.</summary>
    public bool IsHaveSkin(int skinId) =>
        GetSkin(skinId) is { state: (int)CardDataState.Own } skin && skin.skinId != skin.canEquipCardBaseId;

    public bool IsHaveEmoticon(int emoticonId) =>
        emoticons.Find(own => own.emoticonId == emoticonId) is { state: not (int)EmoticonDataState.NotOwn };

    public bool IsHavePlayerIconById(int id) => GetPlayerIconById(id) is { state: not (int)PlayerIconDataState.NotOwn };

    /// <summary>
    /// Whether the player has no use for the reward, because he already owns it, or has enough copies of the card for its highest level.
    /// Always false without `checkAlreadyOwn`.
    /// </summary>
    public bool IsDuplicateSelected(Reward reward)
    {
        if (reward.id <= 0 || !reward.checkAlreadyOwn)
            return false;
        if (IsOwned(reward.type, reward.id) is { } isOwned)
            return isOwned;
        Debug.LogErrorFormat("UserData.IsDuplicateAlreadyOwn : checkAlreadyOwn is true. but RewardType({0}) is not define", reward.type);
        return false;
    }

    public bool IsDuplicateSelected(SelectTicketRewardGroupProperty? prop)
    {
        if (prop == null || prop.DUPLICATE == DUPLICATE_TYPE.DUPLICATE)
            return false;
        if (IsOwned(prop.REWARD_TYPE, prop.REWARD_VALUE) is { } isOwned)
            return isOwned;
        Debug.LogErrorFormat(
            "UserData.IsDuplicateAlreadyOwn : DUPLICATE is ({0}). but RewardType({1}) is not define",
            prop.DUPLICATE,
            prop.REWARD_TYPE
        );
        return false;
    }

    /// <returns>null for kinds of rewards that are not listed here.</returns>
    private bool? IsOwned(REWARD_TYPE type, int id) =>
        type switch
        {
            REWARD_TYPE.CARD => IsHerald(id) ? IsHaveCard(id) : IsHaveFullCard(id),
            REWARD_TYPE.EMOTICON => IsHaveEmoticon(id),
            REWARD_TYPE.PLAYER_ICON => IsHavePlayerIconById(id),
            REWARD_TYPE.SKIN => IsHaveSkin(id),
            _ => null,
        };
}
