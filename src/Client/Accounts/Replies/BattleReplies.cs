/*
 * Applies the server's replies about battles, the tutorial and training to the client's own state.
 * `process` hands the fields of a reply to the shared `Player`, and to the shop, log and training
 * managers where they are concerned. The replies that end a battle or the tutorial run
 * `base.process` first and then take their own values. `GameStartResponse` and
 * `TrainingSaveResponse` do without that call.
 */
namespace K.HTTP;

public partial class GameStartResponse
{
    /// <summary>
    /// A refused deck counts as success too, because that reply carries the decks and the pool that
    /// `process` hands to `Player`. Other errors remain failures.
    /// </summary>
    public override bool IsSuccess() => _error is 0 or (int)Result.CHANGE_MODE_DECK_POOL;

    /// <summary>Takes the decks and the card pool from the server if it has refused the player's deck for a sealed arena.</summary>
    public override void process(string serverResponse)
    {
        if (_error == (int)Result.CHANGE_MODE_DECK_POOL)
            Player.OnChangeModeDeckPool(modeDecks, modeDeckPool);
    }
}

public partial class PvpEndResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.totalPlayCount = totalPlayCount;
        ShopManager.Instance.Parse_ResponseSpotGoods(spotGoods);
        Player.Parse_ResponseCard(cards);
    }
}

public partial class AIEndResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.totalPlayCount = totalPlayCount;
        ShopManager.Instance.Parse_ResponseSpotGoods(spotGoods);
        MainSystem.LogManager.AIGroupIDNext = aiGroupId;
        // `LogAIType` is state kept from the announcement of the match, not part of this reply. It
        // must keep its value until here, or this log is skipped.
        if (MainSystem.LogManager.LogAIType == Orvick.VelmoraSDK.LogManager.AIType.FRISTAI)
            MainSystem.LogManager.SendLog_FirstAiMatchGameEnd();
    }
}

public partial class GameModeEndResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.SetMode(mode);
        Player.totalPlayCount = totalPlayCount;
    }
}

public partial class TutorialClearResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.Parse_ResponseCard(cards);
        // The result stays in the reply, so code that holds the reply can read it after `Player`
        // has been updated.
        modifyItems = Player.Parse_ResponseItemWithReturn(items, true);
        modifyChargedItems = Player.Parse_ResponseChargedItem(chargedItems, _now, true);
    }
}

public partial class TrainingSaveResponse
{
    /// <summary>Doesn't call the base method, which also updates rank and pass. Training changes neither.</summary>
    public override void process(string serverResponse)
    {
        modifyItems = Player.Parse_ResponseItemWithReturn(items, true);
        modifyCards = Player.Parse_ResponseCardWithReturn(cards);
        Player.Parse_ResponseQuest(quests, _now, false);
        CardTrainingManager.Instance.AddTrainingClearInfo(cardTraining);
    }
}
