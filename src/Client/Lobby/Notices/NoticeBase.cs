namespace RuneClash.Lobby;

/// <summary>Something that the lobby tells the player when it is its turn. It says itself when it is over.</summary>
public abstract class NoticeBase
{
    private bool isDone;

    /// <summary>Nothing lies over the search for an opponent that can be told after it.</summary>
    public virtual bool CanWait => true;

    /// <summary>The queue goes on after a pause.</summary>
    public virtual void OnEnable() { }

    /// <summary>The queue pauses while this is shown.</summary>
    public virtual void OnDisable() { }

    public virtual void Begin() { }

    /// <summary>It is out of the queue.</summary>
    public virtual void End() { }

    /// <summary>In each frame while it is shown.</summary>
    public virtual void Update() { }

    public virtual enumNoticePriority GetPriority() => enumNoticePriority.None;

    public virtual enumNoticeType GetNoticeType() => enumNoticeType.None;

    public bool IsComplete() => isDone;

    /// <summary>The next one begins within this call.</summary>
    public void SetComplete(bool isComplete)
    {
        isDone = isComplete;
        if (isComplete)
            NoticeManager.Instance.OnUpdate();
    }
}
