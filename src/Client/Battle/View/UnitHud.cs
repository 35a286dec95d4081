using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Whose a unit is and how much life it has, shown above it.</summary>
public sealed class UnitHud : Component
{
    public enum HUD_DisplayDataType { Unit = 0, Tutorial = 1 }

    public bool bShowHPBarFromTransformOriginUnit { get; private set; }

    public HUD_DisplayDataType DisplayDataType { get; private set; }

    /// <summary>None for a unit without bar.</summary>
    public static UnitHud? CreateHud(Unit unit) => null;

    public void Init(Unit unit)
    {
    }

    public void UpdateWithUnit(Unit? unit)
    {
    }

    public void ShowHpBar(bool isVisible)
    {
    }

    public bool isShowHpBar() => false;

    public void ShowHudRoot(bool isVisible)
    {
    }

    public void ShowHPBarFromTransformOriginUnit() => bShowHPBarFromTransformOriginUnit = true;

    public void Update_HpGaugeSplit(int maxHp)
    {
    }

    /// <summary>Makes it vanish.</summary>
    public void FadeIn(float duration)
    {
    }

    /// <summary>Makes it appear.</summary>
    public void FadeOut(float duration)
    {
    }

    public void SetTutorialDisplayDataType(HUD_DisplayDataType type, bool refresh) => DisplayDataType = type;

    public void SetTutorialDisplayData(float from, float to, float time)
    {
    }
}
