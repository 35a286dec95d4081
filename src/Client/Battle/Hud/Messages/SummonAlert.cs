using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Shows for a moment which card somebody has just played.</summary>
public sealed class SummonAlert : Component
{
    public void OnInit() { }

    /// <param name="param">Cost of a card whose cost was chosen.</param>
    public void AddSignal(CardProperty? cardProp, int param) { }

    public void RemoveSignal() { }

    public void OnUpdate(float deltaTime) { }
}
