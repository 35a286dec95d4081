using K;

namespace RuneClash.ContentTool.Arena;

public enum RulePlace
{
    MiddleLine,
    BackRow,
    Crowd,
}

/// <summary>
/// Takes one card, or the Herald's, out of an AI player's hands and plays it by a rule of thumb: always at the same kind of
/// place, as soon as it can be paid. No card may win its battles that way.
/// </summary>
public sealed class CardRule(GameMain match, enumTeam team, int cardId, RulePlace where) : IHand
{
    private const int FramesBetweenLooks = 15;
    private const float BackRowDepth = -20f;

    private readonly FieldView field = new(match, team);

    /// <summary>On its way since this frame.</summary>
    private int sentAt = -FramesBetweenLooks;

    public void Act()
    {
        int frame = match.Simulator_.CurrentFrameCount;
        if (field.Cards.handCardArray.Append(field.Cards.heraldCard).FirstOrDefault(card => card?.CardId == cardId) is not { } card)
            return;
        field.User.UserAI_?.SetLockCard(card.slotUniqueId);
        bool isHerald = card.CardType == enumCardType.HERALD;
        if (
            frame % FramesBetweenLooks != 0
            || frame < sentAt + (2 * FramesBetweenLooks)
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
        sentAt = frame;
    }
}
