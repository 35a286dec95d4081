/*
 * Moves messages from the agent's thread to the main thread and answers them there. pushMessage
 * queues them, HookFrame takes them out, and processMessage chooses a Process method by the
 * message type and sends its text back with the message's id. An asynchronous operation is
 * answered at once with whether it started, then continues as a coroutine inside WrapCoroutine and
 * Watch, which deliver a final result even after an exception. Init must run first, because
 * earlier messages are dropped.
 */
using System.Collections;
using System.Collections.Concurrent;
using Debug = RuneClash.App.Debug;

namespace Quillet.Helpers;

/// <summary>Answers the messages of the test agent on the main thread, in each frame.</summary>
public sealed class QuilletMainThreadDispatcher : Singleton<QuilletMainThreadDispatcher>
{
    private static readonly ConcurrentQueue<QuilletMessage> _executionQueue = new();

    /// <summary>
    /// Keys of the running actions. A key that was started twice is contained twice. The list is locked, so that
    /// <see cref="IsAsyncActionRunning"/> can be called on any thread.
    /// </summary>
    private readonly List<long> runningActionList = [];
    private bool isIniitalized;

    private static QuilletInternal Bridge => QuilletInternal.GetInstance();

    private static QuilletUIHelper Screen => QuilletUIHelper.GetInstance();

    public void Init() => isIniitalized = true;

    /// <summary>Can be called on any thread.</summary>
    public void pushMessage(QuilletMessage message)
    {
        if (isIniitalized)
            _executionQueue.Enqueue(message);
        else
            Debug.LogWarning("QUILLET Init must be in mainthread");
    }

    public bool IsAsyncActionRunning(long key)
    {
        lock (runningActionList)
            return runningActionList.Contains(key);
    }

    public string ProcessQuilletSDKMessage(QuilletMessage message)
    {
        string? text = message.stringParam;
        double[]? rect = message.position;
        // An unknown name gives a constant, not an exception. The searches that take rect throw if
        // an object fits but rect is null or too short, and processMessage turns that into an
        // error reply.
        return message.message switch
        {
            "GetRegisteredReceiver" => JsonHelper.Write(
                new Dictionary<string, List<string>>
                {
                    ["sync"] = Bridge.GetRegisteredSyncReceiverList(),
                    ["async"] = Bridge.GetRegisteredAsyncReceiverList(),
                }
            ),
            "GetScene" => QuilletUIHelper.GetScene(),
            "GetSceneList" => JsonHelper.Write(QuilletUIHelper.GetSceneList()),
            "GetGameObjectListByMarker" => JsonHelper.Write(Screen.GetGameObjectListByMarker(text)),
            "GetGameObjectListByName" => JsonHelper.Write(Screen.GetGameObjectListByName(text, rect)),
            "GetGameObjectListByText" => JsonHelper.Write(Screen.GetGameObjectListByText(text, rect)),
            "GetGameObjectListBySprite" => JsonHelper.Write(Screen.GetGameObjectListBySprite(text, rect)),
            "GetGameObjectListByTexture" => JsonHelper.Write(Screen.GetGameObjectListByTexture(text, rect)),
            "GetGameObjectListByPosition" => JsonHelper.Write(Screen.GetGameObjectListByPosition(rect)),
            "GetUIHierachy" => JsonHelper.Write(Screen.GetUIHierachy()),
            "GetUIHierachyAllComponents" => JsonHelper.Write(Screen.GetUIHierachyAllComponents()),
            _ => Constants.QUILLET_EMPTY_MESSAGE,
        };
    }

    public string ProcessQuilletDynamicSDKMessage(QuilletMessage message)
    {
        List<string?[]>? components = message.componentInfoList;
        string? text = message.stringParam;
        double[]? rect = message.position;
        // GetComponentInfo reads just the class name in the first entry. An empty list or a null
        // first entry gives the parameter error.
        return message.message switch
        {
            "GetAllComponentTypes" => JsonHelper.Write(Screen.GetAllComponentTypes()),
            "GetComponentInfo" => components!.Count == 0 || components[0] is not { } first
                ? Constants.QUILLET_PARAMETER_ERROR_MESSAGE
                : Screen.GetComponentInfo(first[0]),
            "GetCustomObjectListByMarker" => JsonHelper.Write(Screen.GetCustomObjectListByMarker(components, text, rect)),
            "GetCustomObjectListByName" => JsonHelper.Write(Screen.GetCustomObjectListByName(components, text, rect)),
            "GetCustomObjectListByPosition" => JsonHelper.Write(Screen.GetCustomObjectListByPosition(components, rect)),
            "GetCustomObjectListByValue" => JsonHelper.Write(Screen.GetCustomObjectListByValue(components, rect)),
            _ => Constants.QUILLET_EMPTY_MESSAGE,
        };
    }

    public string ProcessQuilletCustomMessage(QuilletMessage message)
    {
        string name = message.message ?? "";
        string className = nameof(QuilletMessageHandler);
        // Registered receivers win over marked methods of the same name. For them className is the
        // full name of the declaring class, while a marked method reports the short name of
        // QuilletMessageHandler.
        if (Bridge.TryGetSyncMessageReceiver(name, out QuilletSDK.QuilletMessageReceiver? called))
            className = called.Method.DeclaringType!.FullName!;
        else if (!Bridge.TryGetSyncCustomAPIMethod(name, out called))
            return Constants.QUILLET_EMPTY_MESSAGE;
        return JsonHelper.Json(new QuilletInvocationResult(className, called.Method.Name, called(message.stringParam)));
    }

    public string ProcessQuilletCustomAsyncMessage(QuilletMessage message)
    {
        string name = message.message ?? "";
        // The second lookup runs only if the first fails, and then fills the same variable. With
        // code 1 nothing was started, so no final result follows.
        if (
            !Bridge.TryGetAsyncMessageReceiver(name, out QuilletSDK.QuilletAsyncMessageReceiver? called)
            && !Bridge.TryGetAsyncCustomAPIMethod(name, out called)
        )
            return JsonHelper.Write(new QuilletAsyncCustomActionResult(1, Constants.QUILLET_EMPTY_MESSAGE));
        // If the operation is an iterator method, this call only creates the enumerator, and its
        // body runs later inside Watch. An exception thrown by the call itself goes to
        // processMessage, before a key is added.
        RunRoutine(WrapCoroutine(called(message.key, message.stringParam), message.key));
        return JsonHelper.Write(new QuilletAsyncCustomActionResult(0, "AsyncCustomAction enqueued to main thread"));
    }

    /// <summary>
    /// The count is taken once, which limits the work of a frame. With 3 messages waiting, the loop
    /// ends after 3, even if a fourth arrives while the first is processed.
    /// </summary>
    protected override void HookFrame()
    {
        // messages that arrive during this loop wait for the next frame
        for (int left = _executionQueue.Count; left > 0 && _executionQueue.TryDequeue(out QuilletMessage? message); left--)
            processMessage(message);
    }

    protected override void HookDestroyed()
    {
        base.HookDestroyed();
        // The queue is static and outlives this object, so messages left in it would otherwise
        // reach a later instance.
        _executionQueue.Clear();
    }

    private void processMessage(QuilletMessage message)
    {
        string reply;
        try
        {
            reply = message.messageType switch
            {
                Constants.QUILLET_SDK_MESSAGE => ProcessQuilletSDKMessage(message),
                Constants.QUILLET_CUSTOM_SYNC_MESSAGE => ProcessQuilletCustomMessage(message),
                Constants.QUILLET_DYNAMIC_SDK_MESSAGE => ProcessQuilletDynamicSDKMessage(message),
                Constants.QUILLET_CUSTOM_ASYNC_MESSAGE => ProcessQuilletCustomAsyncMessage(message),
                Constants.QUILLET_CUSTOM_ASYNC_HEALTH_CHECK_MESSAGE => IsAsyncActionRunning(message.key).ToString(),
                _ => "",
            };
        }
        catch (Exception e)
        {
            // The exception ends here, so the loop in HookFrame goes on with the next message and
            // the agent gets the error text as its reply.
            reply = Describe(e);
        }
        // An unknown message type leads to an empty reply, which is not sent.
        if (reply.Length > 0)
            Bridge.SendMessage(message.messageId, reply);
    }

    private static string Describe(Exception e) => $"{Constants.QUILLET_EXCEPTION_MESSAGE}{e.Message}\n{e.StackTrace}";

    private IEnumerator WrapCoroutine(IEnumerator action, long key)
    {
        // Remains the final text unless Watch reports an exception, whose description then
        // replaces it.
        string end = "coroutine is finishied succesfully";
        AddRunningActionKey(key);
        yield return RunRoutine(Watch(action, fault => end = Describe(fault)));
        // Sent before the key is removed, so the action counts as running until its result is out.
        // The flag is true after an exception too, and only the text tells the difference.
        Bridge.SendCoroutineProcessResult(true, key, end);
        RemoveRunningActionKey(key);
    }

    /// <summary>
    /// Runs an action. If it throws an exception, calls <paramref name="failed"/>, so that the agent still gets a result.
    /// </summary>
    private static IEnumerator Watch(IEnumerator steps, Action<Exception> failed)
    {
        while (true)
        {
            // Covers MoveNext alone, because C# does not allow yield return in a try block that
            // has a catch.
            try
            {
                if (!steps.MoveNext())
                    yield break;
            }
            catch (Exception e)
            {
                failed(e);
                yield break;
            }
            // An inner enumerator is wrapped too. Its steps don't run within this MoveNext, so its
            // exceptions would not reach the catch above.
            yield return steps.Current is IEnumerator inner ? Watch(inner, failed) : steps.Current;
        }
    }

    private void AddRunningActionKey(long key)
    {
        lock (runningActionList)
            runningActionList.Add(key);
    }

    private void RemoveRunningActionKey(long key)
    {
        // Removes one entry at most. If key 7 was started twice, the list shrinks from 7, 7 to 7
        // when the first action ends, and a health check still answers True.
        lock (runningActionList)
            runningActionList.Remove(key);
    }
}
