using K.Network;

namespace K.Logic;

/// <summary>Receives what the servers sent before each frame of a networked battle.</summary>
public class GameSimulatorForGantry : GameSimulator
{
    private Action? afterFrame;

    /// <summary>Runs once, when the frame that is being played is complete: whoever answers an event of the rules by changing units must wait for that.</summary>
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
