namespace RuneClash.Battle;

/// <summary>What stands over a battle that is over. The back key is the battle's own, not the window's.</summary>
public abstract class ResultShell : GUIWindow
{
    protected ResultShell(string layout) => m_PrefabPath = layout;

    public override bool onBack() => true;
}

public sealed class GUIWindow_InGameEndUI_TowerDestory() : ResultShell("ui/InGameResult");

public sealed class GUIWindow_InGameEndUI() : ResultShell("ui/InGameResult_New");

/// <summary>Over the lobby.</summary>
public sealed class GUIWindow_InGameRankChange : PopupShell
{
    public GUIWindow_InGameRankChange()
        : base("ui/InGame_Rank_Change") => m_OutsideClose = false;
}
