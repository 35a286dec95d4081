using System.Collections;
using K.Logic;

namespace RuneClash.Shared;

/// <summary>Runs the battle logic without a window. A program starts it once and can then play any number of battles.</summary>
/// <example><code>PlainHost host = PlainHost.Start(ContentFolder.FindRepositoryFolder("packed"));</code></example>
public sealed class PlainHost
{
    private const string Previews = "logics/table/card_preview.csv";

    private PlainHost(string contentFolder)
    {
        Folder = new ContentFolder(contentFolder);
        Log = new LineLog();
        Resources = new PlainResourceLoader(Folder, Log);
        // The content tool creates this table when it packs the content, so the folder `content` doesn't have it. Without a window no
        // previews are shown, so an empty table is enough.
        if (!Folder.Files.ContainsKey(Previews))
            Resources.Overrides[Previews] =
                "CARD_ID,PREVIEW_BT,PHASECOUNT,PHASENAME_1,PHASETIME_1,PHASENAME_2,PHASETIME_2,"
                + "PHASENAME_3,PHASETIME_3,PHASENAME_4,PHASETIME_4,PHASENAME_5,PHASETIME_5\n";
    }

    public ContentFolder Folder { get; }

    public LineLog Log { get; }

    public PlainResourceLoader Resources { get; }

    /// <summary>Installs the services and loads the tables. The battle logic has only one set of them in a process.</summary>
    public static PlainHost Start(string contentFolder)
    {
        PlainHost host = Install(contentFolder);
        host.LoadTables();
        return host;
    }

    /// <summary>Installs only the services, for callers that want to replace tables before they are loaded.</summary>
    public static PlainHost Install(string contentFolder)
    {
        PlainHost host = new(contentFolder);
        LogicMain.Instance.Initialize(
            host.Resources,
            new PlainJsonConverter(),
            host.Log,
            new LogicProfiler(),
            new SignalTrackLibrary(),
            host.Folder.Root
        );
        return host;
    }

    public void LoadTables()
    {
        IEnumerator steps = DB.Instance.LoadDBAsync();
        while (steps.MoveNext()) { }
    }
}
