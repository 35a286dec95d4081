namespace RuneClash.Lobby;

/// <summary>
/// Keeps its object on the stand in the picture of the room. In a narrow window the picture is larger, so the stand is lower.
/// </summary>
public class RoomPlace : Component
{
    /// <summary>
    /// Height of the stand relative to the middle of the screen, if the window has the shape for which the layout was designed.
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
