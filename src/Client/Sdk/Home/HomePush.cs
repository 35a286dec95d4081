namespace RuneClash.Sdk;

/// <summary>Reminders are only stored and logged, because a desktop can't notify the player while the game is closed.</summary>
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
    /// Returns a new id each time. The game stores it beyond the end of the run, and uses the same <paramref name="notificationId"/> for
    /// all reminders.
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
