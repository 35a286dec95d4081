using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.Battle;

/// <summary>Shows one card: picture, frames, colour, cost. Nothing is drawn anew before <see cref="Refresh"/>.</summary>
public class BaseGameCard : DragItem
{
    public UISprite? card;
    public UILabel? labelCost;
    public SceneObject? costRoot;
    public SceneObject? rootObject;

    protected BaseGameCardData? baseGameCardData;

    public BaseGameCardData? BaseCardData => baseGameCardData;

    public CardProperty? CardProp => baseGameCardData?.CardProp;

    public UnitProperty? UnitProp => baseGameCardData?.UnitProp;

    public int Level => baseGameCardData?.Level ?? 1;

    public int Cost => baseGameCardData?.DisplayCost ?? 0;

    public enumCardRarity CardRarity => baseGameCardData?.CardRarity ?? enumCardRarity.MAX;

    public Transform rootTransform => rootObject.IsAlive() ? rootObject.Transform : Transform;

    public virtual void SetBaseData(BaseGameCardData? data, bool debug) => baseGameCardData = data;

    public virtual void Refresh() { }
}
