/*
 * Makes scenes for one Herald from each side and each first skill frame. Against crowds they come
 * at two levels and run Fight; against Heralds they run Duel. Both methods place the units, wait
 * for the first skill frame and then repeat the skill until the time is up or the battle is over.
 * The scenes are yielded one by one as the caller asks for them.
 */
namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>Heralds who use their skills early, late and again, against groups of enemies or against another Herald.</summary>
internal static class HeraldScenes
{
    private const int Frames = 25 * GameConfig.FramesPerSecond;
    private const int FramesBetweenSkills = 10 * GameConfig.FramesPerSecond;

    /// <summary>Frames of the first skill. In the first ones the Herald is still arriving.</summary>
    private static readonly int[] SkillFrames = [15, 60, 75, 90, 120, 150];

    public static IEnumerable<Scene> Of(int herald, int[] heralds)
    {
        foreach (enumTeam side in new[] { enumTeam.Blue, enumTeam.Red })
        {
            foreach (int frame in SkillFrames)
            {
                string when = $"{side.ToString().ToLowerInvariant()}/skill{frame}";
                foreach (Crowd crowd in Crowd.All)
                {
                    foreach (int level in new[] { 1, 10 })
                        yield return new Scene(
                            SceneKind.Heralds,
                            [herald],
                            $"{crowd.Name}/{when}/level{level}",
                            new SceneSetup(side, level, herald),
                            stage => Fight(stage, crowd, frame)
                        );
                }
                // The list may contain the Herald himself, which gives a duel of equals. The
                // details need not name the opponent, because both ids are in the cards and so in
                // the scene's name.
                foreach (int other in heralds)
                    yield return new Scene(
                        SceneKind.Heralds,
                        [herald, other],
                        when,
                        new SceneSetup(side, Herald: herald, EnemyHerald: other),
                        stage => Duel(stage, frame)
                    );
            }
        }
    }

    private static void Fight(SceneStage stage, Crowd crowd, int skillFrame)
    {
        stage.SummonHerald(stage.Own, 0f, -1f);
        crowd.Enter(stage);
        stage.Run(skillFrame);
        // The limit is checked only before a skill. If the first one comes after 1 second, the
        // next come at 11 and 21, and the scene runs on to 31 seconds unless the battle ends
        // earlier.
        while (stage.Frame < Frames && !stage.IsOver)
        {
            stage.UseHeraldSkill(stage.Own, 1f, 3f);
            stage.Run(FramesBetweenSkills);
        }
    }

    /// <summary>Both Heralds have a companion, and the second one uses his skill a little later.</summary>
    private static void Duel(SceneStage stage, int skillFrame)
    {
        // Each enemy position is the own one with x and z negated, so neither side has a better
        // place. Each skill is aimed at the spot where the other Herald started.
        stage.SummonHerald(stage.Own, 0f, -2f);
        stage.SummonHerald(stage.Enemy, 0f, 2f);
        stage.Put(stage.Own, Crowd.Squire, 1.5f, -2f);
        stage.Put(stage.Enemy, Crowd.Squire, -1.5f, 2f);
        stage.Run(skillFrame);
        while (stage.Frame < Frames && !stage.IsOver)
        {
            stage.UseHeraldSkill(stage.Own, 0f, 2f);
            // This pause separates the two skills and makes a round a third of a second longer
            // than in Fight.
            stage.Run(GameConfig.FramesPerSecond / 3);
            stage.UseHeraldSkill(stage.Enemy, 0f, -2f);
            stage.Run(FramesBetweenSkills);
        }
    }
}
