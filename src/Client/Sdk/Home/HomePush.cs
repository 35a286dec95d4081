namespace RuneClash.Sdk;

/// <summary>Reminders are never shown, because the game can't notify the player while it is closed.</summary>
internal sealed class HomePush(HomePlatform home)
{
    private readonly Dictionary<int, (DateTime At, string Text)> planned = [];

    public IReadOnlyDictionary<int, (DateTime At, string Text)> Planned => planned;

    public void vlg_push_getAllowPushNotification(int handler)
    {
        int[] allowed = home.State.Pushes;
        home.Succeed(handler, ("notice", allowed[0]), ("game", allowed[1]), ("nightNotice", allowed[2]));
    }

    public void vlg_push_setAllowPushNotification(int notice, int game, int nightNotice, int handler)
    {
        home.State.Pushes = [notice, game, nightNotice];
        home.Keep();
        home.Succeed(handler);
    }

    /// <summary>
    /// Returns an id that was never used before, because the game stores the ids and could otherwise cancel a wrong reminder later.
    /// <paramref name="notificationId"/> can't be that id, because it is the same for all reminders.
    /// </summary>
    public int vlg_push_setLocalNotification(int seconds, string message, int notificationId, string? soundFile, string? extras)
    {
        int id = ++home.State.LastReminder;
        home.Keep();
        planned.Add(id, (DateTimeOffset.Now.AddSeconds(seconds).LocalDateTime, message));
        VelmoraS.Log.Debug($"[Push] {planned[id].At:g}: {message}");
        return id;
    }

    public bool vlg_push_cancelLocalNotification(int id) => planned.Remove(id);
}
