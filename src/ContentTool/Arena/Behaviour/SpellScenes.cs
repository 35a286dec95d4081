using K;

namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>A card that is played on a unit of another card, or a Herald's skill that is used on it.</summary>
internal static class SpellScenes
{
    private const int FramesAfter = 20 * GameConfig.FramesPerSecond;

    /// <summary>
    /// Frames after which the unit is hit. It is arriving, has just arrived, walks, fights, and has walked long enough to charge.
    /// </summary>
    private static readonly int[] HitFrames = [20, 33, 45, 70, 100, 150];

    /// <param name="spell">A Herald's card stands for his skill.</param>
    public static IEnumerable<Scene> Of(int spell, int target) =>
        from isAlly in new[] { false, true }
        from frame in HitFrames
        select new Scene(
            SceneKind.Spells,
            [spell, target],
            $"{(isAlly ? "ally" : "enemy")}/frame{frame}",
            new SceneSetup(Herald: IsHerald(spell) ? spell : SceneCards.AnyHerald),
            stage => Play(stage, spell, target, isAlly, frame)
        );

    private static void Play(SceneStage stage, int spell, int target, bool isAlly, int frame)
    {
        bool isHerald = IsHerald(spell);
        if (isHerald)
            stage.SummonHerald(stage.Own, 0f, -4f);
        // An ally has a long way to the enemy, so that he charges. Enemies meet somebody soon.
        stage.PutStanding(isAlly ? stage.Enemy : stage.Own, Crowd.Hen, 0f, isAlly ? 3f : -2f, hp: 3000);
        stage.Put(stage.Enemy, Crowd.Squire, 1f, 5f);
        string played = stage.Play(isAlly ? stage.Own : stage.Enemy, target, 0f, isAlly ? -7f : 3f);
        stage.Run(frame);
        Vector3 place = stage.SeenFromSide(stage.UnitsOf(played).FirstOrDefault(static unit => !unit.IsDead)?.Position ?? Vector3.zero);
        if (isHerald)
            stage.UseHeraldSkill(stage.Own, place.x, place.z);
        else
            stage.Play(stage.Own, spell, place.x, place.z);
        stage.Run(FramesAfter);
    }

    private static bool IsHerald(int card) => DB.Instance.FindCardProperty(card)!.CARD_TYPE == enumCardType.HERALD;
}
