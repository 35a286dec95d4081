namespace RuneClash.Ui;

/// <summary>What the player has not reached yet, as far as locks need to know it.</summary>
public interface IContentLocks
{
    bool IsOpen(int id);

    /// <summary>What to tell whoever presses the lock; none when there is no such lock.</summary>
    string? WarningOf(int id);
}

/// <summary>Locks a button until the player has come far enough.</summary>
public class ContentLock : Component
{
    /// <summary>Of the lock in the tables.</summary>
    public int _id;

    public UIButton? _button;

    /// <summary>Seen while it is locked.</summary>
    public SceneObject? _lockObject;

    /// <summary>Hides all of this while it is locked.</summary>
    public SceneObject? _rootObject;

    public bool bRootActiveControl;
    public bool DisableAutoRefresh;

    /// <summary>None before the player is known: everything is open.</summary>
    public static IContentLocks? Locks { get; set; }

    public bool isOpen() => Locks?.IsOpen(_id) != false;

    public void Refresh()
    {
        bool open = isOpen();
        if (_button.IsAlive())
            _button.isEnabled = open;
        _lockObject.Show(!open);
        if (bRootActiveControl)
            _rootObject.Show(open);
    }

    [TrellisEventHandler]
    public void OnClick_ContentLock()
    {
        if (Locks?.WarningOf(_id) is { } key)
            MainSystem.ShowCenterToast(StringTable.Get(key));
    }

    protected override void HookEnabled()
    {
        if (!DisableAutoRefresh)
            Refresh();
    }
}
