namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupHouseCode : PopupShell
{
    public GUIWindow_PopupHouseCode()
        : base("ui/popup/PopupHouseCode") => m_OutsideClose = false;
}

/// <summary>
/// Asks for the code with which a player can use his account on several computers. The game shows the code on the other computer. Without a
/// code, the player leaves the field empty, and can then get one for the account on this computer.
/// </summary>
public sealed class PopupHouseCode : GUIWindowBase
{
    public InputField? input;

    /// <summary>Shown if the server does not know the code.</summary>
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
