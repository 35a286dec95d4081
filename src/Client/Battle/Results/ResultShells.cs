namespace RuneClash.Battle;

/// <summary>The result of a battle about towers. The back key is the battle's own, not the window's.</summary>
public sealed class GUIWindow_InGameEndUI_TowerDestory : GUIWindow
{
    protected override void onCreate()
    {
        m_PrefabPath = "ui/InGameResult";
        base.onCreate();
    }

    public override bool onBack() => true;
}

/// <summary>Over the lobby.</summary>
public sealed class GUIWindow_InGameRankChange : PopupShell
{
    public GUIWindow_InGameRankChange() : base("ui/InGame_Rank_Change") => m_OutsideClose = false;
}
