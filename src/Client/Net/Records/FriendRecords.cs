/*
 * Holds the friend list, the invitations, the followed players and the walk requests. Friends and
 * followed players share the class `Friend`, so a new field there shows up in both lists. Requests
 * about one player name him by `fuid`, a long like `Friend.uid`. The answers to a removal add no
 * fields of their own, so the caller has to remember whom it removed.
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
    /// <summary>
    /// A long here, but an int in `TeamMember`. Copying from here to there needs a cast.
    /// </summary>
    public long lastLoginTimestamp;
    public int lastHrMasteryPoint;
    public int onlineState;
}

public partial class FriendListRequest : Request
{
    public FriendListRequest() : base(enumCmd.friendList)
    {
    }
}

public partial class FriendListResponse : Response
{
    public Friend[]? friends;
}

public partial class FriendRemoveRequest : Request
{
    public long fuid;

    public FriendRemoveRequest() : base(enumCmd.friendRemove)
    {
    }

    public FriendRemoveRequest(long fuid) : this()
    {
        this.fuid = fuid;
    }
}

public partial class FriendRemoveResponse : Response
{
}

public partial class FriendInviteRequest : Request
{
    public FriendInviteRequest() : base(enumCmd.friendInvite)
    {
    }
}

public partial class FriendInviteResponse : Response
{
    /// <summary>
    /// Starts as "0", not as an empty text. A test for an empty tag doesn't notice that it was
    /// never set.
    /// </summary>
    public string tag = "0";
    public string token = "";
}

public partial class FriendAddRequest : Request
{
    /// <summary>
    /// Has the same types and starting values as the fields of `FriendInviteResponse`, so tag and
    /// token can be carried over unchanged.
    /// </summary>
    public string tag = "0";
    public string token = "";

    public FriendAddRequest() : base(enumCmd.friendAdd)
    {
    }

    /// <summary>
    /// Both parameters are strings, so the compiler doesn't notice if they are swapped. The tag
    /// comes first.
    /// </summary>
    public FriendAddRequest(string tag, string token) : this()
    {
        this.tag = tag;
        this.token = token;
    }
}

public partial class FriendAddResponse : Response
{
    public Friend? friend;
}

public partial class FollowAddRequest : Request
{
    public long fuid;

    public FollowAddRequest() : base(enumCmd.follow)
    {
    }

    public FollowAddRequest(long fuid) : this()
    {
        this.fuid = fuid;
    }
}

public partial class FollowAddResponse : Response
{
    /// <summary>
    /// One `Friend`, or null. `FollowingListResponse` has the same type as an array, so this entry
    /// can be added to that list.
    /// </summary>
    public Friend? followee;
}

public partial class FollowRemoveRequest : Request
{
    public long fuid;

    public FollowRemoveRequest() : base(enumCmd.followDelete)
    {
    }

    public FollowRemoveRequest(long fuid) : this()
    {
        this.fuid = fuid;
    }
}

public partial class FollowRemoveResponse : Response
{
}

public partial class FollowingListRequest : Request
{
    public FollowingListRequest() : base(enumCmd.followList)
    {
    }
}

public partial class FollowingListResponse : Response
{
    public Friend[]? followings;
}

public partial class WalkViewRequest : Request
{
    public WalkViewRequest() : base(enumCmd.walkView)
    {
    }
}

public partial class WalkViewNewRequest : Request
{
    /// <summary>
    /// Has its own command beside `walkView`. Neither of the two requests adds arguments.
    /// </summary>
    public WalkViewNewRequest() : base(enumCmd.walkViewNew)
    {
    }
}

public partial class WalkReadMessageRequest : Request
{
    public int id;

    public WalkReadMessageRequest() : base(enumCmd.walkReadMessage)
    {
    }
}

public partial class WalkReadRequest : Request
{
    public int id;

    public WalkReadRequest() : base(enumCmd.walkRead)
    {
    }
}
