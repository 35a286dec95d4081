using System.Collections;
using Quillet.Helpers;

namespace Quillet;

/// <summary>
/// Lets a test program ask what the game shows. The test agent, `HomeAgent`, passes the messages between the program and the game. It
/// exists only if the game was started with `--agent`. Without it, this class does nothing.
/// </summary>
public static class QuilletSDK
{
    /// <summary>A test operation that returns its result at once.</summary>
    public delegate QuilletResult? QuilletMessageReceiver(string? param);

    /// <summary>A test operation that needs several frames. It reports its progress with the key.</summary>
    public delegate IEnumerator QuilletAsyncMessageReceiver(long key, string? param);

    /// <summary>Connects to the test agent. Call it on the main thread.</summary>
    /// <returns>False if there is no agent, or if it can't be reached.</returns>
    public static bool Init() => QuilletInternal.GetInstance().Init();

    /// <summary>
    /// Registers a test operation. If this overload has already registered one with the same name, the new one replaces it.
    /// </summary>
    public static bool RegisterReceiver(string name, QuilletMessageReceiver receiver) =>
        QuilletInternal.GetInstance().RegisterDelegate(name, receiver);

    /// <inheritdoc cref="RegisterReceiver(string, QuilletMessageReceiver)"/>
    public static bool RegisterReceiver(string name, QuilletAsyncMessageReceiver receiver) =>
        QuilletInternal.GetInstance().RegisterDelegate(name, receiver);

    /// <returns>False if this method is not registered under this name.</returns>
    public static bool UnregisterReceiver(string name, QuilletMessageReceiver receiver) =>
        QuilletInternal.GetInstance().UnregisterReceiver(name, receiver);

    /// <inheritdoc cref="UnregisterReceiver(string, QuilletMessageReceiver)"/>
    public static bool UnregisterReceiver(string name, QuilletAsyncMessageReceiver receiver) =>
        QuilletInternal.GetInstance().UnregisterReceiver(name, receiver);

    /// <summary>Sends the progress of the test operation with this key.</summary>
    public static void SendAsyncCustomResult(long key, string executionResult) =>
        QuilletInternal.GetInstance().SendCoroutineProcessResult(false, key, executionResult);
}
