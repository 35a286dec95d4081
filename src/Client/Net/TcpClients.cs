/*
 * Holds one connection for playing and one for watching, so the two keep separate state, and
 * GetSvr picks between them.
 */
using K.Template;

namespace K.Network;

/// <summary>The connections to the battle, spectating, match and chat servers.</summary>
public class TcpClients : Singleton<TcpClients>
{
    /// <summary>
    /// Set by the constructor and never reset; reading it doesn't go through Instance.
    /// </summary>
    public static bool WasCreated { get; private set; }

    public TcpNetClientGame game = new();
    public TcpNetClientGame observe = new();

    public TcpClients() => WasCreated = true;

    public static TcpNetClientGame GetSvr(bool isObserve) => isObserve ? Instance.observe : Instance.game;

    public static void DisconnectAll() { }

    public void OnUpdate(float deltaTime) { }

    public void OnApplicationPaused(bool pause) { }

    public void OnRestart() { }
}
