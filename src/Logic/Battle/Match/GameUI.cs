namespace K.Logic;

/// <summary>Called by the battle to update the battle screen. Does nothing here. The client overrides most of the methods.</summary>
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
