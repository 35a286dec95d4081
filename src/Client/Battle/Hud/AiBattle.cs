using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// Starts battles against an AI player from the command line, and for players who are not signed in. The seed decides the opponent's
/// Herald. It also decides the player's Herald, unless he has chosen one or is signed in with a deck.
/// </summary>
public static class AiBattle
{
    private static enumDifficulty chosen = enumDifficulty.BEGINNER;
    private static int seed;
    private static float speed = 1;

    /// <summary>
    /// Card id of the player's Herald, set by <see cref="ChooseHerald"/>. 0 = the Herald of his deck, or the one that the seed decides if
    /// he is not signed in or has no deck.
    /// </summary>
    private static int ownHerald;

    /// <summary>Whether <see cref="Prepare"/> may skip seeds that give both players the same Herald.</summary>
    private static bool maySkipSeeds;

    /// <param name="firstSeed">null chooses a battle at random, between two different Heralds.</param>
    public static void Choose(enumDifficulty difficulty, int? firstSeed, float gameSpeed = 1)
    {
        chosen = difficulty == enumDifficulty.None ? enumDifficulty.BEGINNER : difficulty;
        speed = gameSpeed;
        ownHerald = 0;
        seed = firstSeed ?? Environment.TickCount % 1000;
        maySkipSeeds = firstSeed == null;
    }

    public static IEnumerable<string> Heralds => DB.Instance.FindAllHRBaseCardList().Select(NameOf);

    /// <param name="name">Any part of the Herald's name, or of the name of his model, which is the same in every language.</param>
    /// <returns>false when no Herald has that name.</returns>
    public static bool ChooseHerald(string name)
    {
        string modelName = name.Replace(' ', '-');
        CardProperty? found = DB.Instance.FindAllHRBaseCardList().Find(HasName);
        ownHerald = found?.CARD_ID ?? 0;
        return found != null;

        bool HasName(CardProperty card) =>
            NameOf(card).Contains(name, StringComparison.OrdinalIgnoreCase)
            || ModelOf(card)?.Contains(modelName, StringComparison.OrdinalIgnoreCase) == true;
    }

    public static void Start()
    {
        if (MainSystem.IsBattleComing)
            return;
        BaseInGameEndUI.Again = Again;
        MainSystem.trainingAI.Back = null;
        MainSystem.Load_LogicMain();
        Prepare();
        MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingUI.LoadingVersus_Pvp);
    }

    /// <summary>Starts the battle of the next seed. Called outside of battles.</summary>
    public static void Next()
    {
        seed++;
        Start();
    }

    /// <summary>Restarts the scene with the battle of the next seed.</summary>
    public static void Again()
    {
        if (SceneGame.Instance is not { } scene)
            return;
        seed++;
        scene.OnClear(false);
        Prepare();
        scene.OnReStart(false);
    }

    /// <summary>
    /// The player with his own deck. If he is not signed in or has no deck: a player with the default deck of the first Herald.
    /// </summary>
    public static PlayerList.Player OwnPlayer() =>
        SignedInPlayer() ?? PlayerWith(DeckOf(DB.Instance.FindAllHRBaseCardList()[0].CARD_ID), enumTeam.Blue);

    internal static void OnPlay()
    {
        if (WatchedBattle.Current == null && MainSystem.GameMain.UserManager_ is { BottomUser: { } own, TopUser: { } other })
            // in tutorials the names of the players are keys of texts
            Gantry.Log.Info($"The battle begins: {StringTable.Get(own.NickName)} against {StringTable.Get(other.NickName)}");
        if (speed != 1 && !MainSystem.GameMain.IsMulti)
            MainSystem.GameMain.Simulator_.GameSpeed = speed;
    }

    private static void Prepare()
    {
        (int own, int other) = FindHeralds();
        while (maySkipSeeds && own == other)
        {
            seed++;
            (own, other) = FindHeralds();
        }
        maySkipSeeds = true;
        AI_INFO_TRAINING row = AiDuel.RowOf(other, chosen)!;
        PlayerList.Player? signedIn = ownHerald == 0 ? SignedInPlayer() : null;
        PlayerList.Player player = signedIn ?? PlayerWith(DeckOf(own), enumTeam.Blue);
        PlayerList.Player opponent = PlayerWith(AiDuel.DeckOf(row, player.deck), enumTeam.Red);
        opponent.rank = opponent.rankReal = player.rank;
        PlayerList.Player[] players = [player, opponent];
        WatchedBattle.Forget();
        GameMainForGantry match = MainSystem.GameMain;
        match.UserAiPlayerInfoMgr_.SetAISetting(row.JUDGE_BT, row.DIFFICULTY, row.AI_TYPE, false);
        MainSystem.SetGameMode(DB.Instance.ConfigData.GAME_MODE);
        match.InitializeGameMain(GameMain.Platform.Client, enumPlayMode.Training, seed, players, null, players[0].uid, GAME_TYPE.pvp);
    }

    private static (int Own, int Other) FindHeralds()
    {
        (int own, int other) = AiDuel.HeraldsOf(seed);
        if (ownHerald != 0)
            return (ownHerald, other);
        return (SignedInPlayer()?.deck?.hr?.cardBaseId ?? own, other);
    }

    private static string NameOf(CardProperty card) => StringTable.Get(card.CARD_NAME_ID);

    /// <summary>The id of a Herald's first unit is the id of his card with 01 appended.</summary>
    private static string? ModelOf(CardProperty herald) => DB.Instance.FindUnitProperty(herald.CARD_ID * 100 + 1)?.MODEL;

    private static PlayerList.Player PlayerWith(CardDeck deck, enumTeam team)
    {
        PlayerList.Player player = AiDuel.ToPlayer(deck, team);
        player.nick = StringTable.Get(player.nick);
        return player;
    }

    /// <returns>null before the login or without a deck.</returns>
    private static PlayerList.Player? SignedInPlayer()
    {
        UserData user = MainSystem.userData;
        if (!user.IsLogined || user.GetCurrentDeck() is not { slots: { } slots } deck)
            return null;
        user.FindHrInfo(deck, out int heraldLevel, out int heraldSkin);
        CardDeck cards = new()
        {
            hr = new Card(deck.hrId, heraldLevel) { skinId = heraldSkin },
            cards = [.. slots.Where(static slot => slot.cardBaseId != 0).Select(InBattle)],
            mapColor = (int)deck.mapColor,
        };
        PlayerList.Player player = PlayerWith(cards, enumTeam.Blue);
        player.uid = user.userId;
        if (!user.IsNotCreatedNickName())
            player.nick = user.nick;
        player.tier = user.tierID;
        player.rank = user.rankID;
        player.rankReal = user.rankID;
        player.point = user.matchPoint;
        player.iconId = user.PlayerIconId;
        return player;

        // a card above the level that the player's rank allows fights at that level, as in ranked battles
        Card InBattle(Card own) => new(own.cardBaseId, UserData.GetCardConfigLevel(user.rankID, own.level, out _));
    }

    /// <summary>The default deck of this Herald, or that of an AI player if there is none.</summary>
    private static CardDeck DeckOf(int heraldId)
    {
        foreach (DeckDefaultProperty deck in DB.Instance.DeckDefaultTable.Values)
            if (deck.HR_ID == heraldId)
                return AiDuel.NewDeck(heraldId, Array.ConvertAll(deck.CARD_ID_LIST, static id => new Card(id, 1)));
        return AiDuel.DeckOf(AiDuel.RowOf(heraldId, enumDifficulty.NORMAL)!);
    }
}
