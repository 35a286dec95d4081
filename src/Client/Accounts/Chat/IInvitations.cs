namespace RuneClash.Accounts;

/// <summary>The friendly matches to which others have invited the player, as far as their toast needs them.</summary>
public interface IInvitations
{
    /// <summary>Somebody came or went.</summary>
    event Action<long>? PresenceChanged;

    bool IsOnline(long uid);

    /// <summary>The player's deck is whole; if not, he is told.</summary>
    bool CanEnterBattle();

    /// <summary>The player goes into the match of whoever invited him.</summary>
    void Accept(long uid);

    void RemoveMatch(long uid);

    /// <summary>It was shown, and is not shown again.</summary>
    void SetMarkToast(long uid);

    /// <summary>The next one that was not shown yet.</summary>
    void ShowMatchInfo(Action? close);
}
