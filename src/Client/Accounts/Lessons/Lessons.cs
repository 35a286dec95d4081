using K.Logic.BT;

namespace RuneClash.Accounts;

/// <summary>All that screens and battles know of lessons: they tell what happens there, and the teacher decides whether somebody is taught.</summary>
public static class Lessons
{
    /// <summary>None while the hub is not there.</summary>
    public static ITeacher? Teacher { get; set; }

    public static bool IsRunning => Teacher is { IsDoingTutorial: true };

    /// <summary>Starts the lesson that is due at that place, if there is one.</summary>
    public static bool CheckTutorialStart(enumTutorialCheckPoint checkPoint) => Teacher?.CheckTutorialStart(checkPoint) == true;

    /// <summary>What happens on a screen may be what a lesson waits for.</summary>
    public static void Tell(BT_TriggerUITypes what) => Teacher?.UIEvent_TriggerUI(what);
}
