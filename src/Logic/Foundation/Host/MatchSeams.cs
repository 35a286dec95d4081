namespace K.Logic;

/// <summary>A host may subclass it to time sections.</summary>
public class LogicProfiler
{
    public virtual void BeginSample_KProfile(string name) { }

    public virtual void EndSample() { }
}

/// <summary>Switches for testers, all off unless a host subclasses it.</summary>
public class LogicDebugHelper
{
    public virtual bool IsDisable_SummonAbility() => false;
}
