using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>What a card does, in words.</summary>
public sealed class GameCardToolTip : Component
{
    public void SetData(CardProperty? origin, CardProperty? cardProp, SkillProperty? skill, BaseGameCardData? card, SlotLayoutProperty? layout, GameCard.CardMode mode) { }
}
