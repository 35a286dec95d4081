/*
 * Crosses the 13 crowds with two sides, one or two copies and levels 1 and 10, which makes 104
 * scenes for a card. In each, the crowd enters before the card is played, and the fight runs for
 * 25 seconds.
 */
namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>The card, once and twice, against different groups of enemies.</summary>
internal static class FightScenes
{
    private const int Frames = 25 * GameConfig.FramesPerSecond;

    public static IEnumerable<Scene> Of(int card) =>
        from crowd in Crowd.All
        from side in new[] { enumTeam.Blue, enumTeam.Red }
        from copies in new[] { 1, 2 }
        from level in new[] { 1, 10 }
        select new Scene(
            SceneKind.Fights,
            [card],
            $"{crowd.Name}/{side.ToString().ToLowerInvariant()}/x{copies}/level{level}",
            new SceneSetup(side, level),
            stage => Play(stage, card, crowd, copies)
        );

    private static void Play(SceneStage stage, int card, Crowd crowd, int copies)
    {
        crowd.Enter(stage);
        // The copies stand side by side, at x = 0 and x = 1.5.
        for (int i = 0; i < copies; i++)
            stage.Play(stage.Own, card, x: i * 1.5f, z: -1f);
        stage.Run(Frames);
    }
}
