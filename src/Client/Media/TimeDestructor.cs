namespace RuneClash.Media;

/// <summary>Takes its object away after that many seconds, whatever the battle's speed.</summary>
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
