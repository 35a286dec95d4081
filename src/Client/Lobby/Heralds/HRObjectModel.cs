namespace RuneClash.Lobby;

/// <summary>Shows the figure of a Herald in a window.</summary>
public class HRObjectModel : Component
{
    /// <summary>Seconds of loading before the player sees <see cref="_modelLoadingToggle"/>.</summary>
    private const float Patience = 0.3f;

    public Transform? _hrObjectRoot;

    /// <summary>Tells the player that the figure is being loaded.</summary>
    public SceneObject? _modelLoadingToggle;

    public DragRotateCollider? _modelCollider;

    private CardPortraitProperty? portrait;
    private float waited;

    public void SetData(int cardID, int skinID) => SetData(DB_OutGame.Instance.FindCardPortrait(cardID, skinID));

    public void SetData(CardPortraitProperty? prop) => Refresh(prop);

    /// <param name="prop">The figure to show. null means the one that was shown last.</param>
    public void Refresh(CardPortraitProperty? prop)
    {
        if (!Obj.Active)
            return;
        portrait = prop ?? portrait;
        if (portrait is not { } row)
            return;
        SceneLobby.InitAndShowHR(row.LOBBY_PREFAB, _hrObjectRoot, _modelCollider, static shown => shown.DragObjectContainerTouch());
        waited = 0;
        _modelLoadingToggle.Show(false);
    }

    protected override void HookFrame()
    {
        waited = SceneLobby.HRManager?.IsExpected(_hrObjectRoot) == true ? waited + Clock.Delta : 0;
        _modelLoadingToggle.Show(waited > Patience);
    }

    /// <summary>Shows the figure again after a page has covered its window, also behind a popup above this window.</summary>
    protected override void HookEnabled() => Refresh(null);

    protected override void HookDisabled() => SceneLobby.HideHRObject(_hrObjectRoot);
}
