using System.Globalization;
using System.Text.Json.Nodes;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Views;

/// <summary>
/// Shows players what an ability does to a unit, for example that it is frozen, burns, is healed or has a shield. Many kinds of ability
/// have a <see cref="Sign"/> for this: an effect, and for some also a sound or a colour. If the table already names a track (the signals of
/// one action) for an ability, that track is kept.
/// </summary>
internal static class StateRule
{
    private const string Ability = "ability";
    private const string Unit = "unit";
    private const string Track = "ABILITY_MOTION_ID";
    private const string TickTrack = "FREQUENCY_MOTION_ID";
    private const string Size = "FX_SCALE";
    private const int Faster = 1;
    private const int CustomSignal = 7;
    private const int BodyColour = 1;

    /// <summary>
    /// The action that is played when a player has ordered a Herald's skill, shortly before it takes effect. The setting
    /// HR_SKILL_USE_RESERVE_COMMON_ACTION_NAME names it.
    /// </summary>
    public const string HeraldSkill = "HR_SKILL";

    /// <summary>The length of a track in frames. Any length would do, because all signals of these tracks are in frame 0.</summary>
    private const int Frames = 30;

    /// <param name="Effect">The name of the effect with its colour. An effect that loops lasts as long as the state.</param>
    /// <param name="Sound">null = no sound, for example because an aura renews the ability every second.</param>
    /// <param name="Tint">The colour of the whole unit while the state lasts. null for no change.</param>
    private sealed record Sign(string Effect, string? Sound = null, (int Red, int Green, int Blue)? Tint = null);

    private static readonly Dictionary<enumAbility, Sign> Signs = new()
    {
        [enumAbility.STUN] = new("daze-white", "stun"),
        [enumAbility.KNOCKBACK] = new("step-white", "push"),
        [enumAbility.FREEZE] = new("frozen-blue", "freeze", (130, 205, 255)),
        [enumAbility.CONFUSE] = new("daze-blue", "confuse"),
        [enumAbility.IMMORTAL] = new("ward-white", "immortal", (255, 235, 170)),
        [enumAbility.HIDING] = new("summon-black", "hide"),
        [enumAbility.DRAIN] = new("drain-black", "drain"),
        [enumAbility.FRENZY] = new("haste-red", "frenzy"),
        [enumAbility.CONTROL] = new("daze-black", "control", (205, 160, 235)),
        [enumAbility.DOT_DAMAGE] = new("blaze-red", "burn"),
        [enumAbility.DOT_HEAL] = new("mend-green"),
        [enumAbility.HEAL] = new("heal-green", "heal"),
        [enumAbility.BARRIER] = new("ward-blue", "barrier"),
        [enumAbility.DISPEL_DEBUFF] = new("cast-white", "cleanse"),
        [enumAbility.DISPEL_BUFF] = new("cast-black", "strip"),
        [enumAbility.ATTACK_SPEED_CHANGE] = new("haste-red"),
        [enumAbility.PULL] = new("step-green", "pull"),
        [enumAbility.SACRIFICE] = new("cast-black", "sacrifice"),
        [enumAbility.HEAL_RATIO] = new("heal-green", "heal"),
        [enumAbility.SCALE_MODEL] = new("grown-green", "grow"),
        [enumAbility.TRANSFORM] = new("summon-green", "transform"),
        [enumAbility.BARRIER_BUFFTYPE] = new("ward-white", "barrier"),
        [enumAbility.STATE_IDLE] = new("slow-green", "slow"),
        [enumAbility.TELEPORT] = new("summon-blue", "teleport"),
        [enumAbility.DOT_BARRIER] = new("ward-white", "barrier"),
        [enumAbility.GIVE_DOT_REFLECT_DAMAGE] = new("ward-green", "reflect"),
        [enumAbility.deprecated_TARGET_TRANSFORM] = new("summon-blue", "shrink"),
        [enumAbility.TAUNT_NEW] = new("taunt-red", "taunt"),
        [enumAbility.DAMAGE_REDUCE] = new("plated-white"),
        [enumAbility.HP_INCREASE] = new("hearty-red"),
        [enumAbility.SPELL_VOID] = new("deaf-black"),
        [enumAbility.REFLECT_DAMAGE] = new("ward-green", "reflect"),
        [enumAbility.REVIVE] = new("vowed-white"),
    };

    private static readonly Dictionary<enumAbility, Sign> TickSigns = new() { [enumAbility.DOT_MANA_GAIN] = new("heal-blue", "mill_drop") };

    /// <summary>
    /// Kinds of ability without a sign. For most of them players see the effect anyway: the unit takes damage or moves, another unit
    /// appears, or the player's hand or mana changes.
    /// </summary>
    private static readonly enumAbility[] WithoutSign =
    [
        enumAbility.ATTACK_DAMAGE,
        enumAbility.deprecated_SUMMON,
        enumAbility.SELF_BOMB,
        enumAbility.LOOK_NEXT_CARD,
        enumAbility.TAUNT,
        enumAbility.LAND_POWER,
        enumAbility.FIXED_DAMAGE,
        enumAbility.TARGET_RESET,
        enumAbility.ADD_DRAGABLE_AREA,
        enumAbility.DASH,
        enumAbility.SUMMON_TABLE,
        enumAbility.TOSUBJECT_MOVE,
        enumAbility.MANA_DRAIN,
        enumAbility.CHANGE_MANAGAIN,
        enumAbility.CHANGE_HANDGAIN,
        enumAbility.CHANGE_COST,
        enumAbility.DEATH_SUMMON,
        enumAbility.FORBID_SUMMON_AREA,
        enumAbility.TOSUMMONER_MOVE,
        enumAbility.PERCENT_DAMAGE,
        enumAbility.BOTH_DIE,
        enumAbility.MAX_BARRIER,
        enumAbility.TARGET_STAT_DAMAGE,
        enumAbility.DOT_REFLECT_DAMAGE,
        enumAbility.BLOCK_PATH_NODE,
        enumAbility.MAX_MANA_REDUCE,
        enumAbility.RUSH,
        enumAbility.MOVE_TO_THIS_UNIT_POS,
        enumAbility.LOOK_CARD,
        enumAbility.COPY_CARD,
        enumAbility.CHANGE_CARD,
    ];

    /// <summary>Whether this class knows how players see this kind of ability.</summary>
    public static bool Knows(enumAbility kind) =>
        kind == enumAbility.MOVE_SPEED_CHANGE || Signs.ContainsKey(kind) || TickSigns.ContainsKey(kind) || WithoutSign.Contains(kind);

    /// <summary>
    /// Names the tracks of the abilities that have a sign, and sets the size of effects on each unit. Keeps what the tables already
    /// contain.
    /// </summary>
    public static void AddTo(TableSet tables)
    {
        Sheet abilities = tables[Ability];
        Sheet units = tables[Unit];
        abilities.Add(Track, "");
        abilities.Add(TickTrack, "");
        foreach (Sheet.Row row in abilities.Rows)
        {
            if (row[Track] == "" && SignOf(row) != null)
                row[Track] = NameOf(row);
            if (row[TickTrack] == "" && TickSigns.ContainsKey(KindOf(row)))
                row[TickTrack] = NameOf(row);
        }
        if (units.Has(Size))
            return;
        units.Add(Size, "1");
        foreach (Sheet.Row row in units.Rows)
            row[Size] = SizeOf(row.Int("HUDUI_SIZE")).ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Adds the tracks to the signals that all units share.</summary>
    public static void Complete(JsonObject signals, Sheet abilities)
    {
        JsonArray actions = SignalRule.ListOf(signals, "actionList");
        JsonArray effects = SignalRule.ListOf(signals, "signalList_effect");
        JsonArray sounds = SignalRule.ListOf(signals, "signalList_sound");
        JsonArray tints = SignalRule.ListOf(signals, "signalList_custom");
        actions.Add(new JsonObject { ["actionName"] = HeraldSkill, ["totalFrame"] = Frames });
        effects.Add(SignalRule.EffectAround(HeraldSkill, "cast-white"));
        foreach (Sheet.Row row in abilities.Rows)
        {
            if ((SignOf(row) ?? TickSigns.GetValueOrDefault(KindOf(row))) is not { } sign)
                continue;
            string name = NameOf(row);
            actions.Add(new JsonObject { ["actionName"] = name, ["totalFrame"] = Frames });
            JsonObject effect = SignalRule.EffectAround(name, sign.Effect);
            // a unit that is teleported disappears before the effect has ended
            effect["effectLeftWhenDie"] = KindOf(row) == enumAbility.TELEPORT;
            effects.Add(effect);
            if (sign.Sound != null)
                // `outlives`, because a unit that is transformed is gone before the sound has ended
                sounds.Add(SignalRule.SoundAt(name, 0, sign.Sound, SignalRule.Priority.Skill, outlives: true));
            if (sign.Tint is { } tint)
                tints.Add(
                    new JsonObject
                    {
                        ["signalType"] = CustomSignal,
                        ["aniName"] = name,
                        ["frame"] = 0,
                        ["customType"] = BodyColour,
                        ["param1"] = tint.Red,
                        ["param2"] = tint.Green,
                        ["param3"] = tint.Blue,
                    }
                );
        }
    }

    private static enumAbility KindOf(Sheet.Row ability) => (enumAbility)ability.Int("ABILITY_TYPE");

    /// <summary>A change of walking speed has different signs for faster and slower units.</summary>
    private static Sign? SignOf(Sheet.Row ability)
    {
        if (KindOf(ability) != enumAbility.MOVE_SPEED_CHANGE)
            return Signs.GetValueOrDefault(KindOf(ability));
        return ability.Int("ABILITY_BUFFTYPE") == Faster ? new Sign("haste-green", "haste") : new Sign("slow-blue", "slow");
    }

    /// <summary>Each row has a track of its own, so that the end of one state doesn't end similar ones.</summary>
    private static string NameOf(Sheet.Row ability) => string.Create(CultureInfo.InvariantCulture, $"state-{ability.Id}");

    private static float SizeOf(int barSize) =>
        (enumUnitHUDType)barSize switch
        {
            enumUnitHUDType.Large => 1.5f,
            enumUnitHUDType.Small => 0.8f,
            enumUnitHUDType.HR => 1.3f,
            enumUnitHUDType.Tower => 1.3f,
            enumUnitHUDType.Nexus => 1.6f,
            _ => 1,
        };
}
