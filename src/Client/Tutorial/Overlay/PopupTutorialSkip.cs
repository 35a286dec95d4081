/*
 * Asks a question with two answers: Show stores a callback for each, and OnClickOk or onBack runs
 * the matching one at most once.
 */
namespace RuneClash.Tutorial;

/// <summary>Asks the player whether to skip a lesson.</summary>
public sealed class GUIWindow_PopupTutorialSkip() : PopupShell("ui/popup/PopupTutorialSkip", Topmost);

public sealed class PopupTutorialSkip : GUIWindowBase
{
    public UILabel? _titleLabel;
    public UILabel? _descLabel;
    public UILabel? _okBtnLabel;
    public UILabel? _noBtnLabel;

    private Action? onOk;
    private Action? onCancel;

    public void Show(Action? ok, Action? cancel, string title, string desc, string okText, string noText)
    {
        onOk = ok;
        onCancel = cancel;
        _titleLabel.Say(title);
        _descLabel.Say(desc);
        // During a lesson, while the patch is incomplete, this replaces the description just
        // written with the same text plus a note about the download.
        if (TutorialManager.Instance is { IsDoingTutorial: true } && !BundleManager.IsPatchComplete(true))
            _descLabel.Write($"{StringTable.Get(desc)}\n\n{StringTable.Get("TXT_TUTORIAL_SKIP_POPUP_INFO_DOWNLOAD")}");
        _okBtnLabel.Say(okText);
        _noBtnLabel.Say(noText);
        Obj.Below<TutorialObjects>(true)?.RegistObj("PopupTutorialSkip_Touch", owner?.RootCollider);
    }

    [TrellisEventHandler]
    public void OnClickOk()
    {
        Action? then = onOk;
        // Both callbacks are cleared before the window closes, so a later click or back key can't
        // run either again.
        onOk = onCancel = null;
        CloseWindow(true);
        then?.Invoke();
    }

    public override bool onBack()
    {
        // Unlike OnClickOk, this runs the callback before the base class handles the key.
        Action? then = onCancel;
        onOk = onCancel = null;
        then?.Invoke();
        return base.onBack();
    }
}
