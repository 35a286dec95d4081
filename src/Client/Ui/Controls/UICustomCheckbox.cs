using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// A check box that shows one of two objects. Boxes with the same <see cref="radioButtonRoot"/> are a group, in which only one can be
/// checked.
/// </summary>
public class UICustomCheckbox : Component, IOnClick
{
    public SceneObject? checkObject;
    public SceneObject? unCheckObject;

    /// <summary>Plays forward when the box is checked, and backward when it is unchecked.</summary>
    public ClipPlayer? checkAnimation;

    public bool startsChecked;
    public Transform? radioButtonRoot;

    /// <summary>Makes the parent the <see cref="radioButtonRoot"/>, if that is not set.</summary>
    public bool option;

    /// <summary>Whether <see cref="isChecked"/> can uncheck the chosen box of a group. The player can't.</summary>
    public bool radioOptionCanBeNone;

    public bool sendClickMessage;

    private bool isOn = true;
    private bool hasStarted;

    /// <summary>The box whose <see cref="onStateChange"/> or <see cref="onStateChangeObject"/> is running.</summary>
    public static UICustomCheckbox? current { get; private set; }

    public Action<bool>? onStateChange { get; set; }

    public Action<bool>? onClick { get; set; }

    public Action<UICustomCheckbox>? onStateChangeObject { get; set; }

    /// <summary>Setting it to false has no effect on the chosen box of a group, unless <see cref="radioOptionCanBeNone"/> is set.</summary>
    public bool isChecked
    {
        get => isOn;
        set
        {
            if (!radioButtonRoot.IsAlive() || value || radioOptionCanBeNone || !hasStarted)
                Set(value);
        }
    }

    public void Set(bool state)
    {
        if (!hasStarted)
        {
            isOn = startsChecked = state;
            ToggleCheckObject(state);
            return;
        }
        if (state == isOn)
            return;
        if (state && radioButtonRoot.IsAlive())
            foreach (UICustomCheckbox other in radioButtonRoot.Obj.All<UICustomCheckbox>(true))
                if (other != this && other.radioButtonRoot == radioButtonRoot)
                    other.Set(false);
        isOn = state;
        ToggleCheckObject(state);
        current = this;
        try
        {
            onStateChange?.Invoke(state);
            onStateChangeObject?.Invoke(this);
        }
        finally
        {
            current = null;
        }
        PlayAnimation(state);
    }

    public void ToggleCheckObject(bool isChecked)
    {
        checkObject.Show(isChecked);
        unCheckObject.Show(!isChecked);
    }

    public bool CanChangeStateByRadioOption() => !(radioOptionCanBeNone && isOn);

    public void OnClick()
    {
        if (!IsLive)
            return;
        if (CanChangeStateByRadioOption())
            isChecked = radioOptionCanBeNone || !isOn;
        if (sendClickMessage)
            onClick?.Invoke(isOn);
        PlaySound();
    }

    public void PlaySound()
    {
        if (Obj.Get<UiSound>() is not { audioClip: not null })
            UiSound.Player?.PlayButtonClick();
    }

    protected override void HookCreated()
    {
        ToggleCheckObject(startsChecked);
        if (option)
            radioButtonRoot ??= Transform.Parent;
        option = false;
    }

    /// <summary>Tells the handlers the first state.</summary>
    protected override IEnumerator? HookFirstRun()
    {
        hasStarted = true;
        // `Set` does nothing if the state stays the same, so begin with the opposite one.
        isOn = !startsChecked;
        Set(startsChecked);
        return null;
    }

    private void PlayAnimation(bool forward)
    {
        if (!checkAnimation.IsAlive() || checkAnimation[checkAnimation.Default] is not { } state)
            return;
        state.Speed = forward ? 1 : -1;
        state.Time = forward ? 0 : state.Length;
        checkAnimation.Play();
    }
}
