using System.Text.Json.Nodes;

namespace RuneClash.ContentTool.Views;

/// <summary>
/// Adds effects, sounds and camera shakes to the signal file of a unit. They are derived from the recipe of its figure, so authors need not
/// write them. If the file already has effects for an action, no others are added. The same applies to sounds and shakes.
/// </summary>
internal sealed class SignalRule(UnitLook look)
{
    // values of "signalType" in signal files
    private const int EffectSignal = 2;
    private const int SoundSignal = 3;
    private const int CameraSignal = 4;
    private const int CustomSignal = 7;

    // value of "customType": a foot touches the ground
    private const int Tread = 11;

    // values of "target": the effect appears at the unit itself or at its target
    private const int AtSelf = 0;
    private const int AtTarget = 1;

    // values of "followType": the effect starts at a node of the figure, or moves with the figure
    private const int AtNode = 1;
    private const int FollowPosition = 2;

    // the frames in which a unit lands on the board, hits (unless its signal names another frame), calls out, uses its skill, and falls to
    // the ground
    private const int LandingFrame = 7;
    private const int BlowFrame = 8;
    private const int CallFrame = 4;
    private const int SkillFrame = 12;
    private const int FallFrame = 12;

    private readonly JsonArray effects = [];
    private readonly JsonArray sounds = [];
    private readonly JsonArray shakes = [];
    private readonly JsonArray treads = [];

    /// <summary>The values of <c>enumSoundPriority</c> for the sounds of units.</summary>
    internal enum Priority
    {
        SummonHerald = 3,
        Summon,
        SkillHerald,
        Skill,
        AttackHerald,
        Attack,
        DieHerald,
        Die,
        RunHerald,
        Run,
    }

    public void Complete(JsonObject signals)
    {
        Dictionary<string, int> blows = FramesOf(signals, "signalList_skill");
        Dictionary<string, int> shots = FramesOf(signals, "signalList_projectile");
        foreach (string action in (signals["actionList"]?.AsArray() ?? []).Select(one => (string?)one?["actionName"] ?? ""))
        {
            if (look.IsSpell)
            {
                AddSpell(action);
                continue;
            }
            switch (action)
            {
                case "summon":
                    AddSummon();
                    break;
                case "run":
                    AddStep(action);
                    break;
                case "revive":
                    Sound(action, 0, action, Priority.Skill);
                    break;
                case "die":
                    AddDeath();
                    break;
                case "charged":
                    effects.Add(EffectAround(action, $"charged-{look.Colour}"));
                    break;
                case "hrskill" or "skill" when look.ClipOf(action) == "cast" || look.IsHerald:
                    AddCast(action);
                    break;
                default:
                    if (shots.TryGetValue(action, out int shot))
                        AddShot(action, shot);
                    else if (blows.TryGetValue(action, out int blow))
                        AddBlow(action, blow);
                    break;
            }
        }
        Join(signals, "signalList_effect", effects);
        Join(signals, "signalList_sound", sounds);
        Join(signals, "signalList_camera", shakes);
        Join(signals, "signalList_custom", treads);
        foreach (JsonNode? shot in signals["signalList_projectileForGantry"]?.AsArray() ?? [])
            CompleteShot(shot!.AsObject());
    }

    /// <summary>
    /// Adds the effect that the recipe names for this action, and the sound of the spell. Most spells act at once and disappear, so the
    /// only action that is played is <c>die</c>.
    /// </summary>
    private void AddSpell(string action)
    {
        if (look.EffectOf(action) is not { } effect)
            return;
        Sound(action, 0, look.Id.Replace('-', '_'), Priority.Skill, outlives: true);
        Effect(action, 0, $"{effect}-{look.Colour}", AtSelf, outlives: true);
    }

    private void AddSummon()
    {
        if (look.IsTower)
            return;
        if (look.IsGreat)
        {
            Effect("summon", 0, $"arrive-{look.Colour}", AtSelf, outlives: true);
            Shake("summon", LandingFrame, LandingFrame + 8, "land");
        }
        else
            Effect("summon", LandingFrame, $"summon-{look.Colour}{SizeMark}", AtSelf, outlives: true);
        if (look.Voice is { } voice)
            Sound("summon", 0, voice + "_call", Priority.SummonHerald);
        else
            Sound("summon", LandingFrame, look.SoundOf("summon") ?? $"summon_{look.Colour}_{look.Size}", Priority.Summon);
    }

    private void AddStep(string action)
    {
        if (look.IsBuilding || look.IsTower)
            return;
        string step =
            look.SoundOf(action)
            ?? look.Move switch
            {
                "fly" => "wings",
                "skate" => "skate",
                _ => $"step_{look.Colour}_{look.Size}",
            };
        foreach (int frame in (int[])[0, 10])
        {
            if (look.Move != "fly")
                treads.Add(
                    new JsonObject
                    {
                        ["signalType"] = CustomSignal,
                        ["aniName"] = action,
                        ["frame"] = frame,
                        ["customType"] = Tread,
                    }
                );
            Sound(action, frame, step, look.IsHerald ? Priority.RunHerald : Priority.Run, volume: 0.6f);
            if (look.Size == "large")
                Effect(action, frame, $"step-{look.Colour}", AtSelf);
        }
    }

    private void AddDeath()
    {
        if (look.IsTower)
        {
            Effect("die", 0, $"collapse-{look.Colour}", AtSelf, outlives: true);
            Sound("die", 0, look.Id == "main-tower" ? "main_tower_fall" : "tower_fall", Priority.SummonHerald, outlives: true);
            Shake("die", 0, 12, "fall", SignalCamera.Priority.ByGameOver);
            return;
        }
        // a figure that falls raises dust when it hits the ground. A figure that bursts doesn't fall, so its effect starts at once
        Effect("die", look.ClipOf("die") == "die" ? FallFrame : 0, $"death-{look.Colour}{SizeMark}", AtSelf, outlives: true);
        Sound(
            "die",
            frame: 0,
            look.Voice is { } voice ? voice + "_fall" : $"death_{look.Colour}_{look.Size}",
            look.IsHerald ? Priority.DieHerald : Priority.Die,
            outlives: true
        );
    }

    private void AddCast(string action)
    {
        if (look.IsGreat)
        {
            Effect(action, 0, $"mighty-{look.Colour}", AtSelf, outlives: true);
            Shake(action, SkillFrame, SkillFrame + 8, "land");
        }
        else
            Effect(action, 0, $"cast-{look.Colour}{SizeMark}", AtSelf);
        if (look.Voice is { } voice)
            Sound(action, 0, voice + "_skill", Priority.SkillHerald);
        else
            Sound(action, CallFrame, look.SoundOf(action) ?? $"cast_{look.Colour}", Priority.Skill);
    }

    private void AddShot(string action, int frame)
    {
        string shot = look.ClipOf(action) == "attack_cast" ? $"cast_{look.Colour}" : $"shot_{look.Colour}";
        if (look.IsTower)
            shot = "tower_shot";
        if (look.Muzzle is { } muzzle)
            Effect(action, frame, $"shoot-{(look.IsTower ? "red" : look.Colour)}{SizeMark}", AtSelf, outlives: true, muzzle);
        Sound(action, frame, look.SoundOf(action) ?? shot, look.IsHerald ? Priority.AttackHerald : Priority.Attack);
    }

    private void AddBlow(string action, int frame)
    {
        // The effect begins one frame before the hit. A figure that dashes at its target has not reached it by then, so it gets no effect.
        if (look.ClipOf(action) != "dash")
            Effect(action, Math.Max(0, frame - 1), $"{look.EffectOf(action) ?? "blow"}-{look.Colour}{SizeMark}", AtTarget, outlives: true);
        Sound(
            action,
            frame,
            look.SoundOf(action) ?? $"blow_{look.Colour}_{look.Size}",
            look.IsHerald ? Priority.AttackHerald : Priority.Attack
        );
        if (look.Size == "large" && !look.IsBuilding)
            Shake(action, frame, frame + 5, "blow");
    }

    /// <summary>
    /// Replaces the model of a shot by its template, which also has a glow and a streak. Adds the effect of the hit and the sounds.
    /// </summary>
    private void CompleteShot(JsonObject shot)
    {
        string model = (string?)shot["prefabPathName"] ?? "";
        if (model.StartsWith("models/"))
            shot["prefabPathName"] = ViewTemplates.ShotFolder + model["models/".Length..];
        bool coversArea = shot["destroySkillID"] is not null;
        // towers attack with red shots, so their hits are red, too
        string colour = look.IsTower ? "red" : look.Colour;
        shot.TryAdd("hitPrefabPathName", coversArea ? $"fx/hit-{colour}-large" : $"fx/hit-{colour}{(look.IsTower ? "" : SizeMark)}");
        shot.TryAdd("hitAudioClipPathName", $"sound/SFX/{(coversArea ? "burst" : "hit")}_{look.Colour}");
        if (look.IsHerald || coversArea)
            shot.TryAdd("flyingAudioClipPathName", $"sound/SFX/fly_{look.Colour}");
    }

    private string SizeMark => look.Size == "normal" ? "" : "-" + look.Size;

    private void Effect(string action, int frame, string effect, int target, bool outlives = false, string? node = null)
    {
        JsonObject signal = EffectAt(action, frame, effect, target, outlives);
        if (node != null)
        {
            signal["followType"] = AtNode;
            signal["followNode"] = node;
        }
        effects.Add(signal);
    }

    /// <summary>An effect that moves with the unit and has its size.</summary>
    internal static JsonObject EffectAround(string track, string name)
    {
        JsonObject effect = EffectAt(track, 0, name);
        effect["followType"] = FollowPosition;
        effect["allow_FX_SCALE"] = true;
        return effect;
    }

    internal static JsonObject EffectAt(string action, int frame, string effect, int target = AtSelf, bool outlives = false) =>
        new()
        {
            ["signalType"] = EffectSignal,
            ["aniName"] = action,
            ["frame"] = frame,
            ["prefabPathName"] = "fx/" + effect,
            ["target"] = target,
            ["effectLeftWhenDie"] = outlives,
        };

    private void Sound(string action, int frame, string clip, Priority priority, bool outlives = false, float volume = 1) =>
        sounds.Add(SoundAt(action, frame, clip, priority, outlives, volume));

    internal static JsonObject SoundAt(string action, int frame, string clip, Priority priority, bool outlives = false, float volume = 1) =>
        new()
        {
            ["signalType"] = SoundSignal,
            ["aniName"] = action,
            ["frame"] = frame,
            ["audioClipPathName"] = "sound/SFX/" + clip,
            ["soundPriority"] = (int)priority,
            ["soundLeftWhenDie"] = outlives,
            ["notMultipleOutputAtSount"] = 0.1f,
            ["VolumeRatio"] = volume,
        };

    /// <param name="priority">
    /// After the end of the battle, only shakes with <see cref="SignalCamera.Priority.ByGameOver"/> are played.
    /// </param>
    private void Shake(
        string action,
        int frame,
        int endFrame,
        string curve,
        SignalCamera.Priority priority = SignalCamera.Priority.ByUnit
    ) =>
        shakes.Add(
            new JsonObject
            {
                ["signalType"] = CameraSignal,
                ["aniName"] = action,
                ["frame"] = frame,
                ["endFrame"] = endFrame,
                ["curve_StaticName"] = curve,
                ["priority"] = (int)priority,
            }
        );

    internal static JsonArray ListOf(JsonObject signals, string list)
    {
        if (signals[list] is not JsonArray own)
            signals[list] = own = [];
        return own;
    }

    private static Dictionary<string, int> FramesOf(JsonObject signals, string list)
    {
        Dictionary<string, int> frames = [];
        foreach (JsonNode? signal in signals[list]?.AsArray() ?? [])
            frames.TryAdd((string?)signal!["aniName"] ?? "", (int?)signal["frame"] ?? BlowFrame);
        return frames;
    }

    private static void Join(JsonObject signals, string list, JsonArray made)
    {
        JsonArray own = ListOf(signals, list);
        HashSet<string?> written = own.Select(signal => (string?)signal!["aniName"]).ToHashSet();
        foreach (JsonNode? signal in made)
            if (!written.Contains((string?)signal!["aniName"]))
                own.Add(signal.DeepClone());
    }
}
