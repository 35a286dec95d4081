namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupHouseCode : PopupShell
{
    public GUIWindow_PopupHouseCode()
        : base("ui/popup/PopupHouseCode") => m_OutsideClose = false;
}

/// <summary>
/// Asks for a code from another computer, with which the player can use that computer's account here. If he leaves the field empty, he can
/// then get a code for the account on this computer.
/// </summary>
public sealed class PopupHouseCode : GUIWindowBase
{
    public InputField? input;

    /// <summary>Shown if the code is not valid.</summary>
    public SceneObject? wrong;

    private Action<string>? onAnswer;
    private Action? onLeft;

    /// <param name="onLeft">Runs if the popup closes without an accepted answer, for whatever reason.</param>
    public void Show(Action<string> onAnswer, Action onLeft)
    {
        (this.onAnswer, this.onLeft) = (onAnswer, onLeft);
        if (input.IsAlive())
            input.value = "";
        wrong.Show(false);
    }

    [TrellisEventHandler]
    public void OnClick_Ok() => onAnswer?.Invoke((input.OrNone()?.value ?? "").Trim());

    public void Refuse()
    {
        wrong.Show(true);
        if (input.IsAlive())
            Motion.Refuse(input.Obj);
    }

    /// <summary>Closes the popup after an accepted answer.</summary>
    public void Leave()
    {
        onLeft = null;
        CloseWindow(false);
    }

    public override void onClose()
    {
        Action? then = onLeft;
        onLeft = null;
        then?.Invoke();
        base.onClose();
    }
}
