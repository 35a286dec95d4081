using System.Globalization;
using K.Utils;

namespace K.Logic;

/// <summary>
/// A card at a certain level, with its current cost and the unit that it summons. Table rows are looked up when they are first needed.
/// </summary>
public class BaseGameCardData
{
    [SameEverywhere]
    public int cardId;
    public int skinId;
    public int unitId;
    public int count;

    [SameEverywhere]
    public int level = 1;

    /// <summary>Id of the card for the Herald's skin, which replaces <see cref="cardId"/>; 0 if there is none.</summary>
    [SameEverywhere]
    public int effectCardId;
    public CardProperty? cardProp;
    public float previewUseCost;

    /// <summary>Change of the mana cost by abilities.</summary>
    [SameEverywhere]
    public int effectCost;
    public BaseUpGradeProperty? upgradeProp;
    public UnitProperty? unitProp;

    public int CardId => effectCardId >= 1 ? effectCardId : cardId;
    public int OriginCardId => cardId;
    public int EffectCardId => effectCardId;
    public int UnitId => unitId;
    public int Count => count;
    public int Level => level;
    public int SkinID => skinId;
    public int EffectCost => effectCost;
    public float PreviewUseCost => previewUseCost;

    public int CardBaseId => CardProp?.CARD_BASE_ID ?? 0;
    public string CardAIFileName => CardProp?.CardAIFileName() ?? "empty";
    public string CardImage => CardProp?.CARD_IMAGE ?? "card_back";
    public string CardAtlas => CardProp?.CARD_ATLAS ?? "Ui_Card_01";
    public enumCardColor CardColor => CardProp?.CARD_COLOR ?? enumCardColor.COLORLESS;
    public enumCardRarity CardRarity => CardProp?.CARD_RARITY ?? enumCardRarity.COMMON;
    public enumCardType CardType => CardProp?.CARD_TYPE ?? enumCardType.CREATURE;

    /// <summary>Whether the player charges the card with mana by holding it. The amount decides what the card does.</summary>
    public bool isCanXMana => CardProp != null && CardProp.IsXMANA();

    /// <summary>Whether the card turns into another one (its kicker card) when the player holds it.</summary>
    public bool isCanKicker => CardProp is { KICKER_CARD_ID: > 0 };
    public bool isCanPrevKicker => CardProp is { PREV_KICKER_CARD_ID: > 0 };

    public CardProperty? CardProp
    {
        get
        {
            int id = CardId;
            if (cardProp != null && cardProp.CARD_ID == id)
                return cardProp;
            cardProp = null;
            if (id >= 1)
            {
                cardProp = DB.Instance.FindCardProperty(id);
                if (cardProp == null)
                    LogicMain.DebugLog_.LogErrorFormat("[E] Card data is null. {0}", [id]);
            }
            return cardProp;
        }
    }

    public BaseUpGradeProperty? UpgradeProp
    {
        get
        {
            if ((upgradeProp != null && upgradeProp.LEVEL == Level) || CardProp == null)
                return upgradeProp;
            upgradeProp = CardType switch
            {
                enumCardType.HERALD => DB.Instance.FindUpGradeHRProperty(CardId, Level),
                enumCardType.GUARDIAN => DB.Instance.FindUpGradeGuardianProperty(CardId, Level),
                _ => CardProp.GetUpGradeProperty(Level, 0, true),
            };
            return upgradeProp;
        }
    }

    public UnitProperty? UnitProp
    {
        get
        {
            BaseUpGradeProperty? upgrade = UpgradeProp;
            int id = upgrade?.UNIT_ID ?? UnitId;
            if (unitProp == null || unitProp.UNIT_ID != id)
                unitProp = DB.Instance.FindUnitProperty(id);
            if (unitProp == null && CardId > 0 && !isCanXMana)
            {
                string found =
                    upgrade != null
                        ? string.Create(CultureInfo.InvariantCulture, $"Exist. UpgradePropUnitID is {upgrade.UNIT_ID}")
                        : string.Create(CultureInfo.InvariantCulture, $"Null. UnitID({UnitId})");
                LogicMain.DebugLog_.LogErrorFormat("[E] CardID({0}) : UpgradeProp is {1}", [CardId, found]);
            }
            return unitProp;
        }
    }

    /// <summary>The card's mana cost at present. Summoning a Herald costs <see cref="GameUser.HrSummonRoyaltyCost"/> instead.</summary>
    public int ActuallyCost
    {
        get
        {
            if (CardProp == null)
                return 0;
            if (CardType != enumCardType.HERALD && isCanXMana && UpgradeProp is UpGradeProperty upgrade)
                return ManaCost.ClampCost(CardProp.COST + upgrade.X_MANA_COST);
            return ManaCost.ClampCost(CardProp.COST + effectCost);
        }
    }

    /// <summary>The cost shown on the card. An X mana card shows an X instead while it isn't charged.</summary>
    public int DisplayCost
    {
        get
        {
            if (CardProp != null)
                return ActuallyCost;
            return UpgradeProp == null || CardType == enumCardType.HERALD ? 0 : ManaCost.ClampCost(effectCost);
        }
    }

    public void SetEffectCost(int cost)
    {
        if (!isCanXMana)
            effectCost = cost;
    }

    public void SetEffectCardID(int id) => effectCardId = id;

    /// <summary>Replaces the Herald's card by the one of his skin, if the skin has its own card.</summary>
    public void Init_SkinEffect()
    {
        HRSkinProperty? skin = SkinID > 0 ? DB.Instance.GetHRSkinProperty(SkinID) : null;
        effectCardId = skin?.REPLACE_CARD_ID ?? 0;
        if (SkinID <= 0)
            LogMissingHeraldSkin();
    }

    public void SetUseCost(float cost) => previewUseCost = System.Math.Min(cost, CardProp?.FindMaximumCost(Level) ?? 0);

    public void SetXManaCostnLevel(int xManaCost, int level)
    {
        this.level = level;
        SetXManaCost(xManaCost);
    }

    /// <summary>
    /// Chooses the upgrade row for the mana paid. The row decides what the card summons. Does nothing for Heralds and guardians, whose rows
    /// depend only on the level.
    /// </summary>
    public void SetXManaCost(int xManaCost)
    {
        if (CardProp == null || CardType is enumCardType.HERALD or enumCardType.GUARDIAN)
            return;
        int cost = ManaCost.ClampCost(xManaCost - effectCost);
        if (UpgradeProp is not UpGradeProperty current || DisplayCost != cost || current.X_MANA_COST != cost)
            upgradeProp = CardProp.GetUpGradeProperty(Level, cost, true);
    }

    public virtual void Clear()
    {
        cardId = 0;
        unitId = 0;
        effectCardId = 0;
        effectCost = 0;
        skinId = 0;
        cardProp = null;
        upgradeProp = null;
        unitProp = null;
    }

    public void SetDefaultSkinId() => skinId = CardBaseId;

    public bool isExistAbility(enumAbility ability)
    {
        UnitProperty? unit = UnitProp;
        return unit != null
            && (
                HasAbility(unit.SKILL_ONCREATE, ability)
                || HasAbility(unit.SKILL_ID1, ability)
                || HasAbility(unit.SKILL_ID2, ability)
                || HasAbility(unit.SKILL_ID3, ability)
                || HasAbility(unit.SKILL_ID4, ability)
                || HasAbility(unit.SKILL_ONDIE, ability)
                || HasAbility(unit.HR_SKILL_ID, ability)
            );
    }

    protected void LogMissingHeraldSkin()
    {
        if (CardProp is { CARD_TYPE: enumCardType.HERALD })
            LogicMain.DebugLog_.LogError("[E] Herald SkinId is zero");
    }

    private static bool HasAbility(int skillId, enumAbility ability) =>
        skillId > 0 && DB.Instance.FindSkillProperty(skillId) is { } skill && skill.HasAbility(ability);
}
