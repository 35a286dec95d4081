/*
 * Holds the data that test operations return and that the bridge writes as JSON for the agent. A
 * synchronous operation creates a QuilletResult, usually through QuilletResultBuilder, and the
 * dispatcher wraps it in a QuilletInvocationResult. An asynchronous one is answered first with a
 * QuilletAsyncCustomActionResult, then with QuilletAsyncResult objects that carry its key.
 */
namespace Quillet;

/// <summary>Result of a test operation.</summary>
public sealed class QuilletResult(bool result, string? message, Dictionary<string, string?> dict, List<object?> list)
{
    /// <summary>
    /// This object is shared, and its fields and collections can be changed, so a change is visible
    /// to each later user. Take a builder for a result with data of its own.
    /// </summary>
    public static readonly QuilletResult SUCCESS = QuilletResultBuilder.SetTrueResult();
    public static readonly QuilletResult FAIL = QuilletResultBuilder.SetFalseResult();

    public bool result = result;
    public string? message = message;
    public Dictionary<string, string?> dict = dict;
    public List<object?> list = list;
}

public sealed class QuilletResultBuilder(bool result, string? message)
{
    private readonly Dictionary<string, string?> dict = [];
    private readonly List<object?> list = [];

    public QuilletResultBuilder()
        : this(true, "") { }

    public QuilletResultBuilder(bool result)
        : this(result, "") { }

    public QuilletResultBuilder(string? message)
        : this(true, message) { }

    public static QuilletResultBuilder Builder() => new();

    public static QuilletResultBuilder Builder(bool result) => new(result);

    public static QuilletResultBuilder Builder(string? message) => new(message);

    public static QuilletResultBuilder Builder(bool result, string? message) => new(result, message);

    public static QuilletResult SetTrueResult() => Builder(true).Build();

    public static QuilletResult SetFalseResult() => Builder(false).Build();

    /// <exception cref="System.ArgumentException">The key exists already.</exception>
    public QuilletResultBuilder Put(string key, string? value)
    {
        dict.Add(key, value);
        return this;
    }

    public QuilletResultBuilder Add(string? value)
    {
        list.Add(value);
        return this;
    }

    /// <summary>
    /// Hands over the builder's own dictionary and list, not copies. A later Put or Add also
    /// changes a result that is already built, and two results of one builder share their contents.
    /// </summary>
    public QuilletResult Build() => new(result, message, dict, list);
}

/// <summary>The result of a test operation, with the method that was called.</summary>
public sealed class QuilletInvocationResult(string? className, string? methodName, QuilletResult? result)
{
    public string? className { get; set; } = className;

    public string? methodName { get; set; } = methodName;

    public QuilletResult? result { get; set; } = result;
}

/// <summary>Progress or end of an action that needs several frames.</summary>
public sealed class QuilletAsyncResult(bool isFinish, long key, string? executionResult)
{
    /// <summary>
    /// False for progress from SendAsyncCustomResult, true for the last message, which
    /// WrapCoroutine sends.
    /// </summary>
    public bool isFinish = isFinish;
    public long key = key;
    public string? executionResult = executionResult;
}

/// <summary>Whether an action has started. Code 0 means yes.</summary>
public sealed class QuilletAsyncCustomActionResult(int executionResultCode, string executionResultMessage)
{
    /// <summary>
    /// The dispatcher uses 1 if no asynchronous operation has the requested name.
    /// </summary>
    public int executionResultCode = executionResultCode;
    public string executionResultMessage = executionResultMessage;
}
