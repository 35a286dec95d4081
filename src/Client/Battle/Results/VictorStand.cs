namespace RuneClash.Battle;

/// <summary>The player's Herald after the battle: he rejoices, or thinks it over. He stands before the window, seen by a camera of his own.</summary>
public sealed class VictorStand : Component
{
    private const string Layer = "MainLobby_Character";
    private const float Depth = 4000;

    /// <summary>Seconds in which he comes, and his size at first: the page comes out of nothing, too.</summary>
    private const float Arrival = 0.2f;
    private const float FirstSize = 0.1f;

    /// <summary>The light behind a winner.</summary>
    public SceneObject? rays;

    /// <summary>Units of the window for one of the figure.</summary>
    public float size = 170;

    public string winClip = "victory";
    public string loseClip = "stun";
    public string drawClip = "idle";

    private SceneObject? figure;
    private SceneCamera? eye;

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
        AddEye();
    }

    /// <summary>His camera draws after all windows: he would stand on the words of each that opens above his own, and before the next battle's players.</summary>
    protected override void HookLate() =>
        eye.OrNone()?.Enabled =
            !MainSystem.IsLoadingActive() && MainSystem.GUIMgr?.GetLastWindowWithoutPopupTutorial() == Obj.Above<GUIWindow>();

    private void AddEye()
    {
        if (eye.IsAlive() || MainSystem.uiCamera?.cachedCamera is not { } screen)
            return;
        eye = Engine.New("eye", Transform).Add<SceneCamera>();
        (eye.Order, eye.Layers, eye.Orthographic, eye.ClearsColor) = (screen.Order + 1, Layers.Mask(Layer), true, false);
        float depth = Depth * Transform.WorldScale.X;
        (eye.Size, eye.Near, eye.Far) = (screen.Size, -depth, depth);
        eye.Transform.Position = screen.Transform.Position;
    }
}
