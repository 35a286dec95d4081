namespace RuneClash.Tutorial;

/// <summary>
/// Highlights a part of the screen. The bright area shrinks from the whole screen to that part, and then can get a frame.
/// </summary>
public sealed class TutorialHighlighSlot : Component
{
    /// <summary>Seconds from the end of the movement until the frame appears.</summary>
    private const float HIGHLIGHT_DELAY_EDGE = 0.3f;

    // by how many units the frame is larger than the bright area
    private const int EdgeWidth = 38;
    private const int EdgeHeight = 40;

    /// <summary>The bright area. The dark areas around it are anchored to it.</summary>
    public UIWidget? _tex;
    public UISprite? _edgeSprite;

    private UIWidget? target;
    private Vec2 addSize;
    private Vec2 size;
    private Vec3 pos;
    private bool fixWidget;
    private bool isEdge = true;
    private float duration;
    private float delta;

    public void SetData(UIWidget? widget, Vec2 addSize, string texName, float duration, bool fixWidget, bool edge)
    {
        if (!widget.IsAlive())
            return;
        target = widget;
        this.addSize = addSize;
        this.fixWidget = fixWidget;
        Calculate();
        Begin(texName, duration, edge);
    }

    protected override void HookFrame()
    {
        if (duration <= 0)
        {
            // the target may still be moving
            if (!fixWidget && target.IsAlive())
                Frame();
            return;
        }
        delta += Clock.Delta;
        if (!fixWidget && target.IsAlive())
            Calculate();
        float share = float.Clamp(delta / duration, 0, 1);
        Vec2 screen = MainSystem.GUIMgr.GetRealScreenSize();
        Place(pos * share, Vec2.Lerp(screen, size, share));
        if (delta >= duration + HIGHLIGHT_DELAY_EDGE)
            ShowEdge();
    }

    private void Begin(string texName, float duration, bool edge)
    {
        this.duration = duration;
        isEdge = edge;
        delta = 0;
        if (texName != "" && _tex is UITexture picture && MainSystem.TextureManager.GetTexture(texName) is { } own)
            picture.mainTexture = own;
        _edgeSprite.Show(false);
        if (duration <= 0)
            ShowEdge();
        else
            Place(Vec3.Zero, MainSystem.GUIMgr.GetRealScreenSize());
    }

    private void ShowEdge()
    {
        delta = duration = 0;
        Frame();
        _edgeSprite.Show(isEdge);
        if (_edgeSprite.IsAlive() && isEdge)
            _edgeSprite.Resize((int)size.X + EdgeWidth, (int)size.Y + EdgeHeight);
    }

    private void Frame()
    {
        if (target.IsAlive())
            Calculate();
        Place(pos, size);
    }

    private void Calculate()
    {
        Vec3[] corners = target!.worldCorners;
        if (Transform.Parent is not { } room)
            return;
        Vec3 low = room.ToLocal(corners[0]);
        Vec3 high = room.ToLocal(corners[2]);
        pos = (low + high) / 2;
        size = new Vec2(MathF.Abs(high.X - low.X), MathF.Abs(high.Y - low.Y)) + addSize;
    }

    private void Place(Vec3 at, Vec2 measure)
    {
        if (!_tex.IsAlive())
            return;
        if (_tex.width == (int)measure.X && _tex.height == (int)measure.Y && _tex.Transform.LocalPosition == at)
            return;
        _tex.Transform.LocalPosition = at;
        _tex.Resize((int)measure.X, (int)measure.Y);
        UiRect.AnchorAll(Transform);
    }
}
