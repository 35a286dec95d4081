/*
 * Puts fixed data into the result screens and steps the engine by hand so that they play forward.
 * Gains needs the battle that HudDemos.Won sets up, while the rank demos share Change, which loads
 * the game itself and opens the rank window. NewCards continues from there with a tap.
 */
namespace RuneClash.Battle;

/// <summary>Demos of what a ranked match changes: the player's gains, and the window that shows a change of rank.</summary>
public static class ResultDemos
{
    /// <summary>A victory has brought rank points and a better place in the ranking.</summary>
    [Demo]
    public static void Gains()
    {
        HudDemos.Won();
        // Read only after HudDemos.Won, because the code relies on a bottom user being present.
        GameUser own = MainSystem.GameMain.UserManager_.BottomUser!;
        (own.Player_.rankReal, own.Player_.point) = (7, 1320);
        UserData player = MainSystem.userData;
        player.user = new();
        player.SetPvpInfo(new() { seasonPoint = own.Player_.point });
        // The two calls pass 1320 and then 1341 points, a difference of 21.
        player.SetPvpInfo(new() { seasonPoint = own.Player_.point + 21 });
        player.Parse_ResponseRanking(38, 34);
        MainSystem.HrMasteryManager_.SetPrevHr(new() { cardBaseId = own.Deck.HeraldCard!.CardBaseId, masteryPoint = 60 });
        MainSystem.GameMain.playMode = enumPlayMode.Multi;
        InGameEndUI_TowerDestory end = MainSystem.GUIMgr.GetUI<GUIWindow_InGameEndUI_TowerDestory>()!.GetUI<InGameEndUI_TowerDestory>()!;
        end.SetUserInfo(K.NetworkPackets.GAME_TYPE.pvp);
        end.SetReward([new() { itemId = UserData.RankPointItemId }], BaseInGameEndUI.enumWinType.Win, 0);
        end.SetPagePhase(InGameEndUI_TowerDestory.PagePhase.Reward);
        Run(60);
    }

    [Demo]
    public static void Climb() => Change(4, 5);

    [Demo]
    public static void Fall() => Change(5, 4);

    /// <summary>The cards that a new rank unlocks.</summary>
    [Demo]
    public static void NewCards()
    {
        Change(4, 5);
        // Change has already run 20 frames, so the tap comes after 25.
        Run(5);
        MainSystem.GUIMgr.Obj.All<InGameRankChange>().First().TapToSkip();
        Run(60);
    }

    private static void Change(int from, int to)
    {
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Run(3);
        MainSystem.Load_LogicMain();
        MainSystem.GUIMgr.ShowUI<GUIWindow_InGameRankChange>(window =>
        {
            InGameRankChange view = window.GetUI<InGameRankChange>()!;
            view.OnInit(null);
            TierRankProperty? before = DB.Instance.FindTierRankProperty(from);
            TierRankProperty? after = DB.Instance.FindTierRankProperty(to);
            // A fall passes the old rank as both top values: from 5 to 4, the top rank stays 5.
            if (to > from)
                view.OnRankUp(before, after, from, to, null);
            else
                view.OnRankDown(before, after, topBefore: from, topAfter: from, null);
        });
        Run(20);
    }

    /// <summary>
    /// Each step is a fixed 1/30 second, so 60 frames are two seconds of game time.
    /// </summary>
    private static void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
            Engine.Step(1 / 30.0);
    }
}
