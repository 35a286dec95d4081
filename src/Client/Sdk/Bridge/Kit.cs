using System.Globalization;

namespace VelmoraS.Internal;

/// <summary>
/// What all kits have in common: the class outside that is opened at the first use, the line that tells of it, the numbers of its pages,
/// and answers that come later.
/// </summary>
/// <param name="name">Stands in every line of the log.</param>
/// <param name="version">Of our side. Without one nothing is told at the first use.</param>
/// <param name="pages">Methods that give the numbers of pages: asked once, in this order.</param>
internal sealed class Kit(string name, string className, string? version = null, params string[] pages)
{
    private readonly int[] locations = new int[pages.Length];
    private IOutside? openedBy;
    private IOutsideObject? outside;

    /// <summary>Runs once, when the class has just been opened.</summary>
    public Action<Kit>? Opened { get; init; }

    /// <summary>Stands in the lines of its answers, if not its name.</summary>
    public string? Answering { get; init; }

    /// <summary>Of the class outside.</summary>
    public string Version { get; private set; } = "";

    private IOutsideObject? Outside => openedBy == ClassLoader.Outside ? outside : Find();

    /// <summary>Unless it is open.</summary>
    public void Open() => _ = Outside;

    /// <summary>The empty value of its kind when nothing answers.</summary>
    public T? Ask<T>(string method, params object?[] arguments) => Outside?.Call(method, arguments) is T answer ? answer : default;

    /// <summary>A line for the log, then the call.</summary>
    public void Do(string line, string method, params object?[] arguments)
    {
        Log.Debug($"[{name}] {line}");
        Outside?.Call(method, arguments);
    }

    /// <inheritdoc cref="Do"/>
    public T? Get<T>(string line, string method, params object?[] arguments)
    {
        Log.Debug($"[{name}] {line}");
        return Ask<T>(method, arguments);
    }

    /// <summary>How its pages look from now on.</summary>
    public void Configure(string method, ViewConfiguration configuration) =>
        Do("SetViewConfiguration", method, configuration.ToJsonString());

    public string Field(string field) => Outside?.Field(field) as string ?? "";

    public int Location(int index)
    {
        Open();
        return locations[index];
    }

    /// <summary>An answer may come any number of times, each in a later frame.</summary>
    /// <param name="called">Names the answer in the log.</param>
    /// <returns>The number to call with: 0 when nobody waits.</returns>
    public int Await<T>(string called, T? waiting, Action<T, CallbackMessage> read)
        where T : Delegate =>
        CallbackManager.AddHandler(
            waiting == null
                ? null
                : message =>
                {
                    Log.Reply($"[{Answering ?? name}Callback] {called}: ", message);
                    read(waiting, message);
                }
        );

    private IOutsideObject? Find()
    {
        openedBy = ClassLoader.Outside;
        outside = openedBy.Open(className);
        if (outside == null)
        {
            Gantry.Log.Error($"[{name}] \"{className}\" is missing.");
            return null;
        }
        Version = version == null ? "" : Field("VERSION");
        for (int i = 0; i < pages.Length; i++)
            locations[i] = Convert.ToInt32(outside.Call(pages[i]), CultureInfo.InvariantCulture);
        Opened?.Invoke(this);
        if (version != null)
            Log.Debug($"[{name}] VLGGantry Version : {version}({Version})");
        return outside;
    }
}
