using System;
using K.Logic.BT;

namespace K.Logic;

/// <summary>
/// Reports events of the battle and of windows, mainly to tutorials. The object can be used for many matches, so listeners have to remove
/// themselves.
/// </summary>
public sealed class GameEventTrigger
{
    public UnitEvent unitEvent = new();
    public CardEvent cardEvent = new();
    public SceneEvent sceneEvent = new();
    public UIEvent uiEvent = new();

    public UnitEvent UnitEvent_ => unitEvent;
    public CardEvent CardEvent_ => cardEvent;
    public SceneEvent SceneEvent_ => sceneEvent;
    public UIEvent UiEvent_ => uiEvent;

    public sealed class UnitEvent
    {
        public Action<enumUnitState, Unit>? onChangeState;
        public Action<Unit>? onDamaged;
        public Action<Unit, UnitSkill>? onUseSkill;
        public Action<Unit, SkillProperty, int>? onSkillHitted;
        public Action<Unit>? onEnterCombat;
    }

    public sealed class CardEvent
    {
        public Action<GameUser, UnitCardData>? onUsedCard;
        public Action<UnitCardData, bool>? onCardTouched;
    }

    /// <summary>
    /// Conditions of tutorial scripts that only the client can check. The client sets these functions, and those in <see cref="UIEvent"/>
    /// that return a bool, when it starts.
    /// </summary>
    public sealed class SceneEvent
    {
        public Func<BT_TriggerScene, bool>? onEnterScene;
    }

    public sealed class UIEvent
    {
        public Func<BT_TriggerUI, bool>? onEnterUI;
        public Func<BT_CheckUI, bool>? onCheckUI;
        public Func<BT_CheckData, bool>? onCheckData;
        public Action<BT_TriggerUITypes>? onTriggerUI;
    }
}
