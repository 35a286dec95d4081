namespace RuneClash.Lobby;

/// <summary>Keeps its object where the room's picture has its stand: in a narrow window the picture is larger, and the stand lies lower.</summary>
public class RoomPlace : Component
{
    /// <summary>Of the stand, from the middle of a screen as it was designed.</summary>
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
