/*
 * Builds twelve scenes for a card: two sides, two lanes, and 0, 3 or 6 enemies. The lambda in each
 * scene keeps these choices and places the units only when the scene is played.
 */
namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>The card several times in one lane with other units, against a crowd of enemies and the tower behind it.</summary>
internal static class CrowdScenes
{
    private const int Frames = 35 * GameConfig.FramesPerSecond;
    private const int Copies = 4;

    private static readonly int[] Others = [Crowd.Squire, Crowd.Glazier, Crowd.Warden, Crowd.Rat, Crowd.Heron, Crowd.Squire];

    public static IEnumerable<Scene> Of(int card) =>
        from side in new[] { enumTeam.Blue, enumTeam.Red }
        from lane in new[] { -FieldView.LaneX, FieldView.LaneX }
        from enemies in new[] { 0, 3, Others.Length }
        select new Scene(
            SceneKind.Crowds,
            [card],
            $"{side.ToString().ToLowerInvariant()}/{(lane < 0f ? "left" : "right")}/enemies{enemies}",
            new SceneSetup(side),
            stage => Play(stage, card, lane, enemies)
        );

    private static void Play(SceneStage stage, int card, float lane, int enemies)
    {
        // Fills a square of two by two: x is lane - 1 or lane + 1, z is -2 for the first pair and
        // -4 for the second.
        for (int i = 0; i < Copies; i++)
            stage.Play(stage.Own, card, lane - 1f + (i % 2 * 2f), -2f - (i / 2 * 2f));
        for (int i = 0; i < Others.Length; i++)
            stage.Put(stage.Own, Others[i], lane - 1f + (i % 3), -6f - (i / 3));
        // Takes the first units of Others, so enemies must not exceed its length. Index 4 stands
        // at x = lane, z = 5.
        for (int i = 0; i < enemies; i++)
            stage.Put(stage.Enemy, Others[i], lane - 1f + (i % 3), 4f + (i / 3));
        stage.Run(Frames);
    }
}
