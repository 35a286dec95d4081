namespace RuneClash.Ui;

/// <summary>Tells which content the player has unlocked.</summary>
public interface IContentLocks
{
    bool IsOpen(int id);

    /// <summary>Key of the message for players who press the lock. null = there is no such lock.</summary>
    string? WarningOf(int id);
}

/// <summary>Locks a button until the player has unlocked its content.</summary>
public class ContentLock : Component
{
    /// <summary>Id of the lock in `contentLock.csv`.</summary>
    public int _id;

    public UIButton? _button;

    /// <summary>Visible while the content is locked.</summary>
    public SceneObject? _lockObject;

    /// <summary>Hidden while the content is locked, if <see cref="bRootActiveControl"/> is set.</summary>
    public SceneObject? _rootObject;

    public bool bRootActiveControl;
    public bool DisableAutoRefresh;

    /// <summary>null until the lobby is opened for the first time. Until then nothing is locked.</summary>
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
