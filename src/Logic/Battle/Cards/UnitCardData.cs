using System;
using K.NetworkPackets;
using K.Utils;

namespace K.Logic;

/// <summary>A card of one player in a battle. Commands refer to it by its slot.</summary>
public sealed class UnitCardData : BaseGameCardData
{
    public GameUser? user;

    [SameEverywhere]
    public int slotUniqueId = -1;
    public int slotUniqueIdOrigin = -1;
    public Action<bool>? show;
    public Action? refreshCostSlider;

    public GameUser? User => user;

    /// <summary>False for cards of the type SPELL, and for those that summon at fixed positions of the map.</summary>
    public bool isUseSpawnArea
    {
        get
        {
            if (CardProp == null || CardType == enumCardType.SPELL)
                return false;
            return UnitUpgradeProp is not { } upgrade || upgrade.SUMMON_TYPE == enumSUMMONTYPE.Free;
        }
    }

    public bool isCanDragOut =>
        !isCanXMana || ManaCost.ClampCost((int)(user?.CostPreviewUse ?? 0) - EffectCost) >= CardProp!.FindMinimumCost(Level);

    public bool isXManaChanged
    {
        get
        {
            if (UpgradeProp == null || user == null)
                return true;
            return CardType != enumCardType.HERALD && (int)user.CostPreviewUse != DisplayCost;
        }
    }

    /// <summary>The card's row in <c>upgrade.csv</c>. null for Heralds and guardians, which have their own tables.</summary>
    private UpGradeProperty? UnitUpgradeProp =>
        CardType is enumCardType.HERALD or enumCardType.GUARDIAN ? null : UpgradeProp as UpGradeProperty;

    public UnitCardData Clone() => (UnitCardData)MemberwiseClone();

    /// <summary>
    /// Sets the card and its skin. The level stays the same, even if <paramref name="card"/> has another one.
    /// <see cref="BaseGameCardData.SetXManaCostnLevel"/> changes it.
    /// </summary>
    public void Set(GameUser? user, Card card)
    {
        SetWithCardId(user, card.cardBaseId, card.skinId);
        Init_SkinEffect();
    }

    public void SetWithCardId(GameUser? user, int cardBaseId, int skinId) => SetWithCardId_UnitId(user, cardBaseId, 0, skinId);

    public void SetWithUnitId(GameUser? user, int unitId)
    {
        Clear();
        this.user = user;
        this.unitId = unitId;
    }

    public void SetWithCardId_UnitId(GameUser? user, int cardId, int unitId, int skinId)
    {
        Clear();
        this.user = user;
        this.cardId = cardId;
        this.skinId = skinId;
        this.unitId = unitId;
        if (skinId < 1)
            LogMissingHeraldSkin();
    }

    public void SetSlotUniqueId(int id)
    {
        slotUniqueId = id;
        slotUniqueIdOrigin = id;
    }

    public void SetShowAction(Action<bool>? show, Action? refreshCostSlider)
    {
        this.show = show;
        this.refreshCostSlider = refreshCostSlider;
    }

    public void Show(bool visible) => Watchers.Tell(show, visible);

    public void RefreshCostSlider() => Watchers.Tell(refreshCostSlider);

    /// <summary>
    /// The indices 2 and 3 mean the units <c>UNIT_ID2</c> and <c>UNIT_ID3</c> of the card, which no card has at present. All others mean
    /// its first unit.
    /// </summary>
    public UnitProperty? GetUnitPropertyWithIndex(int index)
    {
        if (index is 2 or 3 && UnitUpgradeProp is { } upgrade)
            return DB.Instance.FindUnitProperty(index == 2 ? upgrade.UNIT_ID2 : upgrade.UNIT_ID3);
        return UnitProp;
    }

    public bool IsCanConsumeCost(bool checkUserPreviewUse)
    {
        if (user == null)
            return false;
        TakePreviewedMana(checkUserPreviewUse);
        return CardType == enumCardType.HERALD
            ? !user.IsNotEnoughRoyaltyPoint(user.HrSummonRoyaltyCost)
            : !user.IsNotEnoughCost(ActuallyCost);
    }

    public void KickerTarget() => TurnInto(CardProp?.KICKER_CARD_ID ?? 0);

    public void KickerPrev() => TurnInto(CardProp?.PREV_KICKER_CARD_ID ?? 0);

    private void TurnInto(int id) => Set(user, new Card(id, Level));

    private void TakePreviewedMana(bool checkUserPreviewUse)
    {
        if (checkUserPreviewUse && isCanXMana)
            SetXManaCost((int)user!.CostPreviewUse);
    }
}
