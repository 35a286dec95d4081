using K.Utils;

namespace RuneClash.Battle;

// Checks whether the player can pay for the card, and shows the result.
public partial class GameCard
{
    private const string UsableClip = "gameCardUsableEff";

    /// <summary>
    /// Covers the share of the cost for which mana is missing. On the next card, it covers the share of the waiting time that is left until
    /// the card can be drawn. The index is the value of enumCardRarity.
    /// </summary>
    public UISprite?[] frameCostSlider = [];

    /// <summary>Shows which share of its next mana point an X-mana card has taken in.</summary>
    public UISprite? previewCost;

    // Hidden while the card is grey. No layout sets these.
    public UISprite? kickerNormalCost_Normal;
    public UISprite? kickeredCost_Normal;

    public ClipPlayer? uiAnimation;

    private ClipState? fillCostAniState;
    private float prevFillAmount;

    public virtual bool CanReserve() => IsPayable(reserve: true);

    public virtual bool CanDrag() => IsPayable(reserve: false);

    /// <summary>
    /// Whether the card can stay selected: there is enough mana to play it, or nearly enough, so that it can be dropped and is played
    /// later. Always true for a Herald's card.
    /// </summary>
    public virtual bool CheckManaResult() => CardType == enumCardType.HERALD || CanReserve();

    /// <summary>Whether there is enough mana to play the card now. A Herald's card needs royalty instead.</summary>
    public virtual bool isCanConsumeCost() => inGameCardData is { } data && data.IsCanConsumeCost(true);

    /// <summary>Shows again which share of the cost is missing. The battle calls it, for example when the cost has changed.</summary>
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

    /// <summary>Plays the animation that shows that the card is affordable.</summary>
    public void PlayUiAnimation()
    {
        if (!uiAnimation.IsAlive() || (user?.GameMain_ is { IsObserve: true } && !IsExistCardUseCount()))
            return;
        if (fillCostAniState != null)
            fillCostAniState.Time = 0;
        uiAnimation.Play(UsableClip);
    }

    /// <summary>Stops the animation and shows its first frame.</summary>
    public void StopUIAni()
    {
        if (!uiAnimation.IsAlive())
            return;
        uiAnimation.Stop();
        if (fillCostAniState != null)
            fillCostAniState.Time = 0;
        uiAnimation.Sample();
    }

    /// <summary>
    /// Shows the cost. An X-mana card has no fixed cost, but takes in mana while it is held. For such a card, stores and shows how much it
    /// has taken in.
    /// </summary>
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

    /// <summary>
    /// Covers the card by the share of its cost that is missing. Runs in each frame while the card can be selected. Also call it for a card
    /// that has just appeared, so that its first frame is right.
    /// </summary>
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

    /// <summary>Share of the cost for which the mana is missing. 0 or negative if there is enough.</summary>
    private float MissingShare
    {
        get
        {
            int cost = isCanXMana && CardProp is { } row ? row.FindMinimumCost(Level) : Cost;
            // With a cost of 0 no mana can be missing.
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
