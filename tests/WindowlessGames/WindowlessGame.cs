using System.Diagnostics;
using System.IO;
using System.Runtime.CompilerServices;
using System.Threading;
using Gantry;
using K.HTTP;
using K.Logic;
using Orvick;
using RuneClash.Net;
using VelmoraS.Internal;

namespace RuneClash.Tests.Live;

/// <summary>Runs the whole game without a window: it signs in, and then plays a battle with random cards or watches one.</summary>
public static class WindowlessGame
{
    private const double FrameTime = 1 / 60.0;

    /// <summary>
    /// Milliseconds of the battle before <see cref="PlayCard"/> plays the same card again. In <see cref="Run"/> it may do so as soon as the
    /// card has taken effect. On a slow machine the shown battle is far behind the server's, so the hand still shows a card that was
    /// already played. Playing it again would break the rules.
    /// </summary>
    private const int CardOnItsWay = 120_000;

    /// <summary>Seconds for which a test waits for a state, such as the next battle, before it fails.</summary>
    private const int LongestSearch = 200;

    /// <summary>Seconds of the game until a spectator asks for a battle again.</summary>
    private const int WatchersPatience = 15;

    /// <summary>Seconds of real time after which <see cref="Run"/> gives up if the battle is not over.</summary>
    private const int LongestRun = 480;

    /// <summary>A port on which no server listens.</summary>
    private const int UnusedPort = 1;

    private static readonly List<MatchValue> values = [];
    private static readonly Dictionary<int, long> playedAt = [];
    private static GameSimulator? watched;

    /// <param name="options">Options, by the names of <see cref="PlayOption"/>.</param>
    /// <param name="hashes">Gets a hash of the battle's state after each frame.</param>
    /// <param name="outcome">Gets what is known at the end, by names such as "result" and "battles".</param>
    /// <param name="tell">
    /// Called immediately with the name of an event and a number. "press": a card was played here. "effect": an opponent's card has taken
    /// effect. The number stands for the card, and is the same in the games of both players. "caught up": the battle has appeared. The
    /// number is the duration of this frame in milliseconds, in which the game also catches up with a battle that is already running.
    /// </param>
    public static void Run(
        string player,
        string packed,
        Dictionary<string, long> options,
        List<ulong> hashes,
        Dictionary<string, long> outcome,
        Action<string, long> tell
    )
    {
        bool isWatching = options.ContainsKey(PlayOption.Watch);
        long? differAt = options.TryGetValue(PlayOption.Differ, out long second) ? second : null;
        long port = options.GetValueOrDefault(PlayOption.Port);
        long leaveAt = options.GetValueOrDefault(PlayOption.LeaveAt, int.MaxValue);
        long freezeAt = options.GetValueOrDefault(PlayOption.FreezeAt, int.MaxValue);
        double speed = options.GetValueOrDefault(PlayOption.Speed, 1) * options.GetValueOrDefault(PlayOption.Clock, 100) / 100.0;
        System.Random random = new(player.Sum(static letter => letter));
        if (isWatching)
            LiveStart.InLobby = LookForBattle;
        if (options.ContainsKey(PlayOption.Invite))
            LiveStart.InLobby = static () => MainSystem.Instance!.RunRoutine(FriendlyMatch.Invite());
        if (options.ContainsKey(PlayOption.Accept))
            LiveStart.InLobby = static () => MainSystem.Instance!.RunRoutine(FriendlyMatch.Accept());
        using HomeServerLink home = Open(player, packed);
        Stopwatch watch = Stopwatch.StartNew();
        bool hasFought = false;
        bool isCalledOff = false;
        bool isMissed = !options.ContainsKey(PlayOption.Miss);
        double askedAt = 0;
        for (double now = 0; !IsOver(isWatching); )
        {
            double due = watch.Elapsed.TotalSeconds * speed;
            if (due - now < FrameTime)
            {
                Thread.Sleep(1);
                continue;
            }
            if (MainSystem.GameMain.Simulator_ is { } battle && battle.CurrentPlayTimeMs > freezeAt * 1000L)
            {
                freezeAt = int.MaxValue;
                Thread.Sleep((int)(options[PlayOption.FreezeFor] * 1000 / speed));
                continue;
            }
            // On a slow machine the game falls behind: a frame covers at most 0.1 seconds.
            now = Math.Max(now, due - 0.1);
            double passed = due - now;
            now = due;
            bool wasPlaying = SceneGame.Instance is { IsPlayingGame: true };
            long start = Stopwatch.GetTimestamp();
            Engine.Step(passed);
            if (watch.Elapsed.TotalSeconds > LongestRun)
                throw new TimeoutException($"{player} is still in {MainSystem.SceneBase_}, and the battle is not over.");
            if (!wasPlaying && SceneGame.Instance is { IsPlayingGame: true })
                tell("caught up", (long)Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            string read = ConfirmAndSignIn();
            isCalledOff |= read == StringTable.Get("NULLITY_GAME_NOTICE_POPUP_TEXT");
            isMissed |= read == StringTable.Get("ERR_CONNECT_FAIL");
            hasFought |= SceneGame.Instance != null;
            // On a busy machine the players may not load the battle in time. The server then calls it off, and both look for another one.
            if (isCalledOff && MainSystem.IsLobby && !MainSystem.SceneChanging)
            {
                hasFought = isCalledOff = false;
                LiveStart.InLobby();
            }
            // A spectator asks again when there was no battle to watch, or when the connection to it was lost.
            if (isWatching && MainSystem.IsLobby && !MainSystem.SceneChanging && now > askedAt + WatchersPatience)
            {
                askedAt = now;
                LookForBattle();
            }
            if (hasFought && !isWatching && MainSystem.IsLobby && !MainSystem.SceneChanging)
            {
                outcome["lobby"] = 1;
                return;
            }
            // With `PlayOption.Miss`, the first attempt to return to the battle after a lost connection must fail.
            bool mustMiss = hasFought && !isMissed && SceneGame.Instance == null;
            long battlePort = mustMiss ? UnusedPort : port;
            if (battlePort > 0)
                ReachBattleServerAt((int)battlePort);
            Watch(hashes, tell);
            if (differAt != null)
                MainSystem.Manifest_.web_svr.version = "1.0.0";
            if (SceneGame.Instance is not { IsPlayingGame: true } || MainSystem.GameMain.IsGameOver)
                continue;
            if (isWatching)
                continue;
            if (differAt is { } fall)
            {
                Differ(MainSystem.GameMain.Simulator_.CurrentPlayTimeMs > fall * 1000);
                continue;
            }
            if (MainSystem.GameMain.Simulator_.CurrentPlayTimeMs > leaveAt * 1000L)
                return;
            // Tries to play a card about once a second, whatever the frame rate is.
            if (random.NextDouble() < passed)
                PlayCard(random, options.ContainsKey(PlayOption.Cheat), outcome, tell);
        }
        outcome["result"] = (long)MainSystem.GameMain.Rule_.GameResult;
        outcome["told"] = SceneGame.Instance?.GameOverResponsePacket?.result ?? 0;
        outcome["battles"] = MainSystem.userData.TotalPlayCount;
        if (differAt != null)
        {
            outcome["early"] = MainSystem.GameMain.Rule_.PlayTimeMs < MainSystem.GameMain.Rule_.BasicTimeMs ? 1 : 0;
            outcome["score"] = Engine.Find<InGameEndUI_TowerDestory>()!.scoreRoot!.OwnActive ? 1 : 0;
        }
        if (options.ContainsKey(PlayOption.Share))
            outcome["shared"] = ShareBattle(hashes);
        if (options.ContainsKey(PlayOption.Again))
            outcome["again"] = FightAgain() ? 1 : 0;
        K.Network.TcpClients.Instance.DisconnectAll();
    }

    /// <summary>
    /// Signs in, watches the replay of the player's last battle at the highest speed, and returns to the list of replays.
    /// </summary>
    /// <param name="hashes">Gets a hash of the battle's state after each frame.</param>
    /// <param name="outcome">Gets what is known at the end, by names such as "result" and "battles".</param>
    public static void SeeAgain(string player, string packed, List<ulong> hashes, Dictionary<string, long> outcome)
    {
        LiveStart.InLobby = SceneLobby.ShowReplayUI;
        using HomeServerLink home = Open(player, packed);
        StepUntil(static () => FirstRow != null, hashes);
        FirstRow!.OnClick_Play();
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true }, hashes);
        ReplayInGameUI controls = SceneGame.Instance!.inGameUI!.replayInGameUI!;
        controls.OnClick_SpeedUp();
        controls.OnClick_SpeedUp();
        StepUntil(static () => IsOver(false), hashes);
        outcome["result"] = (long)MainSystem.GameMain.Rule_.GameResult;
        StepUntil(static () => MainSystem.GUIMgr.GetLastWindow()?.GetUI<BaseInGameEndUI>() is { IsProducing: false }, hashes);
        MainSystem.GUIMgr.GetLastWindow()!.GetUI<BaseInGameEndUI>()!.OnTapBtn();
        StepUntil(static () => FirstRow != null && !MainSystem.SceneChanging, hashes);
        outcome["battles"] = MainSystem.userData.TotalPlayCount;
        outcome["gains"] = Notice_LastReward.IsDue ? 1 : 0;
        outcome["remembered"] = MainSystem.userData.IsExistPrevReplay ? 1 : 0;
    }

    /// <param name="hasWon">The opponent's main tower falls now.</param>
    private static void Differ(bool hasWon)
    {
        GameMain match = MainSystem.GameMain;
        foreach (Unit tower in match.UnitManager_.UnitList.Where(static unit => unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER).ToArray())
        {
            if (tower.Team == match.UserManager_.MyTeam)
                tower.Status.SetHp(tower.Status.MaxHp);
            else if (hasWon && tower.UnitProp.IsMainGuardian())
                tower.Status.SetHp(0);
        }
    }

    /// <summary>Makes the game expect the battle server at this port.</summary>
    private static void ReachBattleServerAt(int port)
    {
        if (TcpServerSelector.Instance.FindPvpServer(1) is not { } server || server.port == port)
            return;
        TcpServer other = new()
        {
            serverId = 1,
            host = server.host,
            port = port,
            name = "far",
        };
        TcpServerSelector.Instance.SetServers(new Response { pvpServers = [other] });
    }

    /// <summary>The newest battle in the list of replays. null while the list shows none.</summary>
    private static ReplayListScrollItem? FirstRow =>
        MainSystem.IsLobby && MainSystem.GUIMgr.IsShow<GUIWindow_Replay>()
            ? MainSystem.GUIMgr.GetUI<GUIWindow_Replay>()!.Obj.All<ReplayListScrollItem>().FirstOrDefault()
            : null;

    /// <param name="language"><c>none</c> leaves the language as it is.</param>
    internal static HomeServerLink Open(string player, string packed, StringTable.enumLanguage language = StringTable.enumLanguage.none)
    {
        Folders.Assets = packed;
        Folders.Data = Path.Combine(HomeSettings.UsualFolder, player);
        Directory.CreateDirectory(Folders.Data);
        Log.ToConsole = false;
        // Another player may have used this process before.
        Store.Reload();
        ClassLoader.Outside = new Sdk.HomePlatform();
        if (language != StringTable.enumLanguage.none)
            StringTable.Language_ = language;
        VelmoraSDK.PlayerId = player;
        HomeServerLink home = new(HomeSettings.UsualFolder);
        MainSystem.HomeServer = home;
        MainSystem.Begin = LiveStart.Begin;
        MainSystem.LoadMain();
        return home;
    }

    private static void StepUntil(
        Func<bool> isReached,
        List<ulong> hashes,
        [CallerArgumentExpression(nameof(isReached))] string awaited = ""
    )
    {
        Stopwatch patience = Stopwatch.StartNew();
        while (!isReached())
        {
            if (patience.Elapsed.TotalSeconds > LongestSearch)
                throw new TimeoutException($"Still in {MainSystem.SceneBase_}, waiting for {awaited}");
            Engine.Step(FrameTime);
            Watch(hashes, static (_, _) => { });
            // The server answers in real time, so don't run too far ahead of it.
            if (SceneGame.Instance == null || MainSystem.GameMain.IsGameOver)
                Thread.Sleep(1);
        }
    }

    /// <returns>Id of the battle that the team's list of shared replays shows. 0 if there isn't exactly one.</returns>
    private static long ShareBattle(List<ulong> hashes)
    {
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        StepUntil(
            static () => MainSystem.userData is { PlayerTeam: not null, ReplayHeaders.Count: > 0 } && TalkSystem.Instance.IsConnected(),
            hashes
        );
        // Sharing counts towards the player's limit even while the connection to the team's chat is down, so the team must get the replay
        // then, too.
        K.Network.TcpClients.Instance.chat.Disconnect();
        ReplaySharing.Share(MainSystem.userData.ReplayHeaders[^1], static _ => { });
        StepUntil(static () => TeamChatManager.Instance.GetUnreadCount(enumChatContainer.Replay) > 0, hashes);
        MainSystem.GUIMgr.ShowUI<GUIWindow_TeamSharedReplayPopup>();
        StepUntil(static () => MainSystem.userData.SharedReplayHeaders.Count > 0, hashes);
        if (Engine.FindAll<ReplayListScrollItem>() is not [{ } row])
            return 0;
        row.OnClick_Like();
        row.OnClick_Like();
        StepUntil(
            () =>
                row.lbLikeCount!.text == "1"
                && Engine.FindAll<Trellis.UILabel>().Any(static label => label.text == StringTable.Get("TXT_REPLAY_LIKE_SUCCESS")),
            hashes
        );
        return MainSystem.userData.SharedReplayHeaders[0].gameId;
    }

    /// <returns>false if no other battle has begun within <see cref="LongestSearch"/>.</returns>
    private static bool FightAgain()
    {
        // The lobby stays behind the window that asks for a name until the player has one.
        MainSystem.userData.nick = "Otto";
        // `Again` is null while a new Herald waits in the lobby. The next battle then starts from there.
        if (BaseInGameEndUI.Again is { } again)
            again();
        else
            MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.None, onProcessEnd: MainUI.BattleAgain);
        for (double left = LongestSearch; left > 0; left -= FrameTime)
        {
            Engine.Step(FrameTime);
            ConfirmAndSignIn();
            // The lobby opens windows with news. Close them.
            if (
                MainSystem.IsLobby
                && (int)(left / FrameTime) % 30 == 0
                && MainSystem.GUIMgr.GetLastWindow() is { } top and not GUIWindow_MainUI
            )
                top.onBack();
            if (SceneGame.Instance is { IsPlayingGame: true } && MainSystem.GameMain.Simulator_ != watched)
                return true;
            Thread.Sleep(1);
        }
        return false;
    }

    private static void LookForBattle() =>
        MainSystem.NetClientForMatch_.Connect(static () => MainSystem.NetClientForMatch_.RequestLumenTv(enumCardColor.ALL));

    /// <summary>Confirms the message that is shown, and signs in from the title, as a player does after a lost connection.</summary>
    /// <returns>Text of the message. Empty if there was none.</returns>
    private static string ConfirmAndSignIn()
    {
        string read = "";
        // The window can be open before its text is set. Wait for the text, because the caller needs it.
        if (
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()?.GetUI<PopupOk>() is { lb_msg.text.Length: > 0 } message
            && MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>()
            // the button of this message would leave the battle
            && message.lb_msg.text != StringTable.Get("TXT_BATTLE_TAKES_LONGER")
        )
        {
            read = message.lb_msg.text;
            message.OnClickOk();
        }
        if (MainSystem.SceneBase_ is SceneTitle { IsReady: true } title)
            title.OnLoginClick();
        return read;
    }

    /// <summary>
    /// Whether the player sees the result of the battle. Spectators of Lumen TV get no window with it. For them the battle is over when
    /// <see cref="DisplayDefeat"/> begins to show its end.
    /// </summary>
    private static bool IsOver(bool isWatching) =>
        isWatching
            ? DisplayDefeat.wasCreated && DisplayDefeat.Instance.IsPlayed
            : SceneGame.Instance?.inGameUI is { inGameUIProducePhase: InGameUI.ProducePhase.ResultShow };

    /// <summary>
    /// Starts recording when there is a new battle, which has its own simulator. <c>RunAfterFrame</c> calls back only once, so <c>Note</c>
    /// registers itself again.
    /// </summary>
    private static void Watch(List<ulong> hashes, Action<string, long> tell)
    {
        if (MainSystem.GameMain.Simulator_ is not GameSimulatorForGantry simulator || simulator == watched)
            return;
        watched = simulator;
        hashes.Clear();
        playedAt.Clear();
        simulator.RunAfterFrame(Note);
        MainSystem.GameMain.Trigger_.CardEvent_.onUsedCard = (user, card) =>
        {
            if (user.isMine())
                playedAt.Remove(card.slotUniqueId);
            else
                tell("effect", KeyOf(user, card));
        };

        void Note()
        {
            MatchState.Read(MainSystem.GameMain, values);
            hashes.Add(MatchState.Hash(values));
            // The simulator may run for some frames after the end. Those don't count.
            if (!MainSystem.GameMain.IsGameOver)
                simulator.RunAfterFrame(Note);
        }
    }

    private static long KeyOf(GameUser user, UnitCardData card) => (user.UserId * 1000) + card.slotUniqueId;

    internal static void PlayCard(System.Random random, bool cheats, Dictionary<string, long> outcome, Action<string, long> tell)
    {
        GameMain match = MainSystem.GameMain;
        // The game may just have left the battle because its connection was lost.
        if (match.UserManager_?.BottomUser is not { } me)
            return;
        UnitCardData?[] hand = match.GetGameCardDataMgr(me.UserId)!.handCardArray;
        UnitCardData? wanted = cheats
            ? me.Deck.UnitCardList.First(card => !Array.Exists(hand, held => held?.slotUniqueId == card.slotUniqueId))
            : hand[random.Next(hand.Length)];
        if (wanted is not { } card || me.IsNotEnoughCost(card.ActuallyCost))
            return;
        // Some cards get stronger with the mana that is spent on them. Spend all of it.
        int mana = card.isCanXMana ? (int)me.CostGauge : 0;
        if (card.isCanXMana && mana == 0)
            return;
        long now = match.Simulator_.CurrentPlayTimeMs;
        if (playedAt.TryGetValue(card.slotUniqueId, out long before) && now - before < CardOnItsWay)
            return;
        playedAt[card.slotUniqueId] = now;
        float side = me.Team == enumTeam.Blue ? -1 : 1;
        K.Vector3 place = new(random.Next(-6, 7), GameConfig.Instance.GroundY, side * random.Next(3, 10));
        // Moves `place` to the nearest square on which the card may be placed, as the hand does. That can be some squares away, for example
        // beside a pond.
        if (!match.SpawnArea_.FigureOutCanDrop(me, card.CardProp!, card.UnitProp, ref place))
            return;
        tell("press", KeyOf(me, card));
        GameUserInput.Instance!.CreateUnit(place.x, place.z, card.slotUniqueId, me.UserId, mana, 1, false);
        outcome["cards"] = outcome.GetValueOrDefault("cards") + 1;
    }
}
