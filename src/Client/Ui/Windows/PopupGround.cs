namespace RuneClash.Ui;

/// <summary>Dims everything behind a popup, and blurs it at high and middle quality.</summary>
public sealed class PopupGround : Component
{
    /// <summary>Seconds in which the screen gets dark or light.</summary>
    private const float DimTime = 0.16f;

    /// <summary>Seconds before the screen gets light again. It stays dark if another popup opens in this time.</summary>
    private const float Pause = 0.07f;

    /// <summary>
    /// Alpha with which this background begins to fade in. The blurred picture contains everything that is drawn before the background.
    /// With alpha 0 the background would not be drawn, and the picture would also contain the popup.
    /// </summary>
    private const float FaintestDim = 0.01f;

    public Panel? panel;
    public SceneObject? dark;
    public SceneObject? soft;
    public UITexture? picture;

    /// <summary>Index of this ground's blurred picture in <see cref="Behind.Pictures"/>.</summary>
    public int number;

    public int depth => panel.OrNone()?.depth ?? 0;

    /// <summary>Whether the ground has faded in completely.</summary>
    public bool IsFull => panel.OrNone()?.alpha == 1;

    /// <summary>Dims everything behind this depth.</summary>
    /// <param name="isHidden">Whether another <see cref="PopupGround"/> still covers this one, so that it needs no fade.</param>
    public void Show(int below, bool isHidden)
    {
        if (!panel.IsAlive())
            return;
        if (!Obj.OwnActive || depth != below)
        {
            TakePicture();
            (panel.depth, panel.alpha) = (below, isHidden ? 1 : FaintestDim);
            Obj.SetActive(true);
        }
        Fade(1);
    }

    public void Hide()
    {
        if (panel.IsAlive() && Obj.OwnActive)
            Fade(0);
    }

    /// <summary>Takes another picture when the size of the window changes, because the old one would be distorted.</summary>
    protected override void HookEnabled() => Display.Resized += TakePicture;

    protected override void HookDisabled() => Display.Resized -= TakePicture;

    private void Fade(float wanted)
    {
        AlphaTween? running = Obj.Get<AlphaTween>();
        float goal = running is { IsLive: true } ? running.to : panel!.alpha;
        if (goal == wanted)
            return;
        AlphaTween fade = AlphaTween.Begin(Obj, DimTime, wanted);
        fade.delay = wanted == 0 ? Pause : 0;
        fade.onFinished.Clear();
        if (wanted == 0)
            fade.onFinished.Add(() => Obj.SetActive(false));
    }

    private void TakePicture()
    {
        bool isSoft = UserData.Option_Quality <= (int)enumQuality.Middle && picture.IsAlive();
        dark.Show(!isSoft);
        soft.Show(isSoft);
        if (!isSoft)
            return;
        Texture blurred = Behind.Pictures[number];
        picture!.mainTexture = blurred;
        Behind.Take(blurred);
    }
}
