/*
 * Builds still pictures of popups on a DemoStage, whose coordinates have their centre at 800, 450.
 * Popups fills one stage with four popups, and PopupOk instead loads a finished layout and
 * replaces its two texts. Each of the four starts with Frame, which adds an empty popup with its
 * plate and title. The contents are then added to the stage and not to the popup, so they have
 * stage coordinates of their own and must be moved by hand when a frame moves.
 */
namespace RuneClash.Ui;

internal static class PopupDemo
{
    /// <summary>Popups with title plates in three colours, in front of a darkened background.</summary>
    [Demo]
    public static void Popups()
    {
        DemoStage stage = new();
        stage.Picture("ui/pictures/bg_lobby", 800, 450, 1600, 900);
        // Same centre and size as the picture, so the 70 percent black covers all of it. The
        // popups come after both.
        stage.Box(new Color(0, 0, 0, 0.7f), 800, 450, 1600, 900);
        Settings(stage);
        SeasonReward(stage);

        Frame(stage, "Connection lost", 401, 763, 752, 238, "plate_title");
        stage
            .Text(
                "The line to your opponent is quiet. We try again for 20 seconds; your towers keep fighting.",
                401,
                759,
                size: 25,
                width: 640
            )
            .height = 80;
        stage.Put("button_primary", "Try now", 400, 855, 232, 74);

        Frame(stage, "Leave the battle?", 1192, 763, 770, 238, "plate_title_red");
        stage.Text("It counts as a defeat: 24 rank points are lost.", 1193, 759, size: 25, width: 660);
        stage.Put("button_second", "Stay", 1055, 855, 232, 74);
        stage.Put("button_danger", "Leave", 1328, 855, 232, 74);
    }

    /// <summary>The popup for simple messages.</summary>
    [Demo]
    public static void PopupOk()
    {
        DemoStage stage = new();
        SceneObject popup = stage.Put("ui/popup/popup_ok", 800, 450);
        popup.Transform.Find("frame/title/label")!.Obj.Get<UILabel>()!.text = "Not enough gold";
        popup.Transform.Find("message")!.Obj.Get<UILabel>()!.text = "250 gold is missing for the Thimble Watch.";
    }

    private static void Settings(DemoStage stage)
    {
        // Frame hides the close button and returns it. This is the one popup of the four that
        // turns it on again.
        Frame(stage, "Settings", 460, 317, 880, 530, "plate_title").SetActive(true);
        (string Name, string Icon)[] pages =
        [
            ("Game", "icon_settings"),
            ("Sound", "icon_sound"),
            ("Language", "icon_language"),
            ("Account", "icon_user"),
        ];
        for (int i = 0; i < pages.Length; i++)
        {
            // The rows are 72 high and 82 apart, which leaves gaps of 10: y is 156, 238, 320 and
            // 402.
            float y = 156 + i * 82;
            stage.Put("sheet", 186, y, 230, 72).Get<UISprite>()!.spriteName = i == 0 ? "row_own" : "row_paper";
            stage.Sprite(pages[i].Icon, 108, y - 2, 46, 46);
            stage.Text(pages[i].Name, 140, y - 1, "title", 25, UIWidget.Pivot.Left, 150);
        }

        string[] options = ["Picture", "Music", "Sounds", "Card preview", "Enemy card notice"];
        // The captions are at y 154, 226, 298, 370 and 442. The controls below repeat these
        // numbers, so a change of the step 72 must be made there too.
        for (int i = 0; i < options.Length; i++)
            stage.Text(options[i], 322, 154 + i * 72, size: 25, pivot: UIWidget.Pivot.Left);
        string[] qualities = ["Low", "Fine", "Best"];
        for (int i = 0; i < qualities.Length; i++)
        {
            // Only the last of the three, "Best", is on. The buttons are at x 531, 641 and 751,
            // each with its caption 26 to the right.
            stage.Put("choice", 531 + i * 110, 154).Get<Toggle>()!.value = i == 2;
            stage.Text(qualities[i], 557 + i * 110, 154, size: 25, pivot: UIWidget.Pivot.Left, width: 80);
        }
        stage.Put("slider", 678, 226).Get<Slider>()!.value = 0.7f;
        stage.Put("slider", 678, 298).Get<Slider>()!.value = 1;
        stage.Put("switch", 777, 370).Get<Toggle>()!.value = true;
        // No value is set here, so this switch keeps the state from its layout.
        stage.Put("switch", 777, 442);
        stage.Put("button_second", "Credits", 457, 552, 224, 74);
        stage.Put("button_primary", "Done", 713, 552, 232, 74);
    }

    private static void SeasonReward(DemoStage stage)
    {
        Frame(stage, "Season reward", 1254, 318, 642, 528, "plate_title_gold");
        Prize("gold3", "400", 1058);
        Prize("box_4", "1 chest", 1458);
        stage.Put("rays", 1255, 250);
        stage.Card(id: 2304, rarity: 2, color: 99, cost: 5, x: 1255, y: 248, width: 172);
        stage.Text("Moth Widow", 1256, 392, "title", 29);
        stage.Text("2 cards", 1256, 423, size: 23);
        stage.Put("button_primary", "Take all", 1255, 549, 252, 80);

        void Prize(string sprite, string text, float x)
        {
            SceneObject prize = stage.Put("reward", text, x, 280);
            // The path must exist in the "reward" layout. The `!` only quiets the compiler, and a
            // missing part would throw here.
            prize.Transform.Find("picture/icon")!.Obj.Get<UISprite>()!.spriteName = sprite;
        }
    }

    /// <returns>The close button of the popup, which is hidden.</returns>
    private static SceneObject Frame(DemoStage stage, string title, float x, float y, int width, int height, string plate)
    {
        SceneObject frame = stage.Put("popup", x, y, width, height);
        Transform bar = frame.Transform.Find("title")!;
        bar.Obj.Get<UISprite>()!.spriteName = plate;
        DemoStage.LabelOf(bar.Obj)!.text = title;
        SceneObject close = frame.Transform.Find("close")!.Obj;
        // Hidden by default, but returned, so that a caller can show it with one call.
        close.SetActive(false);
        return close;
    }
}
