using System.Globalization;
using K.NetworkPackets;
using RuneClash.Accounts;
using RuneClash.Lobby;
using RuneClash.Media;

namespace K.Utils;

/// <summary>How a value is stored: as it is, or in hundredths, thousandths or ten-thousandths.</summary>
public enum enumValueType
{
    Value,

    /// <summary>Hundredths.</summary>
    FullRatio,
    PerThousand,
    PerTenThousand,
}

/// <summary>How a value changes from one level to another.</summary>
public enum SlotLoopType
{
    None = 0,
    Up = 1,
    Down = 2,
}

/// <summary>Calculates and formats what windows show about cards.</summary>
public static class CardInfo
{
    private static OutGameConfig Config => OutGameConfigration.configData;

    public static string GetCardLevelText(int level, bool isConfig) =>
        Config.BASE_VALUE_COLOR + StringTable.GetFormat("TXT_LV", level) + Config.BASE_VALUE_COLOR;

    public static string GetCardLevelTextWithOutLv(int level, bool isConfig) =>
        Config.BASE_VALUE_COLOR + Whole(level) + Config.BASE_VALUE_COLOR;

    public static string GetHrLevelText(int level) =>
        Config.HR_BASE_VALUE_COLOR + StringTable.GetFormat("TXT_LV", level) + Config.HR_BASE_VALUE_COLOR;

    public static string GetHrLevelTextWithOutLv(int level) => Config.HR_BASE_VALUE_COLOR + Whole(level) + Config.HR_BASE_VALUE_COLOR;

    /// <summary>
    /// Shows the level that a card has in battle, and whether the player's rank limits it (`isConfig`). If the player has enough copies for
    /// the next level and his rank allows it, `canUpgradeObj` is shown, too.
    /// </summary>
    public static void SetCardLevelObj(
        int rankId,
        int stackCount,
        int level,
        CardProperty? card,
        UILabel? levelLabel,
        SceneObject? normalLevelRoot,
        SceneObject? maxLevelRoot,
        SceneObject? defaultLevelObj,
        SceneObject? configLevelObj,
        SceneObject? canUpgradeObj,
        out bool isConfig,
        out bool isMax
    )
    {
        isConfig = isMax = false;
        foreach (
            SceneObject? each in (ReadOnlySpan<SceneObject?>)[normalLevelRoot, maxLevelRoot, defaultLevelObj, configLevelObj, canUpgradeObj]
        )
            each.Show(false);
        if (card == null)
            return;
        int shown = UserData.GetCardConfigLevel(rankId, level, out isConfig);
        UserData.GetCardCurrentMaxLevel(rankId, level, out bool isReached);
        normalLevelRoot.Show(true);
        levelLabel.Write(GetCardLevelTextWithOutLv(shown, isConfig));
        bool canRise =
            !isReached
            && canUpgradeObj.IsAlive()
            && DB.Instance.FindCardUpgradeCostWithNextLevel(card.CARD_RARITY, level) is { } next
            && stackCount >= next.REQ_COUNT;
        canUpgradeObj.Show(canRise);
        configLevelObj.Show(isConfig);
        defaultLevelObj.Show(!isConfig && !canRise);
    }

    public static string GetCardType(enumCardType type) =>
        type switch
        {
            enumCardType.HERALD => StringTable.Get("TXT_CARD_TYPE_1"),
            enumCardType.CREATURE => StringTable.Get("TXT_CARD_TYPE_2"),
            enumCardType.BUILDING => StringTable.Get("TXT_CARD_TYPE_5"),
            enumCardType.SPELL or enumCardType.SPELL_SUMMON => StringTable.Get("TXT_CARD_TYPE_6"),
            _ => "",
        };

    /// <summary>Rounds to `digits` decimal places. Halves are rounded away from zero.</summary>
    public static float GetClacRound(float value, int digits)
    {
        float scale = digits < 1 ? 1 : MathF.Pow(10, digits);
        return Rounding.HalfAwayFromZero(value * scale) / scale;
    }

    public static float GetClacRound(float value, enumValueType type) =>
        GetClacRound(
            type switch
            {
                enumValueType.FullRatio => value / 100,
                enumValueType.PerThousand => value / 1000,
                enumValueType.PerTenThousand => (int)value / 10000f,
                _ => value,
            },
            digits: 1
        );

    /// <summary>Calculates the average cost of the cards in a deck. Empty slots are not counted.</summary>
    public static void CalcAvgCost(SimpleDeckSlot?[] slots, out float average, out int count)
    {
        count = 0;
        int sum = 0;
        foreach (SimpleDeckSlot? slot in slots)
        {
            if (slot == null || DB.Instance.FindCardProperty(slot.cardBaseId) is not { } card)
                continue;
            count++;
            sum += card.COST + (card.FindUpGradeProperty(slot.level, 0)?.X_MANA_COST ?? 0);
        }
        average = sum > 0 ? (float)sum / count : 0;
    }

    public static void SetCardInfo_Unit(
        int level,
        int nextLevel,
        SlotLayoutProperty? layout,
        bool originConfig,
        bool equipConfig,
        CardInfo_Unit? parentOrigin,
        CardInfo_Unit? parentEquip,
        CardInfo_Unit? grandparentOrigin,
        CardInfo_Unit? grandparentEquip,
        CardInfo_Unit originUnit,
        CardInfo_Unit equipUnit
    )
    {
        originUnit.InitSlots(level, layout, null, null, null, null, originConfig);
        equipUnit.InitSlots(nextLevel, layout, parentOrigin, parentEquip, grandparentOrigin, grandparentEquip, equipConfig);
    }

    /// <summary>
    /// Formats `nextValue`. If it differs from `value`, its colour shows whether it is higher or lower, or that the player's rank limits it
    /// (`isConfig`).
    /// </summary>
    public static string GetValueStr(float value, float nextValue, int digits, bool isConfig)
    {
        bool isSame = nextValue == value;
        string color =
            isConfig && isSame ? ""
            : isConfig ? Config.CONFIG_VALUE_COLOR
            : isSame ? Config.BASE_VALUE_COLOR
            : nextValue < value ? Config.DOWN_VALUE_COLOR
            : Config.UP_VALUE_COLOR;
        return color + StringTable.GetNumber("N" + Whole(digits), GetClacRound(nextValue, digits)) + Config.BASE_VALUE_COLOR;
    }

    public static string GetNextValueStr(float difference, int digits, bool isConfig)
    {
        if (difference == 0)
            return "";
        string color =
            isConfig ? Config.CONFIG_VALUE_COLOR
            : difference < 0 ? Config.DOWN_VALUE_COLOR
            : Config.UP_VALUE_COLOR;
        string sign = difference > 0 ? "+" : "";
        string number = StringTable.GetNumber("G", GetClacRound(difference, digits));
        return $"{color} ({sign}{number}){Config.BASE_VALUE_COLOR}";
    }

    /// <summary>
    /// Formats the value of a card at one level (`origin`), and how much another level (`equip`) changes it. If the player's rank limits
    /// the card (`equipConfig`), formats only `equip`. In an animation, the values change gradually from `lastOrigin` (if `isMainProduced`)
    /// and `lastEquip` (if `isSubProduced`).
    /// </summary>
    /// <param name="ratio">Progress of the animation, from 0 to 1.</param>
    public static string GetValueStr(
        int digits,
        float lastOrigin,
        float origin,
        bool originConfig,
        float lastEquip,
        float equip,
        bool equipConfig,
        bool isMainProduced,
        bool isSubProduced,
        float ratio,
        enumSlotStringFormat kind,
        string key,
        out bool isProducing,
        out SlotLoopType loop
    )
    {
        isProducing = false;
        loop = SlotLoopType.None;
        if (kind == enumSlotStringFormat.only_string)
            return StringTable.Get(key);
        if (kind != enumSlotStringFormat.with_value)
            return "";
        float shownOrigin = float.Lerp(lastOrigin, origin, isMainProduced ? ratio : 1);
        float shownEquip = float.Lerp(lastEquip, equip, isSubProduced ? ratio : 1);
        if (equipConfig)
            return StringTable.GetFormat(key, GetValueStr(shownOrigin, shownEquip, digits, true));
        float difference = shownEquip - float.Lerp(lastOrigin, origin, isSubProduced ? ratio : 1);
        isProducing = difference > 0;
        loop =
            equip > origin ? SlotLoopType.Up
            : equip < origin ? SlotLoopType.Down
            : SlotLoopType.None;
        return StringTable.GetFormat(
            key,
            GetValueStr(shownOrigin, shownOrigin, digits, originConfig) + GetNextValueStr(difference, digits, false)
        );
    }

    private static string Whole(int number) => number.ToString(CultureInfo.InvariantCulture);
}
