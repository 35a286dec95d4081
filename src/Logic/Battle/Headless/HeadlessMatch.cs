using System;
using K.Logic.BT;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>An AI player for one side of a headless match.</summary>
public sealed record HeadlessAi(enumDifficulty Difficulty, string JudgeFile = "judge");

public sealed class HeadlessMatchSetup
{
    public required PlayerList.Player[] Players { get; init; }
    public int Seed { get; init; }
    public enumGameMode Mode { get; init; } = enumGameMode.SCORE;
    public enumPlayMode PlayMode { get; init; } = enumPlayMode.Training;

    /// <summary>The commands of a battle that was played before.</summary>
    public GamePacket[]? Commands { get; init; }

    /// <summary>Such a battle is played silently up to here before the match is handed out.</summary>
    public int StartTimeMs { get; init; }

    public HeadlessAi? BlueAi { get; init; }
    public HeadlessAi? RedAi { get; init; }

    /// <summary>The board on which a card is trained.</summary>
    public TrainingConfigData? Training { get; private init; }

    /// <summary>The training of a card as the game plays it; whoever plays need not read first what is asked.</summary>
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
/// A battle without a window, as fast as the machine can. One thread plays one match at a time; several threads can
/// play different ones side by side once the tables are loaded.
/// </summary>
public sealed class HeadlessMatch : IDisposable
{
    /// <summary>A battle that does not come to its end is broken.</summary>
    private const int MaxFrames = 30 * 60 * GameConfig.FramesPerSecond;

    private BT_Root? script;
    private TrainingBattle? training;

    public HeadlessMatch(HeadlessMatchSetup setup) => Start(setup);

    public GameMain Main { get; } = new();

    public int Frame => Main.Simulator_.CurrentFrameCount;
    public bool IsOver => Main.IsGameOver;
    public enumGameResult Result => Main.Rule_.GameResult;

    /// <summary>Every command that was given so far: with the same set-up they make the same battle.</summary>
    public GamePacket[] Commands => [.. Main.InputQueue_.GetRunList()];

    /// <summary>Takes down the battle that was and begins another one, as the game does with its one match object.</summary>
    public void Start(HeadlessMatchSetup setup)
    {
        if (Main.PlayMode_ != enumPlayMode.Max)
            Dispose();

        // The AI players' whims are not part of the match's chance; the same seed shall still give the same battle.
        K.Utils.Random.SetSeed(setup.Seed);

        Main.SetCardTrainingData(setup.Training);
        Main.InitializeGameMain(
            GameMain.Platform.Client,
            setup.PlayMode,
            setup.Seed,
            CopyPlayers(setup.Players),
            CopyCommands(setup.Commands),
            setup.Players.Length > 0 ? setup.Players[0].uid : 0,
            GAME_TYPE.pvp
        );
        Main.SetupGame("");
        if (setup.BlueAi != null || setup.RedAi != null)
            Main.InitializeUserAI();
        AttachAi(enumTeam.Blue, setup.BlueAi);
        AttachAi(enumTeam.Red, setup.RedAi);
        Main.SetupBattleHistory("");
        Main.Rule_.Init(setup.Mode, null);
        Main.Rule_.onGameTimeEvent += OpenGround;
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

    /// <summary>Plays to the end, or up to a frame.</summary>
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
        (script, training) = (null, null);
        Main.ClearUpdateBTPreviewAction();
        Main.Clear(true, true);
        Main.Release();
    }

    /// <summary>Boards may have ground that opens to cards in the last minutes. In a window the battle's scene sees to it.</summary>
    private void OpenGround(enumGameTimeEvent timeEvent)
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
        tree.on_BT_ActionUI += static page => page.EndBTProcess();
        tree.on_BT_GoalClear += star => Main.OnSetGoalCurIndex(star.btData.success);
        tree.on_BT_ForceFinish += end => Main.Rule_.ForceSetGameOver(Main.IsGameOver ? Result : end.btData.result);
        training = new(Main, passed => tree.OnUpdateSequenceProcess(passed, Main));
        training.Update();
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
