using System;
using System.Linq;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using AIInfo = K.MatchPackets.AIInfo;

namespace RuneClash.HomeServer;

/// <summary>Decks come from the accounts: no client says what he plays with.</summary>
public sealed class MatchMaker(AccountStore accounts) : IMatchMaker
{
    /// <summary>No player has such an id.</summary>
    private const long ComputerUid = 1002;

    public PlayerList.Player? PlayerOf(long uid, GAME_TYPE mode, enumTeam team)
    {
        if (accounts.Find(uid) is not { decks.Count: > 0 } account)
            return null;
        SimpleDeck deck = account.CurrentDeck;
        return new PlayerList.Player
        {
            uid = uid,
            nick = account.user.nick,
            team = (int)team,
            tier = account.pvp.seasonTier,
            rank = account.pvp.seasonRank,
            rankReal = account.pvp.seasonRank,
            point = account.pvp.seasonPoint,
            topPoint = account.pvp.seasonTopPoint,
            iconId = account.user.iconId,
            deck = new CardDeck
            {
                hr = new K.NetworkPackets.Card(deck.hrId, account.HeraldLevel) { skinId = deck.hrSkinId },
                cards = [.. (deck.slots ?? []).Select(slot => new K.NetworkPackets.Card(slot.cardBaseId, account.LevelOf(slot.cardBaseId)))],
                mapColor = (int)deck.mapColor,
            },
        };
    }

    public AIInfo OpponentOf(long uid, GAME_TYPE mode)
    {
        Account? account = accounts.Find(uid);
        int rank = account?.pvp.seasonRank ?? 1;
        // whoever raised his cards still meets his match
        int level = account is { decks.Count: > 0 } ? (int)Math.Round((account.CurrentDeck.slots ?? []).Select(slot => account.LevelOf(slot.cardBaseId)).DefaultIfEmpty(1).Average()) : 1;
        enumDifficulty difficulty = rank switch { 1 => enumDifficulty.BEGINNER, 2 => enumDifficulty.EASY, 3 => enumDifficulty.NORMAL, _ => enumDifficulty.HARD };
        SimpleDeck[] decks = [.. Enumerable.Range(1, 9).Select(DB.Instance.FindDeckDefaultPropertyBySlotId).OfType<DeckDefaultProperty>().Select(row => new SimpleDeck { hrId = row.HR_ID })];
        int herald = decks[System.Random.Shared.Next(decks.Length)].hrId;
        AI_INFO_TRAINING row = DB.Instance.GetTrainingInfo(rank, herald, difficulty) ?? throw new InvalidOperationException($"No computer's player for Herald {herald}.");
        return new AIInfo
        {
            name = "",
            uid = ComputerUid,
            rank = rank,
            randomseed = System.Random.Shared.Next(),
            judgeBT = row.JUDGE_BT,
            difficulty = (int)row.DIFFICULTY,
            aiType = (int)row.AI_TYPE,
            aiGroupId = row.AI_GROUP_ID,
            deck = new K.NetworkPackets.Deck { hrId = row.HR_ID, hrSkinId = row.HR_ID, hrLevel = row.HR_LEVEL, mapColor = row.MAP_COLOR, slots = CardsOf(row, level) },
        };
    }

    public enumGameMode RuleOf(GAME_TYPE mode) => enumGameMode.SCORE;

    private static DeckSlot[] CardsOf(AI_INFO_TRAINING row, int level) => [.. new[] { (row.CARD_1, row.CARDLV_1), (row.CARD_2, row.CARDLV_2), (row.CARD_3, row.CARDLV_3), (row.CARD_4, row.CARDLV_4), (row.CARD_5, row.CARDLV_5), (row.CARD_6, row.CARDLV_6), (row.CARD_7, row.CARDLV_7), (row.CARD_8, row.CARDLV_8), (row.CARD_9, row.CARDLV_9) }
        .Where(card => card.Item1 > 0).Select(card => new DeckSlot { cardBaseId = card.Item1, level = Math.Max(card.Item2, level) })];
}
