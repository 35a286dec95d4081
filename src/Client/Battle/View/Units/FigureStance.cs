namespace RuneClash.Battle;

/// <summary>
/// Holds a figure so that the viewer sees more of its face: enlarged, turned towards the viewer, and with its body leaning back. Position
/// and direction of the unit don't change.
/// </summary>
public sealed class FigureStance : Component
{
    private const float Degrees = MathF.PI / 180;
    private const float FlinchSeconds = 0.28f;
    private const float FlinchDegrees = 18;

    /// <summary>
    /// When a unit turns more than 90 degrees away from the viewer, its figure shows only this share of the angle beyond 90 degrees.
    /// </summary>
    private const float AwayShare = 0.6f;

    /// <summary>Seconds in which a figure turns round when it begins to show its other side.</summary>
    private const float TurnRoundSeconds = 0.2f;

    public float size = 1.35f;

    /// <summary>Degrees by which a figure is turned towards the viewer when its unit is seen from the side.</summary>
    public float turn = 55;

    /// <summary>Degrees by which the body leans back.</summary>
    public float lean = 16;

    private static int viewedFrame = -1;
    private static float viewerHeading = 90;

    private Transform? model;
    private Transform? body;
    private Quat shownFor;
    private float shownViewer = float.NaN;
    private float flinchLeft;
    private bool shownMirrored;

    /// <summary>The side that the figure shows to the viewer: the sign of the angle between the unit's direction and the viewer.</summary>
    private float shownSide = 1;

    /// <summary>Current angle between the figure and the direction to the viewer, in degrees.</summary>
    private float shownTurn;

    /// <summary>Value of <see cref="shownTurn"/> when the figure began to show its other side.</summary>
    private float turnedFrom;

    /// <summary>Share of the way to the other side that is done. 1 = the figure isn't turning round.</summary>
    private float turnRoundShare = 1;

    /// <summary>Direction from the board to the viewer, in degrees.</summary>
    private static float ViewerHeading
    {
        get
        {
            if (viewedFrame == Clock.Frame)
                return viewerHeading;
            viewedFrame = Clock.Frame;
            if ((SceneGame.Instance?.mainCamera.OrNone() ?? Field()) is { } camera)
                viewerHeading = MathF.Round(camera.Transform.Euler.Y + 180) % 360;
            return viewerHeading;
        }
    }

    public void Bind(SceneObject figure)
    {
        model = figure.Transform;
        model.LocalScale = new Vec3(size);
        body = figure.Named("lean")?.Transform;
        shownViewer = float.NaN;
        Lean(lean);
    }

    /// <summary>Call this in each frame. Turns the figure with its unit and with the camera, and lets a flinch fade.</summary>
    public void Face(Quat heading, bool isMirrored)
    {
        if (flinchLeft > 0)
        {
            flinchLeft = MathF.Max(0, flinchLeft - Clock.Delta);
            float share = flinchLeft / FlinchSeconds;
            Lean(lean + FlinchDegrees * share * share);
        }
        bool isUnchanged = heading == shownFor && ViewerHeading == shownViewer && isMirrored == shownMirrored;
        if (model == null || (isUnchanged && turnRoundShare == 1))
            return;
        bool isNew = float.IsNaN(shownViewer);
        shownFor = heading;
        shownViewer = ViewerHeading;
        shownMirrored = isMirrored;
        Vec3 ahead = Vec3.Transform(Vec3.UnitZ, heading);
        float yaw = MathF.Atan2(ahead.X, ahead.Z) / Degrees;
        float away = Turned(MathF.IEEERemainder(yaw - shownViewer, 360), isNew);
        model.LocalRotation = Quat.CreateFromAxisAngle(Vec3.UnitY, (isMirrored ? -away : away) * Degrees);
    }

    /// <summary>The pool reuses figures for other units. NaN makes <see cref="Face"/> turn the figure at once, without animation.</summary>
    protected override void HookEnabled() => shownViewer = float.NaN;

    /// <summary>Returns the angle in degrees by which the figure is turned relative to its unit.</summary>
    /// <param name="heading">Angle between the unit's direction and the viewer. 0 = the unit looks at the viewer.</param>
    private float Turned(float heading, bool atOnce)
    {
        float side = shownSide;
        // A unit that walks straight away from the viewer keeps the side that it has shown. Otherwise its figure would flip at every step.
        if (MathF.Abs(heading) < 150)
            shownSide = heading < 0 ? -1 : 1;
        else if (heading * shownSide < 0)
            heading += shownSide * 360;
        float from = MathF.Abs(heading);
        float shown = from <= 90 ? from - turn * MathF.Sin(from * Degrees) : 90 - turn + (from - 90) * AwayShare;
        if (side != shownSide)
        {
            turnedFrom = shownTurn;
            turnRoundShare = 0;
        }
        turnRoundShare = atOnce ? 1 : MathF.Min(1, turnRoundShare + Clock.Delta / TurnRoundSeconds);
        // The angle passes 0, where the figure looks at the viewer. So he sees its face while it turns round, and not its back.
        shownTurn = turnedFrom + (shownSide * shown - turnedFrom) * turnRoundShare;
        return shownTurn - heading;
    }

    /// <summary>Throws the body back for a moment after a hit.</summary>
    public void Flinch() => flinchLeft = FlinchSeconds;

    private static SceneCamera? Field()
    {
        foreach (SceneCamera camera in SceneCamera.Live)
            if (!camera.Orthographic)
                return camera;
        return null;
    }

    private void Lean(float degrees)
    {
        if (body != null)
            body.LocalRotation = Quat.CreateFromAxisAngle(Vec3.UnitX, -degrees * Degrees);
    }
}
