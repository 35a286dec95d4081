using K.HTTP;
using K.Shop;
using RuneClash.Accounts;
using RuneClash.App;

namespace K.Utils;

/// <summary>Nobody holds more than so much of a good: what would be lost is said before the player pays.</summary>
public static class CheckMaxMoney
{
    /// <summary>There are texts for so many goods at once.</summary>
    private const int MostNamed = 4;

    /// <param name="onOk">Runs when the player wants it all the same.</param>
    /// <returns>false: nothing would be lost, and nobody was asked.</returns>
    public static bool CheckOpenPopup(ShopDataBase product, string keyPrefix, Action onOk)
    {
        (string Name, long Lost)[] goods =
        [
            .. product
                .Rewards.Select(reward =>
                    (
                        StringTable.Get(CommonReward.FindCommonProperty(reward.type, reward.id)?.NAME ?? ""),
                        GetOverflowCount(product, reward)
                    )
                )
                .Where(static good => good.Item2 > 0)
                .Take(MostNamed),
        ];
        if (goods.Length == 0)
            return false;
        object[] words =
        [
            StringTable.Get(product.name),
            .. goods.SelectMany(static good => new object[] { good.Name, StringTable.GetNumber("N0", good.Lost) }),
        ];
        CheckPrice.Ask("TXT_SHOP_EXCESS_CURRENCY_NOTICE_TITLE", StringTable.GetFormat($"{keyPrefix}{goods.Length}", words), onOk);
        return true;
    }

    /// <summary>What comes on top has to fit in, too.</summary>
    private static long GetOverflowCount(ShopDataBase product, Reward reward) =>
        reward.type == REWARD_TYPE.ITEM && DB_OutGame.Instance.FindItemProperty(reward.id) is { } row
            ? (long)(reward.type == product.rewardType && reward.id == product.rewardId ? product.rewardAmount : reward.amount)
                + MainSystem.userData.GetItemCount(reward.id, 0)
                - row.MAX
            : 0;
}
