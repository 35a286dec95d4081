namespace RuneClash.Ui;

/// <summary>A question with two buttons. The caller decides which of them a click outside stands for.</summary>
public class PopupOkCancel : GUIWindowBase
{
    public UILabel? lb_title;
    public UILabel? lb_msg;
    public UILabel? lb_btnOk;
    public UILabel? lb_btnCancel;
    public UILabel? lb_bottom;

    public UIButton? okButton;
    public UIButton? cancelButton;

    /// <summary>Hidden if there is no title.</summary>
    public SceneObject? titleRoot;

    private bool useBgclick = true;
    private bool isCancelBright;

    public Action? OnOk { get; set; }

    public Action? OnCancel { get; set; }

    public bool IsCloseWhenClickCancel { get; set; } = true;

    /// <summary>Whether a click outside means Cancel. Otherwise it means OK.</summary>
    public bool isBGClickCancle { get; set; } = true;

    /// <param name="_isCancelBright">Whether Cancel has the look and the place of the main button.</param>
    public void Show(
        string? _title,
        string _msg,
        Action? _OnOk,
        Action? _OnCancel = null,
        string? _btnOkTxt = null,
        string? _btnCancelTxt = null,
        bool _IsCloseWhenClickCancel = true,
        string? _bottomTxt = null,
        bool _isBGClickCancle = true,
        bool _isCancelBright = false
    )
    {
        useBgclick = true;
        _owner?.SetOverrideOnClickUI(onClickUI);
        IsCloseWhenClickCancel = _IsCloseWhenClickCancel;
        isBGClickCancle = _isBGClickCancle;
        titleRoot.Show(!string.IsNullOrEmpty(_title));
        lb_title.Write(_title ?? "");
        lb_msg.Write(_msg);
        OnOk = _OnOk;
        OnCancel = _OnCancel;
        lb_btnOk.Write(Parts.Or(_btnOkTxt, "BTN_OK"));
        lb_btnCancel.Write(Parts.Or(_btnCancelTxt, "BTN_CANCEL"));
        lb_bottom.WriteOrHide(_bottomTxt);
        if (isCancelBright != _isCancelBright)
            SwapLooks();
    }

    /// <summary>false: until the next <see cref="Show"/>, a click outside does nothing, and the popup ignores the back key.</summary>
    public void SetUseBgClick(bool _value) => useBgclick = _value;

    [TrellisEventHandler]
    public void OnClickOk()
    {
        Action? then = OnOk;
        CloseWindow(true);
        Forget();
        then?.Invoke();
    }

    [TrellisEventHandler]
    public void OnClickCancel()
    {
        Action? then = OnCancel;
        if (IsCloseWhenClickCancel)
        {
            CloseWindow(true);
            Forget();
        }
        then?.Invoke();
    }

    public override bool onBack()
    {
        if (!useBgclick)
            return true;
        bool isStaying = !IsCloseWhenClickCancel;
        OnClickCancel();
        if (isStaying)
            CloseWindow(true);
        return false;
    }

    private void SwapLooks()
    {
        if (okButton is not { } ok || cancelButton is not { } cancel)
            return;
        isCancelBright = !isCancelBright;
        (ok.normalSprite, cancel.normalSprite) = (cancel.normalSprite, ok.normalSprite);
        (ok.Transform.LocalPosition, cancel.Transform.LocalPosition) = (cancel.Transform.LocalPosition, ok.Transform.LocalPosition);
    }

    /// <summary>Clears the callbacks, because a question can be answered only once.</summary>
    private void Forget() => OnOk = OnCancel = null;

    private void onClickUI(SceneObject? go)
    {
        if (!useBgclick || _owner is not { IsAllHide: false, IsOutSideClose: true } || go != _owner.RootCollider)
            return;
        if (isBGClickCancle)
            OnClickCancel();
        else
            OnClickOk();
    }
}
