/*
 * Builds five small pages of working controls, each on a `DemoStage` of its own. The methods
 * marked as demos don't depend on each other; inside each, local functions create repeated parts
 * or serve as handlers. Where one control follows another, the handler is added to `onChange` and
 * also called once by hand, so that the page is right before the first input. Parts inside a
 * layout are found by their path, so renaming them there breaks these pages.
 */
using System.Globalization;

namespace RuneClash.Ui;

/// <summary>Controls to try out with the mouse, such as drop-down lists, sliders and text fields.</summary>
internal static class ControlDemos
{
    /// <summary>Two drop-down lists. One has more choices than it shows at once.</summary>
    [Demo]
    public static void Choosing()
    {
        DemoStage stage = new();
        stage.Put("sheet", 800, 450, 900, 700);
        // This list is opened at once, so its choices can be seen without a click.
        Region(
                "Region",
                600,
                [
                    "All regions",
                    "Africa",
                    "Asia",
                    "Europe",
                    "North America",
                    "Oceania",
                    "South America",
                    "The Moon",
                    "Under the bed",
                    "Behind the clock",
                ]
            )
            .Open();
        Region("Rank", 1000, ["Any", "Wood", "Copper", "Silver"]);

        FoldOut Region(string title, float x, string[] choices)
        {
            stage.Text(title, x, 160, "title");
            FoldOut fold = stage.Put("fold_out", x, 220).Get<FoldOut>()!;
            fold.choices = [.. choices];
            // An index into `choices`, which is therefore set first. The ten regions start at 3,
            // "Europe"; the four ranks at 0, "Any".
            fold.value = choices.Length > 8 ? 3 : 0;
            fold.Set(fold.value, false);
            return fold;
        }
    }

    /// <summary>A typical page with a top bar, tabs, rewards and a tooltip.</summary>
    [Demo]
    public static void Page()
    {
        DemoStage stage = new();
        SceneObject bar = stage.Put("top_bar", "Prizes", 800, 48);
        Text(bar, "gold/label", "12 480");
        Text(bar, "gems/label", "320");

        (string Name, string Icon)[] tabs = [("Daily", "icon_event"), ("Season", "icon_season_pass"), ("Friends", "icon_gift")];
        for (int i = 0; i < tabs.Length; i++)
        {
            // Centres at 190, 444 and 698, with a gap of 6.
            Toggle tab = stage.Put("tab_icon", tabs[i].Name, 190 + i * 254, 153, 248, 66).Get<Toggle>()!;
            tab.Transform.Find("icon")!.Obj.Get<UISprite>()!.spriteName = tabs[i].Icon;
            tab.Set(i == 0, false);
        }
        // Sits on the upper right corner of the third tab, which ends at x = 822 and y = 120. It
        // doesn't move with the tab.
        stage.Put("badge_new", 814, 130);
        stage.Put("sheet", 800, 500, 1520, 640).Get<UISprite>()!.spriteName = "panel_felt";

        (string Picture, string Amount)[] prizes = [("gold2", "100"), ("gem2", "20"), ("box_2", "1"), ("gold4", "900"), ("box_5", "1")];
        for (int i = 0; i < prizes.Length; i++)
        {
            float x = 260 + i * 270;
            stage.Put("sheet", x, 420, 236, 300).Get<UISprite>()!.spriteName = "row_paper";
            SceneObject prize = stage.Put("reward", prizes[i].Amount, x, 380);
            prize.Transform.Find("picture/icon")!.Obj.Get<UISprite>()!.spriteName = prizes[i].Picture;
            // Only the third prize can be taken. The first two say "Taken" and the last two
            // "Take", all four with a disabled button.
            bool canTake = i == 2;
            SceneObject take = stage.Put(canTake ? "button_primary" : "button_second", i < 2 ? "Taken" : "Take", x, 520, 180, 70);
            take.Get<UIButton>()!.isEnabled = canTake;
        }
        // Frames the third prize, whose centre is 260 + 2 * 270 = 800, with 13 to spare on each
        // side. This position and that of the badge must be changed together with `canTake`.
        stage.Put("chosen", 800, 418, 262, 330);
        stage.Put("badge_count", "3", 912, 268, 64, 36);
        stage.Put("tip", "A new prize waits every day at six in the morning. Who misses one goes on where he stopped.", 800, 690, 620, 104);
    }

    /// <summary>The short movements of <see cref="Motion"/> and the entrance of a popup, each with its button.</summary>
    [Demo]
    public static void Motions()
    {
        DemoStage stage = new();
        stage.Put("sheet", 800, 450, 1000, 560);
        // The name has a slash, so `Put` takes it as a whole path and not as one under ui/common.
        SceneObject popup = stage.Put("ui/popup/popup_ok", 800, 360);
        popup.Transform.Find("message")!.Obj.Get<UILabel>()!.text = "Pages and popups arrive, what can't be done is refused.";
        Button(
            "Arrive",
            470,
            () =>
            {
                // The entrance plays when the popup becomes active. It is active already, so it
                // must be switched off first.
                popup.SetActive(false);
                popup.SetActive(true);
            }
        );
        Button("Refuse", 690, () => Motion.Refuse(popup));
        Button("Hop", 910, () => Motion.Hop(popup));
        Button("Jump", 1130, () => Motion.Jump(popup, 1.06f));

        void Button(string text, float x, Action act) =>
            stage.Put("button_second", text, x, 640, 200, 76).Get<UIButton>()!.onClick.Add(act);
    }

    /// <summary>Cards that can be dragged from the tray to the slots above and back. The last slot accepts none.</summary>
    [Demo]
    public static void Dragging()
    {
        DemoStage stage = new();
        for (int i = 0; i < 4; i++)
        {
            SceneObject place = stage.Sprite("slot_card", 500 + i * 200, 260, 150, 200, "ui/atlas/Ui_Battle").Obj;
            place.Add<BoxArea>();
            DropTarget target = place.Add<DropTarget>();
            // One card for each slot. The tray below sets no such number.
            target.room = 1;
            // Dropped cards become children of this empty object, apart from the slot's own parts.
            target.container = Engine.New("place", place.Transform).Transform;
            if (i == 3)
                target.accepts = static _ => false;
        }
        SceneObject tray = stage.Put("sheet", 800, 640, 1140, 290);
        tray.Get<UISprite>()!.spriteName = "panel_wood";
        tray.Add<BoxArea>();
        Grid grid = UiTree.Add(tray.Transform, "cards").Add<Grid>();
        (grid.cellWidth, grid.pivot) = (170, UIWidget.Pivot.Center);
        // Cards dropped on the tray go back into the grid they came from.
        tray.Add<DropTarget>().container = grid.Transform;
        // While dragged, a card hangs under this object, whose panel has a higher depth, so that
        // it is drawn over the slots and the tray.
        SceneObject front = UiTree.Add(stage.Transform, "dragged");
        front.Add<Panel>().depth = 10;
        (int Id, int Rarity, int Color, int Cost)[] cards =
        [
            (2101, 1, 1, 2),
            (2203, 2, 99, 3),
            (2304, 2, 99, 5),
            (2402, 1, 8, 3),
            (2505, 1, 99, 2),
            (2107, 2, 1, 2),
        ];
        foreach ((int id, int rarity, int color, int cost) in cards)
        {
            // Every card starts at the origin of the grid; `Reposition` spreads them once all are
            // there. Six cells of 170 take 1020 of the tray's 1140. A width of 150 means a scale
            // of 150 / 240 = 0.625.
            SceneObject card = DemoStage.In(grid.Transform).Card(id, rarity, color, cost, 0, 0, 150);
            card.Add<BoxArea>();
            card.Add<DragItem>().dragRoot = front.Transform;
        }
        grid.Reposition();
    }

    /// <summary>A slider with a gauge that follows it and a switch that locks it, and two text fields.</summary>
    [Demo]
    public static void Settings()
    {
        DemoStage stage = new();
        stage.Put("sheet", 800, 510, 760, 680);
        stage.Text("Volume", 520, 270, pivot: UIWidget.Pivot.Left);
        Slider slider = stage.Put("slider", 950, 270).Get<Slider>()!;
        ProgressBar gauge = stage.Put("gauge", 950, 340, 300, 36).Get<ProgressBar>()!;
        Toggle isOn = stage.Put("switch", 1052, 410).Get<Toggle>()!;
        stage.Text("Sound", 520, 410, pivot: UIWidget.Pivot.Left);
        // Both handlers are in place before the switch is set, so a change made by that line
        // reaches them too.
        slider.onChange.Add(Follow);
        isOn.onChange.Add(() => slider.Enabled = isOn.value);
        isOn.value = true;
        // The slider has not changed yet, so the gauge and its text need this first call.
        Follow();

        stage.Text("Name", 520, 500, pivot: UIWidget.Pivot.Left);
        InputField name = stage.Put("field", 920, 500).Get<InputField>()!;
        name.characterLimit = 12;
        name.defaultText = "Your name";
        name.wrongNote!.text = "3 to 12 letters";
        stage.Text("Notice", 520, 590, pivot: UIWidget.Pivot.Left);
        InputField notice = stage.Put("field_lines", 920, 640).Get<InputField>()!;
        notice.characterLimit = 100;
        notice.value = "We meet at eight.\nBring candles!";
        SceneObject done = stage.Put("button_primary", "Done", 800, 772);
        name.onChange.Add(Judge);
        // Judges the empty name at the start. It uses `done`, so it can't come before the button
        // is created.
        Judge();

        // Copies the slider to the gauge and writes it as a percentage without decimals: 0.5
        // becomes "50 %". The invariant culture keeps that form the same on every computer.
        void Follow()
        {
            gauge.value = slider.value;
            DemoStage.LabelOf(gauge.Obj)!.text = slider.value.ToString("P0", CultureInfo.InvariantCulture);
        }

        // An empty name is not marked as wrong, but can't be sent either. "Al" is marked and
        // blocks the button, "Tom" passes. The upper limit of 12 is left to `characterLimit`.
        void Judge()
        {
            name.isWrong = name.value.Length is 1 or 2;
            done.Get<UIButton>()!.isEnabled = name.value.Length >= 3;
        }
    }

    /// <summary>
    /// `part` is a path below `row`, such as "gold/label". It must lead to an object with a label,
    /// or this throws.
    /// </summary>
    private static void Text(SceneObject row, string part, string text) => row.Transform.Find(part)!.Obj.Get<UILabel>()!.text = text;
}
