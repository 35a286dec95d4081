namespace RuneClash.Lobby;

/// <summary>Keeps a reward that a window has still to show. If the window closes first, the lobby shows the reward.</summary>
internal sealed class UnseenGift
{
    private Action<Action>? show;

    public bool IsWaiting => show != null;

    /// <param name="show">Shows the reward, and runs its argument when the player has seen it.</param>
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
