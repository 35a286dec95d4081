using System.Collections;

namespace RuneClash.App;

// The rules of the battle and their tables.
public sealed partial class MainSystem
{
    /// <summary>Real seconds of a frame that may go into reading tables; one step is always taken.</summary>
    private const double TableTime = 1 / 60.0;

    private static bool hasTables;

    /// <summary>Lends the rules what they need of the client. Before any table is read.</summary>
    public static void Initialize_LogicMain()
    {
        hasTables = false;
        DebugLogForGantry.Shows = ShowFault;
        LogicMain.Instance.Initialize(
            new ResourceLoaderForGantry(),
            new JsonConvertForGantry(),
            new DebugLogForGantry(),
            new LogicProfiler(),
            new UnitAnimationTrackManagerForGantry(),
            Folders.Assets
        );
    }

    /// <summary>For who works on the game: players can't do anything about it, and its log has it too. One at a time: what goes wrong in one frame often does so in the next.</summary>
    private static void ShowFault(string message)
    {
        if (HomeServer?.BuildTarget != "dev")
            return;
        if (GUIMgr == null)
            Debug.LogError("[E] GUIMgr Error. Try to ShowPopup.");
        else if (!GUIMgr.IsShow<GUIWindow_PopupOk>())
            ShowPopupOk(message);
    }

    /// <summary>Reads all tables while the picture goes on moving. A second time nothing happens.</summary>
    public static IEnumerator Load_LogicMainAsync()
    {
        if (hasTables)
            yield break;
        double start = Clock.Real;
        foreach (IEnumerator steps in (IEnumerator[])[DB.Instance.LoadDBAsync(), DB_OutGame.Instance.LoadDBAsync()])
        {
            while (steps.MoveNext())
            {
                if (Clock.Real - start < TableTime)
                    continue;
                yield return null;
                start = Clock.Real;
            }
        }
        hasTables = true;
        LogicMain.Instance.TestFloatPrecision();
    }

    /// <summary>Reads them at once, where nobody waits before a picture.</summary>
    public static void Load_LogicMain()
    {
        // a tool in the same process may have lent the rules its own
        if (LogicMain.ResourceLoader is not ResourceLoaderForGantry)
            Initialize_LogicMain();
        IEnumerator steps = Load_LogicMainAsync();
        while (steps.MoveNext()) { }
    }
}
