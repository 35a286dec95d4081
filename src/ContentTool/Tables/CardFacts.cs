using System.Globalization;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// The figures below a card's text, at each of its levels: <c>slot_info</c> and <c>slot_layout</c>. They come from the rows
/// that the battle itself uses. The most telling ones stand first, since small windows show only four.
/// </summary>
public sealed class CardFacts
{
    private const int MostFacts = 12;
    private const int FactsPerCard = 100;

    private static readonly Dictionary<enumAbility, string> AmountNames = new()
    {
        [enumAbility.FIXED_DAMAGE] = "DAMAGE", [enumAbility.DOT_HEAL] = "REGROW", [enumAbility.HEAL] = "HEAL", [enumAbility.HP_INCREASE] = "MORE_HP", [enumAbility.DOT_BARRIER] = "GLAZE",
    };

    private sealed record Fact(string Name, string Icon, string Format, Func<Sheet.Row, float> Of);

    private readonly TableSet tables;
    private readonly ActionTimes actions;

    private CardFacts(TableSet tables, ActionTimes actions)
    {
        this.tables = tables;
        this.actions = actions;
    }

    /// <summary>A card whose layout an author has written keeps it.</summary>
    public static void AddTo(TableSet tables, ActionTimes actions)
    {
        CardFacts facts = new(tables, actions);
        foreach (IGrouping<int, Sheet.Row> rows in tables["upgrade_hr"].Rows.Concat(tables["upgrade"].Rows).GroupBy(row => row.Int("CARD_ID")))
        {
            if (tables["slot_layout"].Find(rows.Key) == null)
                facts.Add(rows.Key, rows.GroupBy(row => row.Int("LEVEL")).OrderBy(level => level.Key).Select(level => level.First()).ToArray());
        }
    }

    private void Add(int card, Sheet.Row[] levels)
    {
        Sheet.Row?[] units = levels.Select(level => tables["unit"].Find(level.Int("UNIT_ID"))).ToArray();
        if (units[0] == null || units.Contains(null))
            return;
        Sheet layouts = tables["slot_layout"], infos = tables["slot_info"];
        Sheet.Row layout = layouts.NewRow(card);
        int place = 0;
        foreach (Fact fact in FactsOf(units[0]!, levels[0]).Take(MostFacts))
        {
            place++;
            Sheet.Row info = infos.NewRow((card * FactsPerCard) + place);
            info["ICON"] = fact.Icon;
            info["TITLE_STRING"] = "TXT_FACT_" + fact.Name;
            info["VALUE_STRING"] = fact.Format;
            info.Set("IS_STRING", 1);
            float[] values = [.. units.Select(unit => MathF.Round(fact.Of(unit!), 2))];
            info.Set("ROUND_DIGITS", Array.TrueForAll(values, float.IsInteger) ? 0 : 1);
            for (int level = 0; level < values.Length; level++)
                info[$"VALUE_LEVEL{level + 1:D2}"] = values[level].ToString(CultureInfo.InvariantCulture);
            layout.Set($"SLOT_{place:D2}", info.Id);
        }
    }

    private IEnumerable<Fact> FactsOf(Sheet.Row unit, Sheet.Row upgrade)
    {
        const string plain = "TXT_FACT_VALUE", time = "TXT_FACT_SECONDS";
        bool fights = unit.Int("ATK") > 0 && AttackOf(unit) != null;
        if (unit.Int("UNIT_TYPE") != (int)enumUnitType.SPELL)
            yield return new Fact("HP", "icon_stat_hp", plain, row => row.Int("MAX_HP"));
        if (unit.Int("ATK") > 0)
            yield return new Fact("ATTACK", "icon_stat_attack", plain, row => MathF.Round(row.Int("ATK") * ShareOfAttack(AttackOf(row)), MidpointRounding.AwayFromZero));
        foreach ((string column, int slot, enumAbility kind, int value) in Amounts(unit).DistinctBy(amount => amount.Kind))
            yield return new Fact(AmountNames[kind], kind == enumAbility.FIXED_DAMAGE ? "icon_stat_attack" : "icon_stat_hp", plain, row => SkillOf(row, column)!.Int($"VALUE{slot}{value}"));
        if (fights)
        {
            yield return new Fact("COOL", "icon_stat_cool", time, row => actions.Period(row, AttackOf(row)!));
            yield return new Fact("RANGE", "icon_stat_range", plain, row => AttackOf(row)!.Number("RANGE"));
        }
        if (unit.Int("UNIT_TYPE") <= (int)enumUnitType.CREATURE && unit.Number("MOVESPEED") > 0)
            yield return new Fact("SPEED", "icon_stat_speed", plain, row => row.Number("MOVESPEED"));
        if (unit.Number("LIFETIME") > 0 && unit.Int("UNIT_TYPE") != (int)enumUnitType.SPELL)
            yield return new Fact("LIFETIME", "icon_timer", time, row => row.Number("LIFETIME"));
        int count = upgrade.Int("X_MANA_COST") > 0 ? 1 : tables["formation"].Find(upgrade.Int("FORMATION_ID"))?["FORMATION_STR"].Split('-').Length ?? 1;
        if (count > 1)
            yield return new Fact("COUNT", "icon_stat_count", plain, _ => count);
    }

    private Sheet.Row? SkillOf(Sheet.Row unit, string column) => tables["skill"].Find(unit.Int(column));

    private Sheet.Row? AttackOf(Sheet.Row unit) => SkillOf(unit, "SKILL_ID1");

    private float ShareOfAttack(Sheet.Row? skill) => skill != null && tables.KindOf(skill, 1) == enumAbility.ATTACK_DAMAGE ? skill.Int("VALUE11") / 10000f : 1f;

    /// <summary>What the unit's own skills heal, strike or give by a fixed amount.</summary>
    private IEnumerable<(string Column, int Slot, enumAbility Kind, int Value)> Amounts(Sheet.Row unit) =>
        from column in CardLevels.SkillColumns
        let skill = SkillOf(unit, column)
        where skill != null
        from slot in Enumerable.Range(1, 4)
        let kind = tables.KindOf(skill, slot)
        let value = CardLevels.AmountOf(kind, skill.Int($"VALUE{slot}1"))
        where value > 0 && AmountNames.ContainsKey(kind)
        select (column, slot, kind, value);
}
