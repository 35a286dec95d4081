namespace RuneClash.Lobby;

/// <summary>Keeps its camera on as much of the room as the interface shows of itself, whatever the size of the window.</summary>
public class RoomEye : Component
{
    protected override void HookEnabled()
    {
        Display.Resized += Fit;
        Fit();
    }

    protected override void HookDisabled() => Display.Resized -= Fit;

    private void Fit()
    {
        if (Obj.Get<SceneCamera>() is { } eye && Obj.Above<UiRoot>() is { } root)
            eye.Size = root.activeHeight / 2;
    }
}
