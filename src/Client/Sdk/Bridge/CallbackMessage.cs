namespace VelmoraS.Internal;

/// <summary>An answer of the publisher's platform: a JSON object whose values are read by their keys.</summary>
public sealed class CallbackMessage
{
    private readonly string message;
    private readonly IDictionary<string, object?> messageDic;

    /// <exception cref="UnreadableException">The text is no JSON object.</exception>
    public CallbackMessage(string message)
    {
        this.message = message;
        messageDic = JsonTree.ParseObject(message) ?? throw new UnreadableException("An answer of the platform is no JSON object.");
    }

    /// <summary>
    /// Replaces an answer that can't be read. The classes in <c>Sdk/Kits/</c> look for a failure under different keys, so all these keys
    /// are set.
    /// </summary>
    public static CallbackMessage Unreadable(int handlerNum) =>
        new(
            Utils.ToJson(
                new Dictionary<string, object?>
                {
                    ["handlerNum"] = handlerNum,
                    ["result"] = Result.Fail(Result.JSON_PARSING_FAIL, "The answer can't be read.").ToDictionary(),
                    ["uiviewState"] = (int)UIViewState.FAILED,
                    ["responseType"] = TermsOfService.Response.BUY_LIMIT_LEVEL,
                    ["responseDictionary"] = new Dictionary<string, object?> { ["buyLimitLevel"] = -1 },
                }
            )!
        );

    public string? GetString(string key) => messageDic.GetString(key);

    public int GetInt(string key) => messageDic.GetInt(key);

    public long GetLong(string key) => messageDic.GetLong(key);

    public bool GetBool(string key) => messageDic.GetBool(key);

    public IList<object?>? GetList(string key) =>
        Find(key) is { } value ? value as IList<object?> ?? throw UnreadableException.At(key) : null;

    public IDictionary<string, object?>? GetDictionary(string key) => Find(key) is { } value ? DicExtension.AsObject(value, key) : null;

    /// <summary>Reads an array of objects into records. Null if the key is missing.</summary>
    public List<T>? GetRecords<T>(string key, Func<IDictionary<string, object?>, T> read)
    {
        if (GetList(key) is not { } list)
            return null;
        List<T> records = new(list.Count);
        foreach (object? entry in list)
            records.Add(read(DicExtension.AsObject(entry, key)));
        return records;
    }

    /// <summary>Reads an object into a record. Null if the key is missing.</summary>
    public T? GetRecord<T>(string key, Func<IDictionary<string, object?>, T> read)
        where T : class => GetDictionary(key) is { } values ? read(values) : null;

    /// <summary>Reads the result of the call. An answer without a result counts as failed.</summary>
    public Result GetResult() =>
        messageDic.TryGetValue("result", out object? value)
            ? Result.From(DicExtension.AsObject(value, "result"))
            : Result.Fail(Result.UNKNOWN, "The answer has no result.");

    public int GetHandlerNum() => GetInt("handlerNum");

    public override string ToString() => message;

    private object? Find(string key)
    {
        if (messageDic.TryGetValue(key, out object? value))
            return value;
        Log.Warning("[CallbackMessage] Key not found : " + key);
        return null;
    }
}
