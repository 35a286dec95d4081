using Gantry;
using K.Logic;
using RuneClash.App;
using RuneClash.Battle;

namespace RuneClash.Benchmarks;

/// <summary>A battle of the client's own scene in which far more units fight than players could summon.</summary>
internal static class BattleOfMany
{
    private const int Seed = 7;
    private const int WarmUpFrames = 60;

    /// <param name="withHand">A player sits there with his cards, instead of somebody who looks on.</param>
    public static void Begin(int count, bool withHand = false)
    {
        if (!MainSystem.wasCreated)
        {
            MainSystem.Begin = () => Start(withHand);
            MainSystem.LoadMain();
            while (SceneGame.Instance is not { IsPlayingGame: true })
                Engine.Step(1 / 30.0);
        }
        GameMain match = MainSystem.GameMain;
        // only what both have in their hands is ready for it, and shakes the ground as often as in any battle
        UnitProperty[] blue = KindsOf(match, enumTeam.Blue);
        UnitProperty[] red = KindsOf(match, enumTeam.Red);
        for (int i = match.UnitManager_.UnitList.Count; i < count; i++)
        {
            (enumTeam team, UnitProperty[] kinds) = i % 2 == 0 ? (enumTeam.Blue, blue) : (enumTeam.Red, red);
            match.UnitManager_.EnqueueForUnitCreate(
                new UnitCreateParam
                {
                    team = team,
                    pos = new K.Vector3(-9 + i % 10 * 2, 0, -12 + i / 10 % 12 * 2),
                    unitProp = kinds[i / 2 % kinds.Length],
                    ownerUserId = (long)team,
                    level = 1,
                }
            );
        }
        for (int i = 0; i < WarmUpFrames; i++)
            Engine.Step(1 / 30.0);
    }

    private static UnitProperty[] KindsOf(GameMain match, enumTeam team) =>
        [
            .. match
                .UserManager_.GetUserWithTeam(team)!
                .Deck.UnitCardList.Select(static card => card.UnitProp)
                .OfType<UnitProperty>()
                .Where(static unit => unit is { UNIT_TYPE: enumUnitType.CREATURE, MAX_HP: > 0 }),
        ];

    private static void Start(bool withHand)
    {
        if (!withHand)
        {
            WatchedBattle.Start(Seed);
            return;
        }
        AiBattle.Choose(enumDifficulty.NORMAL, Seed);
        AiBattle.Start();
    }
}
