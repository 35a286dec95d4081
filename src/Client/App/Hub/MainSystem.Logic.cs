using System.Collections;

namespace RuneClash.App;

// Initialises the rules of the battle and reads the tables.
public sealed partial class MainSystem
{
    /// <summary>Seconds of a frame that reading tables may take. Each frame does at least one step.</summary>
    private const double TableTime = 1 / 60.0;

    private static bool hasTables;

    /// <summary>Gives the battle logic the client's loader, log and JSON parser. Call it before any table is read.</summary>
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

    /// <summary>
    /// Shows errors of the battle logic only if the server's build target is `dev`, because players can't do anything about them. Shows one
    /// popup at a time, because an error often repeats in the next frame.
    /// </summary>
    private static void ShowFault(string message)
    {
        if (HomeServer?.BuildTarget != "dev")
            return;
        if (GUIMgr == null)
            Debug.LogError("[E] GUIMgr Error. Try to ShowPopup.");
        else if (!GUIMgr.IsShow<GUIWindow_PopupOk>())
            ShowPopupOk(message);
    }

    /// <summary>Reads the tables over several frames, so that animations go on. Does nothing if they are already read.</summary>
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

    /// <summary>Reads the tables at once. Nothing moves meanwhile, so call it only where the player does not see that.</summary>
    public static void Load_LogicMain()
    {
        // Models and some demos are shown without the main scene, which initialises the logic. In tests, the home server may have
        // initialised it with its own loader.
        if (LogicMain.ResourceLoader is not ResourceLoaderForGantry)
            Initialize_LogicMain();
        IEnumerator steps = Load_LogicMainAsync();
        while (steps.MoveNext()) { }
    }
}
