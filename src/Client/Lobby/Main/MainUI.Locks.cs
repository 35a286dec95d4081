/*
 * Finds unlocked features that the player has not been told about, and plays their opening
 * animations one after another. TellUnlocked has Prepare set up each button and collect a routine
 * for each new feature, then gives the list to a Notice_ContentLockProduce.
 * BeginContentLockProduce runs such a list. Content preferences remember what was shown: one is
 * set when the opening has been played, another by Enter when the player first uses the feature.
 */
using System.Collections;
using K.Utils;

namespace RuneClash.Lobby;

// Features that a player unlocks in the course of the game. An animation shows once that a feature is unlocked. Then its button is
// highlighted until the player has clicked it. The arena's button has no such highlight.
public sealed partial class MainUI
{
    public Ui.ContentLock? ContentLock_LumenPass;
    public Ui.ContentLock? ContentLock_Team;
    public Ui.ContentLock? ContentLock_Arena;
    public ClipPlayer? Ani_LumenPassFirstOpen;
    public ClipPlayer? Ani_TeamFirstOpen;
    public ClipPlayer? Ani_ArenaFirstOpen;
    public ClipPlayer? Ani_LumenPassFirstEntrance;
    public ClipPlayer? Ani_TeamFirstEntrance;

    public void BeginContentLockProduce(List<ContentLockNoticeData> list, Action finish) => RunRoutine(OpenOneByOne(list, finish));

    /// <summary>Opens a feature. From then on its button is no longer highlighted.</summary>
    public static void Enter(ContentPrefsKey entered, Action open)
    {
        if (!User.GetContentPref(entered, false))
        {
            // Saved before TellUnlocked, because Prepare reads this preference to decide whether
            // to hide the highlight.
            User.SetContentPref(entered, true);
            Shown?.TellUnlocked();
        }
        open();
    }

    private void TellUnlocked()
    {
        // The waiting notice already holds the routines. Since a feature counts as told only after
        // its animation, a second list would contain the same ones again.
        if (NoticeManager.Instance.Find<Notice_ContentLockProduce>() != null)
            return;
        List<ContentLockNoticeData> list = [];
        Prepare(
            ContentLock_LumenPass,
            Ani_LumenPassFirstOpen,
            Ani_LumenPassFirstEntrance,
            ContentPrefsKey.CONTENT_LOCK_FIRST_OPEN_LUMENPASS,
            ContentPrefsKey.CONTENT_LOCK_FIRST_ENTRANCE_LUMENPASS,
            list
        );
        Prepare(
            ContentLock_Team,
            Ani_TeamFirstOpen,
            Ani_TeamFirstEntrance,
            ContentPrefsKey.CONTENT_LOCK_FIRST_OPEN_TEAM,
            ContentPrefsKey.CONTENT_LOCK_FIRST_ENTRANCE_TEAM,
            list
        );
        Prepare(ContentLock_Arena, Ani_ArenaFirstOpen, null, ContentPrefsKey.CONTENT_LOCK_FIRST_OPEN_ARENA, ContentPrefsKey.None, list);
        if (list.Count > 0)
            NoticeManager.Instance.Add<Notice_ContentLockProduce>().Initialize(list);
    }

    /// <summary>
    /// Locked: both clips are hidden. Open but not told: the opening clip waits at its start and a
    /// routine is added to the list. Told but not entered: the opening clip is wound forward and
    /// the highlight plays. Entered: the highlight is hidden.
    /// </summary>
    private static void Prepare(
        Ui.ContentLock? way,
        ClipPlayer? opening,
        ClipPlayer? invitation,
        ContentPrefsKey opened,
        ContentPrefsKey entered,
        List<ContentLockNoticeData> list
    )
    {
        if (!way.IsAlive())
            return;
        way.Refresh();
        bool isOpen = way.isOpen();
        bool isTold = User.GetContentPref(opened, false);
        opening.Show(isOpen);
        invitation.Show(isOpen && isTold && !User.GetContentPref(entered, false));
        if (isOpen && !isTold)
        {
            opening.RewindAnimation();
            // Calling Open only creates the iterator. Its body first runs when OpenOneByOne starts
            // it.
            list.Add(new(Open(way, opening, invitation, opened)));
        }
        else if (isOpen)
        {
            opening.ForwardAnimation();
            invitation.PlayAnimation();
        }
    }

    private static IEnumerator Open(Ui.ContentLock way, ClipPlayer? opening, ClipPlayer? invitation, ContentPrefsKey opened)
    {
        opening.RewindAnimation();
        opening.PlayAnimation();
        // A missing or destroyed clip ends the wait at once, so the remaining features still get
        // their turn.
        while (opening is { } clip && clip.IsAlive() && clip.Playing())
            yield return null;
        invitation.Show(true);
        invitation.PlayAnimation();
        // Set only after the animation, so an opening that was interrupted is shown again next
        // time.
        User.SetContentPref(opened, true);
        way.Refresh();
        yield return null;
    }

    private IEnumerator OpenOneByOne(List<ContentLockNoticeData> list, Action finish)
    {
        while (list.Count > 0)
        {
            if (list[0].completeAct is { } steps)
                yield return RunRoutine(steps);
            // Removed only after its routine has ended. The caller's own list is emptied this way.
            list.RemoveAt(0);
        }
        // Even with an empty list, `finish` waits for a frame and doesn't run inside the call that
        // started the routine.
        yield return null;
        finish();
    }
}
