namespace RuneClash.Lobby;

/// <summary>
/// Component of the camera that shows the backgrounds of the windows outside battles. Gives the camera the same visible height as the
/// interface has, whatever the size of the window.
/// </summary>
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
