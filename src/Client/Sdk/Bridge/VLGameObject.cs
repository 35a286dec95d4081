using RuneClash.Sdk;

namespace VelmoraS.Internal;

/// <summary>
/// Receives the answers of the publisher's platform, and runs the callbacks that wait for them. It stays when scenes change.
/// </summary>
public sealed class VLGameObject : Component, IReceiver
{
    public const string ObjectName = "VLGameObject";

    public void Receive(string operation, string text)
    {
        if (operation == nameof(Callback))
            Callback(text);
    }

    public void Callback(string res)
    {
        int number = 0;
        try
        {
            CallbackMessage message = new(res);
            number = message.GetHandlerNum();
            if (number != 0 && CallbackManager.GetHandler(number) == null)
                Gantry.Log.Error($"The platform sent an answer with the unknown number {number}.");
            CallbackManager.GetHandler(number)?.Invoke(message);
        }
        catch (UnreadableException e)
        {
            Gantry.Log.Error(e.Message);
            // the caller must not wait for ever, so report a failure
            CallbackManager.GetHandler(number)?.Invoke(CallbackMessage.Unreadable(number));
        }
    }

    protected override void HookCreated()
    {
        Engine.Keep(Obj);
        CallbackManager.VelmoraGameObject = this;
    }

    protected override void HookDestroyed() => CallbackManager.Forget(this);
}
