namespace RuneClash.Battle;

// The camera turns around the stage in steps of 90 degrees, and zooms. The turn slows down towards its end.
public sealed partial class BTPreviewSimulator
{
    private const int PictureWidth = 1440;
    private const int PictureHeight = 810;
    private const float QuarterTurn = 90;
    private const float HalfTurn = 180;
    private const float Least = 0.01f;

    public Transform? cameraPivot;
    public SceneCamera? camera;
    public Transform? zoomRoot;

    /// <summary>Local position of <see cref="zoomRoot"/> when fully zoomed in.</summary>
    public Vec3 zoomMax;

    /// <summary>The board on which the units of the preview stand.</summary>
    public SceneObject? board;

    /// <summary>Local position of <see cref="zoomRoot"/> from which the camera sees a whole board.</summary>
    public Vec3 wholeBoard;

    public float accMoveSpeed = 5;
    public float accZoomSpeed = 5;

    private float rotateY;
    private float zoom;
    private float deltaZoom;

    public void RatateLeft() => rotateY += QuarterTurn;

    public void RatateRight() => rotateY -= QuarterTurn;

    public void ZoomIn() => deltaZoom += 1;

    public void ZoomOut() => deltaZoom -= 1;

    /// <summary>Replaces the board by one of the game's boards, and shows all of it.</summary>
    public void ShowBoard(string plane)
    {
        if (board is not { } old || Assets.Load<Blueprint>("maps/" + plane) is not { } template)
            return;
        board = Engine.Copy(template, old.Transform.Parent);
        // In a battle the camera is on the other side of the board. Without this turn, the trees around the board could hide units.
        board.Transform.LocalEuler = new(0, HalfTurn, 0);
        board.Get<GamePlane>()?.ResetColorObjectsContainor();
        Engine.Destroy(old);
        zoomRoot.OrNone()?.LocalPosition = wholeBoard;
    }

    private void TurnAndZoom(float delta)
    {
        if (MathF.Abs(rotateY) > Least && cameraPivot.IsAlive())
        {
            float step = float.Clamp(delta * rotateY * accMoveSpeed, -QuarterTurn, QuarterTurn);
            rotateY -= step;
            cameraPivot.LocalEuler += new Vec3(0, step, 0);
        }
        if (MathF.Abs(deltaZoom) <= Least)
            return;
        float share = MathF.Min(delta * accZoomSpeed, 1) * MathF.Sign(deltaZoom);
        zoom = float.Clamp(zoom + share, 0, 1);
        deltaZoom = zoom is 0 or 1 ? 0 : float.Clamp(deltaZoom - share, -1, 1);
        zoomRoot.OrNone()?.LocalPosition = zoomMax * zoom;
    }
}
