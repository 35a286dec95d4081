using K;

namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>The card alone, first as Blue and then as Red. Both sides must see the same.</summary>
internal static class MirrorScenes
{
    private const int Frames = 30 * GameConfig.FramesPerSecond;
    private const int FramesToArrive = GameConfig.FramesPerSecond;

    /// <summary>One side may be some frames ahead, because a skill took effect earlier.</summary>
    private const int LongestDifference = GameConfig.FramesPerSecond / 2;

    private const float Tolerance = 0.3f;

    public static IEnumerable<Scene> Of(int card) =>
        from x in new[] { 0.5f, -6.5f }
        select new Scene(
            SceneKind.Mirror,
            [card],
            $"{x:0.0}",
            new SceneSetup(EnemyHerald: SceneCards.AnyHerald),
            stage => Play(stage, card, x)
        );

    private static void Play(SceneStage stage, int card, float x)
    {
        using SceneStage mirrored = stage.Mirrored();
        string played = stage.Play(stage.Own, card, x, -5.5f);
        mirrored.Play(mirrored.Own, card, x, -5.5f);
        stage.Run(FramesToArrive);
        mirrored.Run(FramesToArrive);
        // Several units of one card arrive from left to right on both sides, so they are not mirrored.
        if (stage.UnitsOf(played).Skip(1).Any())
            return;
        int different = 0;
        while (stage.Frame < Frames)
        {
            stage.Run(1);
            mirrored.Run(1);
            Vector3[] places = [.. mirrored.Alive(mirrored.Own).Select(unit => mirrored.SeenFromSide(unit.Position))];
            Unit? alone = stage
                .Alive(stage.Own)
                .FirstOrDefault(unit => !Array.Exists(places, place => (stage.SeenFromSide(unit.Position) - place).magnitude < Tolerance));
            different = alone == null ? 0 : different + 1;
            if (different <= LongestDifference)
                continue;
            Vector3 found = stage.SeenFromSide(alone!.Position);
            stage.Report(OddityKind.Unmirrored, alone, 1f, $"is at {found.x:0.0}, {found.z:0.0} as Blue, but not as Red");
            return;
        }
    }
}
