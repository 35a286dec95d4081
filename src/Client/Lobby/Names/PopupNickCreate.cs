using System.Collections;
using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupNickCreate : PopupShell
{
    public GUIWindow_PopupNickCreate()
        : base("ui/popup/PopupNickCreate") => m_OutsideClose = false;
}

/// <summary>
/// Asks a new player for his name. The popup takes the name, writes it with an animation, and closes. It can't be closed before the player
/// has a name.
/// </summary>
public sealed class PopupNickCreate : GUIWindowBase
{
    public enum PopupState
    {
        None,
        Open,
        Input,
        InputEffect,
        Decision,
        Close,
    }

    [Authored]
    public sealed class AniName
    {
        public PopupState state;
        public string aniName = "";
    }

    private const int DefaultLetters = 20;

    public CustomInput? _input;
    public int _lengthMin = NickRule.Least;
    public int _lengthMax = NickRule.Most;
    public UILabel? _stateLabel;
    public BoxArea? _inputCollider;
    public ClipPlayer? _popupAni;
    public AniName[] _aniNameArr = [];

    /// <summary>Says what to enter, and has the button that ends the input.</summary>
    public SceneObject? _descObj;

    /// <summary>Buttons that confirm the name or change it.</summary>
    public SceneObject? _btnObj;

    public Typewriter? _labelEffect;
    public UILabel? _nickLabel;
    public UILabel? _tempNickLabel;

    /// <summary>Effect that moves along the name while it is written.</summary>
    public SceneObject? _fxObj;

    public float _delayFXTime = 0.5f;
    public float _delayFXWaitTime = 0.5f;
    public float _delayTypeWriterTime = 0.5f;

    private PopupState state;
    private string nickname = "";
    private bool doneFX;
    private bool doneWriter;
    private UIWidget.Pivot originalPivot = UIWidget.Pivot.Center;
    private Routine? sweep;
    private Routine? writer;

    public Action? OnChangeCompletedNickName { get; set; }

    private string Typed => _input.OrNone()?.value ?? "";

    public void Show(Action? OnChangeCompletedNickName_, Action? closeFunc)
    {
        (OnChangeCompletedNickName, _closeFunc) = (OnChangeCompletedNickName_, closeFunc);
        _input.OrNone()?.SetOnSelectDelegate(OnSelect);
        _input.OrNone()?.SetOnEndEditDelegate(OnEndEdit);
        _input.OrNone()?.Set("", true);
        nickname = "";
        SetState(PopupState.Open);
    }

    public void SetState(PopupState state)
    {
        this.state = state;
        UIRefresh();
    }

    public void UIRefresh()
    {
        switch (state)
        {
            case PopupState.Open:
                ShowMessage("TXT_NICKNAME_EXPLAIN");
                AudioManager.PlayEtc2D(EnumSoundData.nickname_scroll_on);
                break;
            case PopupState.Input:
                StopEffects();
                break;
            case PopupState.InputEffect:
                StopEffects();
                sweep = _fxObj.IsAlive() ? RunPatiently(Sweep(_fxObj)) : null;
                writer = _labelEffect.IsAlive() ? RunPatiently(Write()) : null;
                AudioManager.PlayEtc2D(EnumSoundData.nickname_input);
                break;
            case PopupState.Close:
                _labelEffect.OrNone()?.Finish();
                AudioManager.PlayEtc2D(EnumSoundData.nickname_scroll_off);
                break;
        }
        if (_popupAni.IsAlive() && Array.Find(_aniNameArr, entry => entry.state == state) is { } entry && _popupAni[entry.aniName] != null)
        {
            _popupAni.Enabled = true;
            _popupAni.Play(entry.aniName);
        }
        UICamera.ExpectDoubleClick();
        _descObj.Show(state is PopupState.Open or PopupState.Input);
        _btnObj.Show(state is PopupState.Decision or PopupState.Close);
        if (_inputCollider.IsAlive())
            _inputCollider.Enabled = state == PopupState.Input;
    }

    public NickInputResult CheckNickName() => BanWordData.Instance.Validate(Typed, _lengthMin, _lengthMax);

    [TrellisEventHandler]
    public void OnInputChanged()
    {
        ShowHint(_input is { isSelected: true });
        string complaint = NickRule.ComplaintOf(CheckNickName());
        ShowMessage(complaint);
        _input.OrNone()?.isWrong = complaint != "" && Typed != "";
    }

    /// <summary>Ends the input as the submit key does.</summary>
    [TrellisEventHandler]
    public void OnClick_Done() => OnEndEdit(KeyboardSession.Status.Done);

    [TrellisEventHandler]
    public void OnClick_Ok()
    {
        if (state != PopupState.Close)
            SetState(PopupState.InputEffect);
    }

    [TrellisEventHandler]
    public void OnClick_Cancel()
    {
        if (state == PopupState.Close)
            return;
        _input.OrNone()?.Set("", true);
        ShowMessage("TXT_NICKNAME_EXPLAIN");
        SetState(PopupState.Input);
        _input.OrNone()?.isSelected = true;
    }

    /// <summary>Called at the end of an animation, and when both effects on the name have ended.</summary>
    [TrellisEventHandler]
    public void OnFinished()
    {
        switch (state)
        {
            case PopupState.Open:
                SetState(PopupState.Input);
                _input.OrNone()?.isSelected = true;
                break;
            case PopupState.InputEffect:
                SendNickChange();
                break;
            case PopupState.Close:
                onBack();
                break;
        }
    }

    public void SendNickChange() =>
        MainSystem.HttpClient?.send<NickChangeResponse>(new NickChangeRequest { nick = nickname }, OnRecvNickChange, OnFaild);

    /// <summary>Closes the popup only if the player has a name.</summary>
    public override bool onBack()
    {
        if (!MainSystem.userData.IsNotCreatedNickName())
            CloseWindow(true);
        return false;
    }

    public override void onClose()
    {
        base.onClose();
        StopEffects();
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.UI_Close_OutGame_NickInput);
    }

    /// <summary>
    /// The Return key confirms the name. <see cref="KeyboardWalk.LeadsOn"/> ignores the key for a moment after the buttons have appeared,
    /// so the press that ended the input doesn't confirm the name as well.
    /// </summary>
    protected override void HookFrame()
    {
        if (state == PopupState.Decision && KeyboardWalk.LeadsOn)
            OnClick_Ok();
    }

    protected override void HookCreated()
    {
        base.HookCreated();
        originalPivot = _nickLabel.OrNone()?.pivot ?? originalPivot;
    }

    private bool OnRecvNickChange(NickChangeResponse reply)
    {
        OnChangeCompletedNickName?.Invoke();
        MainSystem.userData.Badge_FirstSetting();
        // logged only now, because the login of a player without a name is not logged
        MainSystem.LogManager.SendLog_Login();
        SetState(PopupState.Close);
        return true;
    }

    /// <summary>Shows the buttons again, so that the player can choose another name or try the same one once more.</summary>
    private void OnFaild(string err) => SetState(PopupState.Decision);

    private void OnSelect(bool isSelected) => ShowHint(isSelected);

    private void OnEndEdit(KeyboardSession.Status status)
    {
        if (status == KeyboardSession.Status.Canceled || state != PopupState.Input)
            return;
        nickname = Typed;
        NickInputResult result = CheckNickName();
        SetState(result == NickInputResult.Ok ? PopupState.Decision : PopupState.Input);
        if (result == NickInputResult.Ok || status != KeyboardSession.Status.Done)
            return;
        ShowMessage(NickRule.ComplaintOf(result));
        if (_input.IsAlive())
            Motion.Refuse(_input.Obj);
        RunRoutine(AskAgain());
    }

    /// <summary>Selects the field again. Waits one frame, because the field loses the focus right after this event.</summary>
    private IEnumerator AskAgain()
    {
        yield return null;
        if (state == PopupState.Input)
            _input.OrNone()?.isSelected = true;
    }

    private void ShowHint(bool isSelected) => _tempNickLabel.Show(!isSelected && Typed == "");

    private void ShowMessage(string key)
    {
        _stateLabel.Write(key == "" ? "" : StringTable.Get(key));
    }

    private void StopEffects()
    {
        EndRoutine(sweep);
        EndRoutine(writer);
        doneFX = doneWriter = false;
        _labelEffect.OrNone()?.Finish();
        _labelEffect.OrNone()?.Enabled = false;
        _fxObj.Show(false);
    }

    private IEnumerator Sweep(SceneObject fx)
    {
        float from = 0;
        float to = 0;
        if (_nickLabel.IsAlive() && nickname != "")
        {
            float middle = _nickLabel.Transform.LocalPosition.X;
            from = middle - _nickLabel.measuredSize.X / 2;
            to = middle + _nickLabel.measuredSize.X / 2;
        }
        Move(fx, from);
        if (_delayFXTime > 0)
            yield return Wait.Seconds(_delayFXTime);
        fx.SetActive(true);
        if (_delayFXTime > 0)
            yield return Wait.Seconds(_delayFXWaitTime);
        float duration = nickname.Length / (float)(_labelEffect.OrNone()?.charsPerSecond ?? DefaultLetters);
        if (duration <= 0)
            duration = 1;
        for (float time = 0; time <= duration; time += Clock.Delta)
        {
            Move(fx, float.Lerp(from, to, time / duration));
            yield return null;
        }
        Move(fx, to);
        yield return Wait.Seconds(_delayFXWaitTime);
        fx.SetActive(false);
        doneFX = true;
        if (doneWriter)
            OnFinished();
    }

    private IEnumerator Write()
    {
        if (nickname != "" && _nickLabel.IsAlive())
        {
            // Hide the name until it is written. The pivot aligns the text to the left, but only if the layout leaves the label's
            // `alignment` open. The present layout sets it to `Center`.
            _nickLabel.pivot = UIWidget.Pivot.Left;
            _nickLabel.Enabled = false;
        }
        if (_delayTypeWriterTime > 0)
            yield return Wait.Seconds(_delayTypeWriterTime);
        if (_nickLabel.IsAlive())
            _nickLabel.Enabled = true;
        _labelEffect.OrNone()?.Enabled = true;
        while (_labelEffect is { isActive: true })
            yield return null;
        _labelEffect.OrNone()?.Enabled = false;
        if (_nickLabel.IsAlive())
        {
            _nickLabel.pivot = originalPivot;
            _nickLabel.Transform.LocalPosition = _nickLabel.Transform.LocalPosition with { X = 0 };
        }
        doneWriter = true;
        if (doneFX || !_fxObj.IsAlive())
            OnFinished();
    }

    private static void Move(SceneObject fx, float x) => fx.Transform.LocalPosition = fx.Transform.LocalPosition with { X = x };
}
