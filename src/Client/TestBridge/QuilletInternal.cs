/*
 * Connects the game with the test agent: opens the agent's class through ClassLoader.Outside,
 * gives it a message handler in Init, and sends replies and progress back through the same class.
 * Test operations lie in four dictionaries: receivers registered at run time and the marked
 * methods of QuilletMessageHandler, each split into synchronous and asynchronous ones. The
 * dispatcher looks up the name in a message with the TryGet methods, runs what it finds, and
 * answers with SendMessage or SendCoroutineProcessResult.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Threading;
using VelmoraS.Internal;

namespace Quillet.Helpers;

/// <summary>Exchanges messages with the test agent, and stores the methods that it can call.</summary>
public sealed class QuilletInternal
{
    public const string AgentClass = "com.velmora.quillet.Quillet";

    /// <summary>
    /// Guards the choice of the instance and the handshake in Init, so that two threads can't both
    /// create an instance or both call initialize on it.
    /// </summary>
    private static readonly Lock sync = new();
    private static QuilletInternal? instance;

    // ordered, because the lists of names keep the order of registration
    private readonly OrderedDictionary<string, QuilletSDK.QuilletMessageReceiver> syncReceiverDic = [];
    private readonly OrderedDictionary<string, QuilletSDK.QuilletMessageReceiver> syncHandlerDic = [];
    private readonly OrderedDictionary<string, QuilletSDK.QuilletAsyncMessageReceiver> asyncReceiverDic = [];
    private readonly OrderedDictionary<string, QuilletSDK.QuilletAsyncMessageReceiver> asyncHandlerDic = [];
    private readonly IOutside outside = ClassLoader.Outside;
    private QuilletMessageHandler? quilletMessageHandler;
    private IOutsideObject? quilletClass;
    private bool isChecked;
    private bool isAvailable;
    private bool isInitialized;

    /// <summary>
    /// Only a class that was found is kept. After a null result, the next read calls Open again.
    /// </summary>
    public IOutsideObject? QuilletClass => quilletClass ??= outside.Open(AgentClass);

    /// <summary>Returns the only instance. Creates a new one if <see cref="ClassLoader.Outside"/> was replaced.</summary>
    public static QuilletInternal GetInstance()
    {
        // After a replacement, the new instance has no receivers and no handshake, so both
        // registration and Init must be repeated.
        lock (sync)
            return instance?.outside == ClassLoader.Outside ? instance : instance = new();
    }

    public bool Init()
    {
        // Must come before the handshake: once the agent has the handler, it can send messages on
        // its own thread, and the dispatcher drops those that arrive before its Init.
        QuilletMainThreadDispatcher.Instance.Init();
        if (!IsAvailable())
            return false;
        lock (sync)
        {
            if (isInitialized)
                return true;
            try
            {
                // If the handshake fails, the handler stays but isInitialized remains false, so a
                // later call only repeats initialize. The handler is created before the
                // registration because the delegates are bound to it.
                if (quilletMessageHandler == null)
                {
                    quilletMessageHandler = new();
                    RegisterDeclaredMethods();
                }
                // the first argument is the mobile app's activity, which a desktop does not have
                return isInitialized = QuilletClass?.Call("initialize", null, new QuilletSdkMessageHandler()) is true;
            }
            catch (Exception e)
            {
                RuneClash.App.Debug.LogWarning("The test agent could not be reached: " + e.Message);
                return false;
            }
        }
    }

    /// <summary>Whether there is an agent. Checks it only once.</summary>
    public bool IsAvailable()
    {
        // The answer stays the same for the life of the instance, even if it is false.
        if (!isChecked)
            isAvailable = QuilletClass != null;
        isChecked = true;
        return isAvailable;
    }

    public void SendMessage(int messageId, string message) => QuilletClass?.Call("sendMessage", messageId, message);

    public void SendCoroutineProcessResult(bool isFinish, long key, string executionResult) =>
        QuilletClass?.Call("sendAsyncMessage", JsonHelper.Write(new QuilletAsyncResult(isFinish, key, executionResult)));

    public QuilletMessageHandler? GetQuilletMessageHandler() => quilletMessageHandler;

    /// <summary>
    /// Registers the methods of <see cref="QuilletMessageHandler"/> that are marked with <see cref="QuilletCustomAPI"/>. If a name is
    /// already registered, its method stays.
    /// </summary>
    public void RegisterDeclaredMethods()
    {
        const BindingFlags All = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        foreach (MethodInfo method in typeof(QuilletMessageHandler).GetMethods(All))
        {
            if (method.GetCustomAttribute<QuilletCustomAPI>() is not { MethodName.Length: > 0 } tag)
                continue;
            object? target = method.IsStatic ? null : quilletMessageHandler;
            // With false as the last argument, CreateDelegate returns null for a signature that
            // doesn't fit, instead of throwing. So the synchronous form is tried first, then the
            // one with a key, and a method that fits neither is skipped.
            if (
                Delegate.CreateDelegate(typeof(QuilletSDK.QuilletMessageReceiver), target, method, false)
                is QuilletSDK.QuilletMessageReceiver quick
            )
                syncHandlerDic.TryAdd(tag.MethodName, quick);
            else if (
                Delegate.CreateDelegate(typeof(QuilletSDK.QuilletAsyncMessageReceiver), target, method, false)
                is QuilletSDK.QuilletAsyncMessageReceiver slow
            )
                asyncHandlerDic.TryAdd(tag.MethodName, slow);
        }
    }

    public bool RegisterDelegate(string name, Delegate? receiver)
    {
        if (receiver == null || string.IsNullOrEmpty(name) || !IsAvailable())
            return false;
        switch (receiver)
        {
            case QuilletSDK.QuilletMessageReceiver quick:
                // A receiver that replaces another takes over its place in the order. Asynchronous
                // receivers are stored apart, so one name can be used for both kinds.
                syncReceiverDic[name] = quick;
                return true;
            case QuilletSDK.QuilletAsyncMessageReceiver slow:
                asyncReceiverDic[name] = slow;
                return true;
            default:
                return false;
        }
    }

    public bool UnregisterReceiver(string name, Delegate? receiver)
    {
        if (receiver == null || string.IsNullOrEmpty(name) || !IsAvailable())
            return false;
        return receiver switch
        {
            QuilletSDK.QuilletMessageReceiver => Remove(syncReceiverDic),
            QuilletSDK.QuilletAsyncMessageReceiver => Remove(asyncReceiverDic),
            _ => false,
        };

        // Compares the methods, not the delegates or their targets, so a second delegate for the
        // same method also removes the entry. If another method is stored under the name, it stays
        // and the result is false.
        bool Remove<T>(OrderedDictionary<string, T> receivers)
            where T : Delegate => receivers.TryGetValue(name, out T? stored) && stored.Method == receiver.Method && receivers.Remove(name);
    }

    public bool TryGetSyncMessageReceiver(string name, [NotNullWhen(true)] out QuilletSDK.QuilletMessageReceiver? receiver) =>
        syncReceiverDic.TryGetValue(name, out receiver);

    public bool TryGetAsyncMessageReceiver(string name, [NotNullWhen(true)] out QuilletSDK.QuilletAsyncMessageReceiver? receiver) =>
        asyncReceiverDic.TryGetValue(name, out receiver);

    public bool TryGetSyncCustomAPIMethod(string name, [NotNullWhen(true)] out QuilletSDK.QuilletMessageReceiver? method) =>
        syncHandlerDic.TryGetValue(name, out method);

    public bool TryGetAsyncCustomAPIMethod(string name, [NotNullWhen(true)] out QuilletSDK.QuilletAsyncMessageReceiver? method) =>
        asyncHandlerDic.TryGetValue(name, out method);

    /// <summary>
    /// A name that is both registered and declared appears twice.
    /// </summary>
    public List<string> GetRegisteredSyncReceiverList() => [.. syncReceiverDic.Keys, .. syncHandlerDic.Keys];

    public List<string> GetRegisteredAsyncReceiverList() => [.. asyncReceiverDic.Keys, .. asyncHandlerDic.Keys];
}
