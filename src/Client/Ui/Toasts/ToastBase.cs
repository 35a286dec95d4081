namespace RuneClash.Ui;

/// <summary>A message that comes and goes by its tweens; their curves say how long it stays.</summary>
public abstract class ToastBase : Component
{
    public PositionTween? tweenPos;
    public AlphaTween? tweenAlpha;

    public Action? onClose { get; protected set; }

    /// <summary>The toast is over.</summary>
    [TrellisEventHandler]
    public virtual void OnCloseCallback() => TakeClose()?.Invoke();

    /// <summary>What waits for its end, which from now on is another's to run.</summary>
    internal virtual Action? TakeClose()
    {
        Action? close = onClose;
        onClose = null;
        return close;
    }

    /// <summary>Half the height of the first interface.</summary>
    protected static int ScreenTop => UiRoot.list.Count > 0 ? (int)UiRoot.list[0].activeHeight / 2 : 0;
}
