namespace K.Logic;

/// <summary>A host may subclass it to time sections.</summary>
public class LogicProfiler
{
    public virtual void BeginSample_KProfile(string name)
    {
    }

    public virtual void EndSample()
    {
    }
}

/// <summary>What the battle tells the battle screen. Silent unless a host subclasses it.</summary>
public class GameUI
{
    public virtual void OnAfter_ConsumeSkillPoint(GameUser _user, SkillProperty _skillProp)
    {
    }

    public virtual void OnAlertTargetCircle(Unit _unit)
    {
    }

    public virtual void AddTargetCircle(Unit _unit)
    {
    }

    public virtual void MyNexusHPWarnning()
    {
    }

    public virtual void DamagedUnit(Unit target)
    {
    }

    public virtual void HealedUnit(Unit target)
    {
    }

    public virtual void CreateSubGuradian(enumTeam team, Unit unit, int index)
    {
    }
}

/// <summary>Switches for testers, all off unless a host subclasses it.</summary>
public class LogicDebugHelper
{
    public virtual bool IsDisable_SummonAbility() => false;
}
