namespace RuneClash.Battle;

/// <summary>Demos that show units and their surroundings in many states.</summary>
internal static class UnitDemo
{
    private const float Close = 26;

    /// <summary>
    /// Shows two units in these states: normal, hit, healed, in range of a dragged card, hidden, as a preview, revived, tinted by an
    /// animation signal, and half dissolved.
    /// </summary>
    [Demo]
    public static void States()
    {
        UnitStage.Open(Close, 0).IsPaused = true;
        Action<UnitActor>[] states =
        [
            static _ => { },
            static view => view.OnHitDamge(),
            static view => view.OnHealDamge(),
            static view => view.SetHighLight(),
            static view => view.MaterialCtrl.SetAlpha(MainSystem.ConfigColor.hiddenAlpha),
            static view => view.MaterialCtrl.SetPreview(MainSystem.ConfigColor.previewAlpha),
            static view => view.MaterialCtrl.SetReviveMaterial(),
            static view =>
                view.MaterialCtrl.OnSignal(
                    new SignalCustom
                    {
                        customType = enumSignalCustomType.MaterialColor,
                        param1 = 255,
                        param2 = 120,
                        param3 = 60,
                    },
                    play: true,
                    enumSignalControllerType.Unit
                ),
            static view =>
                view.MaterialCtrl.OnSignal(
                    new SignalCustom { customType = enumSignalCustomType.MaterialCutout, param2 = 0.45f },
                    true,
                    enumSignalControllerType.Unit
                ),
        ];
        (string Model, enumTeam Team, float X)[] figures = [("acorn-squire", enumTeam.Blue, 2.4f), ("furnace-regent", enumTeam.Red, -2.4f)];
        for (int i = 0; i < states.Length; i++)
        {
            Action<UnitActor> apply = states[i];
            foreach ((string model, enumTeam team, float x) in figures)
            {
                UnitActor view = Shown(UnitStage.Add(model, team, x, i * 2 - 8));
                // flashes are short, so repeat them
                view.Obj.Add<Repeater>().Every(0.1f, () => apply(view));
            }
        }
    }

    /// <summary>
    /// Shows units with the effects that appear when an ability begins: one unit for each type of ability. Ordered by the numbers of the
    /// types.
    /// </summary>
    [Demo]
    public static void Signs()
    {
        UnitStage.Open(36, 0).IsPaused = true;
        IEnumerable<AbilityProperty> shown = DB.Instance.abilityTable.Values.Where(static row => row.ABILITY_MOTION_ID != "");
        AbilityProperty[] kinds = [.. shown.OrderBy(static row => row.ABILITY_TYPE).DistinctBy(static row => row.ABILITY_TYPE)];
        string[] models = ["oak-squire", "wick-rat", "furnace-regent"];
        for (int i = 0; i < kinds.Length; i++)
        {
            Unit unit = UnitStage.Add(
                models[i % models.Length],
                i % 2 == 0 ? enumTeam.Blue : enumTeam.Red,
                i / 7 * 4 - 6.5f,
                i % 7 * 3.2f - 9.6f
            );
            string track = kinds[i].ABILITY_MOTION_ID;
            Shown(unit).Obj.Add<Repeater>().Every(1, () => unit.AniCtrl.PlayTrackCommonEvent(track));
        }
    }

    /// <summary>
    /// Shows the bars of main tower, side tower, Herald, and a large, a normal and a small unit. Each has full, half and little life, then
    /// a barrier.
    /// </summary>
    [Demo]
    public static void Bars()
    {
        UnitStage.Open(44, -1).IsPaused = true;
        string[] models = ["main-tower", "side-tower", "brask-emberlath", "furnace-regent", "oak-squire", "wick-rat"];
        float[] life = [1, 0.55f, 0.15f, 0.8f];
        for (int row = 0; row < models.Length; row++)
        for (int i = 0; i < life.Length * 2; i++)
        {
            // The bars of main towers are moved towards the middle of the screen. Show only half of them, so that they don't overlap.
            if (row == 0 && i % 2 != i / 2 % 2)
                continue;
            Unit unit = UnitStage.Add(models[row], i % 2 == 0 ? enumTeam.Blue : enumTeam.Red, row * 3.6f - 11, i * 4 - 14);
            unit.Status.SetHp((int)(unit.Status.MaxHp * life[i / 2]));
            if (i / 2 == 3)
                GiveBarrier(unit);
            Shown(unit).OnUpdateHUD(true);
        }
    }

    /// <summary>Shows the card that appears above a unit when its ability gives this card to the player.</summary>
    [Demo]
    public static void GivenCard()
    {
        UnitStage.Open(Close, 0).IsPaused = true;
        Unit giver = UnitStage.Add("clerk-of-mirrors", enumTeam.Blue, 0, -2);
        UnitCardData card = new();
        card.SetWithCardId(giver.GetOwnerUser()!, 2101, 0);
        Shown(giver).Obj.Add<Repeater>().Every(2, () => giver.GetActor()!.OnApplyCardHUD(card));
    }

    /// <summary>
    /// Shows projectiles in real fights. Most follow their target, and one flies in an arc to a point. One unit fires three at once, which
    /// fly apart in straight lines.
    /// </summary>
    [Demo]
    public static void Shots()
    {
        UnitStage.Open(44, hasTowers: true);
        string[] shooters = ["corvin-isinglass", "slag-mortar", "sleet-glazier", "mole-surveyor", "side-tower"];
        for (int i = 0; i < shooters.Length; i++)
        {
            float x = i * 3.5f - 7;
            Shown(UnitStage.Add(shooters[i], enumTeam.Blue, x, -4));
            Shown(UnitStage.Add("hedge-parliament", enumTeam.Red, x, 1.5f));
        }
    }

    /// <summary>
    /// Shows all creatures and Heralds that fight, each with an opponent of its own and room for its attack. Units that only follow another
    /// one appear together with it.
    /// </summary>
    [Demo]
    public static void Fights()
    {
        UnitStage.Open(50, -2, hasTowers: true);
        IEnumerable<UnitProperty> fighters = DB.Instance.UnitTable.Values.Where(static row =>
            row is { UNIT_TYPE: enumUnitType.CREATURE or enumUnitType.HERALD, ATK: > 0 } && !IsFollower(row)
        );
        const int columns = 7;
        int count = 0;
        foreach (UnitProperty row in fighters.DistinctBy(static row => row.UNIT_NAME).OrderBy(static row => row.UNIT_ID % 1000000 / 100))
        {
            float x = count / columns * 4.4f - 9;
            float z = count % columns * 5.6f - 15.5f;
            Shown(UnitStage.Add(row, enumTeam.Blue, x, z));
            Shown(UnitStage.Add("crooked-signpost", enumTeam.Red, x, z + 2.4f));
            count++;
        }
    }

    private static bool IsFollower(UnitProperty row) =>
        DB.Instance.FindSkillProperty(row.SKILL_ONCREATE) is { } skill
        && DB.Instance.FindAbilityProperty(skill.ABILITY_ID1)?.ABILITY_TYPE == enumAbility.TOSUMMONER_MOVE;

    /// <summary>
    /// Shows the circles on the ground that mark the range of an ability, in the colours for an ally, an enemy and a dragged card. Also
    /// shows the range of a unit's own skill, and lines between the units.
    /// </summary>
    [Demo]
    public static void Guides()
    {
        UnitStage.Open(Close, 0).IsPaused = true;
        (enumTargetFaction Faction, float Radius)[] reaches =
        [
            (enumTargetFaction.ALLY, 3),
            (enumTargetFaction.ENEMY, 2),
            (enumTargetFaction.ALL, 1.5f),
        ];
        Unit? before = null;
        for (int i = 0; i < reaches.Length; i++)
        {
            Unit unit = UnitStage.Add("acorn-squire", i == 1 ? enumTeam.Red : enumTeam.Blue, 0, i * 6 - 6);
            UnitActor view = Shown(unit);
            const int key = 1;
            SkillGuideManager.Instance!.RegistPrefab(key, 0, view);
            SkillGuideManager.Instance.ShowAbilityRange(unit, key, enumApplyShape.Circle, reaches[i].Radius, 0, 0, reaches[i].Faction);
            if (before != null)
                view.AttachLineRenderer("", before, "", 1, out _, Vec3.Zero, Vec3.Zero, false, true);
            before = unit;
        }
        before.GetActor()!.SkillGuide_!.ShowSkillRangeWithRange(4);
    }

    /// <summary>Shows units with auras. The range of each aura has the colour of its side.</summary>
    [Demo]
    public static void Auras()
    {
        UnitStage.Open(50, hasTowers: true);
        Shown(UnitStage.Add("kettle-drummer", enumTeam.Blue, -5, -7));
        Shown(UnitStage.Add("glazing-booth", enumTeam.Blue, 4, -8));
        Shown(UnitStage.Add("grandmother-carillon", enumTeam.Red, -4, 7));
    }

    /// <summary>
    /// Shows a unit that rushes at an enemy and leaves after-images behind. They need a graphics chip and at least medium quality.
    /// </summary>
    [Demo]
    public static void Charge()
    {
        UnitStage.Open(34, 0, hasTowers: true);
        Shown(UnitStage.Add("ladle-lancer", enumTeam.Blue, 0, -8));
        Shown(UnitStage.Add("oak-squire", enumTeam.Red, 0, 1));
    }

    /// <summary>Shows the effect on a unit that has walked long enough to use its charged skill.</summary>
    [Demo]
    public static void Charged()
    {
        UnitStage.Open(34, 0, hasTowers: true);
        Shown(UnitStage.Add("rivet-ram", enumTeam.Blue, 0, -10));
    }

    /// <summary>Shows units that use a skill at regular intervals. A gauge above each unit shows the time until the next use.</summary>
    [Demo]
    public static void Clocks()
    {
        UnitStage.Open(34, 0, hasTowers: true);
        string[] models = ["candle-cellar", "slag-mortar", "grandmother-carillon", "furnace-regent"];
        for (int i = 0; i < models.Length; i++)
            Shown(UnitStage.Add(models[i], i % 2 == 0 ? enumTeam.Blue : enumTeam.Red, 0, i * 4 - 6));
    }

    /// <summary>Shows the footsteps on grass, water and lava. The ground of the fourth lane has none.</summary>
    [Demo]
    public static void Steps()
    {
        UnitStage.Open(40, 0, hasTowers: true);
        KfxUnitTerrainEffectManager ground = Engine.New("ground").Add<KfxUnitTerrainEffectManager>();
        (enumTerrainType Type, string Step)[] kinds =
        [
            (enumTerrainType.Grass, "soil_green"),
            (enumTerrainType.Water, "soil_blue"),
            (enumTerrainType.Lava, "soil_red"),
            (enumTerrainType.Normal, ""),
        ];
        for (int i = 0; i < kinds.Length; i++)
        {
            (enumTerrainType type, string step) = kinds[i];
            Vec3 place = new(i * 4 - 6, 0, -3);
            Shown(UnitStage.Add("oak-squire", enumTeam.Blue, place.X, place.Z - 4));
            if (step == "")
                continue;
            ground.fxDatas.Add(new() { type = type, fxTemplate = Assets.Load<Blueprint>("fx/" + step)!.Root });
            KfxUnitTerrainEffectGroup group = Engine.New(step, ground.Transform).Add<KfxUnitTerrainEffectGroup>();
            group.terrainType = type;
            for (int row = 0; row < 6; row++)
            {
                KfxUnitTerrainEffect spot = Engine.New("spot", group.Transform).Add<KfxUnitTerrainEffect>();
                spot.Transform.Position = place + new Vec3(0, 0, row * 2 - 5);
                spot.radius = 2;
                group.terrainEffects.Add(spot);
            }
        }
        ground.OnLoadComplete();
    }

    /// <summary>
    /// Shows a part of a board twice: with its normal materials, and as <see cref="MaterialChanger"/> would show it in augmented reality,
    /// without the ground and in dim light.
    /// </summary>
    [Demo]
    public static void Surroundings()
    {
        Stage.AddCamera(new Vec3(0, 1.4f, 0), 35, 30, 0, 20);
        Stage.AddFloor(Color.From255(112, 92, 74));
        foreach (MaterialChanger.MaterialENV environment in Enum.GetValues<MaterialChanger.MaterialENV>())
        {
            float x = environment == MaterialChanger.MaterialENV.NORMAL ? -4.2f : 4.2f;
            MaterialChanger corner = Engine.New($"{environment}").Add<MaterialChanger>();
            MeshView board = Engine.New("board", corner.Transform).Add<MeshView>();
            board.Mesh = Mesh.NewFloor("board", 7, Color.From255(141, 181, 72));
            board.Still = true;
            board.Transform.Position = new(x, 0.02f, 0);
            corner.ARRendererOffs.Add(board);
            AddFigure(corner, "side-tower", new(x - 1.3f, 0, 1));
            AddFigure(corner, "dew-mill", new(x + 1.7f, 0, 0.8f));
            AddFigure(corner, "goose", new(x + 0.4f, 0, -1.8f));
            corner.SetMaterialENV(environment);
        }
    }

    private static void AddFigure(MaterialChanger corner, string model, Vec3 place)
    {
        foreach (MeshView view in Stage.Place("models/" + model, place, 180, 1.2f, Side.None)?.All<MeshView>() ?? [])
        {
            List<Material> dim = view.SharedMaterials.ConvertAll(static day => new Material(day) { Color = Color.From255(140, 155, 215) });
            MaterialChanger.MaterialSet room = new() { materialENV = MaterialChanger.MaterialENV.AR, materials = dim };
            corner.materialAssigners.Add(new() { renderer = view, materialSets = [room] });
        }
    }

    /// <summary>A crowd of both sides, to check that they can be told apart.</summary>
    [Demo]
    public static void Crowd()
    {
        UnitStage.Open(hasTowers: true);
        string[] models =
        [
            "thimble-watch",
            "oak-squire",
            "wick-rat",
            "kettle-drummer",
            "puddle-skater",
            "twice-lit-monk",
            "glass-hen",
            "doorstep-warden",
            "fuse-imp",
            "moth-widow",
        ];
        for (int i = 0; i < 40; i++)
        {
            enumTeam team = i % 2 == 0 ? enumTeam.Blue : enumTeam.Red;
            Shown(UnitStage.Add(models[i % models.Length], team, i % 8 * 2.2f - 7.5f, i / 8 * 2.4f - 5));
        }
    }

    private static void GiveBarrier(Unit unit)
    {
        SkillProperty skill = DB.Instance.SkillTable.Values.First(static row =>
            DB.Instance.FindAbilityProperty(row.ABILITY_ID1)?.ABILITY_TYPE == enumAbility.BARRIER
        );
        AbilityParameter barrier = new()
        {
            duration = 60,
            value1 = 100,
            value2 = 200,
        };
        UnitStage.Match.AbilityManager_.ApplyAbility(
            self: unit,
            forceDir: K.Vector3.zero,
            targetEntity: unit,
            skill,
            skill.ABILITY_ID1,
            barrier,
            unit.Team,
            unit.ActorTransform,
            UnitAbilityManager.delegateType.ApplyAbility,
            sacrificeNum: -1,
            isSacrificeHud: false,
            checkDuplicateEntity: null
        );
    }

    private static UnitActor Shown(Unit unit)
    {
        unit.IsReady = true;
        unit.ShowActor(true);
        return unit.GetActor()!;
    }

    private sealed class Repeater : Component
    {
        private float pause;
        private float waited;
        private Action? act;

        public void Every(float seconds, Action act)
        {
            pause = seconds;
            waited = seconds;
            this.act = act;
        }

        protected override void HookFrame()
        {
            waited += Clock.Delta;
            if (waited < pause)
                return;
            waited = 0;
            act?.Invoke();
        }
    }
}
