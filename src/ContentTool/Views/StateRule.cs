using System.Collections.Generic;
using System.Globalization;
using System.Text.Json.Nodes;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Views;

/// <summary>
/// Lets players see and hear what an ability does to a unit: that it is frozen, burns, is healed or shielded. The sign follows
/// from the kind of ability alone; one that has a track of its own in the table keeps it.
/// </summary>
internal static class StateRule
{
    private const string Ability = "ability", Unit = "unit", Track = "ABILITY_MOTION_ID", TickTrack = "FREQUENCY_MOTION_ID", Size = "FX_SCALE";
    private const int Faster = 1, CustomSignal = 7, BodyColour = 1;

    /// <summary>Longest for one-off signs too: those end by themselves.</summary>
    private const int Frames = 30;

    /// <param name="Effect">With its colour; a looping one stays as long as the state does.</param>
    /// <param name="Sound">None for what auras renew every second.</param>
    /// <param name="Tint">Colour of the whole body while it lasts.</param>
    private sealed record Sign(string Effect, string? Sound = null, (int Red, int Green, int Blue)? Tint = null);

    private static readonly Dictionary<int, Sign> Signs = new()
    {
        [1002] = new("daze-white", "stun"),
        [1003] = new("step-white", "push"),
        [1004] = new("frozen-blue", "freeze", (130, 205, 255)),
        [1005] = new("daze-blue", "confuse"),
        [1006] = new("ward-white", "immortal", (255, 235, 170)),
        [1008] = new("summon-black", "hide"),
        [1012] = new("drain-black", "drain"),
        [1013] = new("haste-red", "frenzy"),
        [1015] = new("daze-black", "control", (205, 160, 235)),
        [1017] = new("blaze-red", "burn"),
        [1018] = new("mend-green"),
        [1019] = new("heal-green", "heal"),
        [1020] = new("ward-blue", "barrier"),
        [1021] = new("cast-white", "cleanse"),
        [1022] = new("cast-black", "strip"),
        [1025] = new("haste-red"),
        [1028] = new("step-green", "pull"),
        [1030] = new("cast-black", "sacrifice"),
        [1035] = new("heal-green", "heal"),
        [1036] = new("cast-green", "grow"),
        [1037] = new("summon-green", "transform"),
        [1042] = new("ward-white", "barrier"),
        [1051] = new("slow-green", "slow"),
        [1054] = new("summon-blue", "teleport"),
        [1058] = new("ward-white", "barrier"),
        [1060] = new("ward-green", "reflect"),
        [1062] = new("summon-blue", "shrink"),
        [1065] = new("taunt-red", "taunt"),
    };

    private static readonly Dictionary<int, Sign> TickSigns = new()
    {
        [1038] = new("heal-blue", "mill_drop"),
    };

    /// <summary>Names each ability's track, and sizes effects by the bodies they lie on.</summary>
    public static void AddTo(TableSet tables)
    {
        Sheet abilities = tables[Ability], units = tables[Unit];
        abilities.Add(Track, "");
        abilities.Add(TickTrack, "");
        foreach (Sheet.Row row in abilities.Rows)
        {
            if (row[Track] == "" && SignOf(row) != null)
                row[Track] = NameOf(row);
            if (row[TickTrack] == "" && TickSigns.ContainsKey(row.Int("ABILITY_TYPE")))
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
        JsonArray actions = SignalRule.ListOf(signals, "actionList"), effects = SignalRule.ListOf(signals, "signalList_effect"), sounds = SignalRule.ListOf(signals, "signalList_sound"), tints = SignalRule.ListOf(signals, "signalList_custom");
        foreach (Sheet.Row row in abilities.Rows)
        {
            if ((SignOf(row) ?? TickSigns.GetValueOrDefault(row.Int("ABILITY_TYPE"))) is not { } sign)
                continue;
            string name = NameOf(row);
            actions.Add(new JsonObject { ["actionName"] = name, ["totalFrame"] = Frames });
            JsonObject effect = SignalRule.EffectAt(name, 0, sign.Effect);
            (effect["followType"], effect["allow_FX_SCALE"]) = (SignalRule.FollowPosition, true);
            effects.Add(effect);
            if (sign.Sound != null)
                sounds.Add(SignalRule.SoundAt(name, 0, sign.Sound, SignalRule.Priority.Skill));
            if (sign.Tint is { } tint)
                tints.Add(new JsonObject { ["signalType"] = CustomSignal, ["aniName"] = name, ["frame"] = 0, ["customType"] = BodyColour, ["param1"] = tint.Red, ["param2"] = tint.Green, ["param3"] = tint.Blue });
        }
    }

    /// <summary>A changed pace shows whether it helps or hinders.</summary>
    private static Sign? SignOf(Sheet.Row ability) => ability.Int("ABILITY_TYPE") != 1026
        ? Signs.GetValueOrDefault(ability.Int("ABILITY_TYPE"))
        : ability.Int("ABILITY_BUFFTYPE") == Faster ? new Sign("haste-green", "haste") : new Sign("slow-blue", "slow");

    /// <summary>One track for each row, so that the end of one state leaves its like alone.</summary>
    private static string NameOf(Sheet.Row ability) => string.Create(CultureInfo.InvariantCulture, $"state-{ability.Id}");

    private static float SizeOf(int barSize) => barSize switch { 1 => 1.5f, 3 => 0.8f, 4 => 1.3f, 5 => 1.3f, 6 => 1.6f, _ => 1 };
}
