/*
 * Holds the messages for friends, followed players and the walk views. Friendship and following
 * are separate: a friend is added with a tag and a token, the pair that an invitation's response
 * also carries, while a followed player is named by the user id alone. Both kinds of reply
 * describe the other player with the same Friend record.
 */
namespace K.HTTP;

public partial class Friend
{
    public string nick = "";
    public long uid;
    public int rank;
    public int lastHrId;
    public int lastHrSkinId;
    public int point;
    public int iconId;
    public string teamTag = "";
    public string teamName = "";
    public long lastLoginTimestamp;
    public int lastHrMasteryPoint;
    public int onlineState;
}

public partial class FriendListRequest() : Request(enumCmd.friendList);

public partial class FriendListResponse : Response
{
    public Friend[]? friends;
}

public partial class FriendRemoveRequest(long fuid = 0) : Request(enumCmd.friendRemove)
{
    public long fuid = fuid;
}

public partial class FriendRemoveResponse : Response;

public partial class FriendInviteRequest() : Request(enumCmd.friendInvite);

public partial class FriendInviteResponse : Response
{
    /// <summary>
    /// Starts as "0" and not as empty text, like the tag in FriendAddRequest, so a test for an
    /// empty string doesn't detect a missing tag.
    /// </summary>
    public string tag = "0";
    public string token = "";
}

public partial class FriendAddRequest(string tag = "0", string token = "") : Request(enumCmd.friendAdd)
{
    public string tag = tag;
    public string token = token;
}

public partial class FriendAddResponse : Response
{
    public Friend? friend;
}

public partial class FollowAddRequest(long fuid = 0) : Request(enumCmd.follow)
{
    public long fuid = fuid;
}

public partial class FollowAddResponse : Response
{
    public Friend? followee;
}

public partial class FollowRemoveRequest(long fuid = 0) : Request(enumCmd.followDelete)
{
    public long fuid = fuid;
}

public partial class FollowRemoveResponse : Response;

public partial class FollowingListRequest() : Request(enumCmd.followList);

public partial class FollowingListResponse : Response
{
    public Friend[]? followings;
}

public partial class WalkViewRequest() : Request(enumCmd.walkView);

public partial class WalkViewNewRequest() : Request(enumCmd.walkViewNew);

public partial class WalkReadMessageRequest() : Request(enumCmd.walkReadMessage)
{
    /// <summary>
    /// Not a constructor parameter, so it stays 0 unless the caller assigns it after creation.
    /// </summary>
    public int id;
}

public partial class WalkReadRequest() : Request(enumCmd.walkRead)
{
    public int id;
}
