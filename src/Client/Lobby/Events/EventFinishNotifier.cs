/*
 * Waits for the earliest coming start or end among the player's events and refreshes the open
 * event displays when the server clock reaches it. Follow collects that moment through Add,
 * HookFrame compares it with the clock, and Notify updates the views before Follow looks for the
 * next one. If no event has a change ahead, the component stays disabled until Add is called
 * again.
 */
namespace RuneClash.Lobby;

/// <summary>Updates the display of the player's events each time that one of them begins or ends.</summary>
public sealed class EventFinishNotifier : Component
{
    private static EventFinishNotifier? instance;

    private readonly List<UserData.EventEnum> typeList = [];
    private long time = long.MaxValue;

    public static EventFinishNotifier GetInstance()
    {
        if (instance.IsAlive())
            return instance;
        SceneObject own = Engine.New("EventFinishNotifier");
        Engine.Keep(own);
        return instance = own.Add<EventFinishNotifier>();
    }

    /// <summary>Looks for the next time at which one of the player's events begins or ends.</summary>
    public void Follow()
    {
        Clear();
        long now = KServerTime.GetTime();
        foreach (UserData.Event own in MainSystem.userData.GetEventList())
        {
            // A boundary equal to now counts as past, so the moment just handled isn't chosen
            // again.
            if (now < own.start_time)
                Add(own.event_type, own.start_time);
            else if (now < own.end_time)
                Add(own.event_type, own.end_time);
        }
    }

    public void Clear()
    {
        typeList.Clear();
        time = long.MaxValue;
        Enabled = false;
    }

    /// <summary>
    /// Keeps only the types that share the earliest time. With calls for 150, 120 and 120, the
    /// first sets 150, the second empties the list and sets 120, and the third just adds its type.
    /// </summary>
    public void Add(UserData.EventEnum type, long t)
    {
        if (t > time)
            return;
        if (t < time)
            typeList.Clear();
        time = t;
        if (!typeList.Contains(type))
            typeList.Add(type);
        Enabled = true;
    }

    protected override void HookFrame()
    {
        if (KServerTime.GetTime() < time)
            return;
        // Notify reads typeList, which Follow clears, so it has to run first.
        Notify();
        Follow();
    }

    private void Notify()
    {
        if (typeList.Contains(UserData.EventEnum.SPARK_BONUS_RATE_GAMEEND))
            MainUI.Shown?.RefreshEvent();
        if (MainSystem.GUIMgr.GetUI<GUIWindow_PopupEventList>() is { } window && window.IsVisible())
            window.GetUI<PopupEventList>()?.Refresh();
        if (MainSystem.GUIMgr.GetUI<GUIWindow_LumenPass>() is { } pass && pass.IsVisible())
            pass.GetUI<LumenPassWindow>()?.RefreshEvent();
    }
}
