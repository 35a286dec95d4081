using K;

namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>One unit of the card alone in the lane of a tower, which it must attack.</summary>
internal static class TowerScenes
{
    private const int FramesToReachTower = 80 * GameConfig.FramesPerSecond;

    public static IEnumerable<Scene> Of(int card) =>
        from side in new[] { enumTeam.Blue, enumTeam.Red }
        from lane in new[] { -1, 0, 1 }
        from start in new[] { -0.5f, -9.5f }
        select new Scene(
            SceneKind.Towers,
            [card],
            $"{side.ToString().ToLowerInvariant()}/{lane switch { -1 => "left", 0 => "middle", _ => "right" }}/from{-start:0.0}",
            new SceneSetup(side),
            stage => Play(stage, card, lane, start)
        );

    private static void Play(SceneStage stage, int card, int lane, float start)
    {
        // Only the tower of the lane is left. In the middle that is the main tower.
        foreach (Unit tower in stage.Alive(stage.Enemy).ToArray())
        {
            float x = stage.SeenFromSide(tower.Position).x;
            bool isMain = MathF.Abs(x) < FieldView.LaneX / 2f;
            if (!isMain && Math.Sign(x) != lane)
                tower.Status.AddDamage(tower.Status.MaxHp);
        }
        stage.Run(GameConfig.FramesPerSecond);
        Unit walker = stage.Put(stage.Own, SceneCards.UnitOf(card), lane * FieldView.LaneX, start);
        walker.Status.SetHP(90000, 90000);
        stage.RunUntilAttack(walker, [.. stage.Alive(stage.Enemy)], FramesToReachTower);
    }
}
