using System.Collections;

namespace RuneClash.Lobby;

/// <summary>One way out of the lobby opens.</summary>
public sealed record ContentLockNoticeData(IEnumerator? completeAct);

/// <summary>The player has come so far that new ways open. Nothing can be touched while they do.</summary>
public sealed class Notice_ContentLockProduce : NoticeBase
{
    private readonly List<ContentLockNoticeData> opening = [];
    private bool isBlocking;

    public void Initialize(List<ContentLockNoticeData>? list)
    {
        if (list is not { Count: > 0 })
            return;
        opening.Clear();
        opening.AddRange(list);
    }

    public override enumNoticePriority GetPriority() => enumNoticePriority.ContentLock;

    public override enumNoticeType GetNoticeType() => enumNoticeType.ContentLock_Produce;

    public override void Begin()
    {
        if (MainUI.Shown is not { } lobby)
        {
            SetComplete(true);
            return;
        }
        isBlocking = true;
        MainSystem.AllBlockUI(true);
        lobby.BeginContentLockProduce(opening, Finish);
    }

    /// <summary>Whatever else lifts the block meanwhile. A window that was on its way covers the lobby: the rest opens when the player is back.</summary>
    public override void Update()
    {
        if (isBlocking && MainUI.Shown == null)
            Finish();
        else if (isBlocking)
            MainSystem.AllBlockUI(true);
    }

    public override void End() => Release();

    private void Finish()
    {
        Release();
        SetComplete(true);
    }

    private void Release()
    {
        if (isBlocking)
            MainSystem.AllBlockUI(false);
        isBlocking = false;
    }
}
