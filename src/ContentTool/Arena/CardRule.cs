using K;

namespace RuneClash.ContentTool.Arena;

/// <summary>
/// Where a <see cref="CardRule"/> plays its card: at the middle line or in the back row of the lane with the weaker enemy tower, or on the
/// largest crowd of enemies.
/// </summary>
public enum RulePlace
{
    MiddleLine,
    BackRow,
    Crowd,
}

/// <summary>
/// Plays one card or Herald by a simple rule: always at the same kind of place, and as soon as possible. The AI player plays the other
/// cards. No card should win too many battles in this way.
/// </summary>
public sealed class CardRule(GameMain match, enumTeam team, int cardId, RulePlace where) : IHand
{
    private const int FramesBetweenLooks = 15;
    private const float BackRowDepth = -20f;

    private readonly FieldView field = new(match, team);

    /// <summary>
    /// The frame in which the card was played last. The next try comes some frames later, because the command doesn't take effect at once.
    /// </summary>
    private int lastPlayed = -FramesBetweenLooks;

    public void Act()
    {
        int frame = match.Simulator_.CurrentFrameCount;
        if (field.Cards.handCardArray.Append(field.Cards.heraldCard).FirstOrDefault(card => card?.CardId == cardId) is not { } card)
            return;
        field.User.UserAI_?.SetLockCard(card.slotUniqueId);
        bool isHerald = card.CardType == enumCardType.HERALD;
        if (
            frame % FramesBetweenLooks != 0
            || frame < lastPlayed + (2 * FramesBetweenLooks)
            || !(isHerald ? field.User.IsSummonableHrUnitForUserAI() : field.CanPay(card))
        )
            return;
        Vector3 place = where switch
        {
            RulePlace.MiddleLine => field.At(field.WeakerLane, FieldView.MiddleLine),
            RulePlace.BackRow => field.At(field.WeakerLane, BackRowDepth),
            _ => field.Crowd(field.At(0, 0)).Place,
        };
        if ((where == RulePlace.Crowd && !field.Enemies.Any()) || !field.TryFindDrop(card, ref place))
            return;
        new Move(isHerald ? MoveKind.Herald : MoveKind.Card, place, card).Play(match, field.User);
        lastPlayed = frame;
    }
}
