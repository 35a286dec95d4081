using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Lets an effect fly over the screen: from a unit to the mana gauge, a card or the score.</summary>
public sealed class EffectComponent : Component
{
    public enum EndPostionObject { None = 0, Cost = 1, ExtraCard = 2, Follow = 3, ScoreBoard = 4, HeraldCard = 5 }

    public enum EndActionType { None = 0, CostEffect = 1, ScoreChange = 2, HRCardGain = 3 }

    public void OnInit(Unit? ownerUnit)
    {
    }

    public void Stop()
    {
    }
}
