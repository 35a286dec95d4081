namespace RuneClash.Battle;

// Spectators and viewers of replays see the cards of both players. For them, the hand of the player at the top of the board replaces the
// empty `GameCardManager` in the scene's layout.
public sealed partial class SceneGame
{
    private const string HandLayout = "ui/ingame/hand";

    public Transform? topCardMgr_ReplayParent;

    private bool IsWatched => GameMain_.IsReplay || GameMain_.IsObserve;

    private void ShowTopHand()
    {
        if (
            IsWatched
            && topCardMgr_ReplayParent.OrNone() is { Count: 0 } place
            && K.ResourceManager.Load<Blueprint>(HandLayout) is { } layout
        )
        {
            Engine.Destroy(topCardMgr!.Obj);
            SceneObject hand = UiTree.Add(place, layout);
            topCardMgr = hand.Get<GameCardManager>();
            inGameUI!.topCostGauge = hand.All<InGameManaGauge>(inactiveToo: true).First();
            ReplayCardUseLineManager.Instance?.Preload();
        }
        topCardMgr!.Obj.SetActive(IsWatched);
    }
}
