using K;

namespace RuneClash.ContentTool.Arena;

/// <summary>
/// Plays like somebody who understands nothing yet. Once a second it takes a random card of the hand, or the Herald, and plays it at a
/// random place on the player's own half if he can pay it.
/// </summary>
public sealed class AnyCard(GameMain match, enumTeam team, System.Random random) : IHand
{
    private const int Width = 18;
    private const int Depth = 18;

    private readonly FieldView field = new(match, team);

    /// <summary>A contender with a Herald's starting deck, for whom <see cref="AnyCard"/> plays.</summary>
    public static Contender With(int heraldId, int level, int seed) =>
        Contender.Beginning(heraldId, level, (match, team) => new AnyCard(match, team, new System.Random(seed)));

    public void Act()
    {
        if (match.Simulator_.CurrentFrameCount % GameConfig.FramesPerSecond != 0)
            return;
        UnitCardData?[] hand = [.. field.Cards.handCardArray, field.User.IsSummonableHrUnitForUserAI() ? field.User.Deck.HeraldCard : null];
        if (hand[random.Next(hand.Length)] is not { } card)
            return;
        Vector3 place = field.At((random.NextSingle() - 0.5f) * Width, -random.NextSingle() * Depth);
        bool isHerald = card.CardType == enumCardType.HERALD;
        if ((isHerald || field.CanPay(card)) && field.TryFindDrop(card, ref place))
            new Move(isHerald ? MoveKind.Herald : MoveKind.Card, place, card).Play(match, field.User);
    }
}
