using K.Template;

namespace RuneClash.Lobby;

/// <summary>Shows notices one at a time, the most urgent first, and only while the lobby allows it.</summary>
public sealed class NoticeManager : Singleton<NoticeManager>
{
    private readonly List<NoticeBase> notices = [];

    /// <summary>The objects that have called <see cref="SetPause"/> and hold the notices back.</summary>
    private readonly List<object> pausing = [];
    private NoticeBase? shown;
    private bool isHeld = true;

    /// <summary>Number of notices, including the one that is shown.</summary>
    public int PopupCount => notices.Count;

    private NoticeBase? Running => shown?.IsComplete() == false ? shown : null;

    /// <summary>Adds a new notice. It does not begin within this call, so that the caller can still set its data.</summary>
    public T Add<T>()
        where T : NoticeBase, new()
    {
        T notice = new();
        AddPopup(notice);
        return notice;
    }

    /// <summary>
    /// Returns the notice of this type that is waiting or shown, or adds one. A notice that has ended does not count. If it has started a
    /// lesson of the tutorial, it stays in the list until the lesson is over.
    /// </summary>
    public T AddIfNotExist<T>()
        where T : NoticeBase, new() => GetNotice<T>() is { } known && !known.IsComplete() ? known : Add<T>();

    /// <summary>Finds a notice of exactly this type, not of a subclass.</summary>
    public T? Find<T>()
        where T : NoticeBase => (T?)notices.Find(static notice => notice.GetType() == typeof(T));

    public T? GetNotice<T>()
        where T : NoticeBase => (T?)notices.Find(static notice => notice is T);

    /// <summary>Whether a notice of this type has begun and not ended yet.</summary>
    public bool IsTelling<T>()
        where T : NoticeBase => Running is T;

    public void AddPopup(NoticeBase? notice)
    {
        if (notice == null)
            return;
        notices.Add(notice);
        Sort(0, notices.Count - 1);
    }

    public void RemovePopup(NoticeBase? notice)
    {
        if (notice == null)
            return;
        notices.Remove(notice);
        notice.End();
    }

    public NoticeBase? GetNextPopup() =>
        MainSystem.IsBattleNear ? notices.Find(static notice => !notice.CanWait) : notices.FirstOrDefault();

    public void OnUpdate()
    {
        if (IsPause() || notices.Count == 0)
            return;
        if (shown is { } current)
        {
            if (current.IsComplete())
            {
                shown = null;
                RemovePopup(current);
            }
            else
            {
                Run(current, static notice => notice.Update());
            }
            // `Update` or `End` may have begun the next notice already, so `shown` can be another one now.
            if (shown != null)
                return;
        }
        shown = GetNextPopup();
        if (shown is { } next)
            Run(next, static notice => notice.Begin());
    }

    /// <summary>Holds all notices back until the same owner calls this with false.</summary>
    public void SetPause(bool isPause, object owner)
    {
        if (isPause)
        {
            if (pausing.Contains(owner))
                return;
            pausing.Add(owner);
            if (pausing.Count == 1)
                Running?.OnDisable();
        }
        else if (pausing.Remove(owner) && pausing.Count == 0)
        {
            Running?.OnEnable();
        }
    }

    /// <summary>Whether notices have to wait. They also wait while a lesson of the tutorial runs.</summary>
    public bool IsPause() => isHeld || pausing.Count > 0 || Lessons.IsRunning;

    public void Resume() => isHeld = false;

    /// <summary>Holds all notices back until <see cref="Resume"/>. A notice that ends meanwhile is not followed by the next one.</summary>
    public void Suspend() => isHeld = true;

    /// <summary>Call this when the lobby closes. The notice that is shown loses its window, so it begins again in the next lobby.</summary>
    public void Leave()
    {
        Suspend();
        if (shown?.IsComplete() == true)
            RemovePopup(shown);
        shown = null;
    }

    public void RemoveAllByType(enumNoticeType type)
    {
        if (shown is { } current && current.GetNoticeType() == type)
        {
            shown = null;
            RemovePopup(current);
        }
        notices.RemoveAll(notice => notice != shown && notice.GetNoticeType() == type);
    }

    public void RemoveAll()
    {
        NoticeBase? current = shown;
        shown = null;
        RemovePopup(current);
        pausing.Clear();
        notices.Clear();
    }

    /// <summary>
    /// Runs <c>Begin</c> or <c>Update</c> of a notice. If that throws an exception, the notice is ended, so that it cleans up and the next
    /// one can begin.
    /// </summary>
    private static void Run(NoticeBase notice, Action<NoticeBase> step)
    {
        try
        {
            step(notice);
        }
        catch (Exception error)
        {
            Debug.LogException(error);
            notice.SetComplete(true);
        }
    }

    /// <summary>
    /// Sorts the notices by priority. The algorithm also decides the order of notices with equal priority, which is not the order in which
    /// they were added. <c>NoticeTests</c> checks this order, so don't use another algorithm.
    /// </summary>
    private void Sort(int lo, int hi)
    {
        if (lo >= hi)
            return;
        enumNoticePriority middle = notices[lo + (hi - lo) / 2].GetPriority();
        int i = lo;
        int j = hi;
        while (true)
        {
            while (i < hi && notices[i].GetPriority() < middle)
                i++;
            while (j > lo && middle < notices[j].GetPriority())
                j--;
            if (i > j)
                break;
            (notices[i], notices[j]) = (notices[j], notices[i]);
            i++;
            j--;
        }
        if (lo < j)
            Sort(lo, j);
        if (i < hi)
            Sort(i, hi);
    }
}
