using K.Utils;

namespace RuneClash.Battle;

// Whether the card can be paid, and how that shows.
public partial class GameCard
{
    private const string UsableClip = "gameCardUsableEff";

    /// <summary>One for each rarity, at its number: covers the share of the cost that is missing.</summary>
    public UISprite?[] frameCostSlider = [];

    /// <summary>Share of the next mana point that a card of chosen cost has taken in.</summary>
    public UISprite? previewCost;

    // The badge's colours, which go when the card is grey.
    public UISprite? kickerNormalCost_Normal;
    public UISprite? kickeredCost_Normal;

    public ClipPlayer? uiAnimation;

    private ClipState? fillCostAniState;
    private float prevFillAmount;

    public virtual bool CanReserve() => IsPayable(reserve: true);

    public virtual bool CanDrag() => IsPayable(reserve: false);

    /// <summary>Still worth holding.</summary>
    public virtual bool CheckManaResult() => CardType == enumCardType.HERALD || CanReserve();

    /// <summary>Can be paid at once.</summary>
    public virtual bool isCanConsumeCost() => inGameCardData is { } data && data.IsCanConsumeCost(true);

    /// <summary>The battle calls it when a card is dealt or its cost changes.</summary>
    public virtual void RefreshCostSlider()
    {
        OffFrameCostSlider();
        LockByCost();
        if (IsSelectLock(true))
            return;
        float fill = MissingShare;
        if (fill <= 0)
            PlayUiAnimation();
        OnFrameCostSlider(fill);
        ShowCardGray(prevFillAmount > 0);
    }

    public virtual void OnFrameCostSlider(float fill)
    {
        prevFillAmount = fill;
        int rarity = (int)CardRarity;
        if (rarity >= frameCostSlider.Length || !frameCostSlider[rarity].IsAlive())
            return;
        UISprite slider = frameCostSlider[rarity]!;
        slider.Obj.SetActive(true);
        slider.fillAmount = fill;
    }

    public virtual void OffFrameCostSlider()
    {
        prevFillAmount = 0;
        foreach (UISprite? slider in frameCostSlider)
            if (slider.IsAlive())
                slider.Obj.SetActive(false);
    }

    public void ShowCardGray(bool isGray)
    {
        kickerNormalCost_Normal.Show(!isGray);
        kickeredCost_Normal.Show(!isGray);
        if (isGray)
            OnFrameLock();
        else
            OffFrameLock();
    }

    /// <summary>The card has just become affordable.</summary>
    public void PlayUiAnimation()
    {
        if (!uiAnimation.IsAlive() || (user?.GameMain_ is { IsObserve: true } && !IsExistCardUseCount()))
            return;
        if (fillCostAniState != null)
            fillCostAniState.Time = 0;
        uiAnimation.Play(UsableClip);
    }

    /// <summary>Back to the first pose, at rest.</summary>
    public void StopUIAni()
    {
        if (!uiAnimation.IsAlive())
            return;
        uiAnimation.Stop();
        if (fillCostAniState != null)
            fillCostAniState.Time = 0;
        uiAnimation.Sample();
    }

    /// <summary>Shows how much mana a card of chosen cost has taken in.</summary>
    public virtual void UpdatePreviewCost(float cost)
    {
        if (inGameCardData is not { } data)
            return;
        if (data.isCanXMana)
        {
            data.SetUseCost(cost);
            data.SetXManaCostnLevel((int)cost, data.Level);
            float taken = data.PreviewUseCost;
            Fill(previewCost, taken > 0 ? taken - (int)taken : 0);
            labelCost.Write((int)cost < 1 || data.DisplayCost < 1 ? "X" : Numerals.Of(data.DisplayCost));
        }
        else if (labelCost.IsAlive())
        {
            labelCost.text = Numerals.Of(data.DisplayCost);
        }
    }

    /// <summary>As in each frame: for a card that has just appeared.</summary>
    internal void CoverByCost()
    {
        float fill = MissingShare;
        if (prevFillAmount > 0 && fill <= 0)
            PlayUiAnimation();
        OnFrameCostSlider(fill);
        LockByCost();
        ShowCardGray(prevFillAmount > 0 && !CanReserve());
    }

    protected override void HookFrame()
    {
        if (!IsInPlay)
            return;
        if (!IsSelectLock(true))
            CoverByCost();
        else if (!isNext)
            OffFrameCostSlider();
        if (isHeld && CardMode_ != CardMode.Kickered)
            CardManager!.CardPressEvent(this);
        AdvanceSelection(Clock.Delta);
    }

    /// <summary>Share of the cost for which the mana is missing.</summary>
    private float MissingShare
    {
        get
        {
            int cost = isCanXMana && CardProp is { } row ? row.FindMinimumCost(Level) : Cost;
            // A card that costs nothing lacks nothing.
            return cost <= 0 ? 0 : 1 - ManaCost.ClampCost(user?.CostGauge ?? 0) / cost;
        }
    }

    private void LockByCost()
    {
        if (CanDrag())
            RemoveCardLock(enumCardLockFlag.NotEnoughCost);
        else
            AddCardLock(enumCardLockFlag.NotEnoughCost);
    }

    private bool IsPayable(bool reserve)
    {
        if (CardProp is not { CARD_TYPE: not enumCardType.HERALD } || user is not { } owner)
            return false;
        float cost = inGameCardData?.ActuallyCost ?? Cost;
        return !(reserve ? owner.IsNotEnoughReserveCost(cost) : owner.IsNotEnoughDragCost(cost));
    }
}
