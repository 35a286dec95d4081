using System.Globalization;

namespace VelmoraS.Internal;

/// <summary>
/// What all kits but <see cref="VLCrash"/> have in common. A kit is the game's access to one service of the publisher's platform, which has
/// a class for each service. The kit opens that class at the first use, logs calls and receives answers.
/// </summary>
/// <param name="name">Name in the log.</param>
/// <param name="className">Class of the platform.</param>
/// <param name="version">Version of the kit for the log. Null if it is not logged.</param>
/// <param name="pages">
/// Methods of the platform, one for each page that it can show for this service. Each returns the number by which the page is opened. They
/// are called when the class is opened.
/// </param>
internal sealed class Kit(string name, string className, string? version = null, params string[] pages)
{
    private readonly int[] locations = new int[pages.Length];
    private IOutside? openedBy;
    private IOutsideObject? outside;

    /// <summary>Runs after the class of the platform was opened.</summary>
    public Action<Kit>? Opened { get; init; }

    /// <summary>Name in the log for answers, if it is not the name of the kit.</summary>
    public string? Answering { get; init; }

    /// <summary>Version of the class of the platform. Empty until the class is opened, and if `version` is null.</summary>
    public string Version { get; private set; } = "";

    private IOutsideObject? Outside => openedBy == ClassLoader.Outside ? outside : Find();

    /// <summary>Opens the class of the platform if it is not open.</summary>
    public void Open() => _ = Outside;

    /// <summary>Calls a method. If there is no answer, or it is no `T`, returns the default value of `T`.</summary>
    public T? Ask<T>(string method, params object?[] arguments) => Outside?.Call(method, arguments) is T answer ? answer : default;

    /// <summary>Writes a line to the log, if that is on, and calls a method.</summary>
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

    /// <summary>Tells the platform how the pages of this kit should look.</summary>
    public void Configure(string method, ViewConfiguration configuration) =>
        Do("SetViewConfiguration", method, configuration.ToJsonString());

    public string Field(string field) => Outside?.Field(field) as string ?? "";

    /// <summary>The number by which the platform opens a page.</summary>
    /// <param name="index">Position of the page in `pages`.</param>
    public int Location(int index)
    {
        Open();
        return locations[index];
    }

    /// <summary>Registers a callback for answers. It can run several times.</summary>
    /// <param name="called">Name of the answer in the log.</param>
    /// <returns>The number to pass to the platform. 0 if there is no callback.</returns>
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
            Gantry.Log.Error($"[{name}] The platform has no class \"{className}\".");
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
