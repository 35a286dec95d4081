using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>On a stranger's profile: from then on he stands among those whom the player follows. Carved guests have no days of their own to follow.</summary>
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
        // a second touch finds nothing more to do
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
