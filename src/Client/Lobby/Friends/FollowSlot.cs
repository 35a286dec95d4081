namespace RuneClash.Lobby;

/// <summary>A player in the list of those whom the user follows.</summary>
public sealed class FollowSlot : UserSlot
{
    [TrellisEventHandler]
    public void OnRemove() => popupFriend?.OnRemove_Follow(userData.uid);
}
