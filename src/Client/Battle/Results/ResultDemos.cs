namespace RuneClash.Battle;

/// <summary>Demos of the window that shows a change of rank.</summary>
public static class ResultDemos
{
    [Demo]
    public static void Climb() => Change(4, 5);

    [Demo]
    public static void Fall() => Change(5, 4);

    /// <summary>The cards that a new rank unlocks.</summary>
    [Demo]
    public static void NewCards()
    {
        Change(4, 5);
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
            if (to > from)
                view.OnRankUp(before, after, from, to, null);
            else
                view.OnRankDown(before, after, topBefore: from, topAfter: from, null);
        });
        Run(20);
    }

    private static void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
            Engine.Step(1 / 30.0);
    }
}
