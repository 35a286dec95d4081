namespace RuneClash.Battle;

/// <summary>
/// Shows the Herald on the result screen, with an animation that fits the outcome. He is a 3D model in front of the window and has a camera
/// of his own.
/// </summary>
public sealed class VictorStand : Component
{
    private const string Layer = "MainLobby_Character";
    private const float Depth = 4000;

    /// <summary>Seconds in which the Herald grows to his full size.</summary>
    private const float Arrival = 0.2f;

    /// <summary>The Herald's size at the beginning, as a share of the full size.</summary>
    private const float FirstSize = 0.1f;

    /// <summary>The light behind the Herald of a winner.</summary>
    public SceneObject? rays;

    /// <summary>Factor that converts lengths in the model to lengths in the window.</summary>
    public float size = 170;

    public string winClip = "victory";
    public string loseClip = "stun";
    public string drawClip = "idle";

    private SceneObject? figure;
    private SceneCamera? heraldCamera;

    public void Show(GameUser? user, BaseInGameEndUI.enumWinType outcome)
    {
        rays.Show(outcome == BaseInGameEndUI.enumWinType.Win);
        Engine.DestroyNow(figure);
        if (
            user?.Deck.HeraldCard?.UnitProp is not { } herald
            || Stage.Place("models/" + herald.MODEL, Transform.Position, 180, size * Transform.WorldScale.X, Side.Own) is not { } made
        )
            return;
        figure = made;
        made.Transform.SetParent(Transform, keepPlace: true);
        // seen a little from above
        made.Transform.LocalRotation = Quat.CreateFromYawPitchRoll(0, -0.2f, 0) * made.Transform.LocalRotation;
        made.SetLayerDeep(Layers.Find(Layer));
        Vec3 grown = made.Transform.LocalScale;
        made.Transform.LocalScale = grown * FirstSize;
        ScaleTween.Begin(made, Arrival, grown);
        ClipPlayer? clips = made.Get<ClipPlayer>();
        clips?.Play(
            outcome switch
            {
                BaseInGameEndUI.enumWinType.Win => winClip,
                BaseInGameEndUI.enumWinType.Lose => loseClip,
                _ => drawClip,
            }
        );
        AddCamera();
    }

    /// <summary>
    /// The Herald's camera draws over all windows. So it is off while a loading screen, the waiting icon or another window lies over this
    /// one.
    /// </summary>
    protected override void HookLate()
    {
        if (!heraldCamera.IsAlive())
            return;
        heraldCamera.Enabled =
            !MainSystem.IsLoadingActive()
            && !MainSystem.IsWaitingIconVisible
            && MainSystem.GUIMgr?.GetLastWindowWithoutPopupTutorial() == Obj.Above<GUIWindow>();
        // the size of the camera for windows changes with the shape of the game's window
        if (MainSystem.uiCamera?.cachedCamera is { } screen)
            heraldCamera.Size = screen.Size;
    }

    private void AddCamera()
    {
        if (heraldCamera.IsAlive() || MainSystem.uiCamera?.cachedCamera is not { } screen)
            return;
        heraldCamera = Engine.New("eye", Transform).Add<SceneCamera>();
        heraldCamera.Order = screen.Order + 1;
        heraldCamera.Layers = Layers.Mask(Layer);
        heraldCamera.Orthographic = true;
        heraldCamera.ClearsColor = false;
        float depth = Depth * Transform.WorldScale.X;
        heraldCamera.Size = screen.Size;
        heraldCamera.Near = -depth;
        heraldCamera.Far = depth;
        heraldCamera.Transform.Position = screen.Transform.Position;
    }
}
