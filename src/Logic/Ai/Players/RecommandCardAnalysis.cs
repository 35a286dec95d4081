using System.Collections.Generic;
using System.Globalization;

namespace K.Logic.BT;

/// <summary>Scores the AI player's cards against the units in one part of the board, and recommends one.</summary>
public sealed class RecommandCardAnalysis
{
    public const int HrSummonIndex = 0;
    public const int ExtraCardIndex = 1;
    private const int handCardBeginIndex = 2;
    private const int SlotCount = 6;

    // Ways to choose a card, in param2 of the GetRecommandedCard node. All other values choose the card with the best score.
    private const int AnyCard = 2;
    private const int MostlyBest = 3;
    private const int OnlyHerald = 4;
    private const int SaveForOne = 5;

    private const int NoPlan = -1;

    /// <summary>
    /// A card with at least this score is preferred to the card for which an AI player saves mana, if it stands before that card in the
    /// order Herald, extra card, hand.
    /// </summary>
    public const int AtOnceScore = 100;

    private readonly Dictionary<int, List<CardIdKeyData>> cardIdKeyTable = new();
    private readonly Result[] cardResultArray = new Result[SlotCount];
    private readonly List<Result> cacheResultList = new(SlotCount);
    private Result? bestResult;
    private int hrCardUseLimitNumber;
    private int plannedSlot = NoPlan;

    public Result? BestRecommand => bestResult;

    public void InitRecommand()
    {
        bestResult = null;
        for (int i = 0; i < SlotCount; i++)
            cardResultArray[i] = new Result(i);
    }

    public void ResetAnalysis()
    {
        bestResult = null;
        foreach (Result result in cardResultArray)
            result.Reset();
    }

    public void ResetHRCardUseLimit() => hrCardUseLimitNumber = 0;

    /// <summary>
    /// Counts the runs of GetRecommandedCard nodes. A run that chooses the Herald starts the count anew. The Herald can be chosen again
    /// when the count has reached the node's `param1`. If a node runs several times in one update, only its first run counts.
    /// </summary>
    public void HRCardUseLimitIncrease(BT_Component btNode, RunState state)
    {
        if (state is RunState.Success or RunState.Failure && btNode.NumberOfExcutionPerFrame <= 1)
            hrCardUseLimitNumber++;
    }

    public void Analysis(GameMain gameMain, UserAi userAi, FieldAnalysis.Result fieldResult, BT_Component btNode)
    {
        bestResult = null;
        GameUser user = userAi.GameUser;
        GameCardDataManager? cards = gameMain.GetGameCardDataMgr(user.UserId);
        if (btNode is not BT_GetRecommandedCard node || cards == null)
            return;

        if (cards.heraldCard != null && user.IsSummonableHrUnitForUserAI() && hrCardUseLimitNumber >= node.exportData.param1)
            Score(HrSummonIndex, cards.heraldCard, userAi, fieldResult);
        if (node.exportData.param2 == OnlyHerald)
        {
            bestResult = cardResultArray[HrSummonIndex].SelectedCardData == null ? null : cardResultArray[HrSummonIndex];
            return;
        }
        bool atAnyPrice = node.exportData.param2 == SaveForOne;
        if (cards.extraCard != null)
            Score(ExtraCardIndex, cards.extraCard, userAi, fieldResult, atAnyPrice);
        for (int i = 0; i < cards.handCardArray.Length && i + handCardBeginIndex < SlotCount; i++)
        {
            UnitCardData? card = cards.handCardArray[i];
            if (card != null)
                Score(i + handCardBeginIndex, card, userAi, fieldResult, atAnyPrice);
        }

        Result? best = FindBest();
        bestResult = node.exportData.param2 switch
        {
            AnyCard => PickAnyCard(best),
            SaveForOne => ChooseAndSave(user),
            MostlyBest => node.exportData.param3 >= K.Utils.Random.RandomRange(1, 100) ? best : PickAnyCard(best),
            _ => best,
        };
    }

    private void Score(int slot, UnitCardData card, UserAi userAi, FieldAnalysis.Result fieldResult, bool atAnyPrice = false)
    {
        if (userAi.IsUnLockedCard(card.slotUniqueId))
            cardResultArray[slot].Analysis(userAi.GameUser, fieldResult, card, FindCardKey_ForCardScoreTable(card), atAnyPrice);
    }

    /// <summary>
    /// Chooses any of the useful cards and waits until there is enough mana for it. Otherwise the most expensive cards would hardly ever be
    /// played.
    /// </summary>
    private Result? ChooseAndSave(GameUser user)
    {
        cacheResultList.Clear();
        foreach (Result result in cardResultArray)
        {
            if (result.BEST_SCORE <= 0)
                continue;
            if (result.BEST_SCORE >= AtOnceScore)
                return IfAffordable(user, result);
            if (result.Card_SlotUniqueId == plannedSlot)
                return IfAffordable(user, result);
            cacheResultList.Add(result);
        }
        if (cacheResultList.Count == 0)
            return null;
        Result chosen = cacheResultList[K.Utils.Random.RandomRange(0, cacheResultList.Count)];
        plannedSlot = chosen.Card_SlotUniqueId;
        return IfAffordable(user, chosen);
    }

    private Result? IfAffordable(GameUser user, Result result)
    {
        if (user.IsNotEnoughCost(result.XMANA_COST > 0 ? result.XMANA_COST : result.SelectedCardData!.ActuallyCost))
            return null;
        plannedSlot = NoPlan;
        return result;
    }

    private Result? FindBest()
    {
        Result? best = null;
        foreach (Result result in cardResultArray)
        {
            if (result.BEST_SCORE > (best?.BEST_SCORE ?? 0))
                best = result;
        }
        return best;
    }

    /// <summary>
    /// Chooses any card with a score. Of several cards it never chooses the last one, because the upper limit of `RandomRange` is
    /// exclusive. Don't use the match's random table here: replays and spectators run no AI players, so they would get other numbers from
    /// it in the rest of the battle.
    /// </summary>
    private Result? PickAnyCard(Result? best)
    {
        if (best == null)
            return null;
        cacheResultList.Clear();
        foreach (Result result in cardResultArray)
        {
            if (result.BEST_SCORE != 0)
                cacheResultList.Add(result);
        }
        return cacheResultList[K.Utils.Random.RandomRange(0, cacheResultList.Count - 1)];
    }

    public List<CardIdKeyData> FindCardKey_ForCardScoreTable(UnitCardData card)
    {
        if (cardIdKeyTable.TryGetValue(card.CardId, out List<CardIdKeyData>? keys))
            return keys;
        keys = new List<CardIdKeyData>();
        cardIdKeyTable.Add(card.CardId, keys);
        string id = card.CardId.ToString(CultureInfo.InvariantCulture);
        string baseId = card.CardBaseId.ToString(CultureInfo.InvariantCulture);
        if (!card.isCanXMana)
        {
            keys.Add(new CardIdKeyData(id, baseId, 0));
            return keys;
        }
        UpGradeProperty?[] upgrades = card.CardProp?.GetUpgradePropertyArrayWithLevel(card.Level) ?? [];
        for (int i = 0; i < upgrades.Length; i++)
        {
            string mana = i.ToString("D2", CultureInfo.InvariantCulture);
            if (upgrades[i] != null)
                keys.Add(new CardIdKeyData($"{id}_{mana}", $"{baseId}_{mana}", i));
        }
        return keys;
    }

    public sealed record CardIdKeyData(string key, string keyGroup, int xManaCost);

    public sealed class Result(int index)
    {
        private const int NoTarget = -1;
        private const int AllyTarget = 0;

        private readonly Dictionary<string, OrderedDictionary<int, int>> cacheTotalScoreTable = new();
        private UnitCardData? cardData;

        public int BEST_SCORE { get; private set; }

        public int XMANA_COST { get; private set; }

        public int TARGET_UNIT_ID { get; private set; } = NoTarget;

        public int TargetUnitId => TARGET_UNIT_ID;

        public bool HasTargetUnitId => TARGET_UNIT_ID != NoTarget;

        public int Card_SlotUniqueId => cardData?.slotUniqueId ?? -999;

        public UnitCardData? SelectedCardData => cardData;

        public int GetIndex => index;

        public void Reset()
        {
            foreach (OrderedDictionary<int, int> scores in cacheTotalScoreTable.Values)
                scores.Clear();
            BEST_SCORE = 0;
            cardData = null;
            TARGET_UNIT_ID = NoTarget;
            XMANA_COST = 0;
        }

        public void Analysis(
            GameUser user,
            FieldAnalysis.Result fieldResult,
            UnitCardData card,
            List<CardIdKeyData> keys,
            bool atAnyPrice = false
        )
        {
            BEST_SCORE = 0;
            foreach (CardIdKeyData key in keys)
            {
                int mana = key.xManaCost >= 1 ? key.xManaCost : card.ActuallyCost;
                // An ability can lower the maximum of the mana. There is no use in saving for a card above it.
                if (user.IsNotEnoughCost(mana) && !(atAnyPrice && key.xManaCost == 0 && mana <= user.CostGaugeMax))
                    continue;
                int score = Analysis_2(key.keyGroup, fieldResult, user.Team, out int target);
                if (score <= BEST_SCORE)
                    continue;
                BEST_SCORE = score;
                TARGET_UNIT_ID = target;
                XMANA_COST = key.xManaCost;
            }
            cardData = card;
        }

        private int Analysis_2(string keyGroup, FieldAnalysis.Result fieldResult, enumTeam team, out int target)
        {
            target = NoTarget;
            OrderedDictionary<int, int>? survive = DB.Instance.AiScore_Survive.GetScoreTable(keyGroup);
            if (survive == null)
                return -1;
            OrderedDictionary<int, int>? destroy = DB.Instance.AiScore_Destroy.GetScoreTable(keyGroup);
            if (destroy == null)
                return -2;
            AI_EtcProperty? etc = DB.Instance.FindAiEtcProperty(keyGroup);
            if (etc == null)
                return -3;
            if (!cacheTotalScoreTable.TryGetValue(keyGroup, out OrderedDictionary<int, int>? scores))
            {
                scores = new OrderedDictionary<int, int>();
                cacheTotalScoreTable.Add(keyGroup, scores);
            }

            List<Unit> units = fieldResult.FieldUnitList;
            for (int i = 0; i < units.Count; i++)
            {
                int unitId = units[i].UnitId;
                if (units[i].Team == team || scores.ContainsKey(unitId))
                    continue;
                int surviveScore = survive.GetValueOrDefault(unitId);
                int destroyScore = destroy.GetValueOrDefault(unitId);
                int unitCount = fieldResult.GetEnemyUnitCount(unitId);
                // `ATTACK_RADIUS` is 2 for spells against enemies: they count as hitting every unit of this kind. Other cards have 0. No
                // card has 1.
                int score = etc.ATTACK_RADIUS switch
                {
                    1 => unitCount == 0 ? surviveScore : surviveScore + destroyScore / unitCount,
                    2 => surviveScore + unitCount * destroyScore,
                    _ => surviveScore + destroyScore,
                };
                scores.Add(unitId, score);
            }

            int best = 0;
            for (int i = 0; i < scores.Count; i++)
            {
                KeyValuePair<int, int> entry = scores.GetAt(i);
                if (entry.Value > best)
                {
                    best = entry.Value;
                    target = entry.Key;
                }
            }
            int support = fieldResult.AllyCount * etc.BUFF_SCORE;
            if (best >= support)
                return best;
            target = AllyTarget;
            return support;
        }
    }
}
