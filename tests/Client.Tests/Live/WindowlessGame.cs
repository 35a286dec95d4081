using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Threading;
using Gantry;
using K.HTTP;
using K.Logic;
using Orvick;
using RuneClash.Net;

namespace RuneClash.Tests.Live;

/// <summary>The whole game without a window. It signs in, looks for a battle and plays cards by chance until it sees the result.</summary>
public static class WindowlessGame
{
    private const double Picture = 1 / 60.0;

    /// <summary>Milliseconds for which a hand keeps a card that is on its way. Who plays it twice plays what he does not hold.</summary>
    private const int CardOnItsWay = 2000;

    private static readonly List<MatchValue> values = [];
    private static readonly Dictionary<int, long> playedAt = [];
    private static GameSimulator? watched;

    /// <param name="isWatching">It looks on while others fight.</param>
    /// <param name="haste">The clock runs so many times as fast.</param>
    /// <param name="port">Where the battle server is reached; 0 = where the login says.</param>
    /// <param name="leaveAt">The game is gone at that second of the battle, as after a crash.</param>
    /// <param name="hashes">Gets the battle's state after each frame.</param>
    /// <param name="outcome">Gets what is known at the end, by name.</param>
    /// <param name="tell">Hears at once of each card that is let go here and of each that an opponent's takes effect, by a number that both games give it; and of the milliseconds in which a battle was caught up with.</param>
    public static void Run(string player, bool isWatching, string packed, int haste, int port, int leaveAt, List<ulong> hashes, Dictionary<string, long> outcome, Action<string, long> tell)
    {
        Folders.Assets = packed;
        Folders.Data = Path.Combine(Path.GetTempPath(), "RuneClash-live", player);
        Directory.CreateDirectory(Folders.Data);
        Log.ToConsole = false;
        VelmoraSDK.PlayerId = player;
        System.Random whims = new(player.Sum(static letter => letter));
        using HomeServerLink home = new(HomeServer.HomeSettings.UsualFolder);
        MainSystem.HomeServer = home;
        MainSystem.Begin = LiveStart.Begin;
        if (isWatching)
            LiveStart.InLobby = static () => MainSystem.NetClientForMatch_.Connect(static () => MainSystem.NetClientForMatch_.RequestLumenTv(enumCardColor.ALL));
        MainSystem.LoadMain();
        Stopwatch watch = Stopwatch.StartNew();
        for (double now = 0; !IsOver(isWatching);)
        {
            double due = watch.Elapsed.TotalSeconds * haste;
            if (due - now < Picture)
            {
                Thread.Sleep(1);
                continue;
            }
            // who can't keep up plays on slowly
            now = Math.Max(now, due - 0.1);
            double passed = due - now;
            now = due;
            bool wasPlaying = SceneGame.Instance is { IsPlayingGame: true };
            long start = Stopwatch.GetTimestamp();
            Engine.Step(passed);
            if (!wasPlaying && SceneGame.Instance is { IsPlayingGame: true })
                tell("caught up", (long)Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            if (port > 0 && TcpServerSelector.Instance.FindPvpServer(1) is { } server && server.port != port)
                TcpServerSelector.Instance.SetServers(new Response { pvpServers = [new TcpServer { serverId = 1, host = server.host, port = port, name = "far" }] });
            Watch(hashes, tell);
            if (SceneGame.Instance is not { IsPlayingGame: true } || MainSystem.GameMain.IsGameOver)
                continue;
            if (isWatching)
                continue;
            if (MainSystem.GameMain.Simulator_.CurrentPlayTimeMs > leaveAt * 1000L)
                return;
            if (whims.Next(60) == 0)
                PlayCard(whims, outcome, tell);
        }
        outcome["result"] = (long)MainSystem.GameMain.Rule_.GameResult;
        outcome["battles"] = MainSystem.userData.TotalPlayCount;
        K.Network.TcpClients.Instance.DisconnectAll();
    }

    /// <summary>The channel shows no result but the next battle.</summary>
    private static bool IsOver(bool isWatching) =>
        isWatching ? DisplayDefeat.wasCreated && DisplayDefeat.Instance.IsPlayed : SceneGame.Instance?.inGameUI is { inGameUIProducePhase: InGameUI.ProducePhase.ResultShow };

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
            if (!user.isMine())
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

    private static void PlayCard(System.Random whims, Dictionary<string, long> outcome, Action<string, long> tell)
    {
        GameMain match = MainSystem.GameMain;
        GameUser me = match.UserManager_.BottomUser!;
        UnitCardData?[] hand = match.GetGameCardDataMgr(me.UserId)!.handCardArray;
        if (hand[whims.Next(hand.Length)] is not { } card || me.IsNotEnoughCost(card.ActuallyCost))
            return;
        long now = match.Simulator_.CurrentPlayTimeMs;
        if (playedAt.TryGetValue(card.slotUniqueId, out long before) && now - before < CardOnItsWay)
            return;
        playedAt[card.slotUniqueId] = now;
        float side = me.Team == enumTeam.Blue ? -1 : 1;
        tell("press", NumberOf(me, card));
        GameUserInput.Instance!.CreateUnit(whims.Next(-6, 7), side * whims.Next(3, 10), card.slotUniqueId, me.UserId, 0, 1, false);
        outcome["cards"] = outcome.GetValueOrDefault("cards") + 1;
    }
}
