namespace RuneClash.Battle;

/// <summary>
/// What is seen of a card follows the card a little later and leans into the way, as if it had weight. It stands on the card's root;
/// the card itself, which takes the touches, is always exactly at its place.
/// </summary>
[Order(late: 6)] // once whatever carries the card has found its place
public sealed class CardGlide : Component
{
    /// <summary>Seconds in which it catches up with the finger, and in which it flies home.</summary>
    public float followTime = 0.06f;
    public float homeTime = 0.2f;

    /// <summary>A carried card hangs so far above the finger.</summary>
    public float hang = 40;

    /// <summary>Degrees for a lag of 100 units, and at most.</summary>
    public float lean = 9;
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

    /// <summary>Hidden in mid-drag, it comes back where the finger is.</summary>
    protected override void HookEnabled() => isNew = true;

    protected override void HookLate()
    {
        Vec3 place = Place;
        if (isNew)
            (seen, isNew) = (place, false);
        bool isCarried = card is { IsHeldAway: true };
        if (isResting && !isCarried && place == seen)
            return;
        float time = isCarried ? followTime : homeTime;
        float share = 1 - MathF.Exp(-3 * Clock.UnscaledDelta / time);
        seen = Vec3.Lerp(seen, place, share);
        lifted = float.Lerp(lifted, isCarried ? hang : 0, share);
        Vec3 behind = seen - place;
        isResting = !isCarried && behind.LengthSquared() < AtRest && lifted < AtRest;
        if (isResting)
            (seen, behind, lifted) = (place, Vec3.Zero, 0);
        Transform.LocalPosition = rest + behind + new Vec3(0, lifted, 0);
        float angle = float.Clamp(behind.X * lean / 100, -mostLean, mostLean);
        Transform.LocalRotation = Quat.CreateFromAxisAngle(Vec3.UnitZ, angle * MathF.PI / 180);
    }

    private Vec3 Place => Transform.Parent?.Position ?? Vec3.Zero;
}
