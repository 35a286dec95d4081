using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// The content of a window: a component in its layout. Its methods are called in this order: <see cref="onCreate"/>,
/// <see cref="OnInitialize"/>, <see cref="onShow"/>, <see cref="onEnable"/>. Then the callback of <see cref="GUIMgr.ShowUI{T}"/> gives the
/// window its data. If the object is inactive at first, <see cref="OnInitialize"/> comes later. <see cref="onClose"/> may be called twice.
/// </summary>
public abstract class GUIWindowBase : Component
{
    private bool isFollowing;

    /// <summary>Place of the <see cref="UITopBar"/>, the bar with gold and gems, in this window.</summary>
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

    /// <summary>
    /// Starts or stops listening to events that matter only while the window is open. Start and stop always alternate, even if the window
    /// is shown several times.
    /// </summary>
    protected virtual void Follow(bool isOn) { }

    /// <summary>
    /// Runs <see cref="_closeFunc"/> only once, because this callback may leave the scene, which closes all windows again.
    /// </summary>
    public virtual void onClose()
    {
        Action? callback = _closeFunc;
        _closeFunc = null;
        callback?.Invoke();
    }

    /// <summary>Called after each <see cref="onShow"/>, and when a full-screen window that has hidden this one was closed.</summary>
    public virtual void onEnable() { }

    /// <summary>Called when another window was closed and this one is in front now.</summary>
    public virtual void onVisible() { }

    /// <summary>Called each time that a full-screen window opens in front of this one.</summary>
    public virtual void onInvisible() { }

    /// <summary>
    /// Called when the game ends while the window is open, even if another one hides it. <see cref="onClose"/> is not called then.
    /// </summary>
    public virtual void onQuit() { }

    /// <summary>Never called. Leave it here all the same: <c>src/README.md</c> explains which names must stay.</summary>
    public virtual void update() { }

    public virtual void OnRefreshWindowDepth() { }

    public virtual void onDestroy() { }

    public virtual void CloseWindow(bool _closeSound)
    {
        // Play this sound first, because the code that waits for the closing may play another one.
        if (_closeSound)
            AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
        _owner?.CloseWindow();
    }

    /// <summary>
    /// Goes back one step. A double-click goes back only once, even if the first click leads to another page of the same window.
    /// </summary>
    [TrellisEventHandler]
    public virtual void OnBack()
    {
        onBack();
        UICamera.ExpectDoubleClick();
    }

    /// <returns>false if this view has handled the back key. true if the next view of the window may handle it.</returns>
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
