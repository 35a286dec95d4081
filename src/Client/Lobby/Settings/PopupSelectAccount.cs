using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_SelectAccount : PopupShell
{
    public GUIWindow_SelectAccount()
        : base("ui/popup/popup_selectaccount") => m_OutsideClose = false;
}

/// <summary>
/// Shown when the player enters the code of another account of the game. Shows the player name of that account, and asks which of the two
/// accounts to use.
/// </summary>
public sealed class PopupSelectAccount : GUIWindowBase
{
    public UILabel? userInfoLabel;

    private Action? callbackLoad;
    private Action? callbackCancel;

    public void Show(ChannelAccountInfoResponse? accountInfo, Action? load, Action? cancel)
    {
        (callbackLoad, callbackCancel) = (load, cancel);
        userInfoLabel.Write(accountInfo?.nick ?? "");
    }

    [TrellisEventHandler]
    public void OnClick_Load() => Answer(callbackLoad);

    [TrellisEventHandler]
    public void OnClick_Cancel() => Answer(callbackCancel);

    public override bool onBack()
    {
        OnClick_Cancel();
        return false;
    }

    /// <summary>Accepts only the first answer.</summary>
    private void Answer(Action? then)
    {
        callbackLoad = callbackCancel = null;
        then?.Invoke();
        CloseWindow(true);
    }
}
