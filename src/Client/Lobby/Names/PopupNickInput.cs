/*
 * Takes a new player name and sends it to the server once the player has confirmed it in a second
 * window. `Show` puts the window into its starting state, then `OnInputChanged` validates the text
 * and switches the message and buttons. `OnClickSummit` validates again and asks for confirmation,
 * and only its OK callback reaches `Send`. Both handlers judge the text through `Check`, so they
 * apply the same limits.
 */
using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupNickInput : PopupShell
{
    public GUIWindow_PopupNickInput()
        : base("ui/popup/popup_nickinput") => m_OutsideClose = false;
}

/// <summary>Asks the player for a new name in place of his present one.</summary>
public sealed class PopupNickInput : GUIWindowBase
{
    public CustomInput? input;
    public int lengthMin = NickRule.Least;
    public int lengthMax = NickRule.Most;
    public UILabel? stateLabel;
    public UILabel? Label_Title;
    public Grid? Grid_Btn;
    public SceneObject? Obj_ConfirmBtn;
    public SceneObject? Obj_ConfirmDisableBtn;
    public SceneObject? Obj_CancelBtn;

    public Action? OnChangeCompletedNickName { get; set; }

    public void Show(Action? OnChangeCompletedNickName_, Action? closeFunc)
    {
        (OnChangeCompletedNickName, _closeFunc) = (OnChangeCompletedNickName_, closeFunc);
        input.OrNone()?.Set("", true);
        // Set after the input is emptied, so the window starts with the length hint and a disabled
        // button, not with a complaint about an empty name.
        ShowMessage("TXT_NICKNAME_LEN");
        ShowConfirm(false);
        Label_Title.Say("NICKNAME_CHANGE_TITLE");
    }

    [TrellisEventHandler]
    public void OnInputChanged()
    {
        NickInputResult result = Check();
        ShowMessage(NickRule.ComplaintOf(result));
        ShowConfirm(result == NickInputResult.Ok);
    }

    [TrellisEventHandler]
    public void OnClickSummit()
    {
        if (Check() is not NickInputResult.Ok and var result)
        {
            MainSystem.ShowTopToast(StringTable.Get(NickRule.ComplaintOf(result)));
            return;
        }
        // Read once here, so the name shown in the question is the one that was validated and the
        // one that is sent, even if the field changes meanwhile.
        string name = input!.value;
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
        {
            window.m_IsBackHighPriority = true;
            window
                .GetUI<PopupOkCancel>()
                ?.Show(StringTable.Get("TXT_NICKNAME_DECIDE"), StringTable.GetFormat("TXT_NICKNAME_CONFIRM", name), () => Send(name));
        });
    }

    public override void onCreate()
    {
        base.onCreate();
        input.OrNone()?.defaultText = StringTable.Get("TXT_NICKNAME_CREATE");
    }

    public override void onClose()
    {
        base.onClose();
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.UI_Close_OutGame_NickInput);
    }

    /// <summary>
    /// A missing input counts as empty text.
    /// </summary>
    private NickInputResult Check() => BanWordData.Instance.Validate(input.OrNone()?.value ?? "", lengthMin, lengthMax);

    private void Send(string name) =>
        Server.Ask<NickChangeResponse>(
            new NickChangeRequest { nick = name },
            _ =>
            {
                // Runs before the window closes, and only on this reply.
                OnChangeCompletedNickName?.Invoke();
                MainSystem.userData.Badge_FirstSetting();
                CloseWindow(true);
            },
            Server.Stay
        );

    private void ShowMessage(string key)
    {
        stateLabel.Write(key == "" ? "" : StringTable.Get(key));
    }

    /// <summary>
    /// Exactly one of the two confirm objects is visible, so the grid is laid out again after the
    /// switch.
    /// </summary>
    private void ShowConfirm(bool isFine)
    {
        Obj_ConfirmBtn.Show(isFine);
        Obj_ConfirmDisableBtn.Show(!isFine);
        Obj_CancelBtn.Show(true);
        Grid_Btn.OrNone()?.Reposition();
    }
}
