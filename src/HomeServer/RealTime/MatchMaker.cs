/*
 * Builds both sides of a battle from stored accounts: a player's entry with his current deck, and
 * a computer opponent chosen by his rank and card levels. The public PlayerOf and OpponentOf take
 * the accounts' lock and call the private overloads of the same name, which expect it to be held.
 * The mode changes none of the results.
 */
using System;
using System.Collections.Generic;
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
        lock (accounts.Turn)
            return PlayerOf(uid, team);
    }

    public AIInfo OpponentOf(long uid, GAME_TYPE mode)
    {
        lock (accounts.Turn)
            return OpponentOf(uid);
    }

    public enumGameMode RuleOf(GAME_TYPE mode) => enumGameMode.SCORE;

    private PlayerList.Player? PlayerOf(long uid, enumTeam team)
    {
        // An unknown player and one without decks both give null; CurrentDeck is read only after
        // this check.
        if (accounts.Find(uid) is not { decks.Count: > 0 } account)
            return null;
        SimpleDeck deck = account.CurrentDeck;
        // Card levels come from the account, not from the deck's slots; a deck without slots gives
        // an empty card list.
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

    private AIInfo OpponentOf(long uid)
    {
        Account? account = accounts.Find(uid);
        // A player without an account is treated as rank 1 with card level 1.
        int rank = account?.pvp.seasonRank ?? 1;
        // whoever raised his cards still meets his match
        int level = account is { decks.Count: > 0 } ? (int)Math.Round((account.CurrentDeck.slots ?? []).Select(slot => account.LevelOf(slot.cardBaseId)).DefaultIfEmpty(1).Average()) : 1;
        // Ranks outside 1 to 3 give HARD, so rank 7 does too.
        enumDifficulty difficulty = rank switch { 1 => enumDifficulty.BEGINNER, 2 => enumDifficulty.EASY, 3 => enumDifficulty.NORMAL, _ => enumDifficulty.HARD };
        List<CardProperty> heralds = DB.Instance.FindAllHRBaseCardList();
        // Next excludes its upper bound, so the index fits; an empty list would throw here.
        int herald = heralds[System.Random.Shared.Next(heralds.Count)].CARD_ID;
        AI_INFO_TRAINING row = DB.Instance.GetTrainingInfo(rank, herald, difficulty) ?? throw new InvalidOperationException($"No computer's player for Herald {herald}.");
        // The player's rounded average is a minimum for each computer card: levels 3, 4 and 4
        // average 3.67, so level is 4, a card of level 2 rises to 4 and one of level 6 stays. The
        // Herald keeps the row's level.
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
            deck = new K.NetworkPackets.Deck { hrId = row.HR_ID, hrSkinId = row.HR_ID, hrLevel = row.HR_LEVEL, mapColor = row.MAP_COLOR, slots = [.. row.GetDeckSlot().OfType<DeckSlot>().Select(card => new DeckSlot { cardBaseId = card.cardBaseId, level = Math.Max(card.level, level) })] },
        };
    }
}
