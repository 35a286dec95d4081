using System.Collections.Generic;
using K.Template;

namespace RuneClash.Lobby;

/// <summary>Lets notices come one at a time, the most urgent first, and only while the lobby lets them.</summary>
public sealed class NoticeManager : Singleton<NoticeManager>
{
    private readonly List<NoticeBase> m_Popups = [];
    private readonly List<object> m_PauseContent = [];
    private NoticeBase? m_CurrentPopup;
    private bool m_Pause = true;

    /// <summary>The one that is shown counts too.</summary>
    public int PopupCount => m_Popups.Count;

    private NoticeBase? Running => m_CurrentPopup?.IsComplete() == false ? m_CurrentPopup : null;

    /// <summary>Whoever posts it fills it afterwards: it does not begin within this call.</summary>
    public T Add<T>() where T : NoticeBase, new()
    {
        T notice = new();
        AddPopup(notice);
        return notice;
    }

    public T AddIfNotExist<T>() where T : NoticeBase, new() => GetNotice<T>() ?? Add<T>();

    /// <summary>A subclass does not count.</summary>
    public T? Find<T>() where T : NoticeBase => (T?)m_Popups.Find(static notice => notice.GetType() == typeof(T));

    public T? GetNotice<T>() where T : NoticeBase => (T?)m_Popups.Find(static notice => notice is T);

    public void AddPopup(NoticeBase? notice)
    {
        if (notice == null)
            return;
        m_Popups.Add(notice);
        Sort(0, m_Popups.Count - 1);
    }

    public void RemovePopup(NoticeBase? notice)
    {
        if (notice == null)
            return;
        m_Popups.Remove(notice);
        notice.End();
    }

    public NoticeBase? GetNextPopup() => m_Popups.Count > 0 ? m_Popups[0] : null;

    public void OnUpdate()
    {
        if (IsPause() || m_Popups.Count == 0)
            return;
        if (m_CurrentPopup is { } current)
        {
            if (current.IsComplete())
            {
                m_CurrentPopup = null;
                RemovePopup(current);
            }
            else
            {
                current.Update();
            }
            // what it did at its end may have begun the next one already
            if (m_CurrentPopup != null)
                return;
        }
        m_CurrentPopup = GetNextPopup();
        m_CurrentPopup?.Begin();
    }

    /// <summary>Holds all notices back until the same owner lets go.</summary>
    public void SetPause(bool isPause, object owner)
    {
        if (isPause)
        {
            if (m_PauseContent.Contains(owner))
                return;
            m_PauseContent.Add(owner);
            if (m_PauseContent.Count == 1)
                Running?.OnDisable();
        }
        else if (m_PauseContent.Remove(owner) && m_PauseContent.Count == 0)
        {
            Running?.OnEnable();
        }
    }

    public bool IsPause() => m_Pause || m_PauseContent.Count > 0;

    public void Resume() => m_Pause = false;

    public void Suspend() => m_Pause = true;

    public void RemoveAllByType(enumNoticeType type)
    {
        if (m_CurrentPopup is { } current && current.GetNoticeType() == type)
        {
            m_CurrentPopup = null;
            RemovePopup(current);
        }
        m_Popups.RemoveAll(notice => notice != m_CurrentPopup && notice.GetNoticeType() == type);
    }

    public void RemoveAll()
    {
        NoticeBase? current = m_CurrentPopup;
        m_CurrentPopup = null;
        RemovePopup(current);
        m_PauseContent.Clear();
        m_Popups.Clear();
    }

    /// <summary>Players know notices of the same rank in the order that this very way of sorting gives them.</summary>
    private void Sort(int lo, int hi)
    {
        if (lo >= hi)
            return;
        enumNoticePriority middle = m_Popups[lo + (hi - lo) / 2].GetPriority();
        int i = lo, j = hi;
        while (true)
        {
            while (i < hi && m_Popups[i].GetPriority() < middle)
                i++;
            while (j > lo && middle < m_Popups[j].GetPriority())
                j--;
            if (i > j)
                break;
            (m_Popups[i], m_Popups[j]) = (m_Popups[j], m_Popups[i]);
            i++;
            j--;
        }
        if (lo < j)
            Sort(lo, j);
        if (i < hi)
            Sort(i, hi);
    }
}
