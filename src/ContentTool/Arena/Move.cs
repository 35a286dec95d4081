using K;
using K.NetworkPackets;

namespace RuneClash.ContentTool.Arena;

public enum MoveKind
{
    Card,
    Herald,
    HeraldSkill,
}

/// <summary>
/// One move of a simulated player: he plays a card, summons his Herald or uses the Herald's skill at a place on the board.
/// </summary>
public sealed record Move(MoveKind Kind, Vector3 Place, UnitCardData? Card = null)
{
    /// <summary>Sends the command that a client would send.</summary>
    public void Play(GameMain match, GameUser user)
    {
        int mana = Card is { isCanXMana: true } ? (int)user.CostGauge : 0;
        GamePacket command = Kind switch
        {
            MoveKind.Herald => GameUserAction.CreateHrUnit(Place.x, Place.z, user.UserId, user.Deck.HeraldCard!.Level, user.Team),
            MoveKind.HeraldSkill => GameUserAction.CreateHrSkillReserve(user.UserId, bReserve: true, Place.x, Place.z),
            _ when match.GetGameCardDataMgr(user.UserId)?.extraCard == Card => GameUserAction.CreateExtraUnit(
                Place.x,
                Place.z,
                Card!.slotUniqueId,
                user.UserId,
                mana,
                level: 1,
                user.Team,
                kickered: false
            ),
            _ => GameUserAction.CreateUnit(Place.x, Place.z, Card!.slotUniqueId, user.UserId, mana, level: 1, user.Team, kickered: false),
        };
        if (Kind == MoveKind.Card)
            user.PromiseCost(Card!.slotUniqueId, mana > 0 ? mana : Card.ActuallyCost);
        command.eventTimeMs = GameUserAction.GetEventFrameForAI(match);
        match.InputQueue_.Push(command);
    }
}
