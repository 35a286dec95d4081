namespace RuneClash.Lobby;

/// <summary>
/// Component of objects that belong to the pedestal in the background picture, such as the figure of a Herald. In a narrow window the
/// picture is larger, so the pedestal is lower. The component moves the object with it.
/// </summary>
public class RoomPlace : Component
{
    /// <summary>
    /// Height of the pedestal relative to the middle of the screen, if the window has the shape for which the layout was designed.
    /// </summary>
    private const float Stand = -290;

    private Vec3 place;

    protected override void HookCreated() => place = Transform.LocalPosition;

    protected override void HookEnabled()
    {
        Display.Resized += Fit;
        Fit();
    }

    protected override void HookDisabled() => Display.Resized -= Fit;

    private void Fit()
    {
        if (Obj.Above<UiRoot>() is { } root)
            Transform.LocalPosition = place + new Vec3(0, Stand * (root.activeHeight / root.designHeight - 1), 0);
    }
}
