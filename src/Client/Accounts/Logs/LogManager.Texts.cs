using System.Globalization;
using System.Text;
using K.HTTP;
using K.Utils;

namespace Orvick;

public partial class VelmoraSDK
{
    // what one action gave and took; the next one clears them
    private static readonly StringBuilder cacheLogGetItemSB = new();
    private static readonly StringBuilder cacheLogUseItemSB = new();
    private static readonly StringBuilder cacheLogDetilIdxSB = new();

    public partial class LogManager
    {
        public static string GetString(DateTime time) => time.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

        public static void ClearCacheLogString()
        {
            cacheLogGetItemSB.Clear();
            cacheLogUseItemSB.Clear();
            cacheLogDetilIdxSB.Clear();
        }

        /// <summary>Texts of lists that are ready; empty ones leave no trace.</summary>
        private static string Join(params ReadOnlySpan<string> texts)
        {
            StringBuilder joined = new();
            foreach (string text in texts)
                if (text.Length > 0)
                    VLLog.SetVLLogString(joined, text);
            return joined.ToString();
        }

        private static void Add(StringBuilder to, params ReadOnlySpan<string> texts)
        {
            if (Join(texts) is { Length: > 0 } text)
                VLLog.SetVLLogString(to, text);
        }

        /// <summary>Everything that a reply brought, and what the player could not take of it.</summary>
        private static void TakeReward(RewardResponse reply, bool isMail = false)
        {
            Add(
                cacheLogGetItemSB,
                VLLog.GetString(reply.modifyCards),
                VLLog.GetString(reply.skins),
                VLLog.GetString(reply.icons),
                VLLog.GetString(reply.emoticons)
            );
            Add(cacheLogGetItemSB, VLLog.GetString(reply.modifyChargedItems), VLLog.GetString(reply.modifyAccumulateItems));
            SetVLLog_OverlapString(reply.goods, isMail);
            foreach (Goods goods in reply.goodsList ?? [])
                SetVLLog_OverlapString(goods, isMail);
        }

        private static void SetVLLog_OverlapString(IGoods? goods, bool isMail = false)
        {
            foreach (Reward reward in RewardsOf(goods))
            {
                int left = reward.amount - reward.receive;
                if (left > 0 && (isMail || reward.type != REWARD_TYPE.ITEM))
                    VLLog.SetVLLogString(
                        cacheLogUseItemSB,
                        isMail ? VLLog.GetEtcItem(reward.type, reward.id, left) : TokenOf(reward, left)
                    );
            }
        }

        /// <summary>A card that is left over counts none, things that one has once count one.</summary>
        private static string TokenOf(Reward reward, int left) =>
            VLLog.GetEtcItem(
                reward.type,
                reward.id,
                reward.type switch
                {
                    REWARD_TYPE.CARD => 0,
                    REWARD_TYPE.EMOTICON or REWARD_TYPE.PLAYER_ICON or REWARD_TYPE.SKIN => 1,
                    _ => left,
                }
            );

        /// <summary>Those of all packages within packages; the same thing stands there once.</summary>
        private static IEnumerable<Reward> RewardsOf(IGoods? goods) =>
            Flatten(goods)
                .GroupBy(static reward => (reward.type, reward.id))
                .Select(static same => new Reward
                {
                    type = same.Key.type,
                    id = same.Key.id,
                    amount = same.Sum(static one => one.amount),
                    receive = same.Sum(static one => one.receive),
                });

        private static IEnumerable<Reward> Flatten(IGoods? goods)
        {
            if (goods?.p is { Count: > 0 } children)
                return children.Cast<IGoods?>().SelectMany(Flatten);
            return goods?.reward is { } reward ? [reward] : [];
        }
    }
}
