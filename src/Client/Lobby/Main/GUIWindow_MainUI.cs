namespace RuneClash.Lobby;

/// <summary>
/// The main window of the lobby. It opens together with the lobby. If the lobby begins with another window, such as the arena, the main
/// window opens when the player closes that one.
/// </summary>
public sealed class GUIWindow_MainUI : GUIWindow
{
    private MainUI? view;

    public GUIWindow_MainUI()
    {
        m_PrefabPath = "ui/lobby/MainUI";
        m_IsAutoBoxCollider = false;
    }

    public MainUI? GetWindowBase() => view.OrNone();

    public bool IsMatching() => GetWindowBase()?.battleProduce is { isMatching: true };

    /// <summary>
    /// Cancels the search for an opponent, for example when the player minimises the game. No battle may begin without him.
    /// </summary>
    public void ForceMatchingCancel()
    {
        if (GetWindowBase() is { battleProduce: not null } lobby)
            lobby.OnClick_MatchCancel();
    }

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.TierBG);

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        MainSystem.MainUINotLoad = false;
        OutGameBg.Instance?.Show(true);
    }

    protected override void OnInitialize()
    {
        view = GetUI<MainUI>();
        OutGameBg.Instance?.RefreshTierBgTexture();
    }
}
