/*
 * Stores the server's replies about friends and followed players in `Player`, and picks the text
 * keys for errors. The list replies pass on a whole list, while the add replies pass on a single
 * player.
 */
namespace K.HTTP;

public partial class FriendListResponse
{
    public override void process(string serverResponse)
    {
        // Without a list in the reply, the present friends stay. An empty list is still passed on.
        if (friends != null)
            Player.SetFriends(friends);
    }
}

public partial class FriendInviteResponse
{
    public override string ErrorMessageStringKey(string json) => "FRIEND_MSG_INVITE_FAIL";
}

public partial class FriendAddResponse
{
    /// <summary>
    /// False until `process` has run, then the result of `Player.AddFriend`.
    /// </summary>
    public bool is_newfriend { get; private set; }

    public override string ErrorMessageStringKey(string json) =>
        (Result)_error switch
        {
            Result.FRIEND_ONESELF => "FRIEND_MSG_INVITE_SELF_ERROR",
            Result.FRIEND_LIST_FULL => "FRIEND_MSG_FRIEND_MAX",
            Result.FRIEND_ALREADY => "FRIEND_MSG_FRIEND_ALREADY",
            _ => "FRIEND_MSG_LINK_INVALID",
        };

    /// <summary>Another try would usually fail, too.</summary>
    public override bool CanTryAgain() => false;

    public override void process(string serverResponse) => is_newfriend = Player.AddFriend(friend);
}

public partial class FollowAddResponse
{
    /// <summary>
    /// Just a full list has a text key of its own here.
    /// </summary>
    public override string ErrorMessageStringKey(string json) => _error == (int)Result.FRIEND_LIST_FULL ? "FRIEND_FOLLOW_MAX" : "";

    public override void process(string serverResponse) => Player.AddFollow(followee);
}

public partial class FollowingListResponse
{
    public override void process(string serverResponse)
    {
        if (followings != null)
            Player.SetFollows(followings);
    }
}
