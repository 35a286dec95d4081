using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using K;
using K.Logic;
using K.Logic.BT;
using K.NetworkPackets;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures one decision of an AI player with sixty units on the field. The frame of a decision also steps the battle, so a decision should
/// take 0.2 ms on average and 2 ms at most.
/// </summary>
public class AiBenchmark
{
    private const int Units = 60;

    private HeadlessMatch match = null!;
    private UserAi ai = null!;
    private int slow;
    private int played;

    [GlobalSetup]
    public void Begin()
    {
        PlainHost.Start(ContentFolder.FindRepositoryFolder("tests/Logic.Tests/Fixtures/sample"));
        match = new HeadlessMatch(
            new HeadlessMatchSetup
            {
                Players =
                [
                    // The numbers are the ids of the player, his Herald and his other cards.
                    HeadlessMatchSetup.Player(1, enumTeam.Blue, 1001, 2001, 2002, 2003, 2004, 2005, 2006, 2007),
                    HeadlessMatchSetup.Player(2, enumTeam.Red, 1001, 2001, 2002, 2003, 2004, 2005, 2006, 2007),
                ],
                Seed = 7,
                BlueAi = new HeadlessAi(enumDifficulty.NORMAL),
            }
        );
        match.Run(untilFrame: 90);
        UnitProperty kind = DB.Instance.FindUnitProperty(12001)!;
        for (int i = 0; i < Units; i++)
        {
            enumTeam team = i % 2 == 0 ? enumTeam.Blue : enumTeam.Red;
            int column = i % 10;
            int row = i / 10;
            match.Main.UnitManager_.CreateUnit_Internal(
                new UnitCreateParam
                {
                    team = team,
                    pos = new Vector3((column * 2) - 9, 0f, (row * 3) - 8),
                    unitProp = kind,
                    ownerUserId = (int)team,
                    level = 1,
                }
            );
        }
        match.Run(untilFrame: 95);
        // Drops the commands of the AI player. It can't choose a card again until `OnUsedCard` is called, so call that at once. Then each
        // decision is made among all cards in the hand.
        match.Main.UserAiMgr_!.RegistUserActionProcessor(
            (_, command) =>
            {
                played++;
                ai.OnUsedCard(command.Type_ == GamePacket.Type.Summon ? command.int1 : GameConfig.Instance.HrDeckIndex);
            }
        );
        ai = match.Main.UserAiMgr_.FindUserAI(1)!;
    }

    [Benchmark]
    public bool Think()
    {
        GameUser user = ai.GameUser;
        user.AddCost(10);
        user.SetPacketCostGauge(0f);
        long begin = Stopwatch.GetTimestamp();
        while (!ai.OnUpdate(10f)) { }
        if (Stopwatch.GetElapsedTime(begin).TotalMilliseconds > 2)
            slow++;
        return true;
    }

    [GlobalCleanup]
    public void End()
    {
        Console.WriteLine($"// {slow} decisions took over 2 ms, the first ones and interruptions included; {played} cards played");
        match.Dispose();
    }
}
