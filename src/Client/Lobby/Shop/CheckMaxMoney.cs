using K.HTTP;
using K.Shop;
using RuneClash.Accounts;
using RuneClash.App;

namespace K.Utils;

/// <summary>A player can own only a certain number of each good. This class warns him before he pays if he would lose the rest.</summary>
public static class CheckMaxMoney
{
    /// <summary>Largest number of goods that the warning names. There is a text for each number up to this.</summary>
    private const int MostNamed = 4;

    /// <param name="onOk">Runs if the player wants to buy nevertheless.</param>
    /// <returns>false if nothing would be lost. Then the player is not asked, and <paramref name="onOk"/> does not run.</returns>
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

    /// <summary>Returns how many the player would lose, or 0 or less. The amount of the product's main reward includes its bonus.</summary>
    private static long GetOverflowCount(ShopDataBase product, Reward reward) =>
        reward.type == REWARD_TYPE.ITEM && DB_OutGame.Instance.FindItemProperty(reward.id) is { } row
            ? (long)(reward.type == product.rewardType && reward.id == product.rewardId ? product.rewardAmount : reward.amount)
                + MainSystem.userData.GetItemCount(reward.id, 0)
                - row.MAX
            : 0;
}
