using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A button on the profiles of other players, with which the player can follow them. AI players can't be followed.</summary>
public sealed class FollowButton : UIBadgeBtn
{
    private User? Shown => Obj.Above<OutGameUserInfoUI_Popup>()?.CurrentData?.Data?.fuser;

    public override void onVisible() =>
        Obj.SetActive(
            Shown is { uid: var uid }
                && uid >= RankInfo.FirstPerson
                && uid != User.userId
                && !User.isExistFriend(uid)
                && !User.isExistFollow(uid)
        );

    public override void OnClick()
    {
        if (Shown is not { } player)
            return;
        // hide the button at once, so that a second click has no effect
        Obj.SetActive(false);
        MainSystem.HttpClient?.send<FollowAddResponse>(
            new FollowAddRequest(player.uid),
            _ =>
            {
                MainSystem.ShowCenterToast(StringTable.GetFormat("FRIEND_FOLLOWING", player.nick));
                return true;
            },
            _ => onVisible()
        );
    }
}
