namespace RuneClash.Lobby;

/// <summary>
/// The main window of the lobby. It opens with the scene. If another window has opened instead, it follows when no window is open any more.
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
    /// Cancels the search for an opponent, because the player has put the game into the background. No battle may begin without him.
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
