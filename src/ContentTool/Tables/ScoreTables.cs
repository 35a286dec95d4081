using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Text;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// What each card is worth against each unit, worked out from the tables: AI players choose their cards by it.
/// "Destroy" grows up to the point where the card kills the unit, "survive" with what is left of the card afterwards.
/// </summary>
public sealed class ScoreTables
{
    private const int TowerScore = 15;
    private const int SiegeScore = 40;
    private const int SupportScore = 10;
    private const int SupportBuffScore = 8;
    private const float HeraldMana = 5f;

    /// <summary>What one mana buys in a damaging spell; spells that only hold enemies up count as much.</summary>
    private const float SpellDamagePerMana = 65f;

    private const int Building = 3, Spell = 4;
    private const int Fly = 2;
    private const int TowerUnit = 3, SpellUnit = 6;

    private readonly TableSet tables;
    private readonly Dictionary<int, float> manaOfUnit = [];

    private ScoreTables(TableSet tables) => this.tables = tables;

    /// <summary>The texts of <c>ai_survive_score</c>, <c>ai_destroy_score</c> and <c>ai_etc</c>.</summary>
    public static (string Survive, string Destroy, string Etc) Make(TableSet tables) => new ScoreTables(tables).Make();

    private sealed record Player(string Key, Sheet.Row Card, Sheet.Row Unit, int Count, float Mana);

    private (string Survive, string Destroy, string Etc) Make()
    {
        List<Player> cards = CollectCards();
        Sheet.Row[] units = tables["unit"].Rows.Where(unit => unit.Int("UNIT_TYPE") != SpellUnit).ToArray();
        StringBuilder survive = new("key"), destroy = new("key"), etc = new("CARD_GROUPID,ATTACK_RADIUS,BUFF_SCORE\n");
        foreach (Sheet.Row unit in units)
        {
            survive.Append(',').Append(unit.Id);
            destroy.Append(',').Append(unit.Id);
        }
        survive.Append('\n');
        destroy.Append('\n');
        foreach (Player card in cards)
        {
            survive.Append(card.Key);
            destroy.Append(card.Key);
            foreach (Sheet.Row unit in units)
            {
                (int s, int d) = Score(card, unit);
                survive.Append(CultureInfo.InvariantCulture, $",{s}");
                destroy.Append(CultureInfo.InvariantCulture, $",{d}");
            }
            survive.Append('\n');
            destroy.Append('\n');
            int area = card.Card.Int("CARD_TYPE") == Spell && !IsSupport(card) ? 2 : 0;
            etc.Append(CultureInfo.InvariantCulture, $"{card.Key},{area},{(IsSupport(card) ? SupportBuffScore : 0)}\n");
        }
        return (survive.ToString(), destroy.ToString(), etc.ToString());
    }

    private List<Player> CollectCards()
    {
        List<Player> cards = [];
        HashSet<string> keys = [];
        foreach (string table in new[] { "upgrade_hr", "upgrade" })
        {
            foreach (Sheet.Row row in tables[table].Rows)
            {
                Sheet.Row? card = tables["card"].Find(row.Int("CARD_ID"));
                Sheet.Row? unit = tables["unit"].Find(row.Int("UNIT_ID"));
                if (card == null || unit == null)
                    continue;
                int extra = row.Int("X_MANA_COST");
                int count = CountOf(row.Int("FORMATION_ID"));
                float mana = table == "upgrade_hr" ? HeraldMana : Math.Max(1, card.Int("COST") + extra);
                manaOfUnit.TryAdd(unit.Id, mana / count);
                string key = extra > 0 ? $"{card["CARD_BASE_ID"]}_{extra:D2}" : card["CARD_BASE_ID"];
                if (row.Int("LEVEL") == 1 && keys.Add(key))
                    cards.Add(new Player(key, card, unit, count, mana));
            }
        }
        return cards;
    }

    private int CountOf(int formation) => formation == 0 ? 1 : tables["formation"].Find(formation)?["FORMATION_STR"].Split('-').Length ?? 1;

    private Sheet.Row? AttackOf(Sheet.Row unit) => tables["skill"].Find(unit.Int("SKILL_ID1"));

    private int KindOf(Sheet.Row? skill, int slot) => skill == null ? 0 : tables["ability"].Find(skill.Int($"ABILITY_ID{slot}"))?.Int("ABILITY_TYPE") ?? 0;

    private float Power(Sheet.Row unit)
    {
        float cool = AttackOf(unit)?.Number("COOLTIME") ?? 1f;
        return unit.Int("MAX_HP") * Math.Max(20f, unit.Int("ATK") / (0.6f + cool));
    }

    /// <summary>Cards that are played beside one's own units: they heal, shield or hasten them and hurt nobody.</summary>
    private bool IsSupport(Player card)
    {
        if (card.Card.Int("CARD_TYPE") == Spell)
            return FactionOf(tables["skill"].Find(card.Unit.Int("SKILL_ONCREATE"))) == 2;
        Sheet.Row? attack = AttackOf(card.Unit);
        return (attack != null && attack.Int("TARGET_FACTION") is 2 or 4) || FactionOf(tables["skill"].Find(card.Unit.Int("SKILL_ID3"))) is 2 or 4 && card.Unit.Int("ATK") < 70;
    }

    private int FactionOf(Sheet.Row? skill) => skill == null ? 0 : tables["ability"].Find(skill.Int("ABILITY_ID1"))?.Int("APPLY_FACTION") ?? 0;

    private (int Survive, int Destroy) Score(Player card, Sheet.Row unit)
    {
        bool tower = unit.Int("UNIT_TYPE") == TowerUnit;
        if (IsSupport(card))
            return (SupportScore, 0);
        float mana = manaOfUnit.GetValueOrDefault(unit.Id, 1f);
        float worth = 50f * MathF.Sqrt(Math.Min(1f, mana / card.Mana));
        if (card.Card.Int("CARD_TYPE") == Spell)
        {
            if (tower)
                return (0, 0);
            float share = SpellDamage(card) / Math.Max(1, unit.Int("MAX_HP"));
            return (0, (int)(worth * Math.Min(1f, share)));
        }
        Sheet.Row? attack = AttackOf(card.Unit);
        bool siege = attack?.Int("TARGET_TYPE") == 4;
        if (tower)
            return (siege ? SiegeScore : card.Card.Int("CARD_TYPE") == Building ? 0 : TowerScore, 0);
        if (siege || (attack?.Int("TARGET_MOVETYPE") == 2 && unit.Int("MOVETYPE") == Fly))
            return (0, 0);
        float q = Power(card.Unit) * card.Count * card.Count / Power(unit);
        return ((int)(worth * q / (1f + q)), (int)(worth * Math.Min(1f, q)));
    }

    private float SpellDamage(Player card)
    {
        Sheet.Row? skill = tables["skill"].Find(card.Unit.Int("SKILL_ONCREATE"));
        for (int slot = 1; slot <= 4; slot++)
        {
            if (KindOf(skill, slot) == 1016)
                return skill!.Int($"VALUE{slot}1");
        }
        return SpellDamagePerMana * card.Mana;
    }
}
