namespace RuneClash.Lobby;

/// <summary>Somebody whom the player follows.</summary>
public sealed class FollowSlot : UserSlot
{
    [TrellisEventHandler]
    public void OnRemove() => popupFriend?.OnRemove_Follow(userData.uid);
}
