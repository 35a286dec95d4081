using K.NetworkPackets;

namespace K.Logic.BT;

/// <summary>Chooses the position for one card and sends the command that plays it.</summary>
public sealed class AgentCard : AgentBase
{
    private UnitCardData cardData = null!;

    public UnitCardData CardData => cardData;

    public void SetCardData(UnitCardData cardData) => this.cardData = cardData;

    public bool LoadAI() => cardData.CardProp != null && LoadAI(LogicMain.ResourceLoader.GetAiPath() + cardData.CardAIFileName + ".json");

    public bool UseCard(float x, float z, UserAi userAi, BT_Component? btNode, UnitCardData useCardData)
    {
        GameUser user = userAI.GameUser;
        GameMain gameMain = user.GameMain_;
        GameCardDataManager? cards = gameMain.GetGameCardDataMgr(user.UserId);
        if (cards == null || gameMain.UserAiMgr_ == null || !userAi.IsUnLockedCard(useCardData.slotUniqueId))
            return false;

        GamePacket command;
        if (useCardData.CardType == enumCardType.HERALD)
        {
            if (user.IsNotEnoughRoyaltyPoint(user.HrSummonRoyaltyCost) || user.HasHerald)
                return false;
            command = GameUserAction.CreateHrUnit(x, z, user.UserId, user.Deck.HeraldCard!.Level, user.Team);
        }
        else
        {
            int cost = useCardData.ActuallyCost;
            if (user.IsNotEnoughCost(cost))
                return false;
            int xManaCost = useCardData.isCanXMana ? cost : 0;
            command =
                cards.extraCard != null && cards.extraCard.slotUniqueId == useCardData.slotUniqueId
                    ? GameUserAction.CreateExtraUnit(x, z, useCardData.slotUniqueId, user.UserId, xManaCost, 1, user.Team, false)
                    : GameUserAction.CreateUnit(x, z, useCardData.slotUniqueId, user.UserId, xManaCost, 1, user.Team, false);
            user.PromiseCost(useCardData.slotUniqueId, cost);
        }
        command.eventTimeMs = GameUserAction.GetEventFrameForAI(gameMain);
        // Lock the slot before the command is sent. If the command is late, the match drops it at once and unlocks the slot. A lock that is
        // set after that would stay.
        userAi.SetLockCard(useCardData.slotUniqueId);
        gameMain.UserAiMgr_.ExcuteUserAction(command);
        return true;
    }
}
