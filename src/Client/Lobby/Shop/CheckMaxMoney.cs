using K.HTTP;
using K.Shop;
using RuneClash.Accounts;
using RuneClash.App;

namespace K.Utils;

/// <summary>Warns the player when a product contains more of an item, such as gold, than he can keep.</summary>
public static class CheckMaxMoney
{
    /// <summary>Largest number of goods that the warning names. There is a text for each number up to this.</summary>
    private const int MostNamed = 4;

    /// <param name="onOk">Runs if the player wants to go on nevertheless.</param>
    /// <returns>Whether the player is asked. If not, <paramref name="onOk"/> does not run.</returns>
    public static bool CheckOpenPopup(ShopDataBase product, string keyPrefix, Action onOk)
    {
        List<object> words = [StringTable.Get(product.name)];
        int named = 0;
        foreach (Reward reward in product.Rewards)
        {
            if (named == MostNamed)
                break;
            long lost = GetOverflowCount(product, reward);
            if (lost <= 0)
                continue;
            named++;
            string name = CommonReward.FindCommonProperty(reward.type, reward.id)?.NAME ?? "";
            words.AddRange([StringTable.Get(name), StringTable.GetNumber("N0", lost)]);
        }
        if (named == 0)
            return false;
        CheckPrice.Ask("TXT_SHOP_EXCESS_CURRENCY_NOTICE_TITLE", StringTable.GetFormat($"{keyPrefix}{named}", [.. words]), onOk);
        return true;
    }

    /// <summary>Returns by how much the player would exceed the limit of the item. 0 or less = he would not.</summary>
    private static long GetOverflowCount(ShopDataBase product, Reward reward)
    {
        if (reward.type != REWARD_TYPE.ITEM || DB_OutGame.Instance.FindItemProperty(reward.id) is not { } row)
            return 0;
        bool isMain = reward.type == product.rewardType && reward.id == product.rewardId;
        // only `product.rewardAmount` includes the bonus that the product gives on its main reward
        long bought = isMain ? product.rewardAmount : reward.amount;
        return bought + MainSystem.userData.GetItemCount(reward.id, 0) - row.MAX;
    }
}
