using System.Collections;
using K.Logic;

namespace RuneClash.App;

public sealed partial class MainSystem
{
    private static bool hasTables;

    /// <summary>Lends the rules what they need of the client. Before any table is read.</summary>
    public static void Initialize_LogicMain() => LogicMain.Instance.Initialize(
        new ResourceLoaderForGantry(), new JsonConvertForGantry(), new DebugLogForGantry(), new LogicProfiler(), new UnitAnimationTrackManagerForGantry(), Gantry.Folders.Assets);

    /// <summary>Reads all tables at once, where nobody waits before a loading screen.</summary>
    public static void LoadTablesNow()
    {
        if (hasTables)
            return;
        hasTables = true;
        Initialize_LogicMain();
        IEnumerator steps = DB.Instance.LoadDBAsync();
        while (steps.MoveNext())
        {
        }
    }
}
