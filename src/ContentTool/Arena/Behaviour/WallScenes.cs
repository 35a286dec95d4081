namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>A unit that starts behind one building, or behind two with a gap between them, and sees an enemy on the other side.</summary>
internal static class WallScenes
{
    private const int Building = 2205;
    private const int FramesToReachEnemy = 15 * GameConfig.FramesPerSecond;
    private const float BehindBuilding = -1.4f;
    private const float BeyondBuilding = 3f;

    /// <summary>Where the first building stands: in the middle, in a lane and at the edge of the board, and at several depths.</summary>
    private static readonly (float X, float Z)[] Places = [(0.5f, -3.5f), (-6.5f, -1.5f), (6.5f, -6.5f), (-9.5f, -9.5f), (9.5f, -3.5f)];

    /// <summary>The distance between the two buildings. 0 = there is only one.</summary>
    private static readonly float[] Gaps = [0f, 1f, 2f];

    public static IEnumerable<Scene> Of(int card) =>
        from place in Places
        from gap in Gaps
        from side in new[] { -0.6f, 0.3f, 1f }
        select new Scene(
            SceneKind.Walls,
            [card],
            $"{place.X:0.#},{place.Z:0.#}/gap{gap:0}/start{side:0.0}",
            new SceneSetup(),
            stage => Play(stage, card, place.X, place.Z, gap, side)
        );

    private static void Play(SceneStage stage, int card, float x, float z, float gap, float side)
    {
        if (!stage.IsWalkable(x + side, z + BehindBuilding) || !stage.IsWalkable(x + side, z + BeyondBuilding))
            return;
        stage.Play(stage.Own, Building, x, z);
        if (gap > 0f)
            stage.Play(stage.Own, Building, x + (x > 0f ? -gap : gap), z);
        stage.Run(45);
        Unit enemy = stage.PutStanding(stage.Enemy, Crowd.Hen, x + side, z + BeyondBuilding, hp: 90000);
        Unit walker = stage.Put(stage.Own, SceneCards.UnitOf(card), x + side, z + BehindBuilding);
        stage.RunUntilAttack(walker, [enemy], FramesToReachEnemy);
    }
}
