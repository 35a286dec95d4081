/*
 * Compares a group of standing units before the card is played and after its units have died. Play
 * hurts the group, notes its effects and values, lets the card act and kills what it brought. It
 * then checks the remaining effects in each frame, and at the end the values of the group's
 * survivors. Both checks report a LastingEffect to the stage.
 */
namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>
/// The card among allies and enemies who stand still. Some seconds later its units are killed. What the card does to others must end then,
/// or after the time in its table.
/// </summary>
internal static class EffectScenes
{
    private const int FramesBeforeDeath = 8 * GameConfig.FramesPerSecond;
    private const int FramesAfterDeath = 18 * GameConfig.FramesPerSecond;
    /// <summary>
    /// Limits the wait for the killed units to disappear. The count of frames after death starts
    /// when this wait ends.
    /// </summary>
    private const int LongestFall = 2 * GameConfig.FramesPerSecond;
    private const int HeraldSkillFrame = 5 * GameConfig.FramesPerSecond;

    /// <summary>The time that an effect may last longer than its table says, because shots are still in the air.</summary>
    private const int Tolerance = GameConfig.FramesPerSecond / 3;

    private static readonly (int Unit, float X, float Z)[] Allies =
    [
        (Crowd.Squire, -2f, -1f),
        (Crowd.Hen, -1.2f, 1f),
        (Crowd.Heron, 1.2f, -1.2f),
        (Crowd.Warden, 2.4f, -1f),
        (Crowd.Mill, -2.4f, 1.2f),
    ];

    /// <summary>
    /// Coordinates are x and z. The enemies begin at z = 2.4, beyond the allies, and the card is
    /// played between them at z = 0.5.
    /// </summary>
    private static readonly (int Unit, float X, float Z)[] Enemies =
    [
        (Crowd.Squire, 0f, 2.6f),
        (Crowd.Hen, 1.3f, 2.4f),
        (Crowd.Heron, -1.3f, 2.8f),
        (Crowd.Warden, 2.6f, 2.6f),
        (Crowd.Mill, 0.2f, 4.6f),
    ];

    public static IEnumerable<Scene> Of(int card)
    {
        // The card must be in the table. A Herald is set up as the player's own Herald and gets no
        // scene with two copies, because Play ignores copies for him.
        bool isHerald = DB.Instance.FindCardProperty(card)!.CARD_TYPE == enumCardType.HERALD;
        return from side in new[] { enumTeam.Blue, enumTeam.Red }
            from copies in isHerald ? [1] : new[] { 1, 2 }
            select new Scene(
                SceneKind.Effects,
                [card],
                $"{side.ToString().ToLowerInvariant()}/x{copies}",
                new SceneSetup(side, Herald: isHerald ? card : SceneCards.AnyHerald),
                stage => Play(stage, card, isHerald, copies)
            );
    }

    private static void Play(SceneStage stage, int card, bool isHerald, int copies)
    {
        // The array puts each unit on the stage once. A lazy query would put them there again each
        // time it is read below.
        Unit[] others =
        [
            .. Allies.Select(ally => stage.PutStanding(stage.Own, ally.Unit, ally.X, ally.Z, hp: 8000)),
            .. Enemies.Select(enemy => stage.PutStanding(stage.Enemy, enemy.Unit, enemy.X, enemy.Z, hp: 8000)),
        ];
        stage.Run(GameConfig.FramesPerSecond);
        // hurt, so that they can be healed
        foreach (Unit unit in others)
            unit.Status.SetHp(4000);
        // Taken before the card is played, so that units of its side that appear later can be told
        // from the allies.
        HashSet<int> known = [.. stage.Main.UnitManager_.UnitList.Select(static unit => unit.EntityId)];
        // Starts with the effects that the group already has, so these are never reported.
        // Reported ones are added later.
        HashSet<(int Unit, int Ability)> effects = [.. others.SelectMany(EffectsOn)];
        // Read after the hit points were lowered and before the card acts. This is the state to
        // which the survivors must return.
        Dictionary<Unit, UnitValues> before = others.ToDictionary(static unit => unit, UnitValues.Of);

        for (int i = 0; i < copies && !isHerald; i++)
            stage.Play(stage.Own, card, i, 0.5f);
        if (isHerald)
        {
            // The Herald is summoned after known was filled, so he counts as a unit of the card
            // and is killed too. His skill follows five seconds later, and the eight seconds
            // before death count from there.
            stage.SummonHerald(stage.Own, 0f, -1f);
            stage.Run(HeraldSkillFrame);
            stage.UseHeraldSkill(stage.Own, 0f, 1f);
        }
        stage.Run(FramesBeforeDeath);

        // A fixed list: units that appear because of these deaths are not in it. If the card left
        // no units it is empty, and the wait below ends at once, since TrueForAll is true for an
        // empty array.
        Unit[] killed = [.. stage.Alive(stage.Own).Where(unit => !known.Contains(unit.EntityId))];
        foreach (Unit unit in killed)
            unit.Status.AddDamage(unit.Status.MaxHp * 10);
        // Auras end when their owner has fallen to the ground and disappears.
        for (int frame = 0; frame < LongestFall && !Array.TrueForAll(killed, static unit => unit.IsDestroyed); frame++)
            stage.Run(1);
        // Add comes last in the condition below, so a pair of unit and ability is stored only when
        // it is reported, and reported only once.
        for (int frame = 0; frame < FramesAfterDeath; frame++)
        {
            stage.Run(1);
            foreach (Unit unit in others.Where(static unit => !unit.IsDead))
                unit.BuffCtrl.Callback_ActiveBuff(buff =>
                {
                    // the allies and enemies go on fighting, and have effects on each other
                    if (
                        frame > LastFrameOf(buff)
                        && !others.Contains(buff.AttackerUnit)
                        && effects.Add((unit.EntityId, buff.AbilityProp.ABILITY_ID))
                    )
                        stage.Report(OddityKind.LastingEffect, unit, frame, $"keeps {buff.AbilityType} after the death of its cause");
                });
        }
        // Finds lasting changes even where no active effect explains them. Dead units are left
        // out.
        foreach ((Unit unit, UnitValues values) in before.Where(static pair => !pair.Key.IsDead))
        {
            if (values.DifferenceTo(UnitValues.Of(unit)) is { } difference)
                stage.Report(OddityKind.LastingEffect, unit, FramesAfterDeath, $"has {difference} for ever");
        }
    }

    /// <summary>
    /// Pairs each ability with its unit, because the same ability may be on several units and each
    /// of them needs its own report.
    /// </summary>
    private static List<(int Unit, int Ability)> EffectsOn(Unit unit)
    {
        List<(int, int)> effects = [];
        unit.BuffCtrl.Callback_ActiveBuff(buff => effects.Add((unit.EntityId, buff.AbilityProp.ABILITY_ID)));
        return effects;
    }

    /// <summary>
    /// The full duration counts from the end of the fall, however long the effect has already been
    /// active. One of 3 seconds may thus stay for about 3.3 seconds.
    /// </summary>
    private static int LastFrameOf(BuffState buff) =>
        (int)(AbilityExtention.ConvertTimeSec(buff.Params.duration) * GameConfig.FramesPerSecond) + Tolerance;
}
