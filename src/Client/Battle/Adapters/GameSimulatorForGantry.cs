using K.Network;

namespace K.Logic;

/// <summary>
/// Runs the frames of a battle on the client. Before each frame of a battle with a server, it handles the packets that have arrived.
/// </summary>
public class GameSimulatorForGantry : GameSimulator
{
    private Action? afterFrame;

    /// <summary>
    /// Runs the action once, when the current frame of the battle is complete. Needed because the rules raise events, such as the end of
    /// the battle, in the middle of a frame.
    /// </summary>
    public void RunAfterFrame(Action action) => afterFrame += action;

    public override void OnUpdateTcpNetwork()
    {
        if (gameMain_.IsMulti)
            TcpClients.Instance.OnUpdate(Clock.Delta);
    }

    public override void UpdateFrameCount()
    {
        base.UpdateFrameCount();
        Action? due = afterFrame;
        afterFrame = null;
        due?.Invoke();
    }
}
