/*
 * Sends the logs of purchases, card upgrades, card trades, deck changes and pass points, and the
 * logs of the money and items that such events change. An event's own log and its change logs
 * share a mapping key. `GoodsBuy` and `CardUpgrade` leave the key to `SendWithChanges` and only
 * supply callbacks, while `CardTrade` does these steps itself. Gained and used items are gathered
 * as text in two shared caches, which must be cleared before an event fills them.
 */
using System.Globalization;
using K.HTTP;
using K.Utils;
using static Orvick.VelmoraSDK.LogManager.enumLogColumnKey;

namespace Orvick;

/// <summary>How the player got points of the season pass.</summary>
public enum enumLogLumenPassGainType
{
    /// <summary>
    /// Starts at 1, so 0 stands for neither way.
    /// </summary>
    Purchase = 1,
    /// <summary>
    /// Gets 2 by counting on from `Purchase`.
    /// </summary>
    TeamReward,
}

public partial class VelmoraSDK
{
    // Logs of purchases, and of changes in money, items, cards and decks. Each log has two numbers, such as 2 and 3. `Is` sets the value of
    // a column. Columns without it, such as `FQ7`, get their value from `Readers`. `mappingKey` connects a log with those of the changed
    // items and money.
    public partial class LogManager
    {
        /// <summary>
        /// Sent in the `promotedIAP` column for purchases with gold or gems.
        /// </summary>
        private const string NoPromotion = "N";

        /// <summary>Logs a purchase in the shop. At most one of the replies is not null.</summary>
        public void GoodsBuy(
            string market,
            string payAmount,
            string payCountry,
            int shopItemIdx,
            string tid,
            string marketTid,
            string promotedIap,
            ShopPackageBuyResponse? package,
            BillingVerifyPUResponse? verified,
            ShopDailyBuyResponse? daily
        )
        {
            // Filled only if the daily shop sold a card. Without a daily reply, the comparison
            // with null is false and the text stays empty.
            string dailyCards = daily?.goods?.reward?.type == REWARD_TYPE.CARD ? VLLog.GetString(daily.modifyCards) : "";
            // The first callback sends the purchase log with the key it receives; the second notes
            // the goods for the change logs. The shop item is passed along as the detail.
            SendWithChanges(
                2,
                3,
                key => SendLog_GoodsBuy(market, payAmount, payCountry, shopItemIdx, tid, marketTid, promotedIap, dailyCards, key),
                () =>
                {
                    // The bonus goods of a package are noted separately, after its reward.
                    if (package != null)
                    {
                        AddReward(package);
                        SetVLLog_OverlapString(package.bonusGoods);
                    }
                    // Without a verified reply, null is passed here and in the next call.
                    SetVLLog_OverlapString(verified?.goods);
                    SetVLLog_OverlapString(verified?.bonusGoods);
                    if (daily != null)
                        AddReward(daily);
                },
                shopItemIdx.ToString(CultureInfo.InvariantCulture)
            );
        }

        /// <summary>Logs a purchase that was paid with gold or gems, without the goods that it brought.</summary>
        public void GoodsBuy(int shopId) => GoodsBuy(IAP.GetStoreTypeAlphabet(), "0", "", shopId, "", "", NoPromotion, null, null, null);

        /// <summary>
        /// Apart from `shopItemIdx`, all parameters are strings, so swapped arguments still
        /// compile. `dailyShopBuy` comes before the key here but after it in the log.
        /// </summary>
        public void SendLog_GoodsBuy(
            string market,
            string payAmount,
            string payCountry,
            int shopItemIdx,
            string tid,
            string marketTid,
            string promotedIap,
            string dailyShopBuy,
            string mappingKey
        ) =>
            SendWithBase(
                2,
                3,
                Is(Market, market),
                Is(PayAmount, payAmount),
                Is(PayCountry, payCountry),
                Is(ShopItemIdx, shopItemIdx),
                Is(TID, tid),
                Is(MarketTID, marketTid),
                Is(enumLogColumnKey.promotedIAP, promotedIap),
                Is(MappingKey, mappingKey),
                Is(DailyShopBuy, dailyShopBuy),
                FQ7
            );

        /// <summary>Sends nothing if gems and gold are unchanged and the player has got no pass points.</summary>
        public void SendLog_MoneyChange(int category1, int category2, string detailIdx, string mappingKey)
        {
            // Compares totals, not single bookings: gold going from 500 to 450 sends the log, with
            // the gem columns included. Pass points count by their gain alone.
            if (Gems.Now == Gems.Before && Gold.Now == Gold.Before && PassPoints.Gain == 0)
                return;
            // The two categories are the numbers of the log that caused the change, such as 8 and
            // 9 for a card trade.
            SendWithBase(
                2,
                100,
                Is(Category1, category1),
                Is(Category2, category2),
                MyGem_Bef,
                GetGem,
                UseGem,
                MyPaidGem,
                GetPaidGem,
                UsePaidGem,
                MyFreeGem,
                GetFreeGem,
                UseFreeGem,
                MyGem,
                MyGold_Bef,
                GetGold,
                UseGold,
                MyGold,
                MyLumenPoint_Bef,
                GetLumenPoint,
                MyLumenPoint,
                Is(MappingKey, mappingKey),
                Is(DetailIdx, OrZero(detailIdx)),
                FQ7
            );
        }

        /// <summary>Sends nothing if no item was gained or used.</summary>
        public void SendLog_ItemChange(int category1, int category2, string getItem, string useItem, string detailIdx, string mappingKey)
        {
            // Both texts must not be null; an empty one means that nothing was gained or used, and
            // one filled text is enough to send both columns.
            if (getItem.Length > 0 || useItem.Length > 0)
                SendWithBase(
                    2,
                    101,
                    Is(Category1, category1),
                    Is(Category2, category2),
                    Is(GetItem, getItem),
                    Is(UseItem, useItem),
                    Is(MappingKey, mappingKey),
                    Is(DetailIdx, OrZero(detailIdx)),
                    FQ7
                );
        }

        /// <summary>
        /// Logs the change in money, then forgets the earlier amounts so that the next change is
        /// measured afresh.
        /// </summary>
        public void GoodsChange(int category1, int category2, string detailIdx, string mappingKey)
        {
            SendLog_MoneyChange(category1, category2, detailIdx, mappingKey);
            // Must follow the log, which compares the amounts before and now. It also runs if the
            // log was left out because nothing had changed.
            Player.prevGoodsDataClear();
            Player.prevGemDataClear();
        }

        /// <summary>
        /// Unlike `GoodsChange`, this resets nothing afterwards; the caller looks after the item
        /// caches.
        /// </summary>
        public void ItemChange(int category1, int category2, string getItem, string useItem, string detailIdx, string mappingKey) =>
            SendLog_ItemChange(category1, category2, getItem, useItem, detailIdx, mappingKey);

        public void SendLog_MatchRewardReset() => SendWithBase(2, 5, ResetCoinCheck, FQ7);

        public void SendLog_DailyShopReset(int resetCount) => SendWithBase(2, 7, Is(DailyShopResetCount, resetCount), FQ7);

        /// <summary>
        /// `gainType` is a number of `enumLogLumenPassGainType`, such as 1 for `Purchase`. The
        /// points themselves are read from the player's state, so they must be updated first.
        /// </summary>
        public void SendLog_LumenPassPointBuy(int gainType) =>
            SendWithBase(2, 4, Is(GainType, gainType), MyLumenPoint_Bef, GetLumenPoint, MyLumenPoint, FQ7);

        public void SendLog_LumenPassUpgrade() => SendWithBase(2, 6, LumenPassSeasonID, MyLumenPoint, FQ7);

        /// <summary>
        /// Has the same point columns as the log of bought points, but no `GainType`.
        /// </summary>
        public void SendLog_LumenPassPointGain() => SendWithBase(8, 8, MyLumenPoint_Bef, GetLumenPoint, MyLumenPoint, FQ7);

        /// <summary>
        /// `changedCards` is sent as it comes, so the caller builds the text.
        /// </summary>
        public void SendLog_CardChange(string changedCards, int deckNo, int heraldId) =>
            SendWithBase(5, 3, Is(ChangeCardID, changedCards), Is(DeckSlot, deckNo), Is(Herald, heraldId), FQ7);

        /// <summary>
        /// The copies used up are noted as used items, so that they show in the item log too.
        /// Nothing is calculated from the counts: for 10 copies of which 4 are used, the caller
        /// passes 10, 4 and 6.
        /// </summary>
        public void CardUpgrade(int cardId, int levelBefore, int level, int countBefore, int used, int count) =>
            SendWithChanges(
                5,
                4,
                key => SendLog_CardUpgrade(cardId, levelBefore, level, countBefore, used, count, key),
                () => VLLog.SetVLLogString(cacheLogUseItemSB, VLLog.GetEtcItem(REWARD_TYPE.CARD, cardId, used))
            );

        public void SendLog_CardUpgrade(int cardId, int levelBefore, int level, int countBefore, int used, int count, string mappingKey)
        {
            // Measured here and not in `CardUpgrade`, so a direct call of this method counts as an
            // upgrade as well.
            MarketingSDK.MeasureEvent("card_upgrade");
            SendWithBase(
                5,
                4,
                Is(UpgradeCardID, cardId),
                Is(MyCardLevel_Bef, levelBefore),
                Is(MyCardLevel, level),
                Is(MyCardCnt_Bef, countBefore),
                Is(UseCardCnt, used),
                Is(MyCardCnt, count),
                Is(MappingKey, mappingKey),
                FQ7
            );
        }

        // Values of `tradeResult`: what happened to a card request in the team.
        public const int AskedFor = 0;
        /// <summary>
        /// The only result for which the log names the member and `getCard` is noted as gained.
        /// </summary>
        public const int Received = 1;
        /// <summary>
        /// The only result for which the cards in `giveCard` are noted as used.
        /// </summary>
        public const int Given = 2;
        /// <summary>
        /// As with `AskedFor`, no card is noted, though goods in a reply still are.
        /// </summary>
        public const int TakenBack = 3;

        /// <param name="tradeResult">One of the constants above.</param>
        public void CardTrade(long memberUsn, int tradeResult, Card? getCard, List<Card>? giveCard, RewardResponse? res)
        {
            // One key for the trade, money and item logs, so that they can be matched.
            string key = GetMappingKey();
            SendLog_CardTrade(memberUsn, tradeResult, key);
            // The caches are shared with other events; without this, their items would be logged
            // as part of this trade.
            ClearCacheLogString();
            // The count may be negative, and the log wants the amount: -3 is noted as 3. A null
            // list counts as empty.
            if (tradeResult == Given)
                foreach (Card card in giveCard ?? [])
                    VLLog.SetVLLogString(cacheLogUseItemSB, VLLog.GetEtcItem(REWARD_TYPE.CARD, card.cardBaseId, int.Abs(card.count)));
            if (tradeResult == Received && getCard != null)
                VLLog.SetVLLogString(cacheLogGetItemSB, getCard);
            // Without a reply there is no money log, and the earlier amounts are not reset either.
            if (res != null)
            {
                SetVLLog_OverlapString(res.goods);
                foreach (Goods goods in res.goodsList ?? [])
                    SetVLLog_OverlapString(goods);
                // 8 and 9 are the numbers of the trade log, which name it as the cause of the
                // change.
                GoodsChange(8, 9, "", key);
            }
            // Comes last, when cards and goods are all in the caches. It sends nothing if both are
            // empty, as after a request without a reply.
            ItemChange(8, 9, cacheLogGetItemSB.ToString(), cacheLogUseItemSB.ToString(), "", key);
        }

        public void SendLog_CardTrade(long memberUsn, int tradeResult, string mappingKey)
        {
            // For other results the column is left out altogether, not sent with 0.
            Column[] member = tradeResult == Received ? [Is(MemberUsn, memberUsn)] : [];
            SendWithBase(8, 9, [.. member, Is(TradeResult, tradeResult), TeamID, TeamScore, Is(MappingKey, mappingKey), FQ7]);
        }

        /// <summary>
        /// An event without a detail is logged with "0" instead of an empty text.
        /// </summary>
        private static string OrZero(string detailIdx) => detailIdx.Length > 0 ? detailIdx : "0";
    }
}
