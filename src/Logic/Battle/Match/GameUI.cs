namespace K.Logic;

/// <summary>What the battle tells the battle screen. Silent unless a host subclasses it.</summary>
public class GameUI
{
    public virtual void OnAfter_ConsumeSkillPoint(GameUser _user, SkillProperty _skillProp) { }

    public virtual void OnAlertTargetCircle(Unit _unit) { }

    public virtual void AddTargetCircle(Unit _unit) { }

    public virtual void MyNexusHPWarnning() { }

    public virtual void DamagedUnit(Unit target) { }

    public virtual void HealedUnit(Unit target) { }

    public virtual void CreateSubGuradian(enumTeam team, Unit unit, int index) { }
}
