using System.Globalization;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// Authors write cards, Heralds and towers only at level 1. This class adds the rows of the higher levels. Each level adds 8 % of the value
/// at level 1 to hit points, attack and some fixed amounts of skills, such as damage in hit points (see <see cref="AmountOf"/>). This also
/// holds for most units that a unit summons or turns into. Some other effects of spells last longer or become stronger, see
/// <see cref="Measures"/>.
/// </summary>
public sealed class CardLevels
{
    private const float GrowthPerLevel = 0.08f;

    /// <summary>Which of the four values of these abilities grows with the level, from 1 to 4.</summary>
    private static readonly Dictionary<enumAbility, int> Amounts = new()
    {
        [enumAbility.FIXED_DAMAGE] = 1,
        [enumAbility.DOT_HEAL] = 1,
        [enumAbility.HEAL] = 1,
        [enumAbility.MAX_BARRIER] = 1,
        [enumAbility.DOT_BARRIER] = 4,
    };

    /// <summary>
    /// Which of an ability's values, from 1 to 4, is a fixed amount that grows with the level. 0 if none is, for example if the ability
    /// works with a share of the hit points.
    /// </summary>
    public static int AmountOf(enumAbility kind, int firstValue) =>
        kind switch
        {
            // its first value says whether the second one is an amount or a share
            enumAbility.HP_INCREASE => firstValue == 1 ? 2 : 0,
            _ => Amounts.GetValueOrDefault(kind),
        };

    /// <summary>
    /// Abilities that grow only in spells. Column: the value that grows, where {0} is the number of the ability in its skill. Growth: what
    /// each level adds, as a share of the value at level 1.
    /// </summary>
    private static readonly Dictionary<enumAbility, (string Column, float Growth)> Measures = new()
    {
        [enumAbility.CONFUSE] = (Duration, 0.04f),
        [enumAbility.STATE_IDLE] = (Duration, 0.04f),
        [enumAbility.DOT_DAMAGE] = ("VALUE{0}1", 0.1f),
        [enumAbility.FRENZY] = ("VALUE{0}1", 0.5f),
    };

    /// <summary>The column of an ability's duration.</summary>
    private const string Duration = "DURATION{0}";

    /// <summary>In milliseconds. Durations grow by whole tenths of a second, because players see only one decimal place.</summary>
    private const int DurationStep = 100;

    private readonly TableSet tables;
    private readonly int level;

    /// <summary>Whether the skills that are copied belong to a spell.</summary>
    private bool isSpell;

    /// <summary>The ids that rows have at this level, by table and original id.</summary>
    private readonly Dictionary<(string Table, int Id), int> newIds = [];

    /// <summary>
    /// The column that grows with the level only if the ability belongs to a spell. null if this kind of ability has none.
    /// </summary>
    public static string? MeasureOf(enumAbility kind, int slot) =>
        Measures.TryGetValue(kind, out (string Column, float) measure)
            ? string.Format(CultureInfo.InvariantCulture, measure.Column, slot)
            : null;

    private CardLevels(TableSet tables, int level)
    {
        this.tables = tables;
        this.level = level;
    }

    public static void AddTo(TableSet tables)
    {
        int highest = tables.Config("MAX_LEVEL", 10);
        Dictionary<string, Sheet.Row[]> first = new[] { "upgrade", "upgrade_hr", "upgrade_guardian" }.ToDictionary(
            name => name,
            name => tables[name].Rows.Where(row => row.Int("LEVEL") == 1).ToArray()
        );
        for (int level = 2; level <= highest; level++)
        {
            CardLevels levels = new(tables, level);
            foreach ((string name, Sheet.Row[] rows) in first)
            {
                foreach (Sheet.Row row in rows)
                {
                    Sheet.Row copy = row.Copy();
                    copy.Set("LEVEL", level);
                    foreach (string column in new[] { "UNIT_ID", "UNIT_ID2", "UNIT_ID3" })
                        copy.Set(column, levels.Unit(row.Int(column)));
                    tables[name].Rows.Add(copy);
                }
            }
        }
    }

    /// <summary>
    /// The id of a unit at a higher level. If the unit belongs to a card or tower, its id ends in the level, so only this end changes. For
    /// other units, the level is appended to the id.
    /// </summary>
    public static int UnitAt(int id, int level) => id >= 100_000 && id % 100 == 1 ? id - 1 + level : id * 100 + level;

    /// <summary>Copies a unit for this level and returns its new id.</summary>
    private int Unit(int id)
    {
        if (id == 0)
            return 0;
        if (newIds.TryGetValue(("unit", id), out int known))
            return known;
        Sheet.Row? row = tables["unit"].Find(id);
        if (row == null)
            return id;
        int newId = UnitAt(id, level);
        newIds.Add(("unit", id), newId);
        Sheet.Row copy = row.Copy();
        copy.Set("UNIT_ID", newId);
        copy.Set("MAX_HP", Grow(row.Int("MAX_HP")));
        copy.Set("ATK", Grow(row.Int("ATK")));
        bool wasSpell = isSpell;
        isSpell = row.Int("UNIT_TYPE") == (int)enumUnitType.SPELL;
        foreach (string column in SkillColumns)
            copy.Set(column, Skill(row.Int(column)));
        isSpell = wasSpell;
        copy.Set("CHARGE_ID", Rows("skill_charge", "CHARGE_ID", "SKILL_ID", Skill, row.Int("CHARGE_ID")));
        tables["unit"].Rows.Add(copy);
        return newId;
    }

    public static readonly string[] SkillColumns =
    [
        "SKILL_ID1",
        "SKILL_ID2",
        "SKILL_ID3",
        "SKILL_ID4",
        "SKILL_ONCREATE",
        "SKILL_ONDIE",
        "HR_SKILL_ID",
        "INSTANT_HR_SKILL_ID",
    ];

    /// <summary>
    /// Copies a skill for this level and returns its new id. A skill that doesn't change with the level keeps its row and its id.
    /// </summary>
    private int Skill(int id)
    {
        if (id == 0)
            return 0;
        if (newIds.TryGetValue(("skill", id), out int known))
            return known;
        Sheet.Row? row = tables["skill"].Find(id);
        if (row == null)
            return id;
        newIds.Add(("skill", id), id);
        Sheet.Row copy = row.Copy();
        for (int slot = 1; slot <= 4; slot++)
            GrowAbility(copy, slot);
        copy.Set("COMBO_SKILL_ID", Skill(row.Int("COMBO_SKILL_ID")));
        copy.Set("SUB_SKILL_ID", Skill(row.Int("SUB_SKILL_ID")));
        if (row.Int("TARGET_ORDER") == (int)enumTargetOrder.CLOSE_UNIT_ID)
            copy.Set("TARGET_ID", Unit(row.Int("TARGET_ID")));
        if (copy.Cells.SequenceEqual(row.Cells))
            return id;
        int newId = id * 100 + level;
        newIds[("skill", id)] = newId;
        copy.Set("SKILL_ID", newId);
        tables["skill"].Rows.Add(copy);
        return newId;
    }

    private void GrowAbility(Sheet.Row skill, int slot)
    {
        enumAbility kind = tables.KindOf(skill, slot);
        void Change(int value, Func<int, int> to) => skill.Set($"VALUE{slot}{value}", to(skill.Int($"VALUE{slot}{value}")));

        int amount = AmountOf(kind, skill.Int($"VALUE{slot}1"));
        if (amount > 0)
            Change(amount, Grow);
        if (isSpell && MeasureOf(kind, slot) is { } column)
        {
            int step = Measures[kind].Column == Duration ? DurationStep : 1;
            float grown = skill.Int(column) * (1f + (Measures[kind].Growth * (level - 1)));
            skill.Set(column, (int)MathF.Round(grown / step, MidpointRounding.AwayFromZero) * step);
        }
        foreach (AbilityReference reference in AbilityReference.Of(kind).Where(reference => reference.Grows))
            Change(reference.Value, id => Refer(reference.Table, id));
    }

    private int Refer(string table, int id) =>
        table switch
        {
            "unit" => Unit(id),
            "skill" => Skill(id),
            "sacrifice" => Rows("sacrifice", "SACRIFICE_GROUP_ID", "SKILL_ID", Skill, id),
            _ => Rows("summon", "SUMMON_GROUP_ID", "UNIT_ID", Unit, id),
        };

    /// <summary>
    /// Copies the rows of a group (or the row with this id) for this level. The copies name the units or skills of this level. Returns the
    /// new id.
    /// </summary>
    private int Rows(string table, string groupColumn, string column, Func<int, int> to, int group)
    {
        if (group == 0)
            return 0;
        if (newIds.TryGetValue((table, group), out int known))
            return known;
        int newGroup = group * 100 + level;
        newIds.Add((table, group), newGroup);
        Sheet sheet = tables[table];
        foreach (Sheet.Row row in sheet.Rows.Where(row => row.Int(groupColumn) == group).ToArray())
        {
            Sheet.Row copy = row.Copy();
            copy.Set(sheet.Columns[0], row.Id * 100 + level);
            copy.Set(groupColumn, newGroup);
            copy.Set(column, to(row.Int(column)));
            sheet.Rows.Add(copy);
        }
        return newGroup;
    }

    private int Grow(int value) => (int)MathF.Round(value * (1f + GrowthPerLevel * (level - 1)), MidpointRounding.AwayFromZero);
}
