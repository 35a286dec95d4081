namespace RuneClash.Lobby;

/// <summary>
/// Component of the pedestal in front of the background picture, and of objects that belong to it, such as the figure of a Herald. In a
/// narrow window the picture is larger, so the pedestal has to be lower. Each component moves its object down by the same distance.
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
