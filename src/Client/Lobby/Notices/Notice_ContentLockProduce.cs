using System.Collections;

namespace RuneClash.Lobby;

/// <summary>The animation that unlocks one button of the lobby.</summary>
public sealed record ContentLockNoticeData(IEnumerator? completeAct);

/// <summary>Unlocks the buttons of the lobby whose conditions the player has met. He can't click anything meanwhile.</summary>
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

    /// <summary>
    /// Blocks all clicks again in each frame, because other code may have ended the block. If another window covers the lobby, the notice
    /// ends, and the remaining buttons are unlocked when the player is back.
    /// </summary>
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
