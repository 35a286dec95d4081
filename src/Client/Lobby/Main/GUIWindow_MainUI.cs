namespace RuneClash.Lobby;

/// <summary>The lobby itself: the first window of its scene, and the one that opens when the last other one closes.</summary>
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

    /// <summary>Nobody waits for an opponent behind the player's back.</summary>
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
