/*
 * Turns rows of the card, skill and unit tables into texts and paths for the client. The card
 * methods look up a key in `StringTable`, taken from the row or built from an enum's number. The
 * debug methods list the fields of a row through `MemberDump` and add what belongs to it, such as
 * the abilities of a skill or the cards of a unit. `GetModelPath` differs from the rest because it
 * writes to the row.
 */
using System.Globalization;
using System.Reflection;

namespace RuneClash.Battle;

/// <summary>Texts about a card in the player's language.</summary>
public static class DB_CardPropertyExtensionForGantry
{
    public static string GetCARD_NAME(this CardProperty card) => StringTable.Get(card.CARD_NAME_ID);

    /// <summary>
    /// The key ends in the number of the enum value, so a rarity of 2 reads TXT_CARD_RARITY_2.
    /// Renumbering the enum would silently pick other texts. The same holds for `CARD_NAME_TYPE`
    /// below.
    /// </summary>
    public static string GetCARD_RARITY(this CardProperty card) => StringTable.Get($"TXT_CARD_RARITY_{(int)card.CARD_RARITY}");

    public static string GetCARD_TOOLTIP_NAMETYPE(this CardProperty card) =>
        StringTable.Get($"TXT_CARD_NAME_TYPE_{(int)card.CARD_NAME_TYPE}");

    public static string GetCARD_OUTGAME_DESC(this CardProperty card) => StringTable.Get(card.CARD_DESC);

    public static string GetCARD_OUTGAME_CARD_FLAVOR(this CardProperty card) => StringTable.Get(card.CARD_FLAVOR_TEXT);

    public static string GetCARD_TOOLTIP_DESC(this CardProperty card) => StringTable.Get(card.CARD_TOOLTIP);

    public static string GetDebugNameForEditor(this CardProperty card) => card.GetCARD_NAME();

    /// <summary>
    /// Card types other than spells and buildings share the last background, so a new type gets it
    /// too until it has its own case.
    /// </summary>
    public static string GetCardSelectBG(this CardProperty card) =>
        card.CARD_TYPE switch
        {
            enumCardType.SPELL => "s_card_select",
            enumCardType.BUILDING => "b_card_select",
            _ => "c_card_select",
        };
}

public static class DB_SkillPropertyExtensionForGantry
{
    public static string GetSKILL_TOOLTIP(this SkillProperty skill) => StringTable.Get(skill.SKILL_TOOLTIP_DESC);

    /// <summary>Describes the skill and its abilities, for developers.</summary>
    public static string GetDebugString(this SkillProperty skill)
    {
        string text = MemberDump.Of(skill) + "\n";
        (int Id, float A, float B, float C)[] abilities =
        [
            (skill.ABILITY_ID1, skill.VALUE11, skill.VALUE12, skill.VALUE13),
            (skill.ABILITY_ID2, skill.VALUE21, skill.VALUE22, skill.VALUE23),
            (skill.ABILITY_ID3, skill.VALUE31, skill.VALUE32, skill.VALUE33),
            (skill.ABILITY_ID4, skill.VALUE41, skill.VALUE42, skill.VALUE43),
        ];
        // Counts from 1 to match the names of the columns: i = 2 reads `abilities[1]` and prints
        // ABILITY_ID2 with VALUE21 to VALUE23.
        for (int i = 1; i <= abilities.Length; i++)
        {
            (int id, float a, float b, float c) = abilities[i - 1];
            text += string.Create(
                CultureInfo.InvariantCulture,
                $" ({i}). ABILITY_ID{i}={id}, VALUE{i}1={a}, VALUE{i}2={b}, VALUE{i}3={c}\n"
            );
            // An id without a row in the ability table adds no further text, but its line with the
            // raw values above still appears.
            if (DB.Instance.FindAbilityProperty(id) is { } ability)
                text += ability.GetDebugString();
        }
        return text;
    }
}

public static class DB_UnitPropertyExtensionForGantry
{
    /// <summary>Path of the template for the unit's view. The first call stores it in the row of the table.</summary>
    public static string GetModelPath(this UnitProperty unit)
    {
        // The path is looked up by `MODEL` only while the row has none, so a later change of
        // `MODEL` wouldn't change a path that is already stored.
        if (string.IsNullOrEmpty(unit.ModelPath))
            unit.SetModelPath(K.Resources.GetUnitModel(unit.MODEL));
        return unit.ModelPath;
    }

    public static string GetDebugString(this UnitProperty unit) =>
        $"UNIT_ID={unit.UNIT_ID}, UNIT_NAME={unit.UNIT_NAME}\n\n"
        + $"CardId = {DB.Instance.GetCardIdListWithUnitId(unit.UNIT_ID)}\n\n"
        + $"{MemberDump.Of(unit)}\n\n";
}

internal static class MemberDump
{
    /// <summary>Lists every public field with its value, one in each line.</summary>
    public static string Of(object row)
    {
        List<string> entries = [];
        // Reads instance fields, inherited ones included; properties don't appear. A field that is
        // null gives its name with nothing after the equals sign. The invariant culture keeps the
        // decimal point the same on every machine.
        foreach (FieldInfo field in row.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
            entries.Add(string.Create(CultureInfo.InvariantCulture, $"{field.Name} = {field.GetValue(row)}"));
        return string.Join('\n', entries);
    }
}
