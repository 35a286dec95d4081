namespace RuneClash.Battle;

/// <summary>
/// Shows one object of each pair in <see cref="objectList_"/>, depending on the shape of the window. Changes when the player changes that
/// shape.
/// </summary>
public class SelectActiveByAspect : Component
{
    /// <summary>
    /// When an object is shown: as soon as this component is created, or when <see cref="ShowWithActiveTime"/> is called.
    /// </summary>
    public enum ActiveTime
    {
        Awake,
        Manual,
    }

    [Authored]
    public sealed class Objects
    {
        public ActiveTime _activeTime;

        /// <summary>Shown in the default mode of <see cref="GameCameraSetting.CameraMode"/>.</summary>
        public SceneObject? _default;

        /// <summary>Shown in <see cref="ECAMERAMODE.PADMODE"/>, for narrower windows.</summary>
        public SceneObject? _pad;

        /// <summary>Plays the clip of the object when it is shown.</summary>
        public bool _playAnimation;
    }

    public Objects?[] objectList_ = [];

    private readonly HashSet<ActiveTime> shown = [];
    private ECAMERAMODE mode;

    public void ShowWithActiveTime(ActiveTime time)
    {
        shown.Add(time);
        mode = GameCameraSetting.CameraMode;
        bool isPad = mode == ECAMERAMODE.PADMODE;
        foreach (Objects? entry in objectList_)
        {
            if (entry == null || entry._activeTime != time)
                continue;
            Show(isPad ? entry._default : entry._pad, false, false);
            Show(isPad ? entry._pad : entry._default, true, entry._playAnimation);
        }
    }

    public void HideAll()
    {
        shown.Clear();
        foreach (Objects? entry in objectList_)
        {
            Show(entry?._default, false, false);
            Show(entry?._pad, false, false);
        }
    }

    protected override void HookCreated() => ShowWithActiveTime(ActiveTime.Awake);

    protected override void HookEnabled()
    {
        Display.Resized += Follow;
        Follow();
    }

    protected override void HookDisabled() => Display.Resized -= Follow;

    private void Follow()
    {
        if (mode == GameCameraSetting.CameraMode)
            return;
        foreach (ActiveTime time in shown.ToArray())
            ShowWithActiveTime(time);
    }

    private static void Show(SceneObject? obj, bool on, bool plays)
    {
        if (!obj.IsAlive())
            return;
        obj.SetActive(on);
        if (!plays || obj.Get<ClipPlayer>() is not { } player)
            return;
        player.Rewind();
        player.Play();
    }
}
