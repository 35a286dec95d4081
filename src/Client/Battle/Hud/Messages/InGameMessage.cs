using Gantry;

namespace RuneClash.Battle;

/// <summary>A line that tells the player how the battle stands.</summary>
public sealed class InGameMessage : Component
{
    public enum enumMessageType
    {
        None = -1,
        MainIsUnderAttack = 0,
        LessThan30Percent = 1,
        MoreThan30Percent = 2,
        AndroidBackButton = 3,
    }

    public void Init() { }

    public void AddInGameMessage(enumMessageType type) { }

    public void CloseInGameMessage() { }
}
