using K.NetworkPackets;
using K.Utils;

namespace K.Logic;

/// <summary>
/// Plays the card of a command, in the command's frame and alike on every client: ask for the price, pay, take the
/// card from the hand, summon, and only then tell. What is not paid summons nothing and stays in the hand.
/// </summary>
public static class CardPlay
{
    public static bool Run(GameMain match, GamePacket command)
    {
        if (match.UserManager_.FindUser(command.userid) is not { } user || CardOf(command, user) is not { CardProp: { } row } card)
            return false;

        // Only the preview of a card has no hands, and nothing to pay with.
        GameCardDataManager? hand = match.GetGameCardDataMgr(user.UserId);
        if (hand?.FindCard(command) is { } held)
            card.SetEffectCost(held.EffectCost);
        command.cachedActuallyCost = card.ActuallyCost;
        // Whatever a client asks for.
        if (hand != null && card.CardType == enumCardType.HERALD && user.HasHerald)
        {
            hand.Return(command, card.ActuallyCost);
            return false;
        }
        if (hand != null && !Pay(user, card))
        {
            LogicMain.DebugLog_.LogFormat(
                "Team({0}) -  UnitCardData OnUsedCard - Fail. ConsumeCost. data.slotUniqueId({1}) slotUniqueId({2}) UserCost({3}) ActuallyCost({4})",
                [user.Team.ToString(), command.int1, card.slotUniqueId, user.CostGauge, card.ActuallyCost]
            );
            hand.Return(command, card.ActuallyCost);
            return false;
        }

        UnitCardData? taken = hand?.Take(command, card.ActuallyCost);
        // Its units come in a later frame, but scripts ask at once where it was played.
        Vector3 place = new(command.float1, GameConfig.Instance.GroundY, command.float2);
        match.lastUnitSummmonPos = new LastPos(match.Simulator_.CurrentPlayTimeMs, place);
        // A host's manager shows at once what is coming.
        Watchers.Tell(match.UnitManager_.CreateUnitWithGamePacketAndUser, command, user);
        // Whoever holds his next card already must not find the ground open that this one has used up.
        if (match.SpawnArea_ is { } areas && areas.CheckCountDragableArea(user.Team, place))
            areas.RefreshArea(user.Team, false);
        match.UnitManager_.OnEvent_UseCard(row, user.Team);

        hand?.TellUsed(command, taken);
        match.UnitManager_.OnEvent_SummonAlert(row, card.UpgradeProp, user.UserId);
        Watchers.Tell(match.Trigger_.CardEvent_.onUsedCard, user, card);
        return true;
    }

    /// <summary>The card as the command plays it: kicked or not, and grown by the mana it names. Always a copy.</summary>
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

    /// <summary>The deck's own card that a command names.</summary>
    public static UnitCardData? DeckCard(GamePacket command, GameUser user) =>
        command.Type_ == GamePacket.Type.HrSummon
            ? user.Deck.HeraldCard
            : user.GameMain_.GetGameCardDataMgr(user.UserId)?.FindFormerExtraCard(command)
                ?? user.Deck.GetCardWithUniqueId(command.slotUnitqueIdOfDeck);

    private static bool Pay(GameUser user, UnitCardData card) =>
        card.CardType == enumCardType.HERALD ? user.ConsumeRoyaltyPoint(user.HrSummonRoyaltyCost) : user.ConsumeCost(card.ActuallyCost);
}
