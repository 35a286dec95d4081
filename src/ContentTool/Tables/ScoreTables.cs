using System.Globalization;
using System.Text;
using K.Logic.BT;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// Calculates from the tables how much each card is worth against each unit. AI players choose their cards by these scores. The score
/// "destroy" rises until the card is strong enough to kill the unit, "survive" rises beyond that, too. If a creature meets a unit that is
/// as strong and as expensive, the sum of its scores is 75.
/// </summary>
public sealed class ScoreTables
{
    private const float FairTrade = 50f;
    private const float HeraldMana = 5f;

    /// <summary>The score of an attacking card against towers, without the part for its mana.</summary>
    private const int TowerScore = 15;

    /// <summary>Added to <see cref="TowerScore"/> for each mana that the card costs.</summary>
    private const int TowerScorePerMana = 5;

    /// <summary>The score against towers for units that attack only towers and other buildings.</summary>
    private const int SiegeScore = 40;

    /// <summary>
    /// The score against units for a building that works without an enemy, see <see cref="IsWorkshop"/>. Other cards are better against
    /// units.
    /// </summary>
    private const int WorkshopScore = 5;

    /// <summary>The score of such a building against towers, so that it is played while no enemy unit is in sight.</summary>
    private const int IdleWorkshopScore = 25;

    /// <summary>
    /// The score against towers for a building that makes mana. It is higher than <see cref="IdleWorkshopScore"/>, so that AI players
    /// prefer such a building when they take the best card.
    /// </summary>
    private const int IdleManaScore = 60;

    /// <summary>
    /// The score against towers for buildings that shoot at the far end of the board. They do damage without an enemy in sight, so they
    /// should be played at once.
    /// </summary>
    private const int ShootsFarScore = RecommandCardAnalysis.AtOnceScore;

    /// <summary>The score of a supporting card for each own unit in the part of the board for which a card is chosen.</summary>
    private const int SupportScore = 11;

    /// <summary>
    /// The same for a supporting spell. A spell works only once, so it needs more units than other cards to get the same score.
    /// </summary>
    private const int SupportSpellScore = 7;

    private const float SpellScore = 60f;
    private const float WorstSpellTrade = 0.5f;

    /// <summary>A unit that can't act for this number of seconds counts as beaten.</summary>
    private const float SecondsOfAFight = 12f;

    private const float ShareOfBuffs = 0.06f;

    /// <summary>The assumed damage of a spell that makes the towers use a skill. It is low, because the skill may miss the unit.</summary>
    private const float TowerSkillDamage = 30f;

    /// <summary>
    /// The kinds of abilities with which spells take enemy units out of the fight. Each function calculates which share of a unit's
    /// strength the ability takes. Its parameters are the skill's row, the ability's slot there and the unit's hit points.
    /// <see cref="enumAbility"/> explains the values of each kind.
    /// </summary>
    private static readonly Dictionary<enumAbility, Func<Sheet.Row, int, float, float>> SharesTaken = new()
    {
        [enumAbility.FIXED_DAMAGE] = static (skill, slot, hp) => skill.Int($"VALUE{slot}1") / hp,
        [enumAbility.PERCENT_DAMAGE] = static (skill, slot, _) => skill.Int($"VALUE{slot}2") / 10000f,
        // the share that each hit takes, times the number of hits
        [enumAbility.DOT_DAMAGE] = static (skill, slot, _) =>
            (float)skill.Int($"VALUE{slot}1") / 10000f * SecondsOf(skill, slot) * 1000f / Math.Max(1, skill.Int($"VALUE{slot}2")),
        [enumAbility.LAND_POWER] = static (_, _, hp) => TowerSkillDamage / hp,
        [enumAbility.STUN] = static (skill, slot, _) => SecondsOf(skill, slot) / SecondsOfAFight,
        [enumAbility.FREEZE] = static (skill, slot, _) => SecondsOf(skill, slot) / SecondsOfAFight,
        [enumAbility.CONFUSE] = static (skill, slot, _) => SecondsOf(skill, slot) / SecondsOfAFight,
        [enumAbility.STATE_IDLE] = static (skill, slot, _) => SecondsOf(skill, slot) / SecondsOfAFight,
        [enumAbility.DISPEL_BUFF] = static (_, _, _) => ShareOfBuffs,
    };

    /// <summary>Kinds of abilities without a score. No spell uses them to take an enemy unit out of the fight.</summary>
    private static readonly enumAbility[] WithoutScore =
    [
        enumAbility.ATTACK_DAMAGE,
        enumAbility.KNOCKBACK,
        enumAbility.IMMORTAL,
        enumAbility.deprecated_SUMMON,
        enumAbility.HIDING,
        enumAbility.SELF_BOMB,
        enumAbility.LOOK_NEXT_CARD,
        enumAbility.TAUNT,
        enumAbility.DRAIN,
        enumAbility.FRENZY,
        enumAbility.CONTROL,
        enumAbility.DOT_HEAL,
        enumAbility.HEAL,
        enumAbility.BARRIER,
        enumAbility.DISPEL_DEBUFF,
        enumAbility.REVIVE,
        enumAbility.ATTACK_SPEED_CHANGE,
        enumAbility.MOVE_SPEED_CHANGE,
        enumAbility.PULL,
        enumAbility.SACRIFICE,
        enumAbility.TARGET_RESET,
        enumAbility.SPELL_VOID,
        enumAbility.DAMAGE_REDUCE,
        enumAbility.HP_INCREASE,
        enumAbility.HEAL_RATIO,
        enumAbility.SCALE_MODEL,
        enumAbility.TRANSFORM,
        enumAbility.DOT_MANA_GAIN,
        enumAbility.ADD_DRAGABLE_AREA,
        enumAbility.DASH,
        enumAbility.SUMMON_TABLE,
        enumAbility.BARRIER_BUFFTYPE,
        enumAbility.TOSUBJECT_MOVE,
        enumAbility.MANA_DRAIN,
        enumAbility.CHANGE_MANAGAIN,
        enumAbility.CHANGE_HANDGAIN,
        enumAbility.CHANGE_COST,
        enumAbility.REFLECT_DAMAGE,
        enumAbility.DEATH_SUMMON,
        enumAbility.FORBID_SUMMON_AREA,
        enumAbility.TOSUMMONER_MOVE,
        enumAbility.TELEPORT,
        enumAbility.BOTH_DIE,
        enumAbility.MAX_BARRIER,
        enumAbility.DOT_BARRIER,
        enumAbility.TARGET_STAT_DAMAGE,
        enumAbility.GIVE_DOT_REFLECT_DAMAGE,
        enumAbility.DOT_REFLECT_DAMAGE,
        enumAbility.deprecated_TARGET_TRANSFORM,
        enumAbility.BLOCK_PATH_NODE,
        enumAbility.MAX_MANA_REDUCE,
        enumAbility.TAUNT_NEW,
        enumAbility.RUSH,
        enumAbility.MOVE_TO_THIS_UNIT_POS,
        enumAbility.LOOK_CARD,
        enumAbility.COPY_CARD,
        enumAbility.CHANGE_CARD,
    ];

    private readonly TableSet tables;
    private readonly Dictionary<int, float> manaOfUnit = [];
    private readonly Dictionary<int, float> manaOfGroup = [];

    private ScoreTables(TableSet tables) => this.tables = tables;

    /// <summary>The texts of <c>ai_survive_score</c>, <c>ai_destroy_score</c> and <c>ai_etc</c>.</summary>
    public static (string Survive, string Destroy, string Etc) Make(TableSet tables) => new ScoreTables(tables).Make();

    /// <summary>Whether this class knows what the kind of ability is worth to AI players.</summary>
    internal static bool Knows(enumAbility kind) => SharesTaken.ContainsKey(kind) || WithoutScore.Contains(kind);

    private static float SecondsOf(Sheet.Row skill, int slot) => skill.Int($"DURATION{slot}") / 1000f;

    /// <summary>A card at level 1, for which scores are calculated.</summary>
    /// <param name="Key">
    /// Its row in the score tables: the base id of the card, followed by the amount of mana if the card takes any amount.
    /// </param>
    /// <param name="Count">The number of units that it summons.</param>
    private sealed record PlayedCard(string Key, Sheet.Row Card, Sheet.Row Unit, int Count, float Mana);

    private (string Survive, string Destroy, string Etc) Make()
    {
        List<PlayedCard> cards = CollectCards();
        Sheet.Row[] units = tables["unit"].Rows.Where(unit => unit.Int("UNIT_TYPE") != (int)enumUnitType.SPELL).ToArray();
        StringBuilder survive = new("key");
        StringBuilder destroy = new("key");
        StringBuilder etc = new("CARD_GROUPID,ATTACK_RADIUS,BUFF_SCORE\n");
        foreach (Sheet.Row unit in units)
        {
            survive.Append(',').Append(unit.Id);
            destroy.Append(',').Append(unit.Id);
        }
        survive.Append('\n');
        destroy.Append('\n');
        foreach (PlayedCard card in cards)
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
            bool isSpell = card.Card.Int("CARD_TYPE") == (int)enumCardType.SPELL;
            bool isSupport = IsSupport(card);
            int attackRadius = isSpell && !isSupport ? 2 : 0;
            int scoreOfSupport = isSpell ? SupportSpellScore : SupportScore;
            etc.Append(CultureInfo.InvariantCulture, $"{card.Key},{attackRadius},{(isSupport ? scoreOfSupport : 0)}\n");
        }
        return (survive.ToString(), destroy.ToString(), etc.ToString());
    }

    private List<PlayedCard> CollectCards()
    {
        List<PlayedCard> cards = [];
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
                manaOfGroup.TryAdd(unit.Id, mana);
                string key = extra > 0 ? $"{card["CARD_BASE_ID"]}_{extra:D2}" : card["CARD_BASE_ID"];
                if (row.Int("LEVEL") == 1 && keys.Add(key))
                    cards.Add(new PlayedCard(key, card, unit, count, mana));
            }
        }
        return cards;
    }

    private int CountOf(int formation) => formation == 0 ? 1 : tables["formation"].Find(formation)?["FORMATION_STR"].Split('-').Length ?? 1;

    private Sheet.Row? AttackOf(Sheet.Row unit) => tables["skill"].Find(unit.Int("SKILL_ID1"));

    private float Power(Sheet.Row unit)
    {
        float cool = AttackOf(unit)?.Number("COOLTIME") ?? 1f;
        return unit.Int("MAX_HP") * Math.Max(20f, unit.Int("ATK") / (0.6f + cool));
    }

    /// <summary>
    /// Whether a card is played to help own units: a spell for them, a unit whose attack is meant for them, or a unit with a weak attack
    /// whose third skill helps them.
    /// </summary>
    private bool IsSupport(PlayedCard card)
    {
        if (card.Card.Int("CARD_TYPE") == (int)enumCardType.SPELL)
            return FactionOf(tables["skill"].Find(card.Unit.Int("SKILL_ONCREATE"))) == enumApplyFaction.ALLY;
        Sheet.Row? attack = AttackOf(card.Unit);
        return (enumTargetFaction?)attack?.Int("TARGET_FACTION") is enumTargetFaction.ALLY or enumTargetFaction.ALLY_NOT_SELF
            || FactionOf(tables["skill"].Find(card.Unit.Int("SKILL_ID3"))) is enumApplyFaction.ALLY or enumApplyFaction.ALLY_NOT_SELF
                && card.Unit.Int("ATK") < 70;
    }

    private enumApplyFaction FactionOf(Sheet.Row? skill) =>
        (enumApplyFaction)(skill == null ? 0 : tables["ability"].Find(skill.Int("ABILITY_ID1"))?.Int("APPLY_FACTION") ?? 0);

    private (int Survive, int Destroy) Score(PlayedCard card, Sheet.Row unit)
    {
        bool tower = unit.Int("UNIT_TYPE") == (int)enumUnitType.TOWER;
        if (IsSupport(card))
            return (0, 0);
        float mana = manaOfUnit.GetValueOrDefault(unit.Id, 1f);
        if (card.Card.Int("CARD_TYPE") == (int)enumCardType.SPELL)
            return (0, tower ? 0 : ScoreSpell(card, unit, mana));
        if (card.Card.Int("CARD_TYPE") == (int)enumCardType.BUILDING && IsWorkshop(card.Unit))
            return (tower ? ScoreIdleWorkshop(card.Unit) : WorkshopScore, 0);
        Sheet.Row? attack = AttackOf(card.Unit);
        bool siege = attack?.Int("TARGET_TYPE") == (int)enumTargetUnitType.STRUCTURE;
        if (tower && siege)
            return (SiegeScore, 0);
        if (tower)
            return (card.Card.Int("CARD_TYPE") == (int)enumCardType.BUILDING ? 0 : TowerScore + (int)(TowerScorePerMana * card.Mana), 0);
        if (siege || (attack?.Int("TARGET_MOVETYPE") == (int)enumTargetMoveType.LAND && unit.Int("MOVETYPE") == (int)enumUnitMoveType.FLY))
            return (0, 0);
        float worth = FairTrade * MathF.Sqrt(Math.Min(1f, mana / card.Mana));
        float strength = Power(card.Unit) * card.Count * card.Count / Power(unit);
        return ((int)(worth * strength / (1f + strength)), (int)(worth * Math.Min(1f, strength)));
    }

    /// <summary>The score of a building that works without an enemy, while only towers are in sight.</summary>
    private int ScoreIdleWorkshop(Sheet.Row building)
    {
        if (BringsMana(building))
            return IdleManaScore;
        return ShootsFar(building) ? ShootsFarScore : IdleWorkshopScore;
    }

    /// <summary>Whether a building makes mana, creatures or shots without an enemy in sight.</summary>
    private bool IsWorkshop(Sheet.Row unit) => unit.Int("SKILL_ID1") == 0 && (unit.Int("SKILL_ID2") > 0 || BringsMana(unit));

    private bool BringsMana(Sheet.Row unit) =>
        tables.KindOf(tables["skill"].Find(unit.Int("SKILL_ONCREATE")), 1) == enumAbility.DOT_MANA_GAIN;

    /// <summary>Whether a building shoots at distant places. Its skill then has no ability, because the shot has one.</summary>
    private bool ShootsFar(Sheet.Row unit) => tables["skill"].Find(unit.Int("SKILL_ID2"))?.Int("ABILITY_ID1") == 0;

    /// <summary>
    /// The score of a spell against a unit. It is 0 if the spell would be worth much less than its mana, even if it hit all units of the
    /// same card. AI players then keep the spell.
    /// </summary>
    private int ScoreSpell(PlayedCard card, Sheet.Row unit, float mana)
    {
        float share = Math.Min(1f, ShareTaken(card, unit));
        float trade = share * manaOfGroup.GetValueOrDefault(unit.Id, mana) / card.Mana;
        return trade < WorstSpellTrade ? 0 : (int)(SpellScore * share * mana / card.Mana);
    }

    /// <summary>The share of a unit's strength that a spell takes out of the fight.</summary>
    private float ShareTaken(PlayedCard card, Sheet.Row unit)
    {
        Sheet.Row? skill = tables["skill"].Find(card.Unit.Int("SKILL_ONCREATE"));
        if (skill == null)
            return 0;
        float share = 0;
        for (int slot = 1; slot <= 4; slot++)
        {
            if (SharesTaken.TryGetValue(tables.KindOf(skill, slot), out Func<Sheet.Row, int, float, float>? shareTaken))
                share += shareTaken(skill, slot, Math.Max(1, unit.Int("MAX_HP")));
        }
        return share;
    }
}
