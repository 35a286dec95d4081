namespace K.Logic;

/// <summary>
/// Could measure how long parts of the code take. Programs pass one to <see cref="LogicMain.Initialize"/>, but nothing calls its methods.
/// </summary>
public class LogicProfiler
{
    public virtual void BeginSample_KProfile(string name) { }

    public virtual void EndSample() { }
}

/// <summary>For testing. If a subclass lets <see cref="IsDisable_SummonAbility"/> return true, units can't summon others.</summary>
public class LogicDebugHelper
{
    public virtual bool IsDisable_SummonAbility() => false;
}
