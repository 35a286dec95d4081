namespace RuneClash.Ui;

/// <summary>Dims what lies below a popup; at the two better qualities it gets soft, too.</summary>
public sealed class PopupGround : Component
{
    /// <summary>Seconds in which what lies below gets dark, and light again.</summary>
    private const float DimTime = 0.16f;

    /// <summary>Seconds in which the next of several messages comes: between them the light does not flash up.</summary>
    private const float Pause = 0.07f;

    /// <summary>Never quite 0: the picture of what lies below ends where this ground is drawn.</summary>
    private const float FaintestDim = 0.01f;

    public Panel? panel;
    public SceneObject? dark;
    public SceneObject? soft;
    public UITexture? picture;

    /// <summary>Which picture it shows.</summary>
    public int number;

    public int depth => panel.OrNone()?.depth ?? 0;

    /// <summary>It has faded in.</summary>
    public bool IsFull => panel.OrNone()?.alpha == 1;

    /// <summary>Dims all that lies below that depth.</summary>
    /// <param name="isHidden">Another ground still covers it: nobody would see it come.</param>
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

    private void Fade(float wanted)
    {
        AlphaTween? running = Obj.Get<AlphaTween>();
        if ((running is { IsLive: true } ? running.to : panel!.alpha) == wanted)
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
        if (isSoft)
            Behind.Take((picture!.mainTexture = Behind.Pictures[number])!);
    }
}
