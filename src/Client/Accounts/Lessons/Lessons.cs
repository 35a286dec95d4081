using K.Logic.BT;

namespace RuneClash.Accounts;

/// <summary>
/// Screens and battles report here what happens in them. The <see cref="Teacher"/> decides whether a tutorial starts or continues.
/// </summary>
public static class Lessons
{
    /// <summary>null while `TutorialManager` doesn't exist.</summary>
    public static ITeacher? Teacher { get; set; }

    public static bool IsRunning => Teacher is { IsDoingTutorial: true };

    /// <summary>Starts the tutorial that is due at that point. Returns false if none was started.</summary>
    public static bool CheckTutorialStart(enumTutorialCheckPoint checkPoint) => Teacher?.CheckTutorialStart(checkPoint) == true;

    /// <summary>Reports an event on a screen. A running tutorial may wait for it.</summary>
    public static void Tell(BT_TriggerUITypes what) => Teacher?.UIEvent_TriggerUI(what);
}
