namespace RuneClash.Ui;

/// <summary>A message that appears and disappears by its tweens.</summary>
public abstract class ToastBase : Component
{
    public PositionTween? tweenPos;
    public AlphaTween? tweenAlpha;

    public Action? onClose { get; protected set; }

    /// <summary>Called when the toast has faded out, but not when another one replaces it.</summary>
    [TrellisEventHandler]
    public virtual void OnCloseCallback() => TakeClose()?.Invoke();

    /// <summary>Removes the callback for the end of the toast and returns it.</summary>
    internal virtual Action? TakeClose()
    {
        Action? close = onClose;
        onClose = null;
        return close;
    }

    /// <summary>Distance from the centre of the screen to its top edge, in layout units.</summary>
    protected static int ScreenTop => UiRoot.list.Count > 0 ? (int)UiRoot.list[0].activeHeight / 2 : 0;
}
