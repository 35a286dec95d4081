using System;
using K;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests;

/// <summary>
/// A battle of two players who do nothing, on the field of the sample content. The border between the sides is at z = 0, where no tower
/// reaches. Tests put their own units there.
/// </summary>
public class TestBattle : IDisposable
{
    public const long BlueId = 1;
    public const long RedId = 2;

    private readonly HeadlessMatch match;

    public TestBattle(int seed = 1)
    {
        _ = TestContent.Host;
        match = new HeadlessMatch(
            new HeadlessMatchSetup { Players = [Player(BlueId, enumTeam.Blue), Player(RedId, enumTeam.Red)], Seed = seed }
        );
    }

    public GameMain Main => match.Main;

    public GameUser Blue => Main.UserManager_.FindUser(BlueId)!;

    public GameUser Red => Main.UserManager_.FindUser(RedId)!;

    /// <summary>Puts a unit onto the field, ready to act.</summary>
    public Unit Put(enumTeam team, int unitId, float x, float z, Unit? summoner = null)
    {
        UnitProperty row = DB.Instance.FindUnitProperty(unitId) ?? throw new ArgumentException($"No unit {unitId}.");
        long owner = team switch
        {
            enumTeam.Blue => BlueId,
            enumTeam.Red => RedId,
            _ => 0,
        };
        return Main.UnitManager_.CreateUnit_Internal(
            new UnitCreateParam
            {
                team = team,
                pos = new Vector3(x, 0f, z),
                unitProp = row,
                ownerUserId = owner,
                level = 1,
                parentSummonerUnit = summoner,
            }
        )!;
    }

    public void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
            match.Step();
    }

    /// <summary>Steps until the condition holds, at most the given number of frames. Returns whether it holds.</summary>
    public bool StepUntil(Func<bool> holds, int frames)
    {
        for (int i = 0; i < frames && !holds(); i++)
            match.Step();
        return holds();
    }

    public void Dispose()
    {
        match.Dispose();
        GC.SuppressFinalize(this);
    }

    private static PlayerList.Player Player(long id, enumTeam team) =>
        HeadlessMatchSetup.Player(id, team, 1001, 2001, 2002, 2003, 2004, 2005, 2006, 2007);
}
