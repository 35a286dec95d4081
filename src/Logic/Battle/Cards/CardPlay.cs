using K.NetworkPackets;
using K.Utils;

namespace K.Logic;

/// <summary>
/// Plays the card of a command, in the command's frame and in the same way on all machines: the player pays, the card leaves the hand, its
/// units are summoned, and only then the visible hand is informed. A card that can't be paid summons nothing and stays in the hand. The
/// Herald's card always stays there.
/// </summary>
public static class CardPlay
{
    public static bool Run(GameMain match, GamePacket command)
    {
        if (match.UserManager_.FindUser(command.userid) is not { } user || CardOf(command, user) is not { CardProp: { } row } card)
            return false;

        GameCardDataManager? hand = match.GetGameCardDataMgr(user.UserId);
        if (hand?.FindCard(command) is { } held)
            card.SetEffectCost(held.EffectCost);
        command.cachedActuallyCost = card.ActuallyCost;
        // Each player can have only one Herald at a time, whatever commands a client sends.
        if (hand != null && card.CardType == enumCardType.HERALD && user.HasHerald)
        {
            hand.Return(command, card.ActuallyCost);
            return false;
        }
        if (hand != null && !Pay(user, card))
        {
            LogicMain.DebugLog_.LogFormat(
                "Team({0}) -  UnitCardData OnUsedCard - Fail. ConsumeCost. data.slotUniqueId({1}) slotUniqueId({2}) "
                    + "UserCost({3}) ActuallyCost({4})",
                [user.Team.ToString(), command.int1, card.slotUniqueId, user.CostGauge, card.ActuallyCost]
            );
            hand.Return(command, card.ActuallyCost);
            return false;
        }

        UnitCardData? taken = hand?.Take(command, card.ActuallyCost);
        // The units may be created only after a countdown, but tutorial scripts need the position now.
        Vector3 place = new(command.float1, GameConfig.Instance.GroundY, command.float2);
        match.lastUnitSummmonPos = new LastPos(match.Simulator_.CurrentPlayTimeMs, place);
        // In the client, this call also shows the summoning. `Watchers.Tell` only logs exceptions, so that they don't interrupt the battle.
        Watchers.Tell(match.UnitManager_.CreateUnitWithGamePacketAndUser, command, user);
        // Cards can be allowed or forbidden in a circle on the board, and some circles end after a number of cards. If this card was the
        // last one, update the squares at once, because the next card must be checked without that circle.
        if (match.SpawnArea_ is { } areas && areas.CheckCountDragableArea(user.Team, place))
            areas.RefreshArea(user.Team, false);
        match.UnitManager_.OnEvent_UseCard(row, user.Team);

        hand?.TellUsed(command, taken);
        match.UnitManager_.OnEvent_SummonAlert(row, card.UpgradeProp, user.UserId);
        Watchers.Tell(match.Trigger_.CardEvent_.onUsedCard, user, card);
        return true;
    }

    /// <summary>
    /// Copy of the command's card, or null if the player has no such card. A kicker card (a stronger form that a card gets while it is
    /// held) is used if the command says so. A card that takes any amount of mana gets the amount of the command.
    /// </summary>
    public static UnitCardData? CardOf(GamePacket command, GameUser user)
    {
        if (DeckCard(command, user)?.Clone() is not { } card)
            return null;

        if (command.isKicker && card.isCanKicker)
        {
            int change = card.EffectCost;
            card.KickerTarget();
            card.SetEffectCost(change);
        }

        int xManaCost = card.isCanXMana ? ManaCost.ClampCost(command.xManaCost) : 0;
        if (card.isCanXMana && xManaCost == 0)
            LogicMain.DebugLog_.LogErrorFormat(
                "xManaCost is zero. user={0}, time={1}, deckuid={2}",
                command.userid,
                command.eventTimeMs,
                command.int1
            );
        card.SetXManaCostnLevel(xManaCost, card.Level);
        return card;
    }

    /// <summary>The player's card that the command refers to.</summary>
    public static UnitCardData? DeckCard(GamePacket command, GameUser user) =>
        command.Type_ == GamePacket.Type.HrSummon
            ? user.Deck.HeraldCard
            : user.GameMain_.GetGameCardDataMgr(user.UserId)?.FindFormerExtraCard(command)
                ?? user.Deck.GetCardWithUniqueId(command.slotUnitqueIdOfDeck);

    private static bool Pay(GameUser user, UnitCardData card) =>
        card.CardType == enumCardType.HERALD ? user.ConsumeRoyaltyPoint(user.HrSummonRoyaltyCost) : user.ConsumeCost(card.ActuallyCost);
}
