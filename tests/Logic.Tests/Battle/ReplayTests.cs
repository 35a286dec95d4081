/*
 * Checks that a battle follows from its seed and commands alone: on another thread and culture,
 * when a replay starts in the middle, and when one match object is started again. The tests fill
 * two recordings, or bring two matches to the same frame, and let MatchComparer look for the first
 * difference, where null means none. Replay builds its setup from the commands of a live match, so
 * the live match has to run first. The rules themselves are pinned by a hash over a battle that
 * Play drives.
 */
using System;
using System.Globalization;
using System.Threading;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.Battle;

public class ReplayTests
{
    /// <summary>
    /// Turkish writes decimals with a comma and has its own upper and lower case of the letter i,
    /// so code that formats, parses or changes case by the current culture would show up here as a
    /// difference.
    /// </summary>
    [Fact]
    public void A_replay_is_the_same_battle_in_every_frame_whatever_the_culture_and_thread()
    {
        using HeadlessMatch live = new(BattlePlayers.BothAi(3));
        MatchRecording liveRecording = new(false);
        live.Run(liveRecording);
        // Without this check the test would also pass for two battles in which hardly anything
        // happens.
        Assert.True(live.Commands.Length > 50);

        MatchRecording replayRecording = new(false);
        OnThread(
            "tr-TR",
            () =>
            {
                using HeadlessMatch replay = new(Replay(live, 3));
                replay.Run(replayRecording);
            }
        );

        Assert.Null(MatchComparer.FindFirstDifference(liveRecording, replayRecording));
    }

    /// <summary>
    /// If the hash differs although the content in `Fixtures/sample` is the same, the rules have changed. Then raise the number of the
    /// rules in Directory.Build.props, and write the new version and hash here.
    /// </summary>
    [Fact]
    public void Rules_that_give_another_battle_need_another_version()
    {
        const ulong hashPrime = 1099511628211;
        ulong hash = 0;
        using HeadlessMatch match = new(new HeadlessMatchSetup { Players = BattlePlayers.Both(), Seed = 8 });
        while (!match.IsOver)
        {
            // True in frames 30, 75, 120 and so on, where Frame / 45 gives the turns 0, 1, 2. Red
            // is one turn ahead, so the two sides do different things in the same frame.
            if (match.Frame % 45 == 30)
            {
                Play(match.Main, TestBattle.BlueId, enumTeam.Blue, match.Frame / 45);
                Play(match.Main, TestBattle.RedId, enumTeam.Red, match.Frame / 45 + 1);
            }
            // The commands are pushed before the step and fall due 15 frames later. The hash takes
            // in the units after each step, in the order of UnitList, so a changed order alone
            // also changes the result.
            match.Step();
            foreach (Unit unit in match.Main.UnitManager_.UnitList)
            foreach (
                int value in (ReadOnlySpan<int>)
                    [
                        unit.UnitId,
                        unit.Status.Hp,
                        BitConverter.SingleToInt32Bits(unit.Position.x),
                        BitConverter.SingleToInt32Bits(unit.Position.z),
                    ]
            )
                hash = (hash ^ (uint)value) * hashPrime;
        }

        Assert.Equal("0.6.0.0 c45b78abee4b25a4", $"{K.Logic.Version.GetVersion()} {hash:x}");
    }

    [Theory]
    [InlineData(true, enumGameResult.BlueWin)]
    [InlineData(false, enumGameResult.RedWin)]
    public void Against_a_player_who_does_nothing_the_main_tower_falls(bool blueActs, enumGameResult result)
    {
        using HeadlessMatch match = new(
            new HeadlessMatchSetup
            {
                Players = BattlePlayers.Both(),
                BlueAi = blueActs ? BattlePlayers.Ai : null,
                RedAi = blueActs ? null : BattlePlayers.Ai,
            }
        );
        // Starts as None, so the test also fails if onGameOver is not called.
        DefeatType type = DefeatType.None;
        match.Main.Rule_.onGameOver = (_, defeat, _, _) => type = defeat;

        // The tuple is evaluated from left to right: Run plays to the end and the callback sets
        // type before type is read. Swapped, the tuple would hold None.
        Assert.Equal((result, DefeatType.MainGuardian), (match.Run(), type));
    }

    [Fact]
    public void Stepping_into_a_running_battle_leads_to_its_state()
    {
        const int minute = 60_000;
        using HeadlessMatch live = new(BattlePlayers.BothAi(4));
        live.Run();

        using HeadlessMatch resumed = new(Replay(live, 4, minute));
        using HeadlessMatch replayed = new(Replay(live, 4));
        // The resumed match is already at its start time when it is created. The other replay
        // walks there frame by frame from the beginning, so both stand at the same frame when they
        // are compared.
        replayed.Run(untilFrame: resumed.Frame);

        Assert.Equal(minute, resumed.Main.Simulator_.FrameController.RealPlayTimeMs);
        Assert.Null(MatchComparer.FindFirstDifference(resumed, replayed));
    }

    [Fact]
    public void Nothing_of_a_battle_reaches_the_next_one()
    {
        MatchRecording first = new(true);
        using HeadlessMatch match = new(BattlePlayers.BothAi(5));
        match.Run(first, 3000);

        // Starts another battle in another mode and leaves it in the middle of a fight.
        match.Start(BattlePlayers.BothAi(6, enumGameMode.LIFE));
        match.Run(untilFrame: 2000);
        MatchRecording again = new(true);
        // The same match object is started for the third time, now with the setup of the first
        // battle. Whatever Start left over from the LIFE battle would show up as a difference.
        match.Start(BattlePlayers.BothAi(5));
        match.Run(again, 3000);

        Assert.Null(MatchComparer.FindFirstDifference(first, again));
    }

    [Fact]
    public void The_comparer_names_the_first_frame_and_value_that_differ()
    {
        using TestBattle one = new();
        using TestBattle other = new();
        MatchRecording first = new(true);
        MatchRecording second = new(true);
        for (int frame = 0; frame < 20; frame++)
        {
            // The change comes before step 12, counted from 0, so twelve equal frames (0 to 11)
            // are recorded first and the difference must be reported at 12.
            if (frame == 12)
                other.Blue.AddCost(-1);
            one.Step();
            other.Step();
            first.Add(one.Main);
            second.Add(other.Main);
        }

        MatchDifference? difference = MatchComparer.FindFirstDifference(first, second);

        Assert.Equal(
            (12, "GameUser.costGauge", TestBattle.BlueId),
            (difference!.Frame, difference.First!.Value.Field.Name, difference.First.Value.Owner)
        );
    }

    [Fact]
    public void A_frame_in_which_nobody_acts_allocates_nothing()
    {
        using TestBattle battle = new();
        // What is allocated once at the beginning of a battle falls into these 900 steps and is
        // not measured. The counter read below belongs to this thread and does not fall when
        // garbage is collected.
        battle.Step(900);

        long before = GC.GetAllocatedBytesForCurrentThread();
        battle.Step(900);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// The seed must be the one of the live match. No AI is set, because the commands already
    /// contain what the AI players did; with an AI they would act twice.
    /// </summary>
    private static HeadlessMatchSetup Replay(HeadlessMatch live, int seed, int startMs = 0) =>
        new()
        {
            Players = BattlePlayers.Both(),
            Seed = seed,
            Commands = live.Commands,
            PlayMode = enumPlayMode.Replay,
            StartTimeMs = startMs,
        };

    /// <summary>
    /// Plays cards by a fixed scheme. With AI players, the hash would also change whenever their behaviour changes, although the rules stay
    /// the same.
    /// </summary>
    private static void Play(GameMain match, long player, enumTeam team, int turn)
    {
        // different places in the player's own half
        float x = turn * 5 % 13 - 6;
        // The distance from the middle runs from 3.5 to 10.5, negative for Blue. In turn 9, x is
        // 45 % 13 - 6 = 0 and z is -4.5 for Blue.
        float z = (team == enumTeam.Blue ? -1 : 1) * (3.5f + turn % 8);
        // Turns 0 to 3 of each six play a card from hand slot turn % 4, where an empty slot gives
        // the id 0. Turn 5 aims at -z, which is the opponent's half.
        GamePacket command = (turn % 6) switch
        {
            4 => GameUserAction.CreateHrUnit(x, z, player, level: 1, team),
            5 => GameUserAction.CreateHrSkillReserve(player, bReserve: true, x, -z),
            _ => GameUserAction.CreateUnit(
                x,
                z,
                match.GetGameCardDataMgr(player)!.handCardArray[turn % 4]?.slotUniqueId ?? 0,
                player,
                xManaCost: 0,
                level: 1,
                team,
                kickered: false
            ),
        };
        command.eventTimeMs = GameFrameController.ConvertToTimeMs(match.Simulator_.CurrentFrameCount + 15);
        match.InputQueue_.Push(command);
    }

    /// <summary>
    /// The culture is set on a thread of its own, so the thread of the test keeps its culture. An
    /// exception that left the thread would end the process; it is caught there and reported after
    /// Join.
    /// </summary>
    private static void OnThread(string culture, Action action)
    {
        Exception? failure = null;
        Thread thread = new(() => failure = Record.Exception(action)) { CurrentCulture = new CultureInfo(culture) };
        thread.Start();
        thread.Join();
        Assert.Null(failure);
    }
}
