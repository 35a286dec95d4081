namespace RuneClash.Battle;

/// <summary>
/// The rules let units stand closer together than their figures are wide. In a crowd each figure is shown a little beside its
/// place, so that one sees them all. Only pictures move, never units.
/// </summary>
internal sealed class ElbowRoom
{
    /// <summary>Most that a figure is moved.</summary>
    private const float Furthest = 1.7f;

    /// <summary>Opponents stand a little further apart than friends, so that a fight shows two sides.</summary>
    private const float BetweenSides = 1.15f;

    /// <summary>A figure hides more of who stands behind it than of who stands beside it: closeness counts more along the line of sight.</summary>
    private const float DepthShare = 0.7f;
    private const float SideStep = 0.4f;

    private const float Haste = 7;
    private const float HomeSickness = 0.1f;

    private static readonly List<ElbowRoom> Crowd = [];
    private static int lastFrame = -1;

    private readonly UnitActor figure;
    private readonly float radius;
    private Vec2 place;
    private Vec2 push;
    private bool isFixed;
    private bool isThere;
    private enumTeam side;

    public ElbowRoom(UnitActor figure) => (this.figure, radius) = (figure, figure.standRadius);

    /// <summary>How far beside its place the figure is shown, along x and z.</summary>
    public Vec2 Aside { get; private set; }

    public void Enter()
    {
        (Aside, isThere) = (Vec2.Zero, false);
        if (radius > 0 && !Crowd.Contains(this))
            Crowd.Add(this);
    }

    public void Leave() => Crowd.Remove(this);

    /// <summary>Each frame, once everybody's place is known.</summary>
    public void Follow(Unit unit, Vec3 position)
    {
        place = new Vec2(position.X, position.Z);
        isFixed = unit.IsStructureType || unit.UnitProp.UNIT_TYPE == enumUnitType.HERALD;
        isThere = !unit.IsDead;
        side = unit.Team;
        if (lastFrame == Clock.Frame)
            return;
        lastFrame = Clock.Frame;
        MakeRoom(MathF.Min(1, Clock.Delta * Haste));
    }

    private static void MakeRoom(float haste)
    {
        for (int i = Crowd.Count - 1; i >= 0; i--)
            if (!Crowd[i].figure.IsAlive())
                Crowd.RemoveAt(i);
        for (int i = 0; i < Crowd.Count; i++)
        for (int j = i + 1; j < Crowd.Count; j++)
            if (Crowd[i].isThere && Crowd[j].isThere)
                Part(Crowd[i], Crowd[j]);
        foreach (ElbowRoom one in Crowd)
        {
            if (!one.isFixed && one.isThere)
            {
                Vec2 aside = one.Aside + (one.push - one.Aside * HomeSickness) * haste;
                one.Aside = aside.LengthSquared() > Furthest * Furthest ? Vec2.Normalize(aside) * Furthest : aside;
            }
            one.push = Vec2.Zero;
        }
    }

    private static void Part(ElbowRoom one, ElbowRoom other)
    {
        float room = (one.radius + other.radius) * (one.side == other.side ? 1 : BetweenSides);
        Vec2 gap = other.place + other.Aside - one.place - one.Aside;
        if (MathF.Abs(gap.Y) >= room || MathF.Abs(gap.X) * DepthShare >= room || (one.isFixed && other.isFixed))
            return;
        float distance = new Vec2(gap.X * DepthShare, gap.Y).Length();
        if (distance >= room)
            return;
        Vec2 way = new(gap.X * SideStep, gap.Y);
        // two on the same spot: one to the left, one to the right
        way = way.LengthSquared() > 1e-4f ? Vec2.Normalize(way) : Vec2.UnitY;
        way *= room - distance;
        if (!one.isFixed)
            one.push -= other.isFixed ? way : way / 2;
        if (!other.isFixed)
            other.push += one.isFixed ? way : way / 2;
    }
}
