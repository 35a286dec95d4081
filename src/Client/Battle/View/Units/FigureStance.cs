namespace RuneClash.Battle;

/// <summary>
/// How a figure is held so that the viewer sees its face: larger than life, turned towards him, its body leaning back. Only the
/// picture is changed; where the unit stands and looks stays with the rules.
/// </summary>
public sealed class FigureStance : Component
{
    private const float Degrees = MathF.PI / 180;
    private const float FlinchTime = 0.28f;
    private const float FlinchTilt = 18;

    /// <summary>Whoever looks away from the viewer shows this share of what he turned beyond his profile.</summary>
    private const float AwayShare = 0.6f;

    /// <summary>Seconds in which a figure comes round that shows its other side from now on.</summary>
    private const float ComeRound = 0.2f;

    public float size = 1.35f;

    /// <summary>Most that a figure is turned away from its heading, in degrees.</summary>
    public float turn = 55;

    public float lean = 16;

    private static int viewedFrame = -1;
    private static float viewerHeading = 90;

    private Transform? model;
    private Transform? body;
    private Quat shownFor;
    private float shownViewer = float.NaN;
    private float flinchLeft;
    private bool shownMirrored;
    private float shownSide = 1;

    /// <summary>Degrees to the viewer, those from which the figure comes round, and how much of that way lies behind it.</summary>
    private float shownTurn;
    private float turnedFrom;
    private float cameRound = 1;

    /// <summary>From the field to the viewer.</summary>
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

    /// <summary>Each frame; costs nothing while nobody turns.</summary>
    public void Face(Quat heading, bool isMirrored)
    {
        if (flinchLeft > 0)
        {
            flinchLeft = MathF.Max(0, flinchLeft - Clock.Delta);
            float share = flinchLeft / FlinchTime;
            Lean(lean + FlinchTilt * share * share);
        }
        if (model == null || (heading == shownFor && ViewerHeading == shownViewer && isMirrored == shownMirrored && cameRound == 1))
            return;
        bool isNew = float.IsNaN(shownViewer);
        (shownFor, shownViewer, shownMirrored) = (heading, ViewerHeading, isMirrored);
        Vec3 ahead = Vec3.Transform(Vec3.UnitZ, heading);
        float yaw = MathF.Atan2(ahead.X, ahead.Z) / Degrees;
        float away = Turned(MathF.IEEERemainder(yaw - shownViewer, 360), isNew);
        model.LocalRotation = Quat.CreateFromAxisAngle(Vec3.UnitY, (isMirrored ? -away : away) * Degrees);
    }

    /// <summary>The pool lends it to somebody else.</summary>
    protected override void HookEnabled() => shownViewer = float.NaN;

    /// <param name="heading">0 = to the viewer.</param>
    private float Turned(float heading, bool atOnce)
    {
        float side = shownSide;
        // who walks straight away keeps the side that he showed, else he would flip at every step
        if (MathF.Abs(heading) < 150)
            shownSide = heading < 0 ? -1 : 1;
        else if (heading * shownSide < 0)
            heading += shownSide * 360;
        float from = MathF.Abs(heading);
        float shown = from <= 90 ? from - turn * MathF.Sin(from * Degrees) : 90 - turn + (from - 90) * AwayShare;
        if (side != shownSide)
            (turnedFrom, cameRound) = (shownTurn, 0);
        // past the viewer, so that he sees the face meanwhile
        cameRound = atOnce ? 1 : MathF.Min(1, cameRound + Clock.Delta / ComeRound);
        shownTurn = turnedFrom + (shownSide * shown - turnedFrom) * cameRound;
        return shownTurn - heading;
    }

    /// <summary>A blow throws the body back for a moment.</summary>
    public void Flinch() => flinchLeft = FlinchTime;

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
