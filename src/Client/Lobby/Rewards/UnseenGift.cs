namespace RuneClash.Lobby;

/// <summary>What the player got in a window that has not shown it to him yet. If the window goes before it could, the lobby does.</summary>
internal sealed class UnseenGift
{
    private Action<Action>? show;

    public bool IsWaiting => show != null;

    /// <param name="show">Shows it, and runs what it is handed as soon as the player has seen it.</param>
    public void Keep(Action<Action> show) => this.show = show;

    public void Show(Action seen) => Take()?.Invoke(seen);

    public void LeaveToLobby()
    {
        if (Take() is { } untold)
            Notice_Gift.Post(untold);
    }

    private Action<Action>? Take()
    {
        Action<Action>? taken = show;
        show = null;
        return taken;
    }
}
