using K.HTTP;
using K.NetworkPackets;
using AIInfo = K.MatchPackets.AIInfo;

namespace RuneClash.HomeServer;

/// <summary>Decks come from the accounts: no client says what he plays with.</summary>
public sealed class MatchMaker(AccountStore accounts, Func<long> now)
{
    /// <summary>No player has such an id.</summary>
    private const long ComputerUid = 50001;

    private static readonly string[] Names = ["Alder", "Bess", "Corin", "Dov", "Edda", "Fenn", "Greta", "Hobb", "Isolde", "Jory", "Kit", "Linnet", "Mosk", "Nell", "Oren", "Perrin"];

    public static enumGameMode RuleOf(GAME_TYPE mode) => ModeSeasons.ConfigOf(mode)?.GAME_RULE ?? DB.Instance.ConfigData.GAME_MODE;

    /// <returns>None for a player who can't play this mode now.</returns>
    public PlayerList.Player? PlayerOf(long uid, GAME_TYPE mode, enumTeam team)
    {
        lock (accounts.Turn)
        {
            if (accounts.Find(uid) is not { decks.Count: > 0 } account || DeckFor(account, mode) is not { } deck)
                return null;
            int rank = mode is GAME_TYPE.pvp or GAME_TYPE.Arena_standard ? account.pvp.seasonRank : ModeSeasons.ConfigOf(mode)!.RANK;
            return new PlayerList.Player
            {
                uid = uid,
                nick = account.user.nick,
                team = (int)team,
                tier = account.pvp.seasonTier,
                rank = rank,
                rankReal = account.pvp.seasonRank,
                point = account.pvp.seasonPoint,
                topPoint = account.pvp.seasonTopPoint,
                iconId = account.user.iconId,
                teamName = account.teamId != 0 ? accounts.Teams.Find(account.teamId)?.team.name ?? "" : "",
                deck = deck,
            };
        }
    }

    /// <summary>A computer's player whom the client plays.</summary>
    public AIInfo OpponentOf(long uid, GAME_TYPE mode)
    {
        (AI_INFO_TRAINING row, int rank, int level) = FindOpponent(uid, mode);
        return new AIInfo
        {
            name = NewName(),
            uid = ComputerUid,
            rank = rank,
            randomseed = System.Random.Shared.Next(),
            judgeBT = row.JUDGE_BT,
            difficulty = (int)row.DIFFICULTY,
            aiType = (int)row.AI_TYPE,
            aiGroupId = row.AI_GROUP_ID,
            iconId = 1,
            deck = new K.NetworkPackets.Deck { hrId = row.HR_ID, hrSkinId = row.HR_ID, hrLevel = row.HR_LEVEL, mapColor = row.MAP_COLOR, slots = [.. CardsOf(row, level).Select(static card => new DeckSlot { cardBaseId = card.cardBaseId, level = card.level })] },
        };
    }

    /// <summary>A computer's player who sits at the table like anybody else, and how the server plays him.</summary>
    public (PlayerList.Player Player, HeadlessAi Skill) GuestOf(long uid, GAME_TYPE mode)
    {
        (AI_INFO_TRAINING row, int rank, int level) = FindOpponent(uid, mode);
        PlayerList.Player player = new()
        {
            uid = ComputerUid,
            nick = NewName(),
            team = (int)enumTeam.Red,
            tier = DB.Instance.FindTierRankProperty(rank)?.TIER_ID ?? 1,
            rank = rank,
            rankReal = rank,
            iconId = 1,
            deck = new CardDeck
            {
                hr = new K.NetworkPackets.Card(row.HR_ID, DB.Instance.FindTierRankProperty(rank)?.HR_LEVEL ?? 1) { skinId = row.HR_ID },
                cards = [.. CardsOf(row, level)],
                mapColor = (int)row.MAP_COLOR,
            },
        };
        return (player, new HeadlessAi(row.DIFFICULTY, row.JUDGE_BT));
    }

    private static string NewName() => Names[System.Random.Shared.Next(Names.Length)];

    private static IEnumerable<K.NetworkPackets.Card> CardsOf(AI_INFO_TRAINING row, int level) => row.GetDeckSlot().OfType<DeckSlot>().Select(card => new K.NetworkPackets.Card(card.cardBaseId, Math.Max(card.level, level)));

    /// <summary>As good as the player's rank, with cards as high as his: whoever raised them still meets his match.</summary>
    private (AI_INFO_TRAINING Row, int Rank, int Level) FindOpponent(long uid, GAME_TYPE mode)
    {
        int rank = 1, level = 1, skill = 1;
        lock (accounts.Turn)
        {
            if (accounts.Find(uid) is { decks.Count: > 0 } account)
            {
                rank = skill = account.pvp.seasonRank;
                level = (int)Math.Round((account.CurrentDeck.slots ?? []).Select(slot => Math.Min(account.LevelCap, account.LevelOf(slot.cardBaseId))).DefaultIfEmpty(1).Average());
            }
        }
        if (mode is not (GAME_TYPE.pvp or GAME_TYPE.Arena_standard) && ModeSeasons.ConfigOf(mode) is { } rules)
            rank = level = rules.RANK;
        enumDifficulty difficulty = skill switch { 1 => enumDifficulty.BEGINNER, 2 => enumDifficulty.EASY, 3 => enumDifficulty.NORMAL, _ => enumDifficulty.HARD };
        List<CardProperty> heralds = DB.Instance.FindAllHRBaseCardList();
        int herald = heralds[System.Random.Shared.Next(heralds.Count)].CARD_ID;
        AI_INFO_TRAINING row = DB.Instance.GetTrainingInfo(skill, herald, difficulty) ?? throw new InvalidOperationException($"No computer's player for Herald {herald}.");
        return (row, rank, level);
    }

    private CardDeck? DeckFor(Account account, GAME_TYPE mode)
    {
        if (mode != GAME_TYPE.pvp && ModeSeasons.RunOf(account, mode, now()) == null)
            return null;
        if (mode == GAME_TYPE.Arena_draft)
            return new CardDeck();
        if (mode is GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial)
        {
            ModeDeck? sealedDeck = account.modeDecks.Find(held => held.modeId == (int)mode);
            return !ModeCommands.IsPlayable(account, sealedDeck) ? null : new CardDeck
            {
                hr = new K.NetworkPackets.Card(sealedDeck!.hrId, sealedDeck.hrLevel) { skinId = sealedDeck.hrId },
                cards = [.. sealedDeck.slots!.Select(static slot => new K.NetworkPackets.Card(slot.cardBaseId, slot.level))],
                mapColor = (int)sealedDeck.mapColor,
            };
        }
        SimpleDeck deck = account.CurrentDeck;
        return new CardDeck
        {
            hr = new K.NetworkPackets.Card(deck.hrId, account.HeraldLevel) { skinId = deck.hrSkinId, masteryPoint = account.MasteryOf(deck.hrId) },
            cards = [.. (deck.slots ?? []).Select(slot => new K.NetworkPackets.Card(slot.cardBaseId, Math.Min(account.LevelCap, account.LevelOf(slot.cardBaseId))))],
            mapColor = (int)deck.mapColor,
        };
    }
}
