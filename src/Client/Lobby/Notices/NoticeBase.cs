namespace RuneClash.Lobby;

/// <summary>
/// Something that the lobby tells the player. <see cref="NoticeManager"/> begins one notice at a time, and each notice
/// ends itself by <see cref="SetComplete"/>.
/// </summary>
public abstract class NoticeBase
{
    private bool isDone;

    /// <summary>true if the notice has to wait while the player searches for an opponent or his battle is about to begin.</summary>
    public virtual bool CanWait => true;

    /// <summary>Called when <see cref="NoticeManager.SetPause"/> ends a pause.</summary>
    public virtual void OnEnable() { }

    /// <summary>Called when <see cref="NoticeManager.SetPause"/> begins a pause.</summary>
    public virtual void OnDisable() { }

    public virtual void Begin() { }

    /// <summary>
    /// Called when the notice has ended, or when it is removed while it is shown. Not called when a waiting notice is removed. A notice
    /// that <see cref="NoticeManager.Leave"/> has interrupted counts as waiting.
    /// </summary>
    public virtual void End() { }

    /// <summary>Called in each frame while the notice is shown, unless <see cref="NoticeManager"/> pauses.</summary>
    public virtual void Update() { }

    public virtual enumNoticePriority GetPriority() => enumNoticePriority.None;

    public virtual enumNoticeType GetNoticeType() => enumNoticeType.None;

    public bool IsComplete() => isDone;

    /// <summary>Ends the notice if <paramref name="isComplete"/> is true. The next notice can begin within this call.</summary>
    public void SetComplete(bool isComplete)
    {
        isDone = isComplete;
        if (isComplete)
            NoticeManager.Instance.OnUpdate();
    }
}
