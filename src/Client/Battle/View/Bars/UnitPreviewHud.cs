/*
 * Fills the cost and name labels of a card preview and marks a cost that the user can't pay. Init
 * stores the user and the card, then runs SetCost, which Refresh repeats. Nothing here watches the
 * mana gauge, so the colour follows it only when one of these is called.
 */
using System.Globalization;

namespace RuneClash.Battle;

/// <summary>Shows the name and the cost of a dragged card above its preview. Heralds are shown without a cost.</summary>
public sealed class UnitPreviewHud : Component
{
    private const float Height = 1;

    public SceneObject? costroot;
    public UILabel? lb_cost;
    public UILabel? lb_name;

    private GameUser? user;
    private UnitCardData? cardData;
    private CardProperty? cardProp;
    private bool bLastAvailableCostState;
    /// <summary>
    /// MinValue means that no cost is shown, so the next cost differs and gets written, whatever
    /// bLastAvailableCostState still holds.
    /// </summary>
    private int shownCost = int.MinValue;
    private int lastRefreshedCardID;

    public void Init(Transform owner, long userId, UnitCardData? cardData, CardProperty? cardProp, UnitProperty? unitProp)
    {
        user = MainSystem.GameMain.UserManager_.FindUser(userId);
        this.cardData = cardData;
        this.cardProp = cardProp;
        shownCost = int.MinValue;
        SetCost();
        Obj.Get<UIFollowTarget>()?.Initialize(owner, Height);
    }

    public void SetCost()
    {
        if (cardProp == null || cardData == null)
            return;
        bool isHerald = cardProp.CARD_TYPE == enumCardType.HERALD;
        // Equal values mean the wrong state: active for a Herald, or inactive for another card.
        if (costroot.IsAlive() && costroot.OwnActive == isHerald)
            costroot.SetActive(!isHerald);
        // A Herald takes the same path as a missing user: a null payer empties the label.
        if (lb_cost.IsAlive())
            ShowCost(lb_cost, isHerald ? null : user, cardData);
        if (lb_name.IsAlive() && cardData.CardId != lastRefreshedCardID)
        {
            lastRefreshedCardID = cardData.CardId;
            lb_name.text = cardProp.GetCARD_NAME();
        }
    }

    public void Refresh() => SetCost();

    public void Show(bool isVisible) => Obj.SetActive(isVisible);

    private void ShowCost(UILabel label, GameUser? payer, UnitCardData card)
    {
        if (payer == null)
        {
            label.text = "";
            shownCost = int.MinValue;
            return;
        }
        // EffectCost comes off the gauge first: with gauge 5, EffectCost 2 and DisplayCost 4, 3
        // remain (if ClampCost keeps 3), so the cost turns red.
        bool isAffordable = K.Utils.ManaCost.ClampCost(payer.CostGauge - card.EffectCost) >= card.DisplayCost;
        if (isAffordable == bLastAvailableCostState && card.DisplayCost == shownCost)
            return;
        bLastAvailableCostState = isAffordable;
        shownCost = card.DisplayCost;
        string cost = card.DisplayCost.ToString(CultureInfo.InvariantCulture);
        label.text = isAffordable ? cost : "[ff0000]" + cost;
    }
}
