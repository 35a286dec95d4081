using K.Template;

namespace RuneClash.Lobby;

/// <summary>Lets notices come one at a time, the most urgent first, and only while the lobby lets them.</summary>
public sealed class NoticeManager : Singleton<NoticeManager>
{
    private readonly List<NoticeBase> notices = [];
    private readonly List<object> pausing = [];
    private NoticeBase? shown;
    private bool isHeld = true;

    /// <summary>The one that is shown counts too.</summary>
    public int PopupCount => notices.Count;

    /// <summary>An opponent is sought, or the battle with him is on its way.</summary>
    private static bool IsFighting => MainSystem.userData.gameRoom.IsExistRoom || MainSystem.IsSearching;

    private NoticeBase? Running => shown?.IsComplete() == false ? shown : null;

    /// <summary>Whoever posts it fills it afterwards: it does not begin within this call.</summary>
    public T Add<T>()
        where T : NoticeBase, new()
    {
        T notice = new();
        AddPopup(notice);
        return notice;
    }

    /// <summary>One that is over may stand there still, as long as the lesson that it has begun.</summary>
    public T AddIfNotExist<T>()
        where T : NoticeBase, new() => GetNotice<T>() is { } known && !known.IsComplete() ? known : Add<T>();

    /// <summary>A subclass does not count.</summary>
    public T? Find<T>()
        where T : NoticeBase => (T?)notices.Find(static notice => notice.GetType() == typeof(T));

    public T? GetNotice<T>()
        where T : NoticeBase => (T?)notices.Find(static notice => notice is T);

    /// <summary>It is on the screen now. When a battle cuts it short it begins anew by itself.</summary>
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

    public NoticeBase? GetNextPopup() => IsFighting ? notices.Find(static notice => !notice.CanWait) : notices.FirstOrDefault();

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
            // what it did at its end may have begun the next one already
            if (shown != null)
                return;
        }
        shown = GetNextPopup();
        if (shown is { } next)
            Run(next, static notice => notice.Begin());
    }

    /// <summary>Holds all notices back until the same owner lets go.</summary>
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

    /// <summary>Nobody is told anything while he learns.</summary>
    public bool IsPause() => isHeld || pausing.Count > 0 || Lessons.IsRunning;

    public void Resume() => isHeld = false;

    /// <summary>What ends now is not followed by the next one.</summary>
    public void Suspend() => isHeld = true;

    /// <summary>The lobby is gone, and with it the window of whatever was shown: that begins anew the next time.</summary>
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

    /// <summary>One that breaks off is over: at its end it lowers what it has raised, and the next one comes.</summary>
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

    /// <summary>Players know notices of the same rank in the order that this very way of sorting gives them.</summary>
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
