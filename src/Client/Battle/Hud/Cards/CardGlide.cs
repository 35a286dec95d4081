namespace RuneClash.Battle;

/// <summary>
/// Lets the visible part of a card follow the card with a delay and tilt towards the movement, as if it had weight. Belongs on the card's
/// <see cref="BaseGameCard.rootObject"/>. The card itself, which takes the touches, moves at once.
/// </summary>
[Order(late: 6)] // after the components that move the card
public sealed class CardGlide : Component
{
    /// <summary>Seconds until the visible part has nearly caught up with a card that is dragged.</summary>
    public float followTime = 0.06f;

    /// <summary>
    /// Seconds until the visible part has nearly caught up with a card that is not dragged, for example one that returns to the hand.
    /// </summary>
    public float homeTime = 0.2f;

    /// <summary>Distance by which a card is raised while it is dragged.</summary>
    public float hang = 40;

    /// <summary>Degrees of tilt for each 100 units that the visible part is to the left or right of the card.</summary>
    public float lean = 9;

    /// <summary>Largest tilt in degrees.</summary>
    public float mostLean = 7;

    private const float AtRest = 0.05f;

    private Vec3 rest;
    private Vec3 seen;
    private float lifted;
    private bool isResting = true;
    private bool isNew = true;

    private GameCard? card;

    protected override void HookCreated()
    {
        card = Transform.Parent?.Obj.Get<GameCard>();
        rest = Transform.LocalPosition;
    }

    protected override void HookEnabled()
    {
        Appear();
        Display.Resized += Appear;
    }

    protected override void HookDisabled() => Display.Resized -= Appear;

    protected override void HookLate()
    {
        Vec3 place = Place;
        bool isCarried = card is { IsHeldAway: true };
        if (isNew)
        {
            seen = place;
            if (!isCarried)
                lifted = 0;
            isNew = false;
        }
        if (isResting && !isCarried && place == seen)
            return;
        float time = isCarried ? followTime : homeTime;
        float share = 1 - MathF.Exp(-3 * Clock.UnscaledDelta / time);
        seen = Vec3.Lerp(seen, place, share);
        lifted = float.Lerp(lifted, isCarried ? hang : 0, share);
        Vec3 behind = seen - place;
        isResting = !isCarried && behind.LengthSquared() < AtRest && lifted < AtRest;
        if (isResting)
        {
            seen = place;
            behind = Vec3.Zero;
            lifted = 0;
        }
        Transform.LocalPosition = rest + behind + new Vec3(0, lifted, 0);
        float angle = float.Clamp(behind.X * lean / 100, -mostLean, mostLean);
        Transform.LocalRotation = Quat.CreateFromAxisAngle(Vec3.UnitZ, angle * MathF.PI / 180);
    }

    private Vec3 Place => Transform.Parent?.Position ?? Vec3.Zero;

    /// <summary>
    /// Puts the visible part on the card at once. A card that appears again must not glide from the place where it was hidden. When the size
    /// of the window changes, the picture behind a popup is taken before a glide could end.
    /// </summary>
    private void Appear() => isNew = true;
}
