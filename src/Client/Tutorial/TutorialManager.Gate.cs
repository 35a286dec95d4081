namespace RuneClash.Tutorial;

// Decides what the player can touch during a lesson.
public sealed partial class TutorialManager
{
    /// <summary>Names of buttons that always work, for example those that skip the lesson or answer a question.</summary>
    private static readonly string[] notifySkipName =
    [
        "Main_SkipButton",
        "PopupTutorialSkip_Ok",
        "PopupTutorialSkip_Cancel",
        "PopupTutorialSkip_Touch",
        "PopupOkCancel_Ok",
        "PopupOkCancel_Cancel",
        "PopupOk_Ok",
    ];

    private static readonly List<SceneObject> notifyAbleObjects = [];
    private static readonly List<string> notifyAbleFunction = [];

    private static bool notifyAbleApply;

    /// <summary>Objects that the player can touch while <see cref="NotifyAbleApply"/> is set.</summary>
    public static List<SceneObject> NotifyAbleObjects => notifyAbleObjects;

    /// <summary>Names of the events that <see cref="NotifyAbleObjects"/> can get. Empty = all events.</summary>
    public static List<string> NotifyAbleFunction => notifyAbleFunction;

    /// <summary>
    /// Whether touches are restricted to <see cref="NotifyAbleObjects"/> and <see cref="NotifyAbleFunction"/> while a lesson runs.
    /// </summary>
    public static bool NotifyAbleApply => notifyAbleApply;

    private static bool IsDontUseNotifyState => !notifyAbleApply || Instance is not { IsDoingTutorial: true };

    public static void SetNotifyAble(bool apply) => notifyAbleApply = apply;

    public static bool CanNotifyObject(SceneObject? part) => IsDontUseNotifyState || (part.IsAlive() && notifyAbleObjects.Contains(part));

    public static bool CanNotifyFunction(string name) =>
        IsDontUseNotifyState
        || notifyAbleFunction.Count == 0
        || notifyAbleFunction.Exists(able => able.Equals(name, StringComparison.OrdinalIgnoreCase));

    public static bool CanNotifySkipObject(SceneObject? part) =>
        IsDontUseNotifyState
        || (part.IsAlive() && Array.Exists(notifySkipName, name => TutorialObjectManager.Instance.IsNamed(part, name)));

    public bool CheckEventTutorialLock(SceneObject? go, string funcName) =>
        !IsDontUseNotifyState && !CanNotifySkipObject(go) && !(CanNotifyObject(go) && CanNotifyFunction(funcName));

    public void Notify_DialogueQuickText(string funcName) => PopupTutorial.Shown?.DialogueQuickText();

    public void CameraNofity(SceneObject go, string funcName, object? obj) { }
}
