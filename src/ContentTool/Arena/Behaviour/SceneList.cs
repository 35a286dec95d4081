/*
 * Chooses the cards that suit a kind of scene and hands each to the class that builds its scenes.
 * The queries are lazy: scenes are built while the caller reads them, and played later still. Only
 * duels use the seed.
 */
namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>All scenes of a kind.</summary>
internal static class SceneList
{
    /// <param name="seed">The first seed of whole battles. All other scenes have no random decks.</param>
    public static IEnumerable<Scene> Of(SceneKind kind, int seed)
    {
        int[] heralds = Contender.HeraldIds();
        int[] cards = SceneCards.All();
        // Spells pairs each Herald and card with each walking card, so its number of scenes grows
        // with the product. Duels drops cards that can't be used themselves, which SceneCards.All
        // includes if they differ from their base card. An unknown kind throws at the call, not at
        // the first read.
        return kind switch
        {
            SceneKind.Fights => cards.SelectMany(FightScenes.Of),
            SceneKind.Heralds => heralds.SelectMany(herald => HeraldScenes.Of(herald, heralds)),
            SceneKind.Spells => heralds
                .Concat(cards)
                .SelectMany(spell => cards.Where(SceneCards.Walks).SelectMany(target => SpellScenes.Of(spell, target))),
            SceneKind.Effects => heralds.Concat(cards).SelectMany(EffectScenes.Of),
            SceneKind.Walls => cards.Where(SceneCards.AttacksOnGround).SelectMany(WallScenes.Of),
            SceneKind.Towers => heralds.Concat(cards).Where(SceneCards.AttacksOnGround).SelectMany(TowerScenes.Of),
            SceneKind.Crowds => cards.Where(SceneCards.Walks).SelectMany(CrowdScenes.Of),
            SceneKind.Mirror => cards.SelectMany(MirrorScenes.Of),
            SceneKind.Duels => cards
                .Where(static card => DB.Instance.FindCardProperty(card)!.USEABLE != 0)
                .SelectMany(card => DuelScenes.Of(card, heralds, seed)),
            _ => throw new ArgumentOutOfRangeException(nameof(kind)),
        };
    }
}
