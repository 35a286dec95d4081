using Gantry;

namespace Trellis;

/// <summary>What the game adds to the delivery of each touch event; see <see cref="UICamera.Gate"/>.</summary>
public interface IEventGate
{
    /// <summary>A click anywhere, even one that is locked, completes the text of a running dialogue.</summary>
    void Notify_DialogueQuickText(string funcName);

    /// <summary>true = the tutorial keeps the event from the object.</summary>
    bool CheckEventTutorialLock(SceneObject? go, string funcName);

    /// <summary>The window manager hears of each delivered event last.</summary>
    void CameraNofity(SceneObject go, string funcName, object? obj);
}
