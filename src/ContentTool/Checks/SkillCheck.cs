using System.Globalization;
using System.Reflection;
using Gantry;
using RuneClash.ContentTool.Tables;
using RuneClash.ContentTool.Views;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks skills and the signals of figures. A skill with an animation takes effect only at a signal of this animation. If there is no such
/// signal, the skill neither hits nor cools down, and the game reports no error.
/// </summary>
internal sealed class SkillCheck(ContentCheck check)
{
    private static readonly Dictionary<string, FieldInfo> Members = MemberCheck.MembersOf(typeof(SignalTableForGantry));
    private static readonly Dictionary<string, FieldInfo> Lists = Members
        .Where(field => field.Key.StartsWith("signalList", StringComparison.Ordinal))
        .ToDictionary();

    /// <summary>The lists of signals at which a skill takes effect.</summary>
    private static readonly string[] SignalLists = ["signalList_skill", "signalList_projectile"];
    private static readonly string[] ChargeMotions = ["CHARGE_MOTION_ID", "READY_MOTION_ID"];

    /// <summary>The actions in a signal file, and those of them in which a skill takes effect.</summary>
    private sealed record Signals(HashSet<string> Actions, HashSet<string> Acting);

    private readonly Dictionary<string, Signals?> models = [];
    private readonly string[] figures = [.. check.NamesIn("models/recipes")];
    private readonly string[] effects = [.. EffectsOf(check)];

    /// <summary>The actions that are played by the rules, by skills, and while a charged skill charges and is ready.</summary>
    private readonly HashSet<string> played =
    [
        .. Enum.GetValues<enumUnitAni>().Select(static action => action.ToAniString()),
        .. check.Tables["skill"].Rows.Select(static skill => skill["MOTION_ID"]),
        .. check.Tables["skill_charge"].Rows.SelectMany(static charge => ChargeMotions.Select(column => charge[column])),
    ];

    /// <summary>All string literals in the client's code. They include the actions that Heralds play in the lobby.</summary>
    private readonly HashSet<string> textsOfGame = [.. WindowList.ReadWords(typeof(SignalTableForGantry).Assembly)];

    public void Run()
    {
        AbilityKindCheck.Run(check);
        CheckAbilityValues();
        foreach (Sheet.Row unit in check.Tables["unit"].Rows)
        {
            string model = unit["MODEL"];
            if (!check.Has($"models/recipes/{model}.json"))
            {
                check.AddCell("unit", unit, "MODEL", "no figure has this name" + Nearest.Hint(model, figures));
                continue;
            }
            Signals? signals = Find(model, unit);
            if (signals == null)
                continue;
            foreach (string column in CardLevels.SkillColumns)
                CheckMotion(unit, column, model, signals);
            if (check.Tables["skill_charge"].Find(unit.Int("CHARGE_ID")) is { } charge)
                foreach (string column in ChargeMotions)
                    if (charge[column] is { Length: > 0 } motion && !signals.Actions.Contains(motion))
                        check.AddCell(
                            "skill_charge",
                            charge,
                            column,
                            $"{model} has no such action" + Nearest.Hint(motion, signals.Actions)
                        );
        }
        if (!check.Has("signals/common_signal.json"))
            check.Add("signals/common_signal.json", 0, "", "", "is missing: all figures share it");
        else
            CheckOrderOfHeralds();
        // signals that all figures share, and those of figures that no unit uses yet
        foreach (
            string file in check
                .FilesOf("signals", "*.json")
                .Where(file => !models.ContainsKey(file["signals/".Length..^"_signal.json".Length]))
        )
        {
            if (check.ReadDocument(file) is { } root)
                Read(file, root);
        }
    }

    /// <summary>
    /// Checks the setting HR_SKILL_USE_RESERVE_COMMON_ACTION_NAME. It names the action that is played when a player has ordered a Herald's
    /// skill.
    /// </summary>
    private void CheckOrderOfHeralds()
    {
        string[] shared =
        [
            // Packing adds this action to common_signal.json.
            StateRule.HeraldSkill,
            .. check
                .ReadDocument("signals/common_signal.json")
                ?["actionList"]?.Items.Select(static action => action["actionName"]?.Text)
                .OfType<string>()
                ?? [],
        ];
        if (
            check.Tables["game_config"].Rows.FirstOrDefault(static row => row["KEY"] == "HR_SKILL_USE_RESERVE_COMMON_ACTION_NAME")
                is { } setting
            && !shared.Contains(setting["VALUE"])
        )
            check.AddCell(
                "game_config",
                setting,
                "VALUE",
                "common_signal.json has no such action" + Nearest.Hint(setting["VALUE"], shared)
            );
    }

    private void CheckAbilityValues()
    {
        foreach (Sheet.Row skill in check.Tables["skill"].Rows)
        {
            if (skill.Int("AURA_DURATION") != 0 && skill.Int("AURA_TICK") == 0)
                check.AddCell("skill", skill, "AURA_TICK", "must not be 0: the aura would act in every frame");
            HashSet<int> used = [];
            for (int slot = 1; slot <= 4; slot++)
            {
                int id = skill.Int($"ABILITY_ID{slot}");
                if (id != 0 && !used.Add(id))
                    check.AddCell(
                        "skill",
                        skill,
                        $"ABILITY_ID{slot}",
                        "this ability is already in another slot of the skill, and would only be repeated; use another one"
                    );
                foreach (string column in AbilityNeeds.Lacking(skill, slot, check.Tables.KindOf(skill, slot)))
                    check.AddCell("skill", skill, column, $"must not be 0 for {check.Tables.KindOf(skill, slot)}");
                // A unit keeps only one ability of each group. COMPARE_VALUE can name the value that decides which one stays. So if it is
                // set, no value is reported as unused. AbilityKindCheck reports the kinds that AbilityNeeds doesn't know.
                if (
                    check.Tables["ability"].Find(id) is { } ability
                    && ability.Int("COMPARE_VALUE") == 0
                    && AbilityNeeds.Knows(check.Tables.KindOf(skill, slot))
                )
                    foreach (string column in AbilityNeeds.Idle(skill, slot, check.Tables.KindOf(skill, slot)))
                        check.AddCell("skill", skill, column, $"is not used by {check.Tables.KindOf(skill, slot)}");
                foreach (AbilityReference reference in AbilityReference.Of(check.Tables.KindOf(skill, slot)))
                {
                    string column = $"VALUE{slot}{reference.Value}";
                    int value = skill.Int(column);
                    Sheet target = check.Tables[reference.Table];
                    if (value != 0 && target.IsThere && !target.Rows.Any(row => row.Int(reference.Column) == value))
                        check.AddCell(
                            "skill",
                            skill,
                            column,
                            $"{reference.Table} has no such {reference.Column}"
                                + Names.Nearest(value, target.Rows.Select(row => row.Int(reference.Column)))
                        );
                }
            }
        }
    }

    private void CheckMotion(Sheet.Row unit, string column, string model, Signals signals)
    {
        Sheet.Row? skill = check.Tables["skill"].Find(unit.Int(column));
        string motion = skill?["MOTION_ID"] ?? "";
        if (motion.Length == 0)
            return;
        if (!signals.Actions.Contains(motion))
            check.AddCell("skill", skill!, "MOTION_ID", $"{model} has no such action" + Nearest.Hint(motion, signals.Actions));
        else if (!signals.Acting.Contains(motion))
            check.AddCell(
                "skill",
                skill!,
                "MOTION_ID",
                $"this action of {model} has no skill or projectile signal, so the skill would have no effect"
            );
    }

    private Signals? Find(string model, Sheet.Row unit)
    {
        if (models.TryGetValue(model, out Signals? known))
            return known;
        string file = $"signals/{model}_signal.json";
        Signals? signals = null;
        if (!check.Has(file))
            check.AddCell("unit", unit, "MODEL", $"there is no {file}");
        else if (check.ReadDocument(file) is { } root)
            signals = Read(file, root);
        if (signals != null)
            CheckOwn(model, signals.Actions);
        models.Add(model, signals);
        return signals;
    }

    /// <summary>
    /// Checks that the sounds, effects and clips in a figure's recipe belong to actions that the figure has. Clips can also belong to
    /// actions that the client's code names.
    /// </summary>
    private void CheckOwn(string model, HashSet<string> actions)
    {
        string recipe = $"models/recipes/{model}.json";
        DocNode? root = check.ReadDocument(recipe);
        foreach (string key in (string[])["sounds", "effects", "clips"])
        foreach ((string action, DocNode own) in root?[key]?.Members ?? [])
            if (!actions.Contains(action) && (key != "clips" || !textsOfGame.Contains(action)))
                check.Add(recipe, own.Line, key, action, $"{model} has no such action" + Nearest.Hint(action, actions));
    }

    private Signals Read(string file, DocNode root)
    {
        int faults = check.Findings.Count;
        Dictionary<string, int> lengths = ReadActions(file, root);
        HashSet<string> actions = root["actionList"]?.Items.Select(action => action["actionName"]?.Text ?? "").ToHashSet() ?? [];
        foreach (
            (string name, DocNode own) in root.Members.Where(static member =>
                !member.Key.StartsWith("signalList", StringComparison.Ordinal) && !Members.ContainsKey(member.Key)
            )
        )
            check.Add(file, own.Line, "", name, "there is no such member" + Nearest.Hint(name, Members.Keys));
        HashSet<string> acting = [];
        foreach ((string name, DocNode list) in root.Members.Where(member => member.Key.StartsWith("signalList", StringComparison.Ordinal)))
        {
            FieldInfo? field = Lists.GetValueOrDefault(name);
            if (field == null)
                check.Add(file, list.Line, "", name, "there is no such kind of signal" + Nearest.Hint(name, Lists.Keys));
            Dictionary<string, FieldInfo> members = field == null ? [] : MemberCheck.MembersOf(MemberCheck.RecordOf(field.FieldType));
            foreach (DocNode signal in list.Items)
            {
                string action = signal["aniName"]?.Text ?? "";
                bool isKnown = actions.Contains(action);
                if (field != null)
                    MemberCheck.Run(check, file, name, name, signal, members);
                if (lengths.TryGetValue(action, out int length))
                    CheckFrame(file, name, signal, action, length);
                if (!isKnown)
                    check.Add(file, signal.Line, $"{name}, aniName", action, "there is no such action" + Nearest.Hint(action, actions));
                // An unknown name can be a misspelling of any action, so all actions count as having this signal. Otherwise the skill of
                // the right action would be reported, too.
                if (SignalLists.Contains(name))
                    acting.UnionWith(isKnown ? [action] : actions);
                CheckNames(file, name, signal);
            }
        }
        if (check.Findings.Count == faults)
            CheckLooks(file, root);
        return new Signals(actions, acting);
    }

    /// <summary>Reports a signal after the last frame of its action, because it might never be sent.</summary>
    private void CheckFrame(string file, string list, DocNode signal, string action, int length)
    {
        if (signal["frame"] is { IsNumber: true } frame && MemberCheck.Int(frame) >= length)
            check.Add(file, frame.Line, $"{list}, frame", frame.Text, $"the action '{action}' has only {length} frames, counted from 0");
    }

    /// <summary>Checks the skill, the starting point, the effect and the figure that a signal names.</summary>
    private void CheckNames(string file, string list, DocNode signal)
    {
        if (signal["destroySkillID"] is { } skill)
            CheckBurst(file, list, skill);
        if (signal["fireNodeName"] is { Text: not "" } place && !ModelCheck.IsNode(place.Text))
            check.Add(file, place.Line, $"{list}, fireNodeName", place.Text, "no figure has such a node");
        if (list == "signalList_effect")
        {
            if (signal["prefabPathName"] is { } effect && effects.Length > 0 && !effects.Contains(effect.Text))
                check.Add(
                    file,
                    effect.Line,
                    $"{list}, prefabPathName",
                    effect.Text,
                    "there is no such effect" + Nearest.Hint(effect.Text, effects)
                );
        }
        else if (signal["prefabPathName"] is { Text: not "" } model && !figures.Contains(model.Text[(model.Text.LastIndexOf('/') + 1)..]))
            check.Add(
                file,
                model.Line,
                $"{list}, prefabPathName",
                model.Text,
                "no figure has this name" + Nearest.Hint(model.Text, figures.Select(figure => "models/" + figure))
            );
    }

    /// <summary>Each effect in each colour, as signals name them.</summary>
    private static IEnumerable<string> EffectsOf(ContentCheck check)
    {
        if (!check.Has("models/effects.json") || check.ReadDocument("models/effects.json") is not { } root)
            return [];
        return from effect in root["effects"]?.Members ?? []
            from colour in root["colours"]?.Members ?? []
            select $"fx/{effect.Key}-{colour.Key}";
    }

    /// <summary>
    /// Checks the skill that a shot uses where it ends. All levels of a card share the shot, so the skill must not contain amounts that
    /// would have to grow with the level.
    /// </summary>
    private void CheckBurst(string file, string list, DocNode skill)
    {
        if (!int.TryParse(skill.Text, CultureInfo.InvariantCulture, out int id) || check.Tables["skill"].Find(id) is not { } row)
            check.Add(
                file,
                skill.Line,
                $"{list}, destroySkillID",
                skill.Text,
                "skill has no such row" + Names.Nearest(id, check.Tables["skill"].Rows.Select(row => row.Id))
            );
        else if (Enumerable.Range(1, 4).Any(slot => CardLevels.AmountOf(check.Tables.KindOf(row, slot), row.Int($"VALUE{slot}1")) > 0))
            check.Add(
                file,
                skill.Line,
                $"{list}, destroySkillID",
                skill.Text,
                "this skill has a fixed amount, which does not grow with the card's level; use a share of the attack instead"
            );
    }

    /// <summary>Checks the actions and returns the length of each in frames.</summary>
    private Dictionary<string, int> ReadActions(string file, DocNode root)
    {
        Dictionary<string, int> lengths = [];
        Dictionary<string, FieldInfo> members = MemberCheck.MembersOf(typeof(ActionBase));
        HashSet<string?> signalled =
        [
            .. root
                .Members.Where(static member => member.Key != "actionList")
                .SelectMany(static member => member.Value.Items)
                .Select(static signal => signal["aniName"]?.Text),
        ];
        foreach (DocNode action in root["actionList"]?.Items ?? [])
        {
            string name = action["actionName"]?.Text ?? "";
            MemberCheck.Run(check, file, "actionList", name, action, members);
            // An action with a number at its end is a variant of the action without it. If nothing plays an action with signals, usually a
            // skill misspells its name. CheckMotion reports that skill, so the action isn't reported, too.
            if (!signalled.Contains(name) && !played.Contains(name) && !played.Contains(name.TrimEnd([.. "_0123456789"])))
                check.Add(file, action.Line, "actionName", name, "nothing plays this action" + Nearest.Hint(name, played));
            int length = MemberCheck.Int(action["totalFrame"]);
            if (length <= 0)
                check.Add(file, action.Line, $"{name}, totalFrame", action["totalFrame"]?.Text ?? "", "must be at least 1");
            else if (!lengths.TryAdd(name, length))
                check.Add(file, action.Line, "actionName", name, "appears twice");
        }
        return lengths;
    }

    /// <summary>
    /// A file can contain its shots twice: in signalList_projectile, and together with their looks in signalList_projectileForGantry, which
    /// battles then use. Both lists must contain the same shots.
    /// </summary>
    private void CheckLooks(string file, DocNode root)
    {
        static string[] Flights(DocNode? list) =>
            [
                .. (list?.Items ?? [])
                    .Select(shot => $"{shot["aniName"]?.Text} {shot["frame"]?.Text} {shot["projectileType"]?.Text} {shot["angle"]?.Text}")
                    .Order(),
            ];
        DocNode? plain = root["signalList_projectile"];
        DocNode? seen = root["signalList_projectileForGantry"];
        if (seen != null && plain != null && !Flights(plain).SequenceEqual(Flights(seen)))
            check.Add(file, seen.Line, place: "", "signalList_projectileForGantry", "must contain the same shots as signalList_projectile");
    }
}
