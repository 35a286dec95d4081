namespace RuneClash.Accounts;

/// <summary>Invitations to friendly matches, for the toast that shows them.</summary>
public interface IInvitations
{
    /// <summary>Raised with the user id of a player who may have come online or gone offline.</summary>
    event Action<long>? PresenceChanged;

    bool IsOnline(long uid);

    /// <summary>Whether the player's deck is complete. If cards are missing, a message tells him.</summary>
    bool CanEnterBattle();

    /// <summary>Tries to enter the match for which that player has sent an invitation.</summary>
    void Accept(long uid);

    void RemoveMatch(long uid);

    /// <summary>Marks the invitation of that player as shown, so that it isn't shown again.</summary>
    void SetMarkToast(long uid);

    /// <summary>
    /// Shows the next invitation that was not shown yet. If none can be shown now, <paramref name="close"/> runs at once.
    /// </summary>
    void ShowMatchInfo(Action? close);
}
