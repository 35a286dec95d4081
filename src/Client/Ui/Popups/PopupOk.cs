namespace RuneClash.Ui;

/// <summary>
/// A message with one button. Callers pass the texts themselves, not their keys. By default, the button has the text of the key BTN_OK.
/// </summary>
public class PopupOk : GUIWindowBase
{
    public UILabel? lb_msg;
    public UILabel? btnOkLabel;
    public UILabel? lb_title;
    public UILabel? lb_bottom;

    /// <summary>Hidden if there is no title.</summary>
    public SceneObject? titleRoot;

    private bool useBgclick;

    public Action? OnOk { get; set; }

    /// <param name="_OnOk">Runs after the popup has closed, so it can open another one.</param>
    public void Show(string _msg, Action? _OnOk = null, string? _btnOkTxt = null, string? _title = null, string? _bottom = null)
    {
        _owner?.SetOverrideOnClickUI(onClickUI);
        SetMsg(_msg, _title);
        OnOk = _OnOk;
        btnOkLabel.Write(Parts.Or(_btnOkTxt, "BTN_OK"));
        useBgclick = true;
        lb_bottom.WriteOrHide(_bottom);
    }

    public void SetMsg(string _msg, string? _title)
    {
        lb_msg.Write(_msg);
        lb_title.Write(_title ?? "");
        titleRoot.Show(!string.IsNullOrEmpty(_title));
    }

    [TrellisEventHandler]
    public void OnClickOk()
    {
        Action? then = OnOk;
        OnOk = null;
        CloseWindow(true);
        then?.Invoke();
    }

    public override bool onBack()
    {
        OnClickOk();
        return false;
    }

    private void onClickUI(SceneObject? go)
    {
        if (useBgclick && _owner?.IsOutSideClose == true)
            onBack();
    }
}
