using System.Collections;

namespace RuneClash.Battle;

/// <summary>
/// Switches the battle's camera between three views: near, the whole board, and from above. The icon stands for the view that the next
/// click brings.
/// </summary>
public class ZoomBtn : Component
{
    public enum enumZoomType
    {
        None,
        ZoomIn,
        ZoomOut,
        TopView,
    }

    public GameCameraZoom? gameCameraZoom;
    public SceneObject? zoomIn_Btn;
    public SceneObject? zoomOut_Btn;
    public SceneObject? topView_Btn;
    public BoxArea?[] colliders = [];

    /// <summary>The view that the next click brings.</summary>
    public enumZoomType zoomBtnType = enumZoomType.ZoomIn;

    private enumZoomType zoomType;
    private float zoomTick;
    private float defaultzoomTime;
    private float zoomTime;
    private float prevZoom;
    private float prevOffsetZ;
    private bool isLock;

    /// <summary>true disables the button and <see cref="Turn"/>.</summary>
    public bool IsLock
    {
        get => isLock;
        set
        {
            isLock = value;
            foreach (BoxArea? area in colliders)
                if (area.IsAlive())
                    area.Enabled = !value;
        }
    }

    private static CameraManager Views => CameraManager.Instance;

    /// <param name="time">
    /// Seconds for zooming in or out completely; 0 = the usual time. The change between the whole board and the view from above takes
    /// <see cref="CameraManager.TopViewTime"/> instead.
    /// </param>
    [TrellisEventHandler]
    public void OnZoomIn(float time = 0)
    {
        Views.IsLock = false;
        Begin(enumZoomType.ZoomIn, time);
        Views.SetCameraDefaultView(false, zoomTime - zoomTick);
        ChangeButton(enumZoomType.ZoomOut);
    }

    /// <inheritdoc cref="OnZoomIn"/>
    [TrellisEventHandler]
    public void OnZoomOut(float time = 0)
    {
        Begin(enumZoomType.ZoomOut, time);
        Views.SetCameraDefaultView(false, zoomTime - zoomTick);
        ChangeButton(enumZoomType.TopView);
    }

    /// <inheritdoc cref="OnZoomIn"/>
    [TrellisEventHandler]
    public void OnTopView(float time = 0)
    {
        Begin(enumZoomType.TopView, time);
        Views.SetCameraTopView(false, zoomTime - zoomTick);
        ChangeButton(enumZoomType.ZoomIn);
    }

    /// <summary>Goes one view nearer or farther, in the order: from above, the whole board, near.</summary>
    public void Turn(bool nearer)
    {
        // the button shows the next view, so the present one is the one before it
        enumZoomType shown = zoomBtnType switch
        {
            enumZoomType.ZoomOut => enumZoomType.ZoomIn,
            enumZoomType.TopView => enumZoomType.ZoomOut,
            _ => enumZoomType.TopView,
        };
        if (IsLock || zoomType != enumZoomType.None || shown == (nearer ? enumZoomType.ZoomIn : enumZoomType.TopView))
            return;
        if (shown != enumZoomType.ZoomOut)
            OnZoomOut();
        else if (nearer)
            OnZoomIn();
        else
            OnTopView();
    }

    public void OnZoomInImmdiatly()
    {
        Views.IsLock = false;
        Views.SetCameraDefaultView(true, 0);
        JumpTo(1, enumZoomType.ZoomOut);
    }

    public void OnZoomOutImmdiatly()
    {
        LockAtRest();
        Views.SetCameraDefaultView(true, 0);
        JumpTo(0, enumZoomType.TopView);
    }

    public void OnTopViewImmdiatly()
    {
        LockAtRest();
        Views.SetCameraTopView(true, 0);
        JumpTo(0, enumZoomType.ZoomIn);
    }

    /// <summary>Shows the icon of the next view.</summary>
    public void Refresh()
    {
        if (zoomBtnType == enumZoomType.None)
            return;
        zoomIn_Btn.Show(zoomBtnType == enumZoomType.ZoomIn);
        zoomOut_Btn.Show(zoomBtnType == enumZoomType.ZoomOut);
        topView_Btn.Show(zoomBtnType == enumZoomType.TopView);
    }

    protected override IEnumerator? HookFirstRun()
    {
        defaultzoomTime = DB.Instance.ConfigData.ZOOM_SPEED;
        return null;
    }

    protected override void HookFrame()
    {
        if (zoomType == enumZoomType.None)
            return;
        if (gameCameraZoom.IsAlive())
            Move(gameCameraZoom, zoomTick / zoomTime);
        // the viewer can also zoom while a replay is paused
        zoomTick += Clock.UnscaledDelta;
    }

    private void Move(GameCameraZoom zoom, float share)
    {
        bool arrives = share >= 1;
        if (zoomType == enumZoomType.ZoomIn)
        {
            zoom.ZOOM_VALUE = arrives ? 1 : float.Lerp(prevZoom, 1, share);
        }
        else
        {
            zoom.ZOOM_VALUE = arrives ? 0 : prevZoom * (1 - share);
            if (arrives)
                LockAtRest();
            else
                Views.SetCameraPositionZ(prevOffsetZ * (1 - share));
        }
        if (!arrives)
            return;
        zoomTick = zoomTime;
        zoomType = enumZoomType.None;
    }

    /// <summary>Starts to zoom. If a part of the way is already done, it takes less time.</summary>
    private void Begin(enumZoomType to, float time)
    {
        prevOffsetZ = Views.OffsetZ;
        if (!gameCameraZoom.IsAlive())
            return;
        zoomTime = time > 0 ? time : defaultzoomTime;
        prevZoom = gameCameraZoom.ZOOM_VALUE;
        zoomTick = zoomTime * (to == enumZoomType.ZoomIn ? prevZoom : 1 - prevZoom);
        zoomType = to;
    }

    private void ChangeButton(enumZoomType next)
    {
        ShowButton(next);
        // The next button lies in the same place. A quick second click is meant for it, so don't ignore it as a double click.
        UICamera.TakeEachClick();
    }

    private void ShowButton(enumZoomType next)
    {
        zoomBtnType = next;
        Refresh();
    }

    private void JumpTo(float zoom, enumZoomType next)
    {
        if (gameCameraZoom.IsAlive())
            gameCameraZoom.ZOOM_VALUE = zoom;
        zoomType = enumZoomType.None;
        ShowButton(next);
    }

    /// <summary>
    /// Resets the camera's position along the board before locking it, because <see cref="CameraManager.SetCameraPositionZ"/> has no effect
    /// afterwards.
    /// </summary>
    private static void LockAtRest()
    {
        Views.SetCameraPositionZ(0);
        Views.IsLock = true;
    }
}
