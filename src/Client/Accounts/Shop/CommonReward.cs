using K.HTTP;

namespace K.Utils;

/// <summary>Helpers for screens that show rewards.</summary>
public static partial class CommonReward
{
    /// <summary>
    /// Marks cards, emoticons, player icons and skins as new if the player did not own them before this reply. For cards,
    /// <c>modifyCards</c> tells this: there the state <see cref="CardDataState.Own"/> means that the card is new to him. Cards that he had
    /// before have another state.
    /// </summary>
    public static void SetGoodsIsNew(RewardResponse res, IGoods? goods)
    {
        if (goods == null)
            return;
        if (goods.p is { Count: > 0 } children)
        {
            foreach (IGoods child in children)
                SetGoodsIsNew(res, child);
            return;
        }
        if (goods.reward is not { } reward)
            return;
        reward.isNew = reward.type switch
        {
            REWARD_TYPE.CARD => res.modifyCards?.Find(card => card.cardBaseId == reward.id) is { } card
                ? card.state == (int)CardDataState.Own
                : reward.isNew,
            REWARD_TYPE.EMOTICON => Contains(res.emoticons, emoticon => emoticon.emoticonId == reward.id) ?? reward.isNew,
            REWARD_TYPE.PLAYER_ICON => Contains(res.icons, icon => icon.id == reward.id) ?? reward.isNew,
            REWARD_TYPE.SKIN => Contains(res.skins, skin => skin.skinId == reward.id) ?? reward.isNew,
            _ => reward.isNew,
        };
    }

    public static void SetGoodsIsNew(RewardResponse res, IGoods[]? goods) => Array.ForEach(goods ?? [], one => SetGoodsIsNew(res, one));

    /// <summary>True if the only reward is a card, and the player can keep all its copies. A toast is enough to show that.</summary>
    public static bool IsToastRewardType(RewardResponse res) =>
        res.goods?.reward is { type: REWARD_TYPE.CARD } reward && !reward.IsOverlap() && res.goodsList is not { Length: > 0 };

    private static bool? Contains<T>(T[]? list, Predicate<T> isMatch)
        where T : class => list == null ? null : Array.Exists(list, entry => entry != null && isMatch(entry));
}
