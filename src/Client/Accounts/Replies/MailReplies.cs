/*
 * After the base class has handled the reply, removes the message or messages named by `sn` or
 * `sns` from the player's data, then calls `SuccessMessageRead`.
 */
namespace K.HTTP;

public partial class MessageReadResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.RemoveMessageSn(sn);
        Player.SuccessMessageRead();
    }
}

public partial class MessagereadmultipleResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.RemoveMessageSns(sns);
        Player.SuccessMessageRead();
    }
}
