using System.Collections;
using Quillet.Helpers;

namespace Quillet;

/// <summary>
/// Lets a test agent on this machine ask what the game shows. Without an agent, which is how players have it, nothing of it ever runs.
/// </summary>
public static class QuilletSDK
{
    /// <summary>Answers at once.</summary>
    public delegate QuilletResult? QuilletMessageReceiver(string? param);

    /// <summary>Takes its time, and tells of it under the key.</summary>
    public delegate IEnumerator QuilletAsyncMessageReceiver(long key, string? param);

    /// <summary>On the main thread.</summary>
    /// <returns>Whether an agent is there.</returns>
    public static bool Init() => QuilletInternal.GetInstance().Init();

    /// <summary>Takes the place of one with the same name.</summary>
    public static bool RegisterReceiver(string name, QuilletMessageReceiver receiver) =>
        QuilletInternal.GetInstance().RegisterDelegate(name, receiver);

    /// <inheritdoc cref="RegisterReceiver(string, QuilletMessageReceiver)"/>
    public static bool RegisterReceiver(string name, QuilletAsyncMessageReceiver receiver) =>
        QuilletInternal.GetInstance().RegisterDelegate(name, receiver);

    /// <returns>False when another method stands under that name.</returns>
    public static bool UnregisterReceiver(string name, QuilletMessageReceiver receiver) =>
        QuilletInternal.GetInstance().UnregisterReceiver(name, receiver);

    /// <inheritdoc cref="UnregisterReceiver(string, QuilletMessageReceiver)"/>
    public static bool UnregisterReceiver(string name, QuilletAsyncMessageReceiver receiver) =>
        QuilletInternal.GetInstance().UnregisterReceiver(name, receiver);

    /// <summary>How far the action with that key has come.</summary>
    public static void SendAsyncCustomResult(long key, string executionResult) =>
        QuilletInternal.GetInstance().SendCoroutineProcessResult(false, key, executionResult);
}
