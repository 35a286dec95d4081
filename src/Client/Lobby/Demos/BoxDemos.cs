using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Boxes that wins fill.</summary>
public static class BoxDemos
{
    /// <summary>A box of seven things: the second page follows.</summary>
    [Demo]
    public static void BoxOpens()
    {
        Begin();
        CardProperty[] cards = [.. DB.Instance.FindCardPropertyListWithUnlockRank(2)];
        MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window => window.GetUI<PopupRewardBox>()!.Init(
            [new() { type = REWARD_TYPE.ITEM, id = UserData.GoldItemId, amount = 140, receive = 140 }, .. cards.Take(5).Select(static (card, i) => new Reward { type = REWARD_TYPE.CARD, id = card.CARD_ID, amount = 2 + i, isNew = i == 2 })],
            DB_OutGame.Instance.FindRandomBoxInfoProperty(2000003),
            null));
        Run(150);
    }

    [Demo]
    public static void AllBoxes()
    {
        Begin();
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRankRewardInformation>();
        Run(20);
    }

    private static void Begin()
    {
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Run(3);
        DemoPlayer.SignIn();
    }

    private static void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
            Engine.Step(1 / 30.0);
    }
}
