/*
 * Lets the player open one mail or several at once; the replies build on RewardResponse, so what
 * the mail gave arrives in its inherited lists, next to the numbers of the mail concerned.
 */
namespace K.HTTP;

public partial class MessageReadRequest(long sn = 0, int selectionType = 0, int selectionId = 0, int selectionAmount = 0)
    : Request(enumCmd.messageRead)
{
    public long sn = sn;
    /// <summary>
    /// The three selection fields stay 0 when the caller passes only sn.
    /// </summary>
    public int selectionType = selectionType;
    public int selectionId = selectionId;
    public int selectionAmount = selectionAmount;
}

public partial class MessageReadResponse : RewardResponse
{
    public long sn;
}

public partial class MessagereadmultipleRequest(long[]? sns = null) : Request(enumCmd.messagereadmultiple)
{
    public long[]? sns = sns;
}

public partial class MessagereadmultipleResponse : RewardResponse
{
    public long[]? sns;
}

public partial class MessageListRequest() : Request(enumCmd.messageList);
