/*
 * Makes three battles for a card from consecutive seeds, so seed 5 gives 5, 6 and 7. Start runs
 * only when the setup calls it.
 */
namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>Whole battles of AI players with random decks. Blue has the card.</summary>
internal static class DuelScenes
{
    private const int Battles = 3;

    public static IEnumerable<Scene> Of(int card, int[] heralds, int seed) =>
        from number in Enumerable.Range(seed, Battles)
        select new Scene(
            SceneKind.Duels,
            [card],
            $"seed{number}",
            new SceneSetup { Duel = () => Start(card, heralds, number) },
            static stage => stage.Run(int.MaxValue)
        );

    private static HeadlessMatch Start(int card, int[] heralds, int seed)
    {
        // One generator makes each choice below, so the order of these calls is part of what a
        // seed means.
        System.Random random = new((card * 1000) + seed);
        // At least one Herald must be allowed to have the card, or the index into able fails.
        int[] able = [.. heralds.Where(herald => Contender.LegalCards(herald).Any(legal => legal.CARD_ID == card))];
        Contender blue = Contender.Random(able[random.Next(able.Length)], random, with: card);
        Contender red = Contender.Random(heralds[random.Next(heralds.Length)], random);
        return Duel.Start(blue, red, random.Next());
    }
}
