using K;

namespace RuneClash.ContentTool.Arena;

/// <summary>
/// Plays like a beginner. The most expensive card that he can pay goes where he is attacked, or else to the middle line. Spells go on
/// crowds of enemies. The Herald comes as soon as possible, and uses his skill on the largest crowd within his reach.
/// </summary>
/// <param name="leastManaToPush">The mana that he waits for before he plays a creature or a building while no enemy is on his half.</param>
/// <param name="smallestCrowd">The number of enemies that a spell must be able to hit.</param>
public sealed class SimplePlayer(GameMain match, enumTeam team, int leastManaToPush = 0, int smallestCrowd = 2) : IHand
{
    /// <summary>The pause between two moves, because a new player is not faster.</summary>
    private const int FramesBetweenMoves = 45;

    private const int SmallestHeraldCrowd = 2;
    private const float DistanceBeforeAttacker = 2f;

    private readonly FieldView field = new(match, team);

    /// <summary>A contender with a Herald's starting deck, for whom <see cref="SimplePlayer"/> plays.</summary>
    public static Contender With(int heraldId, int level = 1) =>
        Contender.Beginning(heraldId, level, static (match, team) => new SimplePlayer(match, team));

    /// <summary>Like <see cref="With"/>, but with a random deck. This player also waits for more mana and for larger crowds.</summary>
    public static Contender WithFourRules(int heraldId, System.Random random, int level) =>
        Contender.Random(heraldId, random, level: level) with
        {
            HasAi = false,
            Hand = (match, team) => new SimplePlayer(match, team, leastManaToPush: 4, smallestCrowd: 3),
        };

    public void Act()
    {
        if (match.Simulator_.CurrentFrameCount % FramesBetweenMoves == 0)
            Decide()?.Play(match, field.User);
    }

    /// <summary>The next move, or null to wait.</summary>
    public Move? Decide()
    {
        GameUser user = field.User;
        if (user.IsSummonableHrUnitForUserAI() && Place(user.Deck.HeraldCard!) is { } heraldPlace)
            return new Move(MoveKind.Herald, heraldPlace);
        if (user.HasSkillPointForUseHrSkill && HeraldSkillPlace(user.HrUnit!) is { } skillPlace)
            return new Move(MoveKind.HeraldSkill, skillPlace);

        foreach (
            UnitCardData card in field
                .Cards.handCardArray.Append(field.Cards.extraCard)
                .OfType<UnitCardData>()
                .Where(field.CanPay)
                .OrderByDescending(card => card.ActuallyCost)
        )
        {
            if (Place(card) is { } place)
                return new Move(MoveKind.Card, place, card);
        }
        return null;
    }

    private Vector3? HeraldSkillPlace(Unit herald)
    {
        if (herald.SkillCtrl.HR_SKILL is not { } skill || !skill.CanUseSkill())
            return null;
        (Vector3 place, int count) = field.Crowd(herald.Position, skill.skillProp.ATTACK_RANGE);
        return count >= SmallestHeraldCrowd ? place : null;
    }

    private Vector3? Place(UnitCardData card)
    {
        Vector3 place;
        if (card.CardType == enumCardType.SPELL)
        {
            (place, int count) = field.Crowd(field.At(0, -FieldView.LaneX));
            if (count < smallestCrowd)
                return null;
        }
        else if (field.Attacker is { } attacker)
        {
            place = field.At(attacker.Position.x, field.Depth(attacker) - DistanceBeforeAttacker);
        }
        else if (card.CardType != enumCardType.HERALD && field.User.CostGauge < leastManaToPush)
        {
            return null;
        }
        else
        {
            place = field.At(field.WeakerLane, FieldView.MiddleLine);
        }
        return field.TryFindDrop(card, ref place) ? place : null;
    }
}
