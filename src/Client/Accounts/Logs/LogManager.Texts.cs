using System.Globalization;
using System.Text;
using K.HTTP;
using K.Utils;

namespace Orvick;

public partial class VelmoraSDK
{
    // Texts for the log of one action: what the player got, what he used, and a detail such as the id of the mail. Cleared before each
    // action.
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

        /// <summary>Joins texts with commas. Empty ones are left out.</summary>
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

        /// <summary>
        /// Adds the rewards of a reply to the texts for the log. What the player could not keep, such as a duplicate, is listed as used.
        /// Gold, gems and pass points that he got are left out, because <see cref="GoodsChange"/> logs them.
        /// </summary>
        /// <param name="isMail">
        /// Whether the rewards come from mail. Then gold, gems and pass points that the player could not keep are listed as used, too.
        /// </param>
        private static void AddReward(RewardResponse reply, bool isMail = false)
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
                        VLLog.GetEtcItem(reward.type, reward.id, isMail ? left : LoggedCount(reward.type, left))
                    );
            }
        }

        /// <summary>
        /// The logged count of a reward that the player could not keep. In the log format it is always 0 for cards, and 1 for things that
        /// can be owned only once. Rewards from mail are logged with their real count instead.
        /// </summary>
        private static int LoggedCount(REWARD_TYPE type, int left) =>
            type switch
            {
                REWARD_TYPE.CARD => 0,
                REWARD_TYPE.EMOTICON or REWARD_TYPE.PLAYER_ICON or REWARD_TYPE.SKIN => 1,
                _ => left,
            };

        /// <summary>The rewards of all nested packages. Amounts of the same reward are added up.</summary>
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
