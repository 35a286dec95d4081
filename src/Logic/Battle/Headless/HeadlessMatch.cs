using System;
using K.Logic.BT;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// An AI player for one side of a <see cref="HeadlessMatch"/>. <c>JudgeFile</c> names the behaviour tree that decides when it plays which
/// card.
/// </summary>
public sealed record HeadlessAi(enumDifficulty Difficulty, string JudgeFile = "judge");

/// <summary>The players and the settings of a <see cref="HeadlessMatch"/>.</summary>
public sealed class HeadlessMatchSetup
{
    public required PlayerList.Player[] Players { get; init; }
    public int Seed { get; init; }
    public enumGameMode Mode { get; init; } = enumGameMode.SCORE;
    public enumPlayMode PlayMode { get; init; } = enumPlayMode.Training;

    /// <summary>Commands of a recorded battle. They are executed again at the same play times.</summary>
    public GamePacket[]? Commands { get; init; }

    /// <summary>Play time in milliseconds up to which the battle runs before <see cref="HeadlessMatch.Start"/> returns.</summary>
    public int StartTimeMs { get; init; }

    public HeadlessAi? BlueAi { get; init; }
    public HeadlessAi? RedAi { get; init; }

    /// <summary>Settings of the card training that is played. null for other battles.</summary>
    public TrainingConfigData? Training { get; private init; }

    /// <summary>Setup for the training of a card, with the same settings as in the client.</summary>
    public static HeadlessMatchSetup Of(TrainingConfigData board, GamePacket[]? commands = null) =>
        new()
        {
            Players = TrainingBattle.PlayersOf(board),
            Mode = DB.Instance.ConfigData.GAME_MODE,
            PlayMode = enumPlayMode.CardTraining,
            Training = board,
            Commands = commands,
        };

    /// <summary>A player with a deck of cards of the first level.</summary>
    public static PlayerList.Player Player(long id, enumTeam team, int heraldCardId, params int[] cardIds) =>
        new()
        {
            uid = id,
            nick = team.ToString(),
            team = (int)team,
            rank = 1,
            deck = new CardDeck
            {
                hr = new Card(heraldCardId, 1),
                cards = Array.ConvertAll(cardIds, cardId => new Card(cardId, 1)),
                mapColor = (int)enumCardColor.WHITE,
            },
        };
}

/// <summary>
/// A battle without a window, for example for the home server and the content tool. The caller runs its frames and decides how fast.
/// Several threads can play different matches at the same time after the tables are loaded. Matches on one thread share the random numbers
/// of the AI players.
/// </summary>
public sealed class HeadlessMatch : IDisposable
{
    /// <summary>30 minutes of play time. A battle that takes longer has a fault, because its time limit should have ended it.</summary>
    private const int MaxFrames = 30 * 60 * GameConfig.FramesPerSecond;

    private BT_Root? script;
    private TrainingBattle? training;

    public HeadlessMatch(HeadlessMatchSetup setup) => Start(setup);

    public GameMain Main { get; } = new();

    public int Frame => Main.Simulator_.CurrentFrameCount;
    public bool IsOver => Main.IsGameOver;
    public enumGameResult Result => Main.Rule_.GameResult;

    /// <summary>
    /// All commands so far that were or will be executed, also those of AI players. A setup with these commands and without AI players
    /// gives the same battle again.
    /// </summary>
    public GamePacket[] Commands => [.. Main.InputQueue_.GetRunList()];

    /// <summary>
    /// Clears the last battle and sets up another one. The client uses its one <see cref="GameMain"/> for many battles in the same way.
    /// </summary>
    public void Start(HeadlessMatchSetup setup)
    {
        if (Main.PlayMode_ != enumPlayMode.Max)
            Dispose();

        // Seeds the random numbers of the AI players, which don't come from the match's random table. So the same seed gives the same
        // battle.
        K.Utils.Random.SetSeed(setup.Seed);

        Main.SetCardTrainingData(setup.Training);
        Main.InitializeGameMain(
            GameMain.Platform.Client,
            setup.PlayMode,
            setup.Seed,
            CopyPlayers(setup.Players),
            CopyCommands(setup.Commands),
            _mainUserId: setup.Players.Length > 0 ? setup.Players[0].uid : 0,
            GAME_TYPE.pvp
        );
        Main.SetupGame("");
        if (setup.BlueAi != null || setup.RedAi != null)
            Main.InitializeUserAI();
        AttachAi(enumTeam.Blue, setup.BlueAi);
        AttachAi(enumTeam.Red, setup.RedAi);
        Main.SetupBattleHistory("");
        Main.Rule_.Init(setup.Mode, null);
        Main.Rule_.onGameTimeEvent += OpenDropAreas;
        Main.LoadLevel();
        Main.CreateLevel();
        Main.PlayGame(setup.StartTimeMs, setup.StartTimeMs);
        if (setup.Training != null)
            BeginTraining(setup.Training);
    }

    public void Step()
    {
        Main.Simulator_.NextUpdate();
        training?.Update();
    }

    /// <summary>Plays the battle to its end, or up to a frame.</summary>
    public enumGameResult Run(MatchRecording? recording = null, int untilFrame = MaxFrames)
    {
        while (!IsOver && Frame < untilFrame)
        {
            Step();
            recording?.Add(Main);
        }
        if (!IsOver && untilFrame == MaxFrames)
            throw new InvalidOperationException(
                "The battle has no end: does the configuration give it a basic time and the level a main tower?"
            );
        return Result;
    }

    public void Dispose()
    {
        script?.ClearTree();
        script = null;
        training = null;
        Main.ClearUpdateBTPreviewAction();
        Main.Clear(true, true);
        Main.Release();
    }

    /// <summary>
    /// Some squares of a board can be opened for cards when double mana or the extra time begins. No board has such squares at present. In
    /// the client <c>SceneGame</c> handles these events.
    /// </summary>
    private void OpenDropAreas(enumGameTimeEvent timeEvent)
    {
        if (timeEvent == enumGameTimeEvent.ManaDoubleTime)
            Main.SpawnArea_.RefreshInitDragableMapOnGameEventByDynamicDragInfo((int)GameLevel.enumDragableType.ActiveWhenRuneclash);
        else if (timeEvent == enumGameTimeEvent.ExtraTime)
            Main.SpawnArea_.RefreshInitDragableMapOnGameEventByDynamicDragInfo((int)GameLevel.enumDragableType.ActiveWhenExtraTime);
    }

    private void BeginTraining(TrainingConfigData board)
    {
        BT_Root tree = script = BT_Root.LoadBehaviorTree(LogicMain.ResourceLoader.GetTutorialPath() + board.SCRIPT);
        tree.Initialize(Main.UserManager_.BottomUser);
        // Steps that open a window wait until `EndBTProcess` is called. There are no windows here, so call it at once.
        tree.on_BT_ActionUI += static page => page.EndBTProcess();
        tree.on_BT_GoalClear += star => Main.OnSetGoalCurIndex(star.btData.success);
        tree.on_BT_ForceFinish += end => Main.Rule_.ForceSetGameOver(Main.IsGameOver ? Result : end.btData.result);
        training = new(Main, passed => tree.OnUpdateSequenceProcess(passed, Main));
        training.Update();
        // The script waits until the player closes the window that describes the training. Report it as closed.
        Main.Trigger_.UiEvent_.onTriggerUI?.Invoke(BT_TriggerUITypes.UI_Close_InGame_CardInfo);
        training.Update();
    }

    private static PlayerList.Player[] CopyPlayers(PlayerList.Player[] players)
    {
        PlayerList.Player[] copies = new PlayerList.Player[players.Length];
        for (int i = 0; i < players.Length; i++)
        {
            PlayerList.Player player = players[i];
            copies[i] = new PlayerList.Player
            {
                uid = player.uid,
                nick = player.nick,
                team = player.team,
                tier = player.tier,
                rank = player.rank,
                rankReal = player.rankReal,
                deck = CopyDeck(player.deck),
            };
        }
        return copies;
    }

    private static CardDeck? CopyDeck(CardDeck? deck)
    {
        if (deck == null)
            return null;
        return new CardDeck
        {
            hr =
                deck.hr == null
                    ? null
                    : new Card(deck.hr.cardBaseId, deck.hr.level) { skinId = deck.hr.skinId, masteryPoint = deck.hr.masteryPoint },
            cards = [.. deck.cards],
            mapColor = deck.mapColor,
        };
    }

    private static GamePacket[]? CopyCommands(GamePacket[]? commands) =>
        commands == null ? null : Array.ConvertAll(commands, command => command.Clone());

    private void AttachAi(enumTeam team, HeadlessAi? ai)
    {
        if (ai != null && !Main.AttachUserAI_BT_WithTeam(team, ai.Difficulty, ai.JudgeFile))
            throw new InvalidOperationException(
                "The AI player of " + team + " could not be set up: see the log for the tree that is missing."
            );
    }
}
