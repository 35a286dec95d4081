using System.Collections.Generic;
using K.Utils;

namespace K.Logic;

/// <summary>
/// The player's mana, the mana reserved for commands that have not taken effect yet, and the mana for a card that is being held.
/// </summary>
public sealed partial class GameUser
{
    /// <summary>
    /// Mana reserved for commands, in the order in which they were sent. <c>Slot</c> is the slot of the command's card. It can occur
    /// several times, because all extra cards (<see cref="GameCardDataManager.extraCard"/>) have the same one.
    /// </summary>
    private readonly List<(int Slot, float Cost)> promisedCosts = [];

    [SameEverywhere]
    private float manaRegenRatio = 1;

    [SameEverywhere]
    private float nextCardDelayRatio = 1;

    public float CostGauge => costGauge;
    public float OriginalCostGaugeMax => costGaugeMax;
    public float CostGaugeMaxLimit => costGaugeLimitFromMax;
    public float CostGaugeMax => costGaugeLimitFromMax > 0 ? costGaugeMax - costGaugeLimitFromMax : costGaugeMax;
    public bool CostIsFull => costGauge >= CostGaugeMax;
    public float PacketCostGauge => packetCostGauge;
    public float CostPreviewUse => costPreviewUse;
    public float TransformPreviewUse => transformPreviewUse;

    /// <summary>Mana per second, despite the name. <c>manaRegentTime</c>, if it is set, replaces the rate of the match.</summary>
    public float ManaRegenTime => manaRegentTime > 0 ? manaRegentTime : gameMain_.Rule_.ManaGauageRegenTime * manaRegenRatio;

    public float NextCardDelay => gameMain_.Rule_.NextCardDelayTime * nextCardDelayRatio;

    public void SetManaRegenTime(float value) => manaRegentTime = System.Math.Max(value, 0);

    public void SetManaRegenTimeRatio(float ratio)
    {
        manaRegentTime = 0;
        manaRegenRatio = ratio > 0 ? ratio : 1;
    }

    public void SetNextCardDelayRatio(float ratio) => nextCardDelayRatio = ratio > 0 ? ratio : 1;

    /// <summary>
    /// Limits the mana to its maximum. Ignores reserved mana, because only the machine that sent the command knows of it, and the result
    /// must be the same on all machines.
    /// </summary>
    public void ClipMaxCostGaugeValue() => costGauge = System.Math.Min(costGauge, CostGaugeMax);

    public void AddGaugeLimitValueFromMax(float value)
    {
        value = System.Math.Min(value, costGaugeMax - costGaugeLimitFromMax);
        if (value > 0)
        {
            costGaugeLimitFromMax += value;
            ClipMaxCostGaugeValue();
        }
    }

    public void SubtractGaugeLimitValueFromMax(float value)
    {
        value = System.Math.Min(value, costGaugeLimitFromMax);
        if (value > 0)
            costGaugeLimitFromMax -= value;
    }

    public void SetPacketCostGauge(float value)
    {
        if (value < 0)
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] Team({0}) - PacketCostGauge can't be minus. prev({1})  set({2})",
                [Team.ToString(), packetCostGauge, value]
            );
        else
            packetCostGauge = value;
    }

    /// <summary>Reserves mana for a command that is being sent. The slot is that of its card.</summary>
    public void PromiseCost(int slotUniqueId, float cost)
    {
        promisedCosts.Add((slotUniqueId, cost));
        SetPacketCostGauge(packetCostGauge + cost);
    }

    /// <summary>
    /// Releases the mana that was reserved for a command, after it was executed or refused. The reserved amount counts, because the cost of
    /// the card can have changed meanwhile. <paramref name="cost"/> is used only if nothing was reserved under that slot.
    /// </summary>
    public void EndPromise(int slotUniqueId, float cost)
    {
        for (int i = 0; i < promisedCosts.Count; i++)
        {
            if (promisedCosts[i].Slot != slotUniqueId)
                continue;
            cost = promisedCosts[i].Cost;
            promisedCosts.RemoveAt(i);
            break;
        }
        if (packetCostGauge > 0)
            SetPacketCostGauge(System.Math.Max(packetCostGauge - cost, 0));
    }

    public float GetAvailableCost() => costGauge - packetCostGauge;

    public void AddCost(float cost)
    {
        costGauge += cost;
        ClipMaxCostGaugeValue();
    }

    public bool ConsumeCost(float cost)
    {
        if (cost > costGauge)
            return false;
        costGauge -= cost;
        return true;
    }

    public bool IsNotEnoughCost(float cost) => cost > CostGaugeMax || costGauge < packetCostGauge + cost;

    public bool IsNotEnoughReserveCost(float cost) => cost > CostGaugeMax || costGauge < cost - Config.RESERVE_COST_LESS + packetCostGauge;

    public bool IsNotEnoughDragCost(float cost) => cost > CostGaugeMax || costGauge < cost - Config.DRAG_COST_LESS + packetCostGauge;

    public void SetCostPreviewUse(float deltaTime, UnitCardData? unitCardData)
    {
        float cap = unitCardData == null ? costGauge : ManaCost.ClampCost(costGauge + unitCardData.EffectCost);
        costPreviewUse = System.Math.Min(gameMain_.Rule_.ManaGauageXmanaTime * deltaTime, cap);
    }

    /// <summary>
    /// Seconds for which a card must be held to charge it with this much mana, or with all available mana if that is less.
    /// </summary>
    public float GetTimePreviewUseWithPacketCostGauge(float cost, UnitCardData? unitCardData)
    {
        float cap = unitCardData == null ? GetAvailableCost() : ManaCost.ClampCost(costGauge + unitCardData.EffectCost - packetCostGauge);
        return System.Math.Min(cost, cap) / gameMain_.Rule_.ManaGauageXmanaTime;
    }

    public void ForceSetCostPreviewUse(float value) => costPreviewUse = value;

    public void SetTransformPreviewUse(float deltaTime) =>
        transformPreviewUse = System.Math.Min(gameMain_.Rule_.TransformGauageTransformTime * deltaTime, 1);

    public void ResetPreviewUse()
    {
        costPreviewUse = 0;
        transformPreviewUse = 0;
    }
}
