/*
 * Lays out a sample page of buttons, switches, fields, gauges, pictures and panels on a
 * `DemoStage`. `Components` creates the stage and its paper, then calls one method for each
 * section. The sections share nothing but the stage, and place their parts at fixed coordinates,
 * so moving or adding a part means checking its neighbours by hand. States such as pressed,
 * selected or wrong are set directly, without any input. The loop over the labels has to stay
 * last, because it reaches only the texts that exist by then.
 */
namespace RuneClash.Ui;

/// <summary>
/// The common parts of the interface on one page, in their different states. An overview for building new windows. Most numbers are the x
/// and y of a part, followed by its width and height. In a `Row`, the distance between the parts comes before the width.
/// </summary>
internal static class ComponentsDemo
{
    /// <summary>
    /// Sprites for which no atlas is passed come from the common atlas of `DemoStage`; these two
    /// are for the others.
    /// </summary>
    private const string Battle = "ui/atlas/Ui_Battle";
    private const string Reward = "ui/atlas/Ui_Reward";

    /// <summary>
    /// Sprite names without their "icon_" prefix, which `Pictures` adds. The 63 names fill five
    /// rows of 11 and 8 places of a sixth. There is room for 66: a seventh row would be at y = 650
    /// and run into the heading at 663.
    /// </summary>
    private static readonly string[] Signs =
    [
        "arrow_down",
        "arrow_left",
        "arrow_right",
        "arrow_up",
        "back",
        "book",
        "chat",
        "check",
        "close",
        "copy",
        "deck",
        "edit",
        "emoticon",
        "event",
        "exit",
        "fast",
        "filter",
        "friends",
        "gift",
        "home",
        "info",
        "language",
        "like",
        "lock",
        "mail",
        "menu",
        "minus",
        "music",
        "pause",
        "play",
        "plus",
        "ranking",
        "refresh",
        "replay",
        "search",
        "season_pass",
        "send",
        "settings",
        "share",
        "shop",
        "sort",
        "sound",
        "sound_off",
        "spectate",
        "stat_attack",
        "stat_cool",
        "stat_count",
        "stat_hp",
        "stat_range",
        "stat_speed",
        "stat_target",
        "stop",
        "team",
        "timer",
        "trash",
        "type_building",
        "type_creature",
        "type_flyer",
        "type_spell",
        "type_summon",
        "user",
        "zoom_in",
        "zoom_out",
    ];

    [Demo]
    public static void Components()
    {
        DemoStage stage = new();
        stage.Picture("ui/pictures/page_paper", 800, 449, 1588, 886);
        Buttons(stage);
        Controls(stage);
        Fields(stage);
        Gauges(stage);
        Pictures(stage);
        Panels(stage);
        // Nothing covers a text here. With the same depth, all texts can be drawn together.
        foreach (UILabel label in stage.Transform.Obj.All<UILabel>())
            label.depth = 1;
    }

    private static void Buttons(DemoStage stage)
    {
        Heading(stage, "Buttons", 41, 47);
        (string Name, UIButton.State State)[] states =
        [
            ("normal", UIButton.State.Normal),
            ("pointer", UIButton.State.Over),
            ("pressed", UIButton.State.Pressed),
            ("off", UIButton.State.Disabled),
        ];
        // Read with the index of `states`, so it needs at least as many entries.
        string[] icons = ["icon_settings", "icon_chat", "icon_search", "icon_lock"];
        for (int i = 0; i < states.Length; i++)
        {
            // Columns at 122, 298, 474 and 650. With buttons 166 wide, a gap of 10 is left.
            float x = 122 + i * 176;
            stage.Text(states[i].Name, x, 74, size: 21);
            Show(stage.Put("button_primary", "Play", x, 127, 166, 76), states[i].State);
            Show(stage.Put("button_second", "Replay", x, 207, 166, 76), states[i].State);
            Show(stage.Put("button_danger", "Leave", x, 287, 166, 76), states[i].State);
            // No size is passed, so the layout keeps its own, and the scale shrinks it with
            // everything in it.
            SceneObject battle = stage.Put("button_battle", x, 362);
            battle.Transform.LocalScale = new(0.41f);
            Show(battle, states[i].State);
            SceneObject round = stage.Put("button_round", x, 435, 68, 71);
            round.Transform.Find("content/icon")!.Obj.Get<UISprite>()!.spriteName = icons[i];
            Show(round, states[i].State);
        }

        // Puts a button into a fixed look that would otherwise need a pointer.
        static void Show(SceneObject obj, UIButton.State state)
        {
            // Labels of 40 and more keep their size, and a button without a label is passed over.
            if (DemoStage.LabelOf(obj) is { fontSize: < 40 } label)
                label.fontSize = 28;
            UIButton button = obj.Get<UIButton>()!;
            // `ShowState` comes after `isEnabled`, so the look asked for is the last one set.
            button.isEnabled = state != UIButton.State.Disabled;
            button.ShowState(state, true);
        }
    }

    private static void Controls(DemoStage stage)
    {
        Heading(stage, "Tabs", 41, 497);
        string[] tabs = ["Daily", "Gold", "Gems"];
        for (int i = 0; i < tabs.Length; i++)
        {
            // Centres at 114, 266 and 418, with a gap of 2 between the tabs. The first tab is the
            // chosen one, the second looks as if the pointer were over it.
            Toggle tab = stage.Put("tab", tabs[i], 114 + i * 152, 545, 150, 66).Get<Toggle>()!;
            tab.Set(i == 0, false);
            tab.OnOver(i == 1);
        }
        // A line along the lower edge of the tabs, which is at 545 + 33 = 578. It spans x = 40 to
        // 492, nearly the whole row, so a fourth tab would need a longer one.
        stage.Box(Color.From255(0x95, 0x66, 0x1f), 266, 577, 452, 5);

        Heading(stage, "Switches", 520, 497);
        string[] kinds = ["switch", "check", "choice"];
        // `i / 3` picks the kind and the row, `i % 3` the state and the column: on, off, disabled.
        // For example, i = 5 is a disabled check box that is off, at x = 545 + 2 * 72 = 689 and y
        // = 534 + 42 = 576.
        for (int i = 0; i < 9; i++)
        {
            SceneObject obj = stage.Put(kinds[i / 3], (i < 3 ? 554 : 545) + i % 3 * 72, 534 + i / 3 * 42);
            obj.Transform.LocalScale = new(i < 3 ? 0.64f : 0.76f);
            Toggle toggle = obj.Get<Toggle>()!;
            toggle.Set(i % 3 == 0, false);
            toggle.isEnabled = i % 3 != 2;
        }

        Heading(stage, "Sliders and bars", 41, 609);
        stage.Put("slider", 190, 653, 298, 26).Get<Slider>()!.Set(0.61f, false);
        ScrollBar bar = stage.Put("scroll_bar", 382, 655, 20, 108).Get<ScrollBar>()!;
        bar.shortestThumb = 40;
        bar.barSize = 0.5f;

        Heading(stage, "Digits", 425, 663);
        for (int digit = 0; digit < 10; digit++)
        {
            // The size of 0 is only a start. Once the aspect is tied to the height, setting the
            // height to 34 gives each digit the width that suits its shape.
            UISprite sprite = stage.Sprite($"number_s_{digit}", 530 + digit * 21.4f, 663, 0, 0, Battle);
            sprite.aspectSource = UIWidget.AspectSource.BasedOnHeight;
            sprite.height = 34;
        }
    }

    private static void Fields(DemoStage stage)
    {
        Heading(stage, "Text fields", 41, 719);
        // Three states side by side: empty with its default text, selected, and wrong with a note.
        Field(stage, 152).defaultText = "Your name";
        InputField typed = Field(stage, 384);
        typed.Set("Tinder", false);
        typed.isSelected = true;
        InputField wrong = Field(stage, 616);
        wrong.Set("Tin", false);
        // No handler judges the text here; the note and the mark are both set by hand.
        wrong.wrongNote!.text = "3 to 12 letters";
        wrong.isWrong = true;

        Heading(stage, "Marks", 41, 831);
        stage.Put("badge_new", 150, 846, 45, 45);
        // Three marks at 206, 262 and 318. The next row starts one step further, at 374, so the
        // two look like one row.
        stage.Row(["lvup_arrow_1", "lvup_arrow_2", "lvup_arrow_3"], 206, 845, 56, 40, 46, "ui/atlas/Ui_Card_02");
        stage.Row(["rank_01", "rank_02", "rank_03"], 374, 845, 56, 42, 47);
        stage.Put("badge_count", "12", 578, 846, 74, 38);

        static InputField Field(DemoStage stage, float x) => stage.Put("field", x, 769, 226, 62).Get<InputField>()!;
    }

    private static void Gauges(DemoStage stage)
    {
        Heading(stage, "Gauges", 770, 47);
        // The numbers after x are the share of life left, the share before the loss, and the
        // number of parts.
        Life("own", 828, 0.69f, 0.86f, 3);
        Life("enemy", 956, 0.45f, 0.6f, 5);
        Life("barrier", 1084, 0.9f, 0, 0);
        Life("skill", 1212, 0.5f, 0, 0);

        string[] colors = ["white", "blue", "black", "red", "green", "multi"];
        for (int i = 0; i < colors.Length; i++)
        {
            // Two columns and three rows. `i / 2` is a division of integers, done before the
            // multiplication, so both bars of a row get the same y: i = 5 is at x = 1161, y = 147
            // + 2 * 43.7 = 234.4.
            float x = 901 + i % 2 * 260;
            float y = 147 + i / 2 * 43.7f;
            stage.Sprite("mana_bg", x, y, 228, 33, Battle, UISprite.Kind.Sliced);
            UISprite fill = stage.Sprite($"mana_gg_{colors[i]}", x, y, 206, 21, Battle, UISprite.Kind.Filled);
            fill.fillAmount = 0.8f;
            stage.Sprite("mana_split", x, y, 206, 21, Battle);
            // The ground is 228 wide, so 115 to the left of its centre puts the pointer on its
            // left end.
            stage.Sprite($"mana_pointer_{colors[i]}", x - 115, y, 36, 42, Battle);
        }

        Gauge("620 / 800", 851, "gauge_exp", 0.41f);
        Gauge("ready", 1023, "gauge_own", 0.6f);
        Gauge("455", 1195, "gauge_enemy", 0.8f);

        // The foreground of the layout must be a `UISprite`, or the cast throws. Changing its
        // sprite gives one layout several colours.
        void Gauge(string text, float x, string sprite, float share)
        {
            ProgressBar gauge = stage.Put("gauge", text, x, 285, 162, 34).Get<ProgressBar>()!;
            ((UISprite)gauge.foregroundWidget!).spriteName = sprite;
            gauge.Set(share, false);
        }

        // `lost` should be greater than `share` for a loss to show: with 0.69 and 0.86, the strip
        // between them is left to hp_lost. A `lost` of 0 shows none. `parts` is part of a sprite's
        // name, so only numbers that have such a sprite work, and 0 leaves the division out.
        void Life(string kind, float x, float share, float lost, int parts)
        {
            stage.Sprite("hp_bg", x, 81, 116, 17, Battle, UISprite.Kind.Sliced);
            stage.Sprite("hp_lost", x, 81, 116, 17, Battle, UISprite.Kind.Filled).fillAmount = lost;
            stage.Sprite($"hp_{kind}", x, 81, 116, 17, Battle, UISprite.Kind.Filled).fillAmount = share;
            if (parts > 0)
                stage.Sprite($"hpgauge_split_{parts}", x, 81, 116, 17, Battle);
            stage.Text(kind, x, 106, size: 21);
        }
    }

    private static void Pictures(DemoStage stage)
    {
        Heading(stage, "Signs", 770, 335);
        // Eleven signs to a row, 48 apart. Sign 12 (i = 12) is the second of the second row, at x
        // = 838, y = 420.
        for (int i = 0; i < Signs.Length; i++)
            stage.Sprite("icon_" + Signs[i], 790 + i % 11 * 48, 374 + i / 11 * 46, 38, 38);

        Heading(stage, "Goods, chests, ranks, modes", 770, 663);
        // `Row` takes one atlas, so a line with pictures from several needs several calls. Each
        // starts where the one before would go on: 790 + 3 * 45 = 925, then 1015, then 1105. A
        // picture more in one call moves the start of those after it.
        stage.Row(["gold", "gem", "spark"], 790, 701, 45, 42, 42, Reward);
        stage.Row(["mana", "royalty"], 925, 701, 45, 42, 42, Battle);
        stage.Row(["ticket", "card_copy"], 1015, 701, 45, 42, 42, Reward);
        stage.Row(["mark_icon_white", "mark_icon_blue", "mark_icon_bk", "mark_icon_red", "mark_icon_green"], 1105, 701, 45, 42, 42);
        // The chests end at 796 + 4 * 49 = 992, and the ranks go on one step later, at 1041.
        stage.Row([.. Enumerable.Range(1, 5).Select(i => $"box_{i}")], 796, 757, 49, 52, 46, Reward);
        stage.Row([.. Enumerable.Range(1, 6).Select(i => $"tier_0{i}")], 1041, 758, 49, 48, 48);
        stage.Row(
            ["mode_rank", "mode_friendly", "mode_draft", "mode_sealed", "mode_training", "mode_arena", "mode_spectate", "mode_two"],
            x: 803,
            y: 827,
            step: 68.8f,
            width: 62,
            height: 62
        );
    }

    private static void Panels(DemoStage stage)
    {
        Heading(stage, "Panels", 1316, 47);
        Sheet("paper", "panel_paper", 1443, 118, 252, 94, "text");
        Sheet("wood", "panel_wood", 1379, 220, 126, 97, "text_wood");
        Sheet("inset", "panel_inset", 1509, 219, 126, 94, "text_wood");
        Sheet("felt", "panel_felt", 1379, 317, 126, 92, "text_wood");
        Sheet("tip", "panel_tip", 1509, 316, 130, 92, "text_wood");
        Sheet("row", "row_wood", 1357, 411, 84, 84, "text_wood");
        Sheet("own", "row_own", 1444, 411, 84, 84, "text");
        Sheet("foe", "row_enemy", 1530, 411, 84, 84, "text");
        stage.Put("chosen", 1443, 543, 256, 150);
        stage.Text("brass rail", 1443, 543, "title", 23);

        Heading(stage, "Emoticons", 1340, 650);
        // Four to a row. The pictures are 74 wide but only 67 apart, so their edges overlap by 7.
        for (int i = 0; i < 8; i++)
            stage.Sprite($"emo_0{i + 1}", 1347 + i % 4 * 67, 708 + i / 4 * 86, 74, 74, Battle);

        // All panels are the same layout with another sprite. The text is a separate part on the
        // same centre, as wide as the panel, and `style` must be a text layout that can be read on
        // that ground.
        void Sheet(string text, string sprite, float x, float y, int width, int height, string style)
        {
            stage.Put("sheet", x, y, width, height).Get<UISprite>()!.spriteName = sprite;
            stage.Text(text, x, y, style, 23, width: width);
        }
    }

    /// <summary>
    /// With the pivot on the left, headings of different lengths begin at the same x. The width of
    /// 500 leaves room for the longest.
    /// </summary>
    private static void Heading(DemoStage stage, string text, float x, float y) =>
        stage.Text(text, x, y, "title", 25, UIWidget.Pivot.Left, 500).color = Color.From255(0x14, 0x66, 0x6a);
}
