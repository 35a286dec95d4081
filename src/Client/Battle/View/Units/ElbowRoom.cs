namespace RuneClash.Battle;

/// <summary>
/// Moves the figures of a crowd apart, so that all can be seen. The rules let units stand closer together than their figures are wide.
/// Units themselves are never moved.
/// </summary>
internal sealed class ElbowRoom
{
    /// <summary>Greatest distance by which a figure is moved.</summary>
    private const float MostAside = 1.7f;

    /// <summary>Opponents are kept farther apart than allies by this factor, so that the two sides of a fight can be told apart.</summary>
    private const float BetweenSides = 1.15f;

    /// <summary>
    /// A figure hides more of a unit behind it than of one beside it. Distances along the line of sight (x) therefore count only with this
    /// share.
    /// </summary>
    private const float DepthShare = 0.7f;

    /// <summary>Figures move mainly to the side. Their movement along the line of sight is reduced to this share.</summary>
    private const float SideStep = 0.4f;

    /// <summary>Distance that a figure moves per second, as a multiple of its <see cref="push"/>.</summary>
    private const float PushSpeed = 7;

    /// <summary>Strength with which a figure is pulled back to its unit, as a share of its offset.</summary>
    private const float PullBack = 0.1f;

    private static readonly List<ElbowRoom> Crowd = [];
    private static int lastFrame = -1;

    private readonly UnitActor figure;
    private readonly float radius;
    private Vec2 place;
    private Vec2 push;
    private bool isFixed;
    private bool isThere;
    private enumTeam side;

    public ElbowRoom(UnitActor figure)
    {
        this.figure = figure;
        radius = figure.standRadius;
    }

    /// <summary>Offset of the figure from its unit's position, along x and z.</summary>
    public Vec2 Aside { get; private set; }

    public void Enter()
    {
        Aside = Vec2.Zero;
        isThere = false;
        if (radius > 0 && !Crowd.Contains(this))
            Crowd.Add(this);
    }

    public void Leave()
    {
        // The pool can use the figure as the preview of a card next. That stands exactly where the player points.
        Aside = Vec2.Zero;
        Crowd.Remove(this);
    }

    /// <summary>
    /// Call this in each frame for each unit. The first call in a frame moves the figures of all units in the crowd, except those of
    /// structures, Heralds and dead units.
    /// </summary>
    public void Follow(Unit unit, Vec3 position)
    {
        place = new Vec2(position.X, position.Z);
        isFixed = unit.IsStructureType || unit.UnitProp.UNIT_TYPE == enumUnitType.HERALD;
        isThere = !unit.IsDead;
        side = unit.Team;
        if (lastFrame == Clock.Frame)
            return;
        lastFrame = Clock.Frame;
        MakeRoom(MathF.Min(1, Clock.Delta * PushSpeed));
    }

    private static void MakeRoom(float share)
    {
        for (int i = Crowd.Count - 1; i >= 0; i--)
        {
            if (!Crowd[i].figure.IsAlive())
                Crowd.RemoveAt(i);
            else if (!Crowd[i].figure.Obj.Active)
                // hidden, for example because its unit has another shape
                Crowd[i].isThere = false;
        }
        for (int i = 0; i < Crowd.Count; i++)
        for (int j = i + 1; j < Crowd.Count; j++)
            if (Crowd[i].isThere && Crowd[j].isThere)
                PushApart(Crowd[i], Crowd[j]);
        foreach (ElbowRoom one in Crowd)
        {
            if (!one.isFixed && one.isThere)
            {
                Vec2 aside = one.Aside + (one.push - one.Aside * PullBack) * share;
                one.Aside = aside.LengthSquared() > MostAside * MostAside ? Vec2.Normalize(aside) * MostAside : aside;
            }
            one.push = Vec2.Zero;
        }
    }

    private static void PushApart(ElbowRoom one, ElbowRoom other)
    {
        float room = (one.radius + other.radius) * (one.side == other.side ? 1 : BetweenSides);
        Vec2 gap = other.place + other.Aside - one.place - one.Aside;
        if (MathF.Abs(gap.Y) >= room || MathF.Abs(gap.X) * DepthShare >= room || (one.isFixed && other.isFixed))
            return;
        float distance = new Vec2(gap.X * DepthShare, gap.Y).Length();
        if (distance >= room)
            return;
        Vec2 way = new(gap.X * SideStep, gap.Y);
        // move one to the left and one to the right when both stand at the same position
        way = way.LengthSquared() > 1e-4f ? Vec2.Normalize(way) : Vec2.UnitY;
        way *= room - distance;
        if (!one.isFixed)
            one.push -= other.isFixed ? way : way / 2;
        if (!other.isFixed)
            other.push += one.isFixed ? way : way / 2;
    }
}
