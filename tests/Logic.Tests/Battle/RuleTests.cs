/*
 * Plays matches in which nobody uses a card and checks when time events come, when mana speeds up,
 * who wins and when royalty is paid. The tests run a match to a chosen frame, let towers fall
 * through Fell, and run on. Seconds are turned into frames by multiplying by 30. Fell just deals
 * damage between two steps, so its effects on the rules are seen after later steps or at the end
 * of the match.
 */
using System;
using System.Collections.Generic;
using K.Logic;

namespace RuneClash.Logic.Tests.Battle;

/// <summary>
/// With the tables in `Fixtures/sample`, a match in score mode lasts 210 s, and up to 60 s of extra time follow. From second 150 on mana
/// grows faster. A second has 30 frames.
/// </summary>
public class RuleTests
{
    [Fact]
    public void Time_events_come_once_and_on_time()
    {
        using HeadlessMatch match = new(new HeadlessMatchSetup { Players = BattlePlayers.Both() });
        List<(enumGameTimeEvent, int)> events = new();
        // The whole list is compared below, so an event that comes twice, in another order or one
        // frame late makes the test fail.
        match.Main.Rule_.onGameTimeEvent += timeEvent => events.Add((timeEvent, match.Frame));

        Assert.Equal(enumGameResult.Draw, match.Run());

        // An event that ends in `Ago` comes 11 s before the moment that it announces: 10 s as configured, and 1 s because the clock on the
        // screen rounds down. In score mode ExtraTimeOverAgo announces the end of the basic time, and BaseTimeOverAgo the end of the extra
        // time.
        Assert.Equal(
            [
                (enumGameTimeEvent.ManaDoubleTimeAgo, 139 * 30),
                (enumGameTimeEvent.ManaDoubleTime, 150 * 30),
                (enumGameTimeEvent.ExtraTimeOverAgo, 199 * 30),
                (enumGameTimeEvent.ExtraTime, 210 * 30),
                (enumGameTimeEvent.BaseTimeOverAgo, 259 * 30),
                (enumGameTimeEvent.TimeOver, 270 * 30),
            ],
            events
        );
    }

    [Fact]
    public void A_players_own_mana_rate_also_applies_in_the_first_frame_of_double_mana()
    {
        using HeadlessMatch match = new(new HeadlessMatchSetup { Players = BattlePlayers.Both() });
        GameUser blue = match.Main.UserManager_.GetUserWithTeam(enumTeam.Blue)!;
        GameUser red = match.Main.UserManager_.GetUserWithTeam(enumTeam.Red)!;
        // The ratio is set while mana still grows at its basic rate. It has to survive the change
        // of the rate, which happens later inside a step.
        blue.SetManaRegenTimeRatio(1.5f);
        float before = red.ManaRegenTime;

        // Stops in the very frame in which the rate changes. If it never changes, the end of the
        // match ends the loop and the next check fails.
        while (red.ManaRegenTime == before && !match.IsOver)
            match.Step();

        Assert.True(red.ManaRegenTime > before);
        Assert.Equal(red.ManaRegenTime * 1.5f, blue.ManaRegenTime);
    }

    /// <summary>
    /// The columns are the second in which the towers fall, the fallen towers of Red and of Blue,
    /// and the expected end. A side tower lost in second 10 decides at 210, when the basic time
    /// ends. One lost tower on both sides leads to extra time and a draw at 270. In extra time, at
    /// 220, a side tower decides at once. In LIFE mode a match without losses ends at 210.
    /// </summary>
    [Theory]
    [InlineData(enumGameMode.SCORE, 10, "main", "", 10, enumGameResult.BlueWin, DefeatType.MainGuardian)]
    [InlineData(enumGameMode.SCORE, 10, "", "main", 10, enumGameResult.RedWin, DefeatType.MainGuardian)]
    [InlineData(enumGameMode.SCORE, 10, "main", "main", 10, enumGameResult.Draw, DefeatType.MainGuardian)]
    [InlineData(enumGameMode.SCORE, 10, "sub_left", "", 210, enumGameResult.BlueWin, DefeatType.SubGuardian)]
    [InlineData(enumGameMode.SCORE, 10, "sub_left", "sub_right", 270, enumGameResult.Draw, DefeatType.None)]
    [InlineData(enumGameMode.SCORE, 220, "", "sub_right", 220, enumGameResult.RedWin, DefeatType.SubGuardian)]
    [InlineData(enumGameMode.SCORE, 220, "main", "", 220, enumGameResult.BlueWin, DefeatType.MainGuardian)]
    [InlineData(enumGameMode.LIFE, 10, "sub_left", "", 210, enumGameResult.BlueWin, DefeatType.SubGuardian)]
    [InlineData(enumGameMode.LIFE, 10, "main", "", 10, enumGameResult.BlueWin, DefeatType.MainGuardian)]
    [InlineData(enumGameMode.LIFE, 10, "", "", 210, enumGameResult.Draw, DefeatType.None)]
    public void Fallen_towers_decide(
        enumGameMode mode,
        int second,
        string fallenRed,
        string fallenBlue,
        int endSecond,
        enumGameResult result,
        DefeatType type
    )
    {
        using HeadlessMatch match = new(new HeadlessMatchSetup { Players = BattlePlayers.Both(), Mode = mode });
        (enumGameResult, DefeatType) told = (enumGameResult.None, DefeatType.None);
        match.Main.Rule_.onGameOver = (gameResult, defeat, _, _) => told = (gameResult, defeat);
        match.Run(untilFrame: second * 30);
        // No step lies between the two calls, so towers of both teams fall in the same frame. Two
        // main towers then give a draw, whichever team is named first.
        Fell(match, enumTeam.Red, fallenRed);
        Fell(match, enumTeam.Blue, fallenBlue);

        Assert.Equal(result, match.Run());

        Assert.Equal((result, type), told);
        // The end may come up to three frames late, because the damage has to be noticed in a
        // later step.
        Assert.InRange(match.Frame, endSecond * 30, (endSecond * 30) + 3);
    }

    /// <summary>Neither other fallen towers nor the hit points of the winner's own main tower matter.</summary>
    [Theory]
    [InlineData(enumGameMode.SCORE, 210, enumTeam.Blue)]
    [InlineData(enumGameMode.SCORE, 270, enumTeam.Red)]
    [InlineData(enumGameMode.LIFE, 210, enumTeam.Blue)]
    public void A_player_who_destroys_the_main_tower_in_the_last_frame_wins(enumGameMode mode, int second, enumTeam hasLostTheOther)
    {
        using HeadlessMatch match = new(new HeadlessMatchSetup { Players = BattlePlayers.Both(), Mode = mode });
        match.Run(untilFrame: 100);
        Fell(match, enumTeam.Blue, "sub_left");
        // Blue has already lost one side tower. If Blue also loses the second, Blue is behind at
        // 210 s and would lose without the last hit. If Red loses it, both have lost one, and the
        // SCORE match goes on to 270 s.
        Fell(match, hasLostTheOther, "sub_right");
        // Stops one frame before the time is up, for example at 210 * 30 - 1 = 6299, so the main
        // tower falls in the last possible frame.
        match.Run(untilFrame: (second * 30) - 1);
        match.Main.UnitManager_.FindUnitbyUnitSerialName(enumTeam.Blue, "main")!.Status.SetHp(1);
        Fell(match, enumTeam.Red, "main");

        Assert.Equal(enumGameResult.BlueWin, match.Run());
    }

    [Fact]
    public void A_fallen_side_tower_earns_royalty_after_its_delay_but_never_in_the_next_match()
    {
        using HeadlessMatch match = new(new HeadlessMatchSetup { Players = BattlePlayers.Both() });
        match.Run(untilFrame: 300);
        Fell(match, enumTeam.Red, "sub_left");
        match.Step();
        match.Step();
        GameUser blue = match.Main.UserManager_.FindUser(TestBattle.BlueId)!;
        // Read two steps after the hit, when the tower has fallen but nothing has been paid. With
        // the 28 frames below, 30 frames have passed and the value must be unchanged; after 5
        // more, one point must have arrived.
        int before = blue.Royalty;
        // the delay lasts one second, which is 30 frames
        match.Run(untilFrame: match.Frame + 28);
        Assert.Equal(before, blue.Royalty);
        match.Run(untilFrame: match.Frame + 5);
        Assert.Equal(before + 1, blue.Royalty);

        Fell(match, enumTeam.Red, "sub_right");
        match.Step();
        match.Step();
        // Starts a new match while the payment for the second tower is still pending. The 120
        // frames that follow are far longer than the delay, so a payment carried over would show.
        match.Start(new HeadlessMatchSetup { Players = BattlePlayers.Both() });
        match.Run(untilFrame: 120);
        Assert.Equal(before, match.Main.UserManager_.FindUser(TestBattle.BlueId)!.Royalty);
    }

    /// <summary>
    /// An empty name means that no tower falls, as the table of Fallen_towers_decide needs. An
    /// unknown name throws, because a misspelled tower would otherwise look like a match without
    /// losses.
    /// </summary>
    private static void Fell(HeadlessMatch match, enumTeam team, string tower)
    {
        if (tower.Length == 0)
            return;
        Unit unit = match.Main.UnitManager_.FindUnitbyUnitSerialName(team, tower) ?? throw new ArgumentException("No tower " + tower);
        unit.Status.AddDamage(1_000_000);
    }
}
