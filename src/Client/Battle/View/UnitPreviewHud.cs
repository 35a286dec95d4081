using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Cost and name over the figure that a dragged card shows.</summary>
public sealed class UnitPreviewHud : Component
{
    public void Init(Transform owner, long userId, UnitCardData? cardData, CardProperty? cardProp, UnitProperty? unitProp)
    {
    }

    public void SetCost()
    {
    }

    public void Refresh() => SetCost();

    public void Show(bool isVisible) => Obj.SetActive(isVisible);
}
