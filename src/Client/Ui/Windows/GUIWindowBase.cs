using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// What a window does: a component inside its layout. Its steps come from the shell, in this order: <see cref="onCreate"/>,
/// <see cref="OnInitialize"/>, <see cref="onShow"/>, <see cref="onEnable"/>, and only then the data of whoever opened it.
/// Subclasses must not do their work in hooks of the engine, and must stand <see cref="onClose"/> coming twice.
/// </summary>
public abstract class GUIWindowBase : Component
{
    private bool isFollowing;

    /// <summary>Where the goods bar goes while this window is in front.</summary>
    public UIWidget? _topbar_Anchor;

    public GUIWindow? _owner { get; internal set; }

    /// <summary>Runs when the window closes.</summary>
    public Action? _closeFunc { get; set; }

    public GUIWindow? owner => _owner;

    public Action? closeFunc
    {
        get => _closeFunc;
        set => _closeFunc = value;
    }

    public virtual void OnInitialize() { }

    public virtual void onCreate() { }

    public virtual void onShow(object?[] param) { }

    /// <summary>Hears from now on of what changes while the window is open, or no more. However often it is shown, it comes once before it closes.</summary>
    protected virtual void Follow(bool isOn) { }

    /// <summary>Whoever waits hears of it once, also when he then leaves the scene, which closes all windows.</summary>
    public virtual void onClose()
    {
        Action? told = _closeFunc;
        _closeFunc = null;
        told?.Invoke();
    }

    /// <summary>After every show, and when a full-screen window that hid this one has gone.</summary>
    public virtual void onEnable() { }

    /// <summary>The window in front of this one has closed.</summary>
    public virtual void onVisible() { }

    /// <summary>A full-screen window hides this one.</summary>
    public virtual void onInvisible() { }

    public virtual void update() { }

    public virtual void OnRefreshWindowDepth() { }

    public virtual void onDestroy() { }

    public virtual void CloseWindow(bool _closeSound)
    {
        // first: whoever waits for the end may have a sound of his own
        if (_closeSound)
            AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
        _owner?.CloseWindow();
    }

    /// <summary>Whoever clicks twice goes one step back, also where it leads to another page of this window.</summary>
    [TrellisEventHandler]
    public virtual void OnBack()
    {
        onBack();
        UICamera.ExpectDoubleClick();
    }

    /// <returns>false: the key is used up.</returns>
    public virtual bool onBack()
    {
        CloseWindow(true);
        return false;
    }

    internal void SetFollowing(bool isOn)
    {
        if (isFollowing == isOn)
            return;
        isFollowing = isOn;
        Follow(isOn);
    }

    protected override IEnumerator? HookFirstRun()
    {
        OnInitialize();
        return null;
    }
}
