using K.HTTP;
using K.NetworkPackets;
using AIInfo = K.MatchPackets.AIInfo;

namespace RuneClash.HomeServer;

/// <summary>Chooses decks and AI opponents. Decks come from the accounts, because a client could claim to have any cards.</summary>
public sealed class MatchMaker(AccountStore accounts, Func<long> now)
{
    /// <summary>Until a player has won this number of ranked battles, his AI opponents are beginners.</summary>
    private const int WinsAgainstBeginners = 2;

    /// <summary>Each time that a player has lost this number of battles in a row, his AI opponents get one level easier.</summary>
    private const int DefeatsPerLevel = 2;

    /// <summary>Number of last battles whose opponents are not chosen again, unless there are no others.</summary>
    private const int RestingOpponents = 3;

    private static readonly enumDifficulty[] Skills =
    [
        enumDifficulty.BEGINNER,
        enumDifficulty.EASY,
        enumDifficulty.NORMAL,
        enumDifficulty.HARD,
    ];

    public static enumGameMode RuleOf(GAME_TYPE mode) => ModeSeasons.ConfigOf(mode)?.GAME_RULE ?? DB.Instance.ConfigData.GAME_MODE;

    /// <returns>null when the player can't play this mode now.</returns>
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

    /// <summary>
    /// Returns a function that finds the player's skin for a Herald. A draft calls it later. The skins are read now, so that the draft
    /// doesn't have to wait for access to the accounts.
    /// </summary>
    public Func<int, int> CostumesOf(long uid)
    {
        lock (accounts.Turn)
        {
            if (accounts.Find(uid) is not { } account)
                return static herald => herald;
            Dictionary<int, int> costumes = DB
                .Instance.FindAllHRBaseCardList()
                .ToDictionary(static herald => herald.CARD_ID, herald => account.CostumeOf(herald.CARD_ID));
            return herald => costumes.GetValueOrDefault(herald, herald);
        }
    }

    public int[] EmoticonsOf(long uid)
    {
        lock (accounts.Turn)
            return [.. (accounts.Find(uid)?.emoticons ?? []).Select(static own => own.emoticonId)];
    }

    /// <summary>Whether the player has entered that arena and can still fight there.</summary>
    public bool IsIn(long uid, GAME_TYPE mode)
    {
        lock (accounts.Turn)
            return accounts.Find(uid) is { } account && ModeSeasons.RunOf(account, mode, now()) != null;
    }

    /// <summary>Whether two players can have a friendly match, because they are in the same team or friends.</summary>
    public bool KnowEachOther(long uid, long other)
    {
        lock (accounts.Turn)
            return accounts.Find(uid) is { } account
                && (account.friends.Contains(other) || (account.teamId != 0 && accounts.Find(other)?.teamId == account.teamId));
    }

    /// <summary>An AI opponent in the form that battles of the mode `Arena_sealed_trial` need.</summary>
    public AIInfo OpponentOf(long uid, GAME_TYPE mode)
    {
        (Account guest, AI_INFO_TRAINING row, int rank, int[] levels) = FindOpponent(uid, mode);
        return new AIInfo
        {
            name = guest.user.nick,
            uid = guest.user.uid,
            rank = rank,
            point = guest.pvp.seasonPoint,
            randomseed = System.Random.Shared.Next(),
            judgeBT = row.JUDGE_BT,
            difficulty = (int)row.DIFFICULTY,
            aiType = (int)row.AI_TYPE,
            aiGroupId = row.AI_GROUP_ID,
            useServerAI = true,
            iconId = guest.user.iconId,
            deck = new K.NetworkPackets.Deck
            {
                hrId = row.HR_ID,
                hrSkinId = guest.CurrentDeck.hrSkinId,
                hrLevel = row.HR_LEVEL,
                mapColor = row.MAP_COLOR,
                slots = [.. CardsOf(row, levels).Select(static card => new DeckSlot { cardBaseId = card.cardBaseId, level = card.level })],
            },
        };
    }

    /// <summary>An AI opponent in the form of a normal player, and how well the server plays him.</summary>
    public (PlayerList.Player Player, HeadlessAi Skill) GuestOf(long uid, GAME_TYPE mode)
    {
        (Account guest, AI_INFO_TRAINING row, int rank, int[] levels) = FindOpponent(uid, mode);
        PlayerList.Player player = new()
        {
            uid = guest.user.uid,
            nick = guest.user.nick,
            team = (int)enumTeam.Red,
            tier = DB.Instance.FindTierRankProperty(rank)?.TIER_ID ?? 1,
            rank = rank,
            rankReal = guest.pvp.seasonRank,
            point = guest.pvp.seasonPoint,
            topPoint = guest.pvp.seasonTopPoint,
            iconId = guest.user.iconId,
            deck = new CardDeck
            {
                hr = new K.NetworkPackets.Card(row.HR_ID, DB.Instance.FindTierRankProperty(rank)?.HR_LEVEL ?? 1)
                {
                    skinId = guest.CurrentDeck.hrSkinId,
                },
                cards = [.. CardsOf(row, levels)],
                mapColor = (int)row.MAP_COLOR,
            },
        };
        return (player, new HeadlessAi(row.DIFFICULTY, row.JUDGE_BT));
    }

    private static IEnumerable<K.NetworkPackets.Card> CardsOf(AI_INFO_TRAINING row, int[] levels) =>
        row.GetDeckSlot()
            .OfType<DeckSlot>()
            .Select((card, place) => new K.NetworkPackets.Card(card.cardBaseId, Math.Max(card.level, levels[place % levels.Length])));

    /// <summary>
    /// Chooses an AI opponent from <see cref="Guests"/>. His skill depends on the player's rank, victories and last defeats. The levels of
    /// his cards follow those of the player's own cards, or in some arenas the level that the arena sets for all players.
    /// </summary>
    private (Account Guest, AI_INFO_TRAINING Row, int Rank, int[] Levels) FindOpponent(long uid, GAME_TYPE mode)
    {
        int rank = 1;
        int skill = 0;
        int[] levels = [1];
        Account guest;
        lock (accounts.Turn)
        {
            Account? account = accounts.Find(uid);
            guest = Guests.OpponentOf(account, now(), LastOf(account));
            if (account is { decks.Count: > 0 })
            {
                rank = account.pvp.seasonRank;
                int skillOfRank = account.pvp.totalWinCount < WinsAgainstBeginners ? 0 : Math.Clamp(rank - 1, 1, Skills.Length - 1);
                skill = skillOfRank - (account.lostInARow / DefeatsPerLevel);
                // a player who loses even to beginners gets opponents with cards of lower levels
                levels =
                [
                    .. (account.MatchDeck.slots ?? [])
                        .Select(slot => Math.Min(account.LevelCap, account.LevelOf(slot.cardBaseId)) + Math.Min(0, skill))
                        .DefaultIfEmpty(1),
                ];
            }
        }
        if (mode is not (GAME_TYPE.pvp or GAME_TYPE.Arena_standard) && ModeSeasons.ConfigOf(mode) is { } rules)
        {
            rank = rules.RANK;
            levels = [rules.RANK];
        }
        int herald = guest.CurrentDeck.hrId;
        AI_INFO_TRAINING row =
            DB.Instance.GetTrainingInfo(rank, herald, Skills[Math.Max(0, skill)])
            ?? throw new InvalidOperationException($"No computer's player for Herald {herald}.");
        return (guest, row, rank, levels);
    }

    /// <summary>User ids of the players in the account's last battles.</summary>
    private long[] LastOf(Account? account) =>
        account == null
            ? []
            :
            [
                .. ReplayKeeper
                    .Of(accounts, account)
                    .TakeLast(RestingOpponents)
                    .SelectMany(static battle => battle.players ?? [])
                    .Select(static player => player.uid),
            ];

    private CardDeck? DeckFor(Account account, GAME_TYPE mode)
    {
        if (mode != GAME_TYPE.pvp && ModeSeasons.RunOf(account, mode, now()) == null)
            return null;
        if (mode == GAME_TYPE.Arena_draft)
            return new CardDeck();
        if (mode is GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial)
        {
            ModeDeck? sealedDeck = account.modeDecks.Find(held => held.modeId == (int)mode);
            return !ModeCommands.IsPlayable(account, sealedDeck)
                ? null
                : new CardDeck
                {
                    hr = new K.NetworkPackets.Card(sealedDeck!.hrId, sealedDeck.hrLevel) { skinId = account.CostumeOf(sealedDeck.hrId) },
                    cards = [.. sealedDeck.slots!.Select(static slot => new K.NetworkPackets.Card(slot.cardBaseId, slot.level))],
                    mapColor = (int)sealedDeck.mapColor,
                };
        }
        SimpleDeck deck = account.MatchDeck;
        return new CardDeck
        {
            hr = new K.NetworkPackets.Card(deck.hrId, account.HeraldLevel)
            {
                skinId = deck.hrSkinId,
                masteryPoint = account.MasteryOf(deck.hrId),
            },
            cards =
            [
                .. (deck.slots ?? []).Select(slot => new K.NetworkPackets.Card(
                    slot.cardBaseId,
                    Math.Min(account.LevelCap, account.LevelOf(slot.cardBaseId))
                )),
            ],
            mapColor = (int)deck.mapColor,
        };
    }
}
