/*
 * Shows what sprites, panels and labels can draw, and how a mesh can be sorted in between widgets.
 * Pictures sets out one captioned sample after another, with two local functions for the fills and
 * the captions. Between passes the render queue of a widget's draw call on to the material of the
 * mesh whenever that widget reports that it is rendered. The demos share the stage helpers and
 * constants, but no state.
 */
namespace RuneClash.Ui;

/// <summary>Demos of sprites, panels and labels, and of a mesh between two widgets.</summary>
internal static class PictureDemo
{
    private const string Reward = "ui/atlas/Ui_Reward";
    private const string Cards = "ui/atlas/Ui_Card_01";

    [Demo]
    public static void Pictures()
    {
        DemoStage stage = new();
        stage.Put("sheet", 800, 450, 1500, 860);

        Caption("simple", 180, 60);
        stage.Sprite("card_2304", 180, 180, 150, 200, Cards);
        Caption("sliced", 460, 60);
        stage.Sprite("panel_brass", 460, 180, 330, 200, kind: UISprite.Kind.Sliced);
        Caption("tiled", 760, 60);
        stage.Sprite("gem", 760, 180, 200, 200, Reward, UISprite.Kind.Tiled);
        Caption("gradient", 1010, 60);
        UISprite shaded = stage.Sprite("box_3", 1010, 180, 200, 178, Reward);
        shaded.gradient = true;
        shaded.topColor = Color.White;
        shaded.bottomColor = Color.From255(0x41, 0x21, 0x7e);
        Caption("turned, mirrored", 1320, 60);
        stage.Sprite("box_5", 1230, 180, 160, 142, Reward).Transform.LocalEuler = new(0, 0, 20);
        stage.Sprite("ticket", 1410, 180, 150, 150, Reward).Transform.LocalScale = new(-1, 1, 1);

        (string Name, UISprite.FillDirection Direction, bool Inverted)[] fills =
        [
            ("from the left", UISprite.FillDirection.LeftToRight, false),
            ("from the right", UISprite.FillDirection.RightToLeft, false),
            ("from below", UISprite.FillDirection.BottomToTop, false),
            ("from above", UISprite.FillDirection.TopToBottom, false),
            ("round", UISprite.FillDirection.Radial, false),
            ("round, inverted", UISprite.FillDirection.Radial, true),
        ];
        // Each way of filling is shown twice, on a square badge and on a bar below it. The columns
        // are 244 apart, so the sixth is at 190 + 5 * 244 = 1410.
        for (int i = 0; i < fills.Length; i++)
        {
            float x = 190 + i * 244;
            Caption(fills[i].Name, x, 330);
            Fill(stage.Sprite("mode_rank", x, 420, 130, 130, kind: UISprite.Kind.Filled), i);
            stage.Sprite("gauge_bg", x, 520, 200, 34, kind: UISprite.Kind.Sliced);
            Fill(stage.Sprite("gauge_own", x, 520, 200, 34, kind: UISprite.Kind.Filled), i);
        }

        Caption("a panel that clips, with soft edges", 330, 590);
        SceneObject window = UiTree.Add(stage.Transform, "window");
        // LocalPosition counts from the centre with y upwards, so the stage position (330, 720)
        // becomes (-470, -270).
        window.Transform.LocalPosition = new(330 - 800, 450 - 720, 0);
        Panel panel = window.Add<Panel>();
        panel.depth = 1;
        panel.clips = true;
        panel.clipRegion = new(0, 0, 440, 180);
        panel.clipSoftness = new(40, 20);
        // The cards are 150 apart, from -225 to 225. The clip region ends at 220 on both sides, so
        // the outer two are cut.
        DemoStage.In(window.Transform).Row(["card_2101", "card_2203", "card_2402", "card_2505"], -225, 0, 150, 140, 187, Cards);

        Caption("a faded group", 820, 590);
        SceneObject group = stage.Card(2107, 2, 1, 2, 740, 720, 130);
        // Alpha is set on the top widget only, to show how it acts on the whole card. The same
        // card beside it is left as it was, to compare.
        group.Get<UIWidget>()!.alpha = 0.35f;
        stage.Card(2107, 2, 1, 2, 900, 720, 130);

        Caption("letter by letter", 1280, 590);
        UILabel typed = stage.Text(
            "The kettle whistles twice. Somebody has moved the Heralds while we slept.",
            1280,
            700,
            size: 27,
            width: 380
        );
        (typed.height, typed.alignment) = (130, UILabel.Alignment.Left);
        typed.Obj.Add<Typewriter>();

        // Looks up the direction in fills by index. The amount is 0.7 everywhere, so that only the
        // way of filling differs.
        void Fill(UISprite sprite, int way) =>
            (sprite.fillDirection, sprite.inverted, sprite.fillAmount) = (fills[way].Direction, fills[way].Inverted, 0.7f);

        void Caption(string text, float x, float y) => stage.Text(text, x, y, "title", 24, width: 440);
    }

    /// <summary>
    /// Draws a mesh between two widgets. The mesh takes its render queue from a third, almost invisible widget, whose depth is between
    /// theirs.
    /// </summary>
    [Demo]
    public static void Between()
    {
        DemoStage stage = new();
        stage.Put("sheet", 800, 450, 900, 500);
        stage.Sprite("box_3", 800, 450, 300, 260, Reward).depth = 20;

        SceneObject obj = UiTree.Add(stage.Transform, "sheet of red");
        obj.Transform.LocalPosition = new(100, 50, 0);
        MeshView red = obj.Add<MeshView>();
        red.Mesh = Mesh.NewQuad("red", 400, 100);
        red.Materials = [new Material(Shader.Find("Unlit/Transparent Colored")) { Color = Color.From255(0xcf, 0x43, 0x2f) }];

        ColorBox place = UiTree.Add(stage.Transform, "place").Add<ColorBox>();
        (place.depth, place.color) = (10, new Color(1, 1, 1, 0.01f));
        // The queue comes from the draw call of the widget, so it is copied when the widget is
        // rendered and not during the set-up. Without this the material would keep its own queue,
        // and the depth of the widget would have no effect on the mesh.
        place.onRender = _ => red.Materials[0].RenderQueue = place.drawCall!.renderQueue;
    }
}
