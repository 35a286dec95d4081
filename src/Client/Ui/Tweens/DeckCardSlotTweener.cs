namespace RuneClash.Ui;

/// <summary>
/// Brings either the cards of a deck or its Herald, which is called aura here, to the front. Both move apart, swap their depths, and slide
/// together again.
/// </summary>
public class DeckCardSlotTweener : Component
{
    /// <summary>Duration in seconds of the movement in a swap that should look immediate.</summary>
    private const float Instant = 0.001f;

    public Panel? Panel_Card;
    public Panel? Panel_Aura;
    public PositionTween? Tween_Card;
    public PositionTween? Tween_Aura;
    public List<RotationTween> Tween_CardRotation = [];
    public List<RotationTween> Tween_AuraRotation = [];

    /// <summary>Depth of the front panel, relative to the one passed to <see cref="Initialize"/>.</summary>
    public int M_FRONT_PANEL_DEPTH;

    /// <summary>Depth of the panel behind, relative to the one passed to <see cref="Initialize"/>.</summary>
    public int M_BACK_PANEL_DEPTH;

    /// <summary>Duration of the whole swap in seconds.</summary>
    public float M_SWAP_TWEEN_DURATION;

    // Positions of the part in front and of the part behind it.
    public int M_SWAP_FRONT_X;
    public int M_SWAP_FRONT_Y;
    public int M_SWAP_BACK_X;
    public int M_SWAP_BACK_Y;

    // Heights of the cards and of the Herald in the middle of a swap.
    public int M_SWAP_CARD_Y;
    public int M_SWAP_AURA_Y;

    /// <summary>Angle of the part behind, in degrees.</summary>
    public int M_SWAP_BACK_ANGLE;

    private int parentDepth;
    private Action<bool>? faceChanged;

    public bool IsSwaping { get; private set; }

    public bool IsCardFront { get; private set; }

    private PositionTween? Front => IsCardFront ? Tween_Card : Tween_Aura;

    private PositionTween? Back => IsCardFront ? Tween_Aura : Tween_Card;

    private Vec3 FrontPlace => new(M_SWAP_FRONT_X, M_SWAP_FRONT_Y, 0);

    private Vec3 BackPlace => new(M_SWAP_BACK_X, M_SWAP_BACK_Y, 0);

    /// <summary>Position, at the middle of the swap, of the part that comes to the front.</summary>
    private Vec3 FrontPassing => new(M_SWAP_BACK_X, IsCardFront ? M_SWAP_CARD_Y : M_SWAP_AURA_Y, 0);

    /// <summary>Position, at the middle of the swap, of the part that goes to the back.</summary>
    private Vec3 BackPassing => new(M_SWAP_BACK_X, IsCardFront ? M_SWAP_AURA_Y : M_SWAP_CARD_Y, 0);

    /// <param name="refreshCardCoverAct">
    /// Called in the middle of a swap, or at its start if it is immediate. true = the cards are in front now.
    /// </param>
    public void Initialize(int ownerPanelDepth, Action<bool>? refreshCardCoverAct) =>
        (parentDepth, faceChanged) = (ownerPanelDepth, refreshCardCoverAct);

    public void BeginTween(bool isCardFront, bool isImmediately)
    {
        IsCardFront = isCardFront;
        IsSwaping = !isImmediately;
        Turn(Tween_CardRotation, isCardFront);
        Turn(Tween_AuraRotation, !isCardFront);
        if (isImmediately)
        {
            SwapDepths();
            Lead(Front, FrontPassing, FrontPlace, Instant, null);
            Lead(Back, BackPassing, BackPlace, Instant, null);
            return;
        }
        if (!Front.IsAlive() || !Back.IsAlive())
        {
            IsSwaping = false;
            return;
        }
        float half = M_SWAP_TWEEN_DURATION / 2;
        Lead(Front, BackPlace, FrontPassing, half, Close);
        Lead(Back, FrontPlace, BackPassing, half, null);
    }

    private void Close()
    {
        SwapDepths();
        float half = M_SWAP_TWEEN_DURATION / 2;
        Lead(Front, FrontPassing, FrontPlace, half, () => IsSwaping = false);
        Lead(Back, BackPassing, BackPlace, half, null);
    }

    private void SwapDepths()
    {
        faceChanged?.Invoke(IsCardFront);
        if (Panel_Card.IsAlive())
            Panel_Card.depth = parentDepth + (IsCardFront ? M_FRONT_PANEL_DEPTH : M_BACK_PANEL_DEPTH);
        if (Panel_Aura.IsAlive())
            Panel_Aura.depth = parentDepth + (IsCardFront ? M_BACK_PANEL_DEPTH : M_FRONT_PANEL_DEPTH);
    }

    private static void Lead(PositionTween? tween, Vec3 from, Vec3 to, float seconds, Action? then)
    {
        if (!tween.IsAlive())
            return;
        tween.from = from;
        tween.to = to;
        tween.duration = seconds;
        tween.onFinished.Clear();
        if (then is not null)
            tween.onFinished.Add(then);
        tween.Restart();
    }

    private void Turn(List<RotationTween> tweens, bool toFront)
    {
        Vec3 back = new(0, 0, M_SWAP_BACK_ANGLE);
        foreach (RotationTween tween in tweens)
        {
            if (!tween.IsAlive())
                continue;
            tween.from = toFront ? back : Vec3.Zero;
            tween.to = toFront ? Vec3.Zero : back;
            tween.duration = M_SWAP_TWEEN_DURATION / 2;
            tween.Restart();
        }
    }
}
