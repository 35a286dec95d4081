using System.Collections.Generic;
using System.Globalization;
using K.Utils;

namespace K.Logic;

/// <summary>A card. The table also has cards that can't be in a deck, for example for the towers and for the skins of Heralds.</summary>
public class CardProperty : IProperty<int>
{
    public enum XManaState
    {
        None = 0,
        NotXManaCard = 1,
        XManaCard = 2,
    }

    public int CARD_ID;
    public int CARD_BASE_ID;
    public string CARD_NAME_ID = "";
    public enumCardNameType CARD_NAME_TYPE;
    public string CARD_TOOLTIP = "";
    public string CARD_BACKTOOLTIP = "";
    public string CARD_DESC = "";
    public string CARD_FLAVOR_TEXT = "";
    public enumCardType CARD_TYPE;
    public enumCardColor CARD_COLOR;
    public enumCardRarity CARD_RARITY;
    public int COST;
    public float DELAY;
    public float SUMMON_TIME;
    public float RADIUS;
    public string CARD_IMAGE = "";
    public int USEABLE;
    public int KICKER_CARD_ID;
    public string CARD_ICON = "";
    public string TUTOR_ICON_DESC = "";
    public int TRAINING_ABLE;
    public int TRAINING_RANK_CONDITION;
    public int UNLOCK_RANK;
    public string CARD_ATLAS = "Ui_Card_01";
    public int USEMATERIAL;
    public string CARD_MATERIAL = "";

    /// <summary>The card that can turn into this one (see <see cref="KICKER_CARD_ID"/>), or 0. Set while the tables are loaded.</summary>
    public int PREV_KICKER_CARD_ID;

    /// <summary>
    /// The upgrade rows, indexed by level - 1 and <see cref="UpGradeProperty.X_MANA_COST"/>. An entry is null if the table has no row for
    /// it. The whole array is null for Heralds and guardians, because they have tables of their own. Set while the tables are loaded.
    /// </summary>
    public UpGradeProperty?[][]? UPGRADE_PROP_ARRAY;

    public XManaState xManaState;

    public bool USE_MATERIAL => USEMATERIAL == 1;

    public bool USE_ABLE => USEABLE == 1;

    public int GetKey() => CARD_ID;

    public CardProperty Clone() => (CardProperty)MemberwiseClone();

    public bool IsShowReadyTimer() => CARD_TYPE is enumCardType.HERALD or enumCardType.CREATURE or enumCardType.BUILDING;

    public bool IsUseSpawnBasic() => CARD_TYPE is enumCardType.HERALD or enumCardType.BUILDING;

    public bool IsExistKickerCard() => KICKER_CARD_ID > 0;

    public bool IsExistPrevKickerCard() => PREV_KICKER_CARD_ID > 0;

    /// <summary>Returns the upgrade rows of a level, indexed by <see cref="UpGradeProperty.X_MANA_COST"/>.</summary>
    public UpGradeProperty?[]? GetUpgradePropertyArrayWithLevel(int level)
    {
        int index = level - 1;
        return UPGRADE_PROP_ARRAY is not null && index >= 0 && index < UPGRADE_PROP_ARRAY.Length ? UPGRADE_PROP_ARRAY[index] : null;
    }

    public UpGradeProperty? GetUpGradeProperty(int level, int cost, bool ifNullFindNearestCost)
    {
        UpGradeProperty?[]? byCost = GetUpgradePropertyArrayWithLevel(level);
        if (byCost == null)
            return null;
        if (cost >= 0 && cost < byCost.Length)
            return byCost[cost];
        if (!ifNullFindNearestCost)
            return null;
        for (int i = System.Math.Min(cost, byCost.Length) - 1; i >= 0; i--)
        {
            if (byCost[i] is { UNIT_ID: > 0 } nearest)
                return nearest;
        }
        return null;
    }

    public UpGradeProperty? FindUpGradeProperty(int level, int cost) => GetUpGradeProperty(level, ManaCost.ClampCost(cost), true);

    public int FindMinimumCost(int level)
    {
        UpGradeProperty?[]? byCost = GetUpgradePropertyArrayWithLevel(level);
        for (int i = 0; byCost is not null && i < byCost.Length; i++)
        {
            if (byCost[i] is { UNIT_ID: > 0 })
                return i;
        }
        return 0;
    }

    public int FindMaximumCost(int level)
    {
        UpGradeProperty?[]? byCost = GetUpgradePropertyArrayWithLevel(level);
        for (int i = (byCost?.Length ?? 0) - 1; i >= 0; i--)
        {
            if (byCost![i] is { UNIT_ID: > 0 })
                return i;
        }
        return 0;
    }

    /// <summary>
    /// Adds to the list each <see cref="UpGradeProperty.X_MANA_COST"/> that the player can pay. The list is not cleared before.
    /// </summary>
    public void GetAvailableXManaCost(List<int> outList, int currentLevel, float currentMana, int emblemEffectCost)
    {
        UpGradeProperty?[]? byCost = GetUpgradePropertyArrayWithLevel(currentLevel);
        for (int i = 0; byCost is not null && i < byCost.Length; i++)
        {
            if (byCost[i] is { UNIT_ID: > 0 } && currentMana >= i + emblemEffectCost)
                outList.Add(i);
        }
    }

    /// <summary>
    /// Whether the player chooses how much mana to pay for the card. Such a card has a unit for an <see
    /// cref="UpGradeProperty.X_MANA_COST"/> above 0.
    /// </summary>
    public bool IsXMANA()
    {
        if (xManaState == XManaState.None)
            xManaState = FindXManaState();
        return xManaState == XManaState.XManaCard;
    }

    /// <summary>The name of the behaviour tree with which AI players choose a place for the card.</summary>
    public string CardAIFileName() => CARD_BASE_ID.ToString(CultureInfo.InvariantCulture);

    public string HrSkillAIFileName() => CARD_BASE_ID.ToString(CultureInfo.InvariantCulture) + "_hrs.json";

    public string GetTutorial_CardType_StringKey(bool isHeraldSkill)
    {
        if (isHeraldSkill)
            return "TXT_TUTO_CARD_DESC_HR_SKILL";
        return CARD_TYPE switch
        {
            // None of the keys in this method has a text, so the space makes no difference.
            enumCardType.HERALD => " TXT_TUTO_CARD_DESC_HR",
            enumCardType.CREATURE or enumCardType.BUILDING or enumCardType.SPELL => "TXT_TUTO_CARD_DESC_CREATURE",
            _ => "",
        };
    }

    public string GetTutorial_BattleType_StringKey() => TUTOR_ICON_DESC;

    private XManaState FindXManaState()
    {
        UpGradeProperty?[]? byCost = GetUpgradePropertyArrayWithLevel(1);
        for (int i = 1; byCost is not null && i < byCost.Length; i++)
        {
            if (byCost[i] is { } row && DB.Instance.FindUnitProperty(row.UNIT_ID) is not null)
                return XManaState.XManaCard;
        }
        return XManaState.NotXManaCard;
    }
}
