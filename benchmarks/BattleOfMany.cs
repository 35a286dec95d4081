using Gantry;
using K.Logic;
using RuneClash.App;
using RuneClash.Battle;

namespace RuneClash.Benchmarks;

/// <summary>Fills a battle in <see cref="SceneGame"/> with a given number of units.</summary>
internal static class BattleOfMany
{
    private const int Seed = 7;
    private const int WarmUpFrames = 60;

    /// <param name="withHand">The player fights against an AI player and has a hand of cards. Otherwise he is a spectator.</param>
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
        // Creates only units from the two decks, because their models are already loaded.
        UnitProperty[] blue = KindsOf(match, enumTeam.Blue);
        UnitProperty[] red = KindsOf(match, enumTeam.Red);
        for (int i = match.UnitManager_.UnitList.Count; i < count; i++)
        {
            (enumTeam team, UnitProperty[] kinds) = i % 2 == 0 ? (enumTeam.Blue, blue) : (enumTeam.Red, red);
            int column = i % 10;
            int row = i / 10 % 12;
            match.UnitManager_.EnqueueForUnitCreate(
                new UnitCreateParam
                {
                    team = team,
                    pos = new K.Vector3(-9 + column * 2, 0, -12 + row * 2),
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
