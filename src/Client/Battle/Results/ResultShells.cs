namespace RuneClash.Battle;

/// <summary>
/// Base class for the windows that show the result of a battle. The back key leaves the battle. <see cref="MainSystem.ProcessBackButton"/>
/// does that, so <see cref="onBack"/> returns true, which means that the window has not handled the key.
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
