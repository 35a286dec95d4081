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

/// <summary>The whole game without a window. It signs in, looks for a battle and plays cards by chance until it sees the result.</summary>
public static class WindowlessGame
{
    private const double Picture = 1 / 60.0;

    /// <summary>Milliseconds for which a hand keeps a card that is on its way, unless he sees it take the field before: on a slow machine the battle on the screen is far behind. Who plays it twice plays what he does not hold.</summary>
    private const int CardOnItsWay = 120_000;

    /// <summary>Seconds from one battle into the next.</summary>
    private const int LongestSearch = 200;
    private const int WatchersPatience = 15;

    /// <summary>Real seconds. Battles run ten times as fast.</summary>
    private const int LongestRun = 480;

    /// <summary>A port at which nobody listens.</summary>
    private const int Nowhere = 1;

    private static readonly List<MatchValue> values = [];
    private static readonly Dictionary<int, long> playedAt = [];
    private static GameSimulator? watched;

    /// <param name="wishes">How it plays, by the names of <see cref="Wish"/>.</param>
    /// <param name="hashes">Gets the battle's state after each frame.</param>
    /// <param name="outcome">Gets what is known at the end, by name.</param>
    /// <param name="tell">Hears at once of each card that is let go here and of each that an opponent's takes effect, by a number that both games give it; and of the milliseconds in which a battle was caught up with.</param>
    public static void Run(
        string player,
        string packed,
        Dictionary<string, long> wishes,
        List<ulong> hashes,
        Dictionary<string, long> outcome,
        Action<string, long> tell
    )
    {
        bool isWatching = wishes.ContainsKey(Wish.Watch);
        long port = wishes.GetValueOrDefault(Wish.Port);
        long leaveAt = wishes.GetValueOrDefault(Wish.LeaveAt, int.MaxValue);
        long standAt = wishes.GetValueOrDefault(Wish.StandAt, int.MaxValue);
        double haste = wishes.GetValueOrDefault(Wish.Haste, 1) * wishes.GetValueOrDefault(Wish.Clock, 100) / 100.0;
        System.Random whims = new(player.Sum(static letter => letter));
        if (isWatching)
            LiveStart.InLobby = LookForBattle;
        if (wishes.ContainsKey(Wish.Invite))
            LiveStart.InLobby = static () => MainSystem.Instance!.RunRoutine(FriendlyMatch.Invite());
        if (wishes.ContainsKey(Wish.Accept))
            LiveStart.InLobby = static () => MainSystem.Instance!.RunRoutine(FriendlyMatch.Accept());
        using HomeServerLink home = Open(player, packed);
        Stopwatch watch = Stopwatch.StartNew();
        bool hasFought = false;
        bool isCalledOff = false;
        bool isMissed = !wishes.ContainsKey(Wish.Miss);
        double askedAt = 0;
        for (double now = 0; !IsOver(isWatching); )
        {
            double due = watch.Elapsed.TotalSeconds * haste;
            if (due - now < Picture)
            {
                Thread.Sleep(1);
                continue;
            }
            if (MainSystem.GameMain.Simulator_ is { } battle && battle.CurrentPlayTimeMs > standAt * 1000L)
            {
                standAt = int.MaxValue;
                Thread.Sleep((int)(wishes[Wish.StandFor] * 1000 / haste));
                continue;
            }
            // who can't keep up plays on slowly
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
            string read = GoOn();
            isCalledOff |= read == StringTable.Get("NULLITY_GAME_NOTICE_POPUP_TEXT");
            isMissed |= read == StringTable.Get("ERR_CONNECT_FAIL");
            hasFought |= SceneGame.Instance != null;
            // on a busy machine nobody may have loaded in time: then everybody asks for another battle
            if (isCalledOff && MainSystem.IsLobby && !MainSystem.SceneChanging)
            {
                hasFought = isCalledOff = false;
                LiveStart.InLobby();
            }
            // who is told that there is nothing to see asks again, and so does who lost his line to a battle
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
            long way = hasFought && !isMissed && SceneGame.Instance == null ? Nowhere : port;
            if (way > 0 && TcpServerSelector.Instance.FindPvpServer(1) is { } server && server.port != way)
                TcpServerSelector.Instance.SetServers(
                    new Response
                    {
                        pvpServers =
                        [
                            new TcpServer
                            {
                                serverId = 1,
                                host = server.host,
                                port = (int)way,
                                name = "far",
                            },
                        ],
                    }
                );
            Watch(hashes, tell);
            if (SceneGame.Instance is not { IsPlayingGame: true } || MainSystem.GameMain.IsGameOver)
                continue;
            if (isWatching)
                continue;
            if (MainSystem.GameMain.Simulator_.CurrentPlayTimeMs > leaveAt * 1000L)
                return;
            // once a second, however few pictures a busy machine draws
            if (whims.NextDouble() < passed)
                PlayCard(whims, wishes.ContainsKey(Wish.Cheat), outcome, tell);
        }
        outcome["result"] = (long)MainSystem.GameMain.Rule_.GameResult;
        outcome["told"] = SceneGame.Instance?.GameOverResponsePacket?.result ?? 0;
        outcome["battles"] = MainSystem.userData.TotalPlayCount;
        if (wishes.ContainsKey(Wish.Share))
            outcome["shared"] = ShareBattle(hashes);
        if (wishes.ContainsKey(Wish.Again))
            outcome["again"] = FightAgain() ? 1 : 0;
        K.Network.TcpClients.Instance.DisconnectAll();
    }

    /// <summary>Signs in, watches his last battle again as fast as it goes, and comes back to the list of battles.</summary>
    /// <param name="hashes">Gets the battle's state after each frame.</param>
    /// <param name="outcome">Gets what is known at the end, by name.</param>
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

    /// <summary>The newest battle in the open list.</summary>
    private static ReplayListScrollItem? FirstRow =>
        MainSystem.IsLobby && MainSystem.GUIMgr.IsShow<GUIWindow_Replay>()
            ? MainSystem.GUIMgr.GetUI<GUIWindow_Replay>()!.Obj.All<ReplayListScrollItem>().FirstOrDefault()
            : null;

    /// <param name="language">None: as last time.</param>
    internal static HomeServerLink Open(string player, string packed, StringTable.enumLanguage language = StringTable.enumLanguage.none)
    {
        Folders.Assets = packed;
        Folders.Data = Path.Combine(HomeSettings.UsualFolder, player);
        Directory.CreateDirectory(Folders.Data);
        Log.ToConsole = false;
        // another may have played here before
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
            Engine.Step(Picture);
            Watch(hashes, static (_, _) => { });
            // the server answers in its own time
            if (SceneGame.Instance == null || MainSystem.GameMain.IsGameOver)
                Thread.Sleep(1);
        }
    }

    /// <returns>The battle that the team's list shows; 0 = none.</returns>
    private static long ShareBattle(List<ulong> hashes)
    {
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        StepUntil(
            static () => MainSystem.userData is { PlayerTeam: not null, ReplayHeaders.Count: > 0 } && TalkSystem.Instance.IsConnected(),
            hashes
        );
        // whoever shares a battle while the line to his team is down has paid for it, too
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

    /// <returns>false: the player sits in the lobby and waits.</returns>
    private static bool FightAgain()
    {
        // nobody gets past the window that asks for a name without one
        MainSystem.userData.nick = "Otto";
        // for whom a Herald waits there is only the way to the lobby: he fights again from there
        (
            BaseInGameEndUI.Again
            ?? (static () => MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.None, onProcessEnd: MainUI.BattleAgain))
        )();
        for (double left = LongestSearch; left > 0; left -= Picture)
        {
            Engine.Step(Picture);
            GoOn();
            // whatever the lobby has to tell is read and put away
            if (
                MainSystem.IsLobby
                && (int)(left / Picture) % 30 == 0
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

    /// <summary>Whoever is told of a lost line reads it, signs in again and finds his battle.</summary>
    /// <returns>What he has read.</returns>
    private static string GoOn()
    {
        string read = "";
        // a window may stand there before its words do: whoever touched it then would never read them
        if (
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()?.GetUI<PopupOk>() is { lb_msg.text.Length: > 0 } message
            && MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>()
        )
        {
            read = message.lb_msg.text;
            message.OnClickOk();
        }
        if (MainSystem.SceneBase_ is SceneTitle { IsReady: true } title)
            title.OnLoginClick();
        return read;
    }

    /// <summary>The channel shows no result but the next battle.</summary>
    private static bool IsOver(bool isWatching) =>
        isWatching
            ? DisplayDefeat.wasCreated && DisplayDefeat.Instance.IsPlayed
            : SceneGame.Instance?.inGameUI is { inGameUIProducePhase: InGameUI.ProducePhase.ResultShow };

    /// <summary>Each battle has its own simulator; what comes after a frame is asked for anew each time.</summary>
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
                tell("effect", NumberOf(user, card));
        };

        void Note()
        {
            MatchState.Read(MainSystem.GameMain, values);
            hashes.Add(MatchState.Hash(values));
            // the clock may go on for a frame or two
            if (!MainSystem.GameMain.IsGameOver)
                simulator.RunAfterFrame(Note);
        }
    }

    private static long NumberOf(GameUser user, UnitCardData card) => (user.UserId * 1000) + card.slotUniqueId;

    internal static void PlayCard(System.Random whims, bool cheats, Dictionary<string, long> outcome, Action<string, long> tell)
    {
        GameMain match = MainSystem.GameMain;
        // the battle may just have been left for want of a line
        if (match.UserManager_?.BottomUser is not { } me)
            return;
        UnitCardData?[] hand = match.GetGameCardDataMgr(me.UserId)!.handCardArray;
        UnitCardData? wanted = cheats
            ? me.Deck.UnitCardList.First(card => !Array.Exists(hand, held => held?.slotUniqueId == card.slotUniqueId))
            : hand[whims.Next(hand.Length)];
        if (wanted is not { } card || me.IsNotEnoughCost(card.ActuallyCost))
            return;
        // some cards grow with the mana that they are given
        int mana = card.isCanXMana ? (int)me.CostGauge : 0;
        if (card.isCanXMana && mana == 0)
            return;
        long now = match.Simulator_.CurrentPlayTimeMs;
        if (playedAt.TryGetValue(card.slotUniqueId, out long before) && now - before < CardOnItsWay)
            return;
        playedAt[card.slotUniqueId] = now;
        float side = me.Team == enumTeam.Blue ? -1 : 1;
        K.Vector3 place = new(whims.Next(-6, 7), GameConfig.Instance.GroundY, side * whims.Next(3, 10));
        // a hand lets go only where the card may stand; beside the main tower that is some steps away
        if (!match.SpawnArea_.FigureOutCanDrop(me, card.CardProp!, card.UnitProp, ref place))
            return;
        tell("press", NumberOf(me, card));
        GameUserInput.Instance!.CreateUnit(place.x, place.z, card.slotUniqueId, me.UserId, mana, 1, false);
        outcome["cards"] = outcome.GetValueOrDefault("cards") + 1;
    }
}
