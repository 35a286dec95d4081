using Gantry;

namespace RuneClash.Battle;

/// <summary>Banner of the battle's clock.</summary>
public sealed class InGameAlert : Component
{
    public enum enumAlertType
    {
        None = -1,
        ManaDoubleTimeAgo = 0,
        ManaDoubleTime = 1,
        BaseTimeOverAgo = 2,
        ExtraTime = 3,
        ExtraTimeOverAgo = 4,
        GameEnd = 5,
    }

    public void Init() { }

    public void ShowInGameAlert(enumAlertType alertType) { }

    public void CloseInGameAlert() { }

    /// <summary>Seconds of the longest animation of that banner.</summary>
    public float GetMaxAniLength(enumAlertType alertType) => 0;
}
