using RuneClash.Battle;

namespace K.Logic;

/// <summary>Passes events of the rules on to the screen of the battle. Does nothing when no battle scene is open.</summary>
public sealed class GameUIForGantry : GameUI
{
    private static InGameUI? Screen => SceneGame.Instance?.inGameUI;

    public override void OnAfter_ConsumeSkillPoint(GameUser _user, SkillProperty _skillProp) =>
        SceneGame.Instance?.GetGameCardMgr(_user.Team)?.OnAfter_ConsumeSkillPoint(_skillProp);

    public override void OnAlertTargetCircle(Unit _unit) => Screen?.OnAlertTargetCircle(_unit);

    public override void AddTargetCircle(Unit _unit)
    {
        if (_unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER && !string.IsNullOrEmpty(_unit.UnitProp.BUBBLE_THUMBNAIL))
            Screen?.AddTargetCircle(_unit);
    }

    public override void MyNexusHPWarnning() => Screen?.MyNexusHPWarnning();

    public override void DamagedUnit(Unit target) => Screen?.DamagedUnit(target);

    public override void CreateSubGuradian(enumTeam team, Unit unit, int index) => Screen?.CreateSubGuradian(team, unit, index);
}
