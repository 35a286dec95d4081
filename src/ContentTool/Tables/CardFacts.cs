using System.Globalization;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// The facts that players see below the text of a card, such as its hit points, at each of its levels. They become rows of <c>slot_info</c>
/// and <c>slot_layout</c>, and are calculated from the rows that the battle uses. The most important ones stand first, because some windows
/// show only the first ones.
/// </summary>
public sealed class CardFacts
{
    private const int MostFacts = 12;
    private const int FactsPerCard = 100;

    private static readonly Dictionary<enumAbility, string> AmountNames = new()
    {
        [enumAbility.FIXED_DAMAGE] = "DAMAGE",
        [enumAbility.DOT_HEAL] = "REGROW",
        [enumAbility.HEAL] = "HEAL",
        [enumAbility.HP_INCREASE] = "MORE_HP",
        [enumAbility.DOT_BARRIER] = "GLAZE",
    };

    private static readonly Dictionary<enumAbility, (string Name, string Icon, string Format, float Unit)> MeasureNames = new()
    {
        [enumAbility.CONFUSE] = ("LASTS", "icon_timer", Time, 1000),
        [enumAbility.STATE_IDLE] = ("LASTS", "icon_timer", Time, 1000),
        [enumAbility.DOT_DAMAGE] = ("BURNS", "icon_stat_attack", Share, 100),
        [enumAbility.FRENZY] = ("TOWERS", "icon_stat_attack", Share, 100),
    };

    private const string Plain = "TXT_FACT_VALUE";
    private const string Time = "TXT_FACT_SECONDS";
    private const string Share = "COMMON_DATATYPE2";

    /// <summary>One fact about a unit.</summary>
    /// <param name="Name">The end of the text key of its title.</param>
    /// <param name="Format">The text key that says how the value is written.</param>
    /// <param name="Of">Reads the value from the unit's row at one level.</param>
    private sealed record Fact(string Name, string Icon, string Format, Func<Sheet.Row, float> Of);

    private readonly TableSet tables;
    private readonly ActionTimes actions;

    private CardFacts(TableSet tables, ActionTimes actions)
    {
        this.tables = tables;
        this.actions = actions;
    }

    /// <summary>
    /// Adds the facts of all cards, except for those whose layout was written by an author. Towers get none: their rows are in
    /// `upgrade_guardian`.
    /// </summary>
    public static void AddTo(TableSet tables, ActionTimes actions)
    {
        CardFacts facts = new(tables, actions);
        foreach (
            IGrouping<int, Sheet.Row> rows in tables["upgrade_hr"].Rows.Concat(tables["upgrade"].Rows).GroupBy(row => row.Int("CARD_ID"))
        )
        {
            if (tables["slot_layout"].Find(rows.Key) == null)
                facts.Add(
                    rows.Key,
                    rows.GroupBy(row => row.Int("LEVEL")).OrderBy(level => level.Key).Select(level => level.First()).ToArray()
                );
        }
    }

    private void Add(int card, Sheet.Row[] levels)
    {
        Sheet.Row[] units = [.. levels.Select(level => tables["unit"].Find(level.Int("UNIT_ID"))).OfType<Sheet.Row>()];
        if (units.Length != levels.Length)
            return;
        Sheet.Row layout = tables["slot_layout"].NewRow(card);
        int place = Write(layout, FactsOf(units[0], levels[0]).Take(MostFacts - 1), units);
        Sheet.Row[] summoned = [.. units.Select(SummonedBy).OfType<Sheet.Row>()];
        if (summoned.Length != units.Length)
            return;
        Sheet.Row info = NewInfo(layout, place + 1);
        info["ICON"] = "icon_info";
        info["TITLE_STRING"] = summoned[0]["UNIT_NAME"];
        info["VALUE_STRING"] = "TXT_FACT_MORE";
        info.Set("IS_STRING", (int)enumSlotStringFormat.only_string);
        info.Set("SLOT_TYPE", (int)enumSlotInfoType.btn_popup);
        info.Set("SLOT_LAYOUT_ID", info.Id);
        Write(tables["slot_layout"].NewRow(info.Id), FactsOf(summoned[0], null).Take(MostFacts), summoned);
    }

    private Sheet.Row NewInfo(Sheet.Row layout, int place)
    {
        Sheet.Row info = tables["slot_info"].NewRow((layout.Id * FactsPerCard) + place);
        layout.Set($"SLOT_{place:D2}", info.Id);
        return info;
    }

    /// <param name="units">The unit at each level.</param>
    /// <returns>The number of facts.</returns>
    private int Write(Sheet.Row layout, IEnumerable<Fact> facts, Sheet.Row[] units)
    {
        int place = 0;
        foreach (Fact fact in facts)
        {
            Sheet.Row info = NewInfo(layout, ++place);
            info["ICON"] = fact.Icon;
            info["TITLE_STRING"] = "TXT_FACT_" + fact.Name;
            info["VALUE_STRING"] = fact.Format;
            info.Set("IS_STRING", (int)enumSlotStringFormat.with_value);
            float[] values = [.. units.Select(unit => MathF.Round(fact.Of(unit), 2))];
            info.Set("ROUND_DIGITS", Array.TrueForAll(values, float.IsInteger) ? 0 : 1);
            for (int level = 0; level < values.Length; level++)
                info[$"VALUE_LEVEL{level + 1:D2}"] = values[level].ToString(CultureInfo.InvariantCulture);
        }
        return place;
    }

    /// <summary>
    /// The unit that a unit summons, leaves behind or turns into. null if there is none. The facts about it are shown in a popup.
    /// </summary>
    private Sheet.Row? SummonedBy(Sheet.Row unit) =>
        (
            from column in CardLevels.SkillColumns
            let skill = SkillOf(unit, column)
            where skill != null
            from slot in Enumerable.Range(1, 4)
            from reference in AbilityReference.Of(tables.KindOf(skill, slot))
            // `Grows` is false for units that don't belong to the card. BOTH_DIE names units that die together with this one.
            where reference.Grows && reference.Table is "unit" or "summon" && reference.Kind != enumAbility.BOTH_DIE
            select UnitOf(reference, skill.Int($"VALUE{slot}{reference.Value}"))
        ).FirstOrDefault();

    private Sheet.Row? UnitOf(AbilityReference reference, int id)
    {
        if (reference.Table == "unit")
            return tables["unit"].Find(id);
        Sheet.Row? firstOfGroup = tables["summon"].Rows.FirstOrDefault(row => row.Int(reference.Column) == id);
        return tables["unit"].Find(firstOfGroup?.Int("UNIT_ID") ?? 0);
    }

    /// <param name="upgrade">The row that makes a card summon the unit. null for units that are not summoned by a card directly.</param>
    private IEnumerable<Fact> FactsOf(Sheet.Row unit, Sheet.Row? upgrade)
    {
        bool fights = unit.Int("ATK") > 0 && AttackOf(unit) != null;
        if (unit.Int("UNIT_TYPE") != (int)enumUnitType.SPELL)
            yield return new Fact("HP", "icon_stat_hp", Plain, row => row.Int("MAX_HP"));
        if (unit.Int("ATK") > 0)
            yield return new Fact(
                "ATTACK",
                "icon_stat_attack",
                Plain,
                row => MathF.Round(row.Int("ATK") * ShareOfAttack(AttackOf(row)), MidpointRounding.AwayFromZero)
            );
        foreach ((string column, int slot, enumAbility kind, int value) in Amounts(unit).DistinctBy(amount => amount.Kind))
            yield return new Fact(AmountNames[kind], IconOf(kind), Plain, row => SkillOf(row, column)!.Int($"VALUE{slot}{value}"));
        if (unit.Int("UNIT_TYPE") == (int)enumUnitType.SPELL)
        {
            foreach (Fact fact in FactsOfSpell(unit))
                yield return fact;
        }
        if (fights)
        {
            // a unit that blows itself up does so only once
            if (tables.KindOf(AttackOf(unit)!, 1) != enumAbility.SELF_BOMB)
                yield return new Fact("COOL", "icon_stat_cool", Time, row => actions.Period(row, AttackOf(row)!));
            yield return new Fact("RANGE", "icon_stat_range", Plain, row => AttackOf(row)!.Number("RANGE"));
        }
        if (unit.Int("UNIT_TYPE") <= (int)enumUnitType.CREATURE && unit.Number("MOVESPEED") > 0)
            yield return new Fact("SPEED", "icon_stat_speed", Plain, row => row.Number("MOVESPEED"));
        if (unit.Number("LIFETIME") > 0 && unit.Int("UNIT_TYPE") != (int)enumUnitType.SPELL)
            yield return new Fact("LIFETIME", "icon_timer", Time, row => row.Number("LIFETIME"));
        Sheet.Row? formation =
            upgrade == null || upgrade.Int("X_MANA_COST") > 0 ? null : tables["formation"].Find(upgrade.Int("FORMATION_ID"));
        int count = formation?["FORMATION_STR"].Split('-').Length ?? 1;
        if (count > 1)
            yield return new Fact("COUNT", "icon_stat_count", Plain, _ => count);
    }

    /// <summary>
    /// Facts about a spell besides fixed amounts: how long it lasts, which share it takes or gives, or the hit points and the attack of the
    /// unit that it summons.
    /// </summary>
    private IEnumerable<Fact> FactsOfSpell(Sheet.Row unit)
    {
        foreach ((string column, _, int slot, enumAbility kind) in AbilitiesOf(unit))
        {
            if (
                MeasureNames.TryGetValue(kind, out (string Name, string Icon, string Format, float Unit) measure)
                && CardLevels.MeasureOf(kind, slot) is { } figure
            )
                yield return new Fact(
                    measure.Name,
                    measure.Icon,
                    measure.Format,
                    row => SkillOf(row, column)!.Int(figure) / measure.Unit * TimesOf(kind, SkillOf(row, column)!, slot)
                );
            if (kind != enumAbility.DEATH_SUMMON)
                continue;
            // Only the summoned unit changes with the level of such a card. So its values are shown here as well as in the popup about the
            // unit.
            Sheet.Row Remains(Sheet.Row row) => tables["unit"].Find(SkillOf(row, column)!.Int($"VALUE{slot}1"))!;
            yield return new Fact("HP", "icon_stat_hp", Plain, row => Remains(row).Int("MAX_HP"));
            yield return new Fact("ATTACK", "icon_stat_attack", Plain, row => Remains(row).Int("ATK"));
        }
    }

    /// <summary>The factor for the measure of an ability. Burning is shown per second, but the table has the share of each hit.</summary>
    private static float TimesOf(enumAbility kind, Sheet.Row skill, int slot) =>
        kind == enumAbility.DOT_DAMAGE ? 1000f / Math.Max(1, skill.Int($"VALUE{slot}2")) : 1f;

    private static string IconOf(enumAbility amount) =>
        amount switch
        {
            enumAbility.FIXED_DAMAGE => "icon_stat_attack",
            enumAbility.HEAL or enumAbility.DOT_HEAL => "icon_stat_heal",
            _ => "icon_stat_hp",
        };

    private Sheet.Row? SkillOf(Sheet.Row unit, string column) => tables["skill"].Find(unit.Int(column));

    private Sheet.Row? AttackOf(Sheet.Row unit) => SkillOf(unit, "SKILL_ID1");

    private float ShareOfAttack(Sheet.Row? skill) =>
        skill != null && tables.KindOf(skill, 1) == enumAbility.ATTACK_DAMAGE ? skill.Int("VALUE11") / 10000f : 1f;

    /// <summary>
    /// The fixed amounts in the unit's own skills that have a name in <see cref="AmountNames"/>. `Value` tells which of the ability's
    /// values is the amount, from 1 to 4.
    /// </summary>
    private IEnumerable<(string Column, int Slot, enumAbility Kind, int Value)> Amounts(Sheet.Row unit) =>
        from ability in AbilitiesOf(unit)
        let value = CardLevels.AmountOf(ability.Kind, ability.Skill.Int($"VALUE{ability.Slot}1"))
        where value > 0 && AmountNames.ContainsKey(ability.Kind)
        select (ability.Column, ability.Slot, ability.Kind, value);

    private IEnumerable<(string Column, Sheet.Row Skill, int Slot, enumAbility Kind)> AbilitiesOf(Sheet.Row unit) =>
        from column in CardLevels.SkillColumns
        let skill = SkillOf(unit, column)
        where skill != null
        from slot in Enumerable.Range(1, 4)
        select (column, skill, slot, tables.KindOf(skill, slot));
}
