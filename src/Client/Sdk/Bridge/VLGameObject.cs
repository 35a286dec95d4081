using RuneClash.Sdk;

namespace VelmoraS.Internal;

/// <summary>Every answer for a kit arrives here, and lives as long as the run.</summary>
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
                Gantry.Log.Error($"Nobody waits for answer {number}.");
            CallbackManager.GetHandler(number)?.Invoke(message);
        }
        catch (UnreadableException e)
        {
            Gantry.Log.Error(e.Message);
            // whoever asked must not wait for ever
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
