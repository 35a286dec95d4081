/*
 * Runs a pooled gauge that stays over a fixed point of the battle while the camera moves. Show
 * starts it, then HookFrame fills the gauge, plays a closing clip and returns the object to
 * GameObjectPool. SetCameras has to come before Show, because without both cameras the gauge isn't
 * moved to its point.
 */
namespace RuneClash.Battle;

/// <summary>A gauge at the place where a unit is about to appear. It is full when the unit comes.</summary>
public sealed class SummonTimer : Component
{
    public enum TimerSequence
    {
        BeginTimer = 1,
        BeginTimeOverAni = 2,
        End = 3,
    }

    public UISprite? sprGauge;
    public ClipPlayer? timeoverAni;
    public bool isEnabled = true;

    private TimerSequence timerState = TimerSequence.End;
    private float pastTimeSec;
    private float totalTimeSec;
    private Vec3 summonWorldPosition;
    private SceneCamera? gameCamera;
    private SceneCamera? uiCamera;

    public void SetCameras(SceneCamera? gameCamera, SceneCamera? uiCamera)
    {
        this.gameCamera = gameCamera;
        this.uiCamera = uiCamera;
    }

    /// <param name="isAlly">Not used: `gaugeColor` shows the side.</param>
    public void Show(float seconds, Transform parent, bool isAlly, Color gaugeColor, Vec3 worldPosition)
    {
        // The object is returned here because the state isn't started, so HookFrame would not
        // return it later.
        if (!isEnabled)
        {
            GameObjectPool.Return(Obj);
            return;
        }
        summonWorldPosition = worldPosition;
        Transform.SetParent(parent, keepPlace: false);
        Obj.SetLayerDeep(parent.Obj.Layer);
        Transform.LocalScale = Vec3.One;
        pastTimeSec = 0;
        totalTimeSec = seconds;
        timerState = TimerSequence.BeginTimer;
        if (sprGauge.IsAlive())
        {
            sprGauge.color = gaugeColor;
            sprGauge.fillAmount = 0;
        }
        Obj.SetActive(true);
        FollowCamera();
    }

    public void FollowCamera()
    {
        if (!gameCamera.IsAlive() || !uiCamera.IsAlive())
            return;
        Vec3 seen = gameCamera.ToViewport(summonWorldPosition);
        // The depth seen by the game camera is dropped, which keeps the gauge in the plane Z = 0.
        Transform.Position = uiCamera.FromViewport(seen with { Z = 0 }) with { Z = 0 };
    }

    public void HideTimer()
    {
        // The object is reused, so the clip goes back to its beginning before the next timer.
        if (timeoverAni.IsAlive())
        {
            timeoverAni.Rewind();
            timeoverAni.Sample();
            timeoverAni.Stop();
        }
        GameObjectPool.Return(Obj);
    }

    protected override void HookFrame()
    {
        FollowCamera();
        // after the end of the battle no unit appears any more
        if (timerState != TimerSequence.End && MainSystem.GameMain.IsGameOver)
        {
            timerState = TimerSequence.End;
            HideTimer();
            return;
        }
        if (timerState == TimerSequence.BeginTimer)
        {
            pastTimeSec += Clock.Delta;
            // After 0.5 of 2 seconds the gauge is at 0.25. A total of 0 counts as full at once,
            // which avoids a division by zero.
            float fill = totalTimeSec > 0 ? float.Clamp(pastTimeSec / totalTimeSec, 0, 1) : 1;
            if (sprGauge.IsAlive())
                sprGauge.fillAmount = fill;
            if (fill < 1)
                return;
            timerState = TimerSequence.BeginTimeOverAni;
            timeoverAni.OrNone()?.Play();
        }
        else if (timerState == TimerSequence.BeginTimeOverAni && timeoverAni.OrNone()?.Playing() != true)
        {
            // Without a living clip the timer ends in the frame after the gauge is full.
            timerState = TimerSequence.End;
            HideTimer();
        }
    }
}
