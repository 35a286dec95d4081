using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Points a beginner who does nothing at a card that he could play.</summary>
public sealed class InGameGuide : Component
{
    public void Initialize(enumTeam playerTeam) { }

    public void Dispose() { }

    public void StartGuideTimerAll() { }

    public void StopGuideTimerAll() { }

    public void OffFinger() { }

    public void UseCard(enumCardType type) { }

    public void StopGuideTimerByType(enumCardType type) { }

    public void RefreshGuideTimer(enumCardType type) { }
}
