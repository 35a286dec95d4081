/*
 * Shows one kind of toast per demo: each method gets a new Toast from NewToast, which puts it on a
 * fresh stage with a page behind it, and then calls the Show method for its kind.
 */
namespace RuneClash.Ui;

/// <summary>Several kinds of toasts, in front of a page.</summary>
internal static class ToastDemo
{
    [Demo]
    public static void TopToast() => NewToast().ShowTop("Your friend Tinder is here.", duration: 3);

    [Demo]
    public static void CenterToast() =>
        NewToast()
            .ShowCenter(
                "250 gold is missing for the Thimble Watch. Win a battle or open a chest, then come back and try it again.",
                duration: 3
            );

    [Demo]
    public static void TouchToast() => NewToast().ShowCenterTouch("Touch the screen to go on.", duration: 0.2f);

    [Demo]
    public static void ProgressToast() => NewToast().ShowProgress("Win with three creatures left", 7, 10, 3);

    [Demo]
    public static void Invitation() => NewToast().ShowFriendlyMatch(enumFriendlyMatchToastType.Response, "Maud of the Mill", 0, 7);

    [Demo]
    public static void Inviting() => NewToast().ShowFriendlyMatch(enumFriendlyMatchToastType.Request_Personal, "Maud of the Mill", 12, 7);

    private static Toast NewToast()
    {
        // Loads the texts only if none are loaded yet, so it can be called for each toast.
        WindowDemo.Speak();
        DemoStage stage = new();
        stage.Put("demo/page", 800, 450);
        // The toast is added after the page, to the same stage. The layout must contain a Toast at
        // its root.
        return UiTree.Add(stage.Transform, Assets.Load<Blueprint>("ui/common/toasts")!).Get<Toast>()!;
    }
}
