/*
 * Puts small interface components on sheets, each with just enough wiring to be worked with the
 * mouse. Handicraft makes six sheets, and one Add method fills each of them through the nested
 * stage that Sheet returns. Shapes stands apart and shows two components that depend on the
 * window. Counters live in local variables that the handlers capture, so a new call of the demo
 * starts from 0.
 */
using System.Globalization;

namespace RuneClash.Ui;

/// <summary>Small components that layouts can use, to try out with the mouse.</summary>
internal static class HandicraftDemo
{
    private const string Faces = "face_1";

    [Demo]
    public static void Handicraft()
    {
        DemoStage stage = new();
        AddChoices(Sheet(stage, "Choices", 280, 240));
        AddGaps(Sheet(stage, "Touch one away", 800, 240));
        AddSteps(Sheet(stage, "Pull to the left", 1320, 240));
        AddCurve(Sheet(stage, "Past two points", 280, 660));
        AddGuest(Sheet(stage, "Another one", 800, 660));
        AddClip(Sheet(stage, "Told at its end", 1320, 660));
    }

    /// <summary>
    /// Two components that depend on the shape of the window: <see cref="LetterBoxSystem"/> and <see cref="UIPadDevicePositionConverter"/>.
    /// </summary>
    [Demo]
    public static void Shapes()
    {
        DemoStage stage = new();
        UISprite coin = stage.Sprite("gold", 300, 450, 120, 120, "ui/atlas/Ui_Reward");
        // The coin is switched off while the component is added, so it comes to life only after
        // OriginPosition is set.
        coin.Obj.SetActive(false);
        UIPadDevicePositionConverter place = coin.Obj.Add<UIPadDevicePositionConverter>();
        place.OriginPosition = coin.Transform.LocalPosition;
        coin.Obj.SetActive(true);

        SceneObject box = UiTree.Add(stage.Transform, "bars");
        // The inner edges of the four bars frame an area of 16 to 9: the side bars are 1000 wide
        // around 1300, so they end at 800, and the others are 1000 high around 950, so they end at
        // 450.
        LetterBoxSystem bars = box.Add<LetterBoxSystem>();
        (bars.leftSpr, bars.rightSpr) = (Bar(-1300, 0, 1000, 2000), Bar(1300, 0, 1000, 2000));
        (bars.topSpr, bars.bottomSpr) = (Bar(0, 950, 4000, 1000), Bar(0, -950, 4000, 1000));
        Button("Bars in", 650, true);
        Button("Bars out", 950, false);
        stage.Text("A window of 16 to 9 needs none.", 800, 330, "text_wood", width: 500);

        SceneObject Bar(float x, float y, int width, int height)
        {
            ColorBox bar = UiTree.Add(box.Transform, "bar").Add<ColorBox>();
            bar.color = new(0.13f, 0.06f, 0.05f);
            bar.depth = 50;
            bar.Transform.LocalPosition = new(x, y, 0);
            bar.Resize(width, height);
            return bar.Obj;
        }

        void Button(string text, float x, bool comeIn) =>
            stage
                .Put("button_second", text, x, 450, 260, 76)
                .Get<UIButton>()!
                .onClick.Add(() =>
                {
                    // Don't call `Init` earlier, because the window may get its final size only after the demo was created.
                    if (bars.type == LetterBoxSystem.Type.None)
                        bars.Init(stage.Transform.Obj.Below<SceneCamera>());
                    bars.Show(comeIn, 0.6f);
                });
    }

    /// <summary>
    /// Positions in the returned stage count from the middle of the sheet with y downwards, so -150
    /// puts the title near the top.
    /// </summary>
    private static DemoStage Sheet(DemoStage stage, string title, float x, float y)
    {
        SceneObject sheet = stage.Put("sheet", x, y, 490, 390);
        DemoStage inside = DemoStage.In(sheet.Transform);
        inside.Text(title, 0, -150, "title", 30, width: 440);
        return inside;
    }

    /// <summary>Three radio buttons, and a check box that enables a button.</summary>
    private static void AddChoices(DemoStage sheet)
    {
        for (int i = 0; i < 3; i++)
        {
            // The three share one radioButtonRoot, which makes them a group, and only the middle
            // one starts checked. The check box further down gets no root.
            UICustomCheckbox choice = Box("radio", -120 + i * 120, -60);
            (choice.radioButtonRoot, choice.startsChecked) = (sheet.Transform, i == 1);
        }
        SceneObject obj = sheet.Put("button_primary", 60, 80, 260, 80);
        ActionButton button = obj.Add<ActionButton>();
        int pressed = 0;
        button.uibutton = [obj.Get<UIButton>()!];
        button.widget = [obj.Get<UIWidget>()!];
        button.coll2D = [obj.Get<BoxArea>()!];
        button.textLabel = DemoStage.LabelOf(obj);
        button.Init("Press", () => button.textLabel.Write($"{++pressed}"));
        // The UIButton knows nothing of the action given to Init, so its click has to be passed on
        // to OnClick by hand.
        obj.Get<UIButton>()!.onClick.Add(button.OnClick);
        UICustomCheckbox usable = Box("check", -150, 80);
        (usable.startsChecked, usable.onStateChange) = (true, button.Active);

        UICustomCheckbox Box(string kind, float x, float y)
        {
            UISprite off = sheet.Sprite(kind + "_off", x, y, 64, 64);
            // The picture for the checked state is a child of the other one, so it moves with it,
            // and its higher depth draws it on top.
            UISprite on = DemoStage.In(off.Transform).Sprite(kind + "_on", 0, 0, 64, 64);
            (off.depth, on.depth) = (2, 3);
            off.Obj.Add<BoxArea>();
            UICustomCheckbox box = off.Obj.Add<UICustomCheckbox>();
            box.checkObject = on.Obj;
            return box;
        }
    }

    private static void AddGaps(DemoStage sheet)
    {
        UIReposition row = UiTree.Add(sheet.Transform, "row").Add<UIReposition>();
        row._columns = 3;
        row._pivot = UIWidget.Pivot.Top;
        row._cellAlignment = UIWidget.Pivot.Center;
        row._padding = new(10, 8);
        for (int i = 0; i < 6; i++)
        {
            // All faces start at the same point, because Play arranges them in the row.
            UISprite face = Face(DemoStage.In(row.Transform), i, 0, 0, 92);
            face.Obj.Add<BoxArea>();
            face.Obj.Add<UIButton>()
                .onClick.Add(() =>
                {
                    // Play has to follow the change, because it lays out the row again with the
                    // faces that are still active.
                    face.Obj.SetActive(false);
                    row.Play();
                });
            row.Add(face);
        }
        row.Transform.LocalPosition = new(0, 118, 0);
        row.Play();
        sheet
            .Put("button_second", "All", 0, 148, 200, 64)
            .Get<UIButton>()!
            .onClick.Add(() =>
            {
                // Going through the list of the row reaches the hidden faces too, since they were
                // only switched off and not removed.
                foreach (UIWidget face in row._list)
                    face.Obj.SetActive(true);
                row.Play();
            });
    }

    private static void AddSteps(DemoStage sheet)
    {
        SceneObject home = UiTree.Add(sheet.Transform, "home");
        UISprite face = Face(DemoStage.In(home.Transform), 0, 0, 0, 170);
        UILabel count = sheet.Text("0", 0, 140, "title", 44);
        face.Obj.Add<BoxArea>();
        ScrollLeftRight pull = face.Obj.Add<ScrollLeftRight>();
        (pull.monoEvent, pull.cellWidth) = (face.Obj.Add<MonoEvent>(), 110);
        int at = 0;
        pull.Init(() => Turn(-1), () => Turn(1));

        void Turn(int step)
        {
            at += step;
            face.spriteName = FaceOf(at);
            count.text = at.ToString(CultureInfo.InvariantCulture);
        }
    }

    private static void AddCurve(DemoStage sheet)
    {
        Vec3 from = new(-170, -110, 0);
        Vec3 to = new(170, -110, 0);
        Vec3[] points = [new(-150, 90, 0), new(150, 70, 0)];
        // The points are local positions with y upwards, while Sprite counts downwards, hence the
        // changed sign: a y of 90 is passed as -90.
        foreach (Vec3 point in points)
            sheet.Sprite("badge_dot", point.X, -point.Y, 26, 26);
        UISprite coin = sheet.Sprite("gold", from.X, -from.Y, 84, 84, "ui/atlas/Ui_Reward");
        coin.depth = 4;
        TweenBezirePosition way = TweenBezirePosition.Begin(coin.Obj, 1.6f, to);
        way.from = from;
        way.points = [.. points];
        way.style = TweenStyle.PingPong;
        way.ease = TweenEase.InOut;
    }

    /// <summary>The second picture slides in from below, as if it were new, while the ones after it make room.</summary>
    private static void AddGuest(DemoStage sheet)
    {
        SceneObject row = UiTree.Add(sheet.Transform, "guests");
        // Four faces, 110 apart, span 330 from the first centre to the last, so half of that to
        // the left centres the row.
        row.Transform.LocalPosition = new(-165, 0, 0);
        row.Add<Panel>().depth = 2;
        WrapList guests = row.Add<WrapList>();
        guests.itemSize = 110;
        guests.isHorizontal = true;
        // The highest index has to match the four faces made below, 0 to 3.
        guests.maxIndex = 3;
        for (int i = 0; i < 4; i++)
            Face(DemoStage.In(row.Transform), i, 0, 0, 96);
        guests.SortByPosition();
        UIInsertTweenComponent arrival = sheet.Transform.Obj.Add<UIInsertTweenComponent>();
        (arrival.movement, arrival.wrapContent) = (ScrollMovement.Horizontal, guests);
        sheet.Put("button_second", "Let one in", 0, 140, 260, 72).Get<UIButton>()!.onClick.Add(() => arrival.onPlay(1));
    }

    private static void AddClip(DemoStage sheet)
    {
        SceneObject face = sheet.Put("demo/turning", 0, -20);
        UILabel told = sheet.Text("0", 150, -20, "title", 44, width: 120);
        int times = 0;
        // The count goes up when the clip reports its end, not at the click that starts it.
        face.Get<UIAnimationFinished>()!._onFinished.Add(() => told.text = $"{++times}");
        sheet.Put("button_second", "Turn", 0, 140, 200, 72).Get<UIButton>()!.onClick.Add(face.Get<AnimationClick>()!.OnPlay);
    }

    private static UISprite Face(DemoStage stage, int index, float x, float y, int size)
    {
        UISprite face = stage.Sprite(FaceOf(index), x, y, size, size);
        face.depth = 3;
        return face;
    }

    /// <summary>
    /// In C# the remainder of a negative number is not positive, so 5 is added before the second
    /// remainder. Index -1 gives -1, then 4, then the digit 5, and so face_1501, while index 0
    /// gives face_1101.
    /// </summary>
    private static string FaceOf(int index) => $"{Faces}{(((index % 5) + 5) % 5) + 1}01";
}
