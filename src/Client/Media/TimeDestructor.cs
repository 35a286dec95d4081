namespace RuneClash.Media;

/// <summary>Takes its object away after that many seconds.</summary>
public sealed class TimeDestructor : Component
{
    public float aliveTIme;

    protected override void HookFrame()
    {
        aliveTIme -= Clock.Delta;
        if (aliveTIme <= 0)
            Engine.DestroyNow(Obj);
    }
}
