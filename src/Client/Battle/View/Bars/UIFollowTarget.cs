namespace RuneClash.Battle;

/// <summary>
/// Keeps a widget above a point of the board, for example a bar above its unit. When a window shows a board as a picture, the widget
/// follows the point in that picture. Such a window sets <see cref="Stage"/>.
/// </summary>
[Order(late: 5)]
public class UIFollowTarget : Component
{
    public SceneObject? root;
    public Transform? target;
    public SceneCamera? gameCamera;
    public SceneCamera? uiCamera;
    public bool disableIfInvisible;
    public bool moveinsideIfInvisible;

    /// <summary>Distance from the camera beyond which the widget is shown smaller. 0 = it always keeps its size.</summary>
    public float scalingFactor;

    public bool ApplyToChildWhenSetVisible = true;

    private float height;
    private float halfwidth;
    private float offsetX;
    private FollowStage settings = FollowStage.Plain;
    private bool mIsVisible = true;
    private Vec3 shownPlace;

    /// <summary>
    /// Set by windows that show a board as a picture, such as the preview of a card. Returns null while the picture isn't ready.
    /// </summary>
    public static Func<FollowStage?>? Stage { get; set; }

    public Action? onVisibleChanged { get; set; }

    public void Initialize(Transform target, float height)
    {
        this.target = target;
        SetCamera();
        this.height = height;
    }

    public void SetCamera()
    {
        settings = FollowStage.Plain;
        if (SceneGame.Instance is { } scene)
        {
            gameCamera = scene.mainCamera;
            uiCamera = scene.mainUICamera ?? uiCamera;
            settings = settings with
            {
                MaxX = scene.HUD_RetouchPosMaxX,
                AddY = scene.HUD_RetouchPosY_Add,
                MultiY = scene.HUD_RetouchPosY_Multi,
                PowY = scene.HUD_RetouchPosY_Pow,
            };
        }
        else
        {
            gameCamera = gameCamera.OrNone() ?? SceneCamera.MainOfScene;
            uiCamera = uiCamera.OrNone() ?? MainSystem.uiCamera?.cachedCamera;
        }
        if (MainSystem.GameMain.IsCharPreview && Stage?.Invoke() is { } stage)
        {
            settings = stage;
            gameCamera = stage.GameCamera ?? gameCamera;
            uiCamera = stage.UiCamera ?? uiCamera;
        }
    }

    public void SetOffsetPosition(float x) => offsetX = Transform.WorldScale.X * x;

    /// <summary>Returns an additional offset for the widget, which depends on its position on the screen.</summary>
    public Vec2 GetRetouchPosition(float viewPortX, float viewPortY)
    {
        float x = (viewPortX - 0.5f) * 2 * settings.MaxX;
        float y = settings.MultiY == 0 ? 0 : (MathF.Pow(viewPortY, settings.PowY) + settings.AddY) * settings.MultiY;
        return new Vec2(x, y);
    }

    public void SetVisible(bool isVisible)
    {
        mIsVisible = isVisible;
        root.Show(isVisible);
        if (ApplyToChildWhenSetVisible)
            for (int i = 0; i < Transform.Count; i++)
                Transform[i].Obj.SetActive(isVisible);
        onVisibleChanged?.Invoke();
    }

    /// <summary>The picture in a window takes another share of the screen when the size of the screen changes.</summary>
    protected override void HookEnabled() => Display.Resized += SetCamera;

    protected override void HookDisabled() => Display.Resized -= SetCamera;

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        float width = 0;
        if (Obj.Get<UIWidget>() is { } widget)
            width = widget.width;
        else if (UiBounds.Of(Transform, inactiveToo: true) is { } bounds)
            width = bounds.Max.X - bounds.Min.X;
        halfwidth = width / 2 * Transform.WorldScale.X;
        if (!target.IsAlive())
        {
            Debug.LogErrorFormat("{0} Expected to have 'target' set to a valid transform", Obj.Name);
            Enabled = false;
        }
        return null;
    }

    protected override void HookLate() => Follow();

    /// <summary>Call this for a widget that has just appeared. Otherwise it can be visible at its former position for one frame.</summary>
    public void Follow()
    {
        if (target.OrNone() is not { } followed || gameCamera.OrNone() is not { } field)
            return;
        Vec3 view = field.ToViewport(followed.Position + new Vec3(0, height, 0));
        bool isInside = view.X is >= 0 and <= 1 && view.Y is >= 0 and <= 1;
        bool isSeen = view.Z > 0 && followed.Obj.OwnActive && (isInside || !disableIfInvisible);
        if (isSeen != mIsVisible)
            SetVisible(isSeen);
        if (isSeen)
            Place(view, isInside);
        OnUpdate(isSeen);
    }

    protected virtual void OnUpdate(bool isVisible)
    {
        if (scalingFactor <= 0 || !isVisible)
            return;
        float distance = Vec3.Distance(gameCamera!.Transform.Position, target!.Position);
        float size = MathF.Min(1, scalingFactor / MathF.Max(1e-3f, distance));
        Transform.LocalScale = new Vec3(size, size, 1);
    }

    private void Place(Vec3 view, bool isInside)
    {
        if (uiCamera.OrNone() is not { } screen)
            return;
        Vec3 place = screen.FromViewport(view);
        if (moveinsideIfInvisible && (isInside || !disableIfInvisible))
            place = MoveInside(screen, place);
        Vec2 more = GetRetouchPosition(view.X, view.Y);
        place = new Vec3(place.X + more.X, place.Y + more.Y, 0);
        if (settings.Picture.OrNone() is { } picture)
            place = place * new Vec3(settings.Share, 1) + picture.Position;
        // Ignore differences that nobody can see, because moving a widget takes time.
        if (Vec3.DistanceSquared(place, shownPlace) < 1e-10f && Transform.Position == shownPlace)
            return;
        Transform.Position = shownPlace = place;
    }

    /// <summary>
    /// Moves a widget that crosses the left or right edge of the screen back inside. Any other widget gets the offset of <see
    /// cref="SetOffsetPosition"/>.
    /// </summary>
    private Vec3 MoveInside(SceneCamera screen, Vec3 place)
    {
        Vec3 half = new(halfwidth, 0, 0);
        Vec3 left = screen.FromViewport(Vec3.Zero);
        Vec3 right = screen.FromViewport(Vec3.One);
        if (place.X - half.X < left.X)
            return place with { X = left.X + half.X };
        if (place.X + half.X > right.X)
            return place with { X = right.X - half.X };
        return place + new Vec3(offsetX, 0, 0);
    }
}

/// <summary>Where and how a board is shown, for widgets that follow points of it.</summary>
/// <param name="Picture">Shows the board inside a window. null = on the whole screen.</param>
/// <param name="Share">Width and height of the picture as shares of the screen.</param>
/// <param name="MaxX">This and the following values set the offset of <see cref="UIFollowTarget.GetRetouchPosition"/>.</param>
public sealed record FollowStage(
    SceneCamera? GameCamera,
    SceneCamera? UiCamera,
    Transform? Picture,
    Vec2 Share,
    float MaxX,
    float AddY,
    float MultiY,
    float PowY
)
{
    public static FollowStage Plain { get; } = new(null, null, null, Vec2.One, 0, 0, 0, 1);
}
