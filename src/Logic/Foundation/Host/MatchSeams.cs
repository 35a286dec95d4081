namespace K.Logic;

/// <summary>For measuring how long parts of the code take. Nothing calls it at present.</summary>
public class LogicProfiler
{
    public virtual void BeginSample_KProfile(string name) { }

    public virtual void EndSample() { }
}

/// <summary>A switch for testers. It is off unless a subclass overrides it.</summary>
public class LogicDebugHelper
{
    public virtual bool IsDisable_SummonAbility() => false;
}
