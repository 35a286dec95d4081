namespace RuneClash.Media;

/// <summary>Destroys its object after some seconds. The speed of the battle does not matter.</summary>
public sealed class TimeDestructor : Component
{
    public float aliveTIme;

    protected override void HookFrame()
    {
        aliveTIme -= Clock.UnscaledDelta;
        if (aliveTIme <= 0)
            Engine.DestroyNow(Obj);
    }
}
