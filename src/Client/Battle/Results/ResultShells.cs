namespace RuneClash.Battle;

/// <summary>
/// Base class for the windows that show the result of a battle. They don't handle the back key, because
/// <see cref="MainSystem.ProcessBackButton"/> does: it leaves the battle.
/// </summary>
public abstract class ResultShell : GUIWindow
{
    protected ResultShell(string layout) => m_PrefabPath = layout;

    public override bool onBack() => true;
}

public sealed class GUIWindow_InGameEndUI_TowerDestory() : ResultShell("ui/InGameResult");

public sealed class GUIWindow_InGameEndUI() : ResultShell("ui/InGameResult_New");

/// <summary>This window is shown in the lobby.</summary>
public sealed class GUIWindow_InGameRankChange : PopupShell
{
    public GUIWindow_InGameRankChange()
        : base("ui/InGame_Rank_Change") => m_OutsideClose = false;
}
