namespace RuneClash.Lobby;

/// <summary>Asks a newcomer for his name.</summary>
public sealed class Notice_PopupNickInput : NoticeBase
{
    private Action? succFunc;

    /// <param name="succFunc">The name is taken.</param>
    public void SetData(Action? succFunc) => this.succFunc = succFunc;

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_NickInput;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_NickInput;

    public override void Begin()
    {
        if (MainSystem.userData.IsNotCreatedNickName())
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNickCreate>(window => window.GetUI<PopupNickCreate>()?.Show(succFunc, Finish));
        else
            Finish();
    }

    private void Finish() => SetComplete(true);
}
