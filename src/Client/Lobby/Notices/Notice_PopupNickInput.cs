namespace RuneClash.Lobby;

/// <summary>Asks a new player for his name, or lets a player change it.</summary>
public sealed class Notice_PopupNickInput : NoticeBase
{
    private bool isNickChange;
    private Action? succFunc;
    private Action? closeFunc;

    /// <summary>
    /// false if the player changes his name, because he has asked for the popup. It opens even while he searches for an opponent.
    /// </summary>
    public override bool CanWait => !isNickChange;

    /// <param name="succFunc">Runs when the server has accepted the name.</param>
    /// <param name="closeFunc">Runs when the notice ends.</param>
    public void SetData(bool isNickChange, Action? succFunc, Action? closeFunc) =>
        (this.isNickChange, this.succFunc, this.closeFunc) = (isNickChange, succFunc, closeFunc);

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_NickInput;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_NickInput;

    public override void Begin()
    {
        if (isNickChange)
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNickInput>(window => window.GetUI<PopupNickInput>()?.Show(succFunc, Finish));
        else if (MainSystem.userData.IsNotCreatedNickName())
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNickCreate>(window => window.GetUI<PopupNickCreate>()?.Show(succFunc, Finish));
        else
            Finish();
    }

    public override void End() => closeFunc?.Invoke();

    private void Finish() => SetComplete(true);
}
