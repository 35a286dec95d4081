using Gantry;

namespace Trellis;

/// <summary>Lets the game watch and block touch events; see <see cref="UICamera.Gate"/>.</summary>
public interface IEventGate
{
    /// <summary>
    /// Called before each <c>OnClick</c> event, even if a tutorial blocks it. The game then shows the whole text of a dialogue that is
    /// being written letter by letter.
    /// </summary>
    void Notify_DialogueQuickText(string funcName);

    /// <summary>Returns true if a tutorial blocks the event.</summary>
    bool CheckEventTutorialLock(SceneObject? go, string funcName);

    /// <summary>Called after an event was delivered. Used by the window manager.</summary>
    void CameraNofity(SceneObject go, string funcName, object? obj);
}
