/*
 * Writes JSON, CSV and text files into the assets folder and checks what the engine makes of them:
 * object trees, data assets, text assets and scenes. Each test writes its files first, loads them
 * by name, and compares the result or the messages in `Complaints`. `Panel1` has members of many
 * types for the popup and frame documents to fill. The popup uses the frame, so `WriteFrame` has
 * to run along with `WritePopup`. Requests, scene changes, releases and reloads are finished by
 * `Engine.Step`, so those tests step the engine before they look.
 */
using System.IO;

namespace Gantry.Tests;

public sealed class DocumentTests : EngineTest
{
    /// <summary>
    /// A document may give a mood by name or by number: the popup says "Merry" for its own panel
    /// and 1 for the panel of the frame, and both are expected to arrive as `Merry`.
    /// </summary>
    public enum Mood
    {
        Calm,
        Merry,
    }

    [Authored]
    public sealed class Row
    {
        public SceneObject? Top;
        /// <summary>
        /// The first row of the popup says 3.0, which is accepted because it has no fraction. The
        /// empty second row keeps 7.
        /// </summary>
        public int Count = 7;
        /// <summary>
        /// No document here names this member, so its initial value shows that loading leaves
        /// unnamed members alone.
        /// </summary>
        public string NotGiven = "kept";
    }

    public sealed class Panel1 : Component
    {
        public Probe? title;
        public SceneObject?[] frames = [];
        public List<Row> rows = [];
        public KeyCurve? rise;
        public Color tint;
        public Mood mood;
        public int whole;
        public Vec3 place;
        /// <summary>
        /// A text member takes "#title" literally, while `title` and `frames` read the same form as
        /// a reference.
        /// </summary>
        public string hash = "";
        public HandlerList onClick = new();
        public Component? stranger;
        /// <summary>
        /// Tells which handlers ran on this very component, so a call that reaches the wrong copy
        /// of a tree shows up in the wrong list.
        /// </summary>
        public readonly List<string> Told = [];

        /// <summary>
        /// The popup writes "width", so names are matched without regard to case.
        /// </summary>
        [Authored]
        public float Width { get; set; }

        /// <summary>
        /// The copy test changes this on the living panel and expects the twin to show the initial
        /// value again.
        /// </summary>
        public object match = "never copied";

        /// <summary>
        /// The attribute lets a document name the method: this one is private and still found,
        /// while the public `Unmarked` is refused. The popup gives 2 for `number` and "$sender" for
        /// the argument that is passed to `Run`.
        /// </summary>
        [TrellisEventHandler]
        private void OnPick(int number, Component sender) => Told.Add($"{number} {sender.Obj.Name}");

        [TrellisEventHandler]
        public void OnOk() => Told.Add("ok");

        public void Unmarked() => Told.Add("!");
    }

    /// <summary>
    /// The path is relative to the assets folder. The directory has to be made first, because
    /// `File.WriteAllText` doesn't create it.
    /// </summary>
    private void Write(string path, string text)
    {
        string file = Path.Combine(Folders.Assets, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    /// <summary>
    /// In "change", a key such as "gem:pos" reaches the object with that id inside the used
    /// document, while "Panel1.mood" without an id changes the root of that document.
    /// </summary>
    private void WritePopup() =>
        Write(
            "ui/Popup.json",
            """
            {
              "name": "Popup", "id": "me", "layer": "UI",
              "Panel1": {
                "title": "#title", "frames": [null, "#f1", "#f1/gem"], "rise": [[0, 0], [1, 30]], "tint": "ff000080", "mood": "Merry",
                "rows": [{ "Top": "#title", "Count": 3.0 }, {}], "whole": 1.0, "place": [1, 2], "hash": "#title", "width": 4.5,
                "onClick": [["#me.OnOk"], ["#me.OnPick", 2, "$sender"]], // comments and trailing commas are fine
              },
              "children": [
                { "id": "title", "pos": [0, 150], "rot": 90, "Probe": { "enabled": false } },
                { "id": "f1", "active": false, "use": "@ui/common/frame", "change": { "gem:Panel1.whole": 5, "gem:pos": [3, 0], "Panel1.mood": 1 } },
              ],
            }
            """
        );

    /// <summary>
    /// Both panels set `whole`, but the popup changes only that of `gem`, so a change that lands on
    /// the wrong object is noticed.
    /// </summary>
    private void WriteFrame() =>
        Write(
            "ui/common/Frame.json",
            """
            { "name": "Frame", "Panel1": { "whole": 1, "stranger": "#gem" }, "children": [{ "id": "gem", "Panel1": { "whole": 2, "hash": "own" } }] }
            """
        );

    [Fact]
    public void A_document_becomes_a_tree_with_all_its_members()
    {
        WriteFrame();
        WritePopup();
        SceneObject popup = Engine.Copy(Assets.Load<Blueprint>("UI/popup.prefab")!);

        Panel1 panel = popup.Get<Panel1>()!;
        Transform title = popup.Transform.Find("title")!;
        Transform frame = popup.Transform.Find("f1")!;
        Assert.Equal((title.Obj.Get<Probe>(), false), (panel.title, panel.title!.Enabled));
        // The null entry keeps its place in the array, and "#f1/gem" leads through `f1` to an id
        // of the used document.
        Assert.Equal([null, frame.Obj, frame.Find("gem")!.Obj], panel.frames);
        Assert.Equal([(title.Obj, 3, "kept"), (null, 7, "kept")], panel.rows.Select(row => (row.Top, row.Count, row.NotGiven)));
        // Halfway between the keys (0, 0) and (1, 30) the curve gives 15.
        Assert.Equal(15, panel.rise!.At(0.5f));
        // The last two digits of "ff000080" are the alpha, 0x80 = 128. A place of two numbers gets
        // 0 for Z.
        Assert.Equal(
            (Color.From255(255, 0, 0, 128), Mood.Merry, 1, new Vec3(1, 2, 0), "#title", 4.5f),
            (panel.tint, panel.mood, panel.whole, panel.place, panel.hash, panel.Width)
        );
        // A single number for "rot" turns around Z. The angle is rounded because it is read back
        // as a float.
        Assert.Equal((new Vec3(0, 150, 0), 90), (title.LocalPosition, MathF.Round(title.LocalEuler.Z)));

        // The popup uses the document `Frame.json`. References in that document still point into it, and `change` in the popup replaces
        // some of its values.
        Panel1 gem = frame.Find("gem")!.Obj.Get<Panel1>()!;
        Assert.Equal(
            (gem, Mood.Merry, 1),
            (frame.Obj.Get<Panel1>()!.stranger, frame.Obj.Get<Panel1>()!.mood, frame.Obj.Get<Panel1>()!.whole)
        );
        // `whole` comes from the popup and `hash` from the frame. `gem` is inactive only because
        // its parent `f1` is, and its layer comes from the root of the popup.
        Assert.Equal((5, "own", new Vec3(3, 0, 0), false), (gem.whole, gem.hash, gem.Transform.LocalPosition, gem.Obj.Active));
        Assert.Equal("UI", Layers.NameOf(gem.Obj.Layer));

        panel.onClick.Run(panel.title);
        Assert.Equal(["ok", "2 title"], panel.Told);
        Assert.Empty(Complaints);
    }

    [Fact]
    public void A_copy_of_a_living_tree_takes_present_values_and_points_into_itself()
    {
        WriteFrame();
        WritePopup();
        SceneObject popup = Engine.Copy(Assets.Load<Blueprint>("ui/popup")!);
        Panel1 panel = popup.Get<Panel1>()!;
        // This panel lies outside the copied tree, so references to it and handlers on it have to
        // stay as they are in the copy.
        Panel1 outside = Engine.New("outside").Add<Panel1>();
        panel.whole = 99;
        panel.match = "the match";
        panel.stranger = outside;
        panel.onClick.Add(panel.OnOk);
        panel.onClick.Add(outside.OnOk);

        SceneObject copy = Engine.Copy(popup);
        Panel1 twin = copy.Get<Panel1>()!;
        Assert.Equal((99, "never copied", outside), (twin.whole, twin.match, twin.stranger));
        // The reference inside the list leads to the title of the copy, and changing a row of the
        // twin must not reach the row of the first panel.
        Assert.Equal(copy.Transform.Find("title")!.Obj, twin.rows[0].Top);
        twin.rows[0].Count = 1;
        Assert.Equal(3, panel.rows[0].Count);
        // The twin has the two handlers of the document and the two added above. The added
        // `panel.OnOk` now runs on the twin, `outside.OnOk` still runs on `outside`, and the first
        // panel hears nothing.
        twin.onClick.Run(twin.title);
        Assert.Equal(["ok", "2 title", "ok"], twin.Told);
        Assert.Equal(["ok"], outside.Told);
        Assert.Empty(panel.Told);
    }

    [Fact]
    public void Each_fault_in_a_document_is_logged_once_with_its_line_and_the_rest_is_loaded()
    {
        Write(
            "ui/bad.json",
            """
            { "id": "me",
              "Panel1": { "witdh": 3,
                "whole": 1.5,
                "mood": "Mery", "tint": "red",
                "title": "#titel",
                "onClick": [["#me.Unmarked"], ["#me.OnOkk"]],
                "frames": ["#me", 4],
                "hash": "loaded" },
              "Pannel1": {},
              "children": [{ "id": "title", "use": "@ui/bad" }, { "name": "last" }] }
            """
        );
        // The root of the template is examined directly, without a copy, so the complaints come
        // from loading alone.
        SceneObject root = Assets.Load<Blueprint>("ui/bad")!.Root;

        // The order is part of the check: the unknown component and the failed "use" come before
        // the faults in members, although they stand further down in the file.
        Assert.Equal(
            [
                "ui/bad(9), me: there is no component \"Pannel1\"; did you mean 'Panel1'?",
                "ui/bad(10), me: there is no document \"ui/bad\", or it leads back to this one",
                "ui/bad(2), me: Panel1 has no member \"witdh\"; did you mean 'Width'?",
                "ui/bad(3), me: 1.5 is no whole number.",
                "ui/bad(4), me: \"Mery\" is no Mood; did you mean 'Merry'?",
                "ui/bad(4), me: \"red\" is no colour: write \"rrggbb\" or \"rrggbbaa\".",
                "ui/bad(5), me: there is no id \"titel\"; did you mean 'title'?",
                "ui/bad(6), me: \"me\" has no marked method \"Unmarked\" for 0 arguments",
                "ui/bad(6), me: \"me\" has no marked method \"OnOkk\" for 0 arguments; did you mean 'OnOk'?",
                "ui/bad(7), me: 4 is no reference: write \"#id\".",
            ],
            Complaints
        );
        // Faulty values are skipped without losing their surroundings: `frames` still has two
        // entries for ["#me", 4], and the child whose "use" failed still exists, so "last" is at
        // index 1.
        Assert.Equal(("loaded", 2, "last"), (root.Get<Panel1>()!.hash, root.Get<Panel1>()!.frames.Length, root.Transform[1].Obj.Name));
    }

    public sealed class Config : DataAsset
    {
        public Color fog;
        public List<float> steps = [];
    }

    [Theory]
    [InlineData("""{ "name": "x", """, "line 1:")]
    [InlineData("{\n\n\"a\": 1 \"b\": 2 }", "line 3:")]
    [InlineData("", "line 1:")]
    public void A_damaged_file_is_named_once_with_its_line(string text, string place)
    {
        Write("game/broken.json", text);
        // `mayMiss` doesn't silence a damaged file: the result is null, and there is still one
        // complaint.
        Assert.Null(Assets.Load<Blueprint>("game/broken", mayMiss: true));
        string line = Assert.Single(Complaints);
        Assert.Contains(Path.Combine("game", "broken.json"), line);
        Assert.Contains(place, line);
    }

    [Fact]
    public void Assets_are_found_by_kind_whatever_their_case_and_come_later_on_request()
    {
        Write("game/GameConfiguration.json", """{ "Config": { "fog": "0102ff", "steps": [1, 2.5] } }""");
        // Two files share a name here and both are text assets, so the extension in the request
        // has to decide between them.
        Write("logics/table/unit.csv", "\uFEFFID,NAME\n1,Wax Stub\n");
        Write("logics/table/unit.json", "{}");

        Config config = Assets.Load<Config>("Game/gameconfiguration.asset")!;
        Assert.Equal((Color.From255(1, 2, 255), 2.5f), (config.fog, config.steps[1]));
        // Another spelling without the extension gives the same instance, so the asset isn't read
        // into a second object.
        Assert.Same(config, Assets.Load<Config>("game/GameConfiguration"));
        Assert.StartsWith("ID,", Assets.Load<TextAsset>("logics/table/UNIT.csv")!.Text);
        Assert.Equal("{}", Assets.Load<TextAsset>("logics/table/unit.json")!.Text);

        AssetRequest<TextAsset> request = Assets.Request<TextAsset>("logics/table/none");
        string told = "";
        // The callback is registered before the step that ends the request. A missing asset ends
        // it too, with a null `Asset` and one complaint.
        request.WhenDone(() => told = "ended");
        Assert.False(request.IsDone);
        Engine.Step(Tick);
        Assert.True(request.IsDone && request.Asset == null && told == "ended");
        Assert.StartsWith("There is no TextAsset \"logics/table/none\"", Assert.Single(Complaints));
    }

    [Fact]
    public void Scenes_come_and_go_in_the_order_asked_with_their_objects()
    {
        Write(
            "_Scenes/main.json",
            """{ "children": [{ "id": "hub", "Panel1": { "stranger": "#eye" } }, { "id": "eye", "Panel1": {} }] }"""
        );
        Write("_Scenes/game.json", """{ "children": [{ "name": "field" }] }""");
        Operation main = Engine.Scenes.Load("_Scenes/main");
        // Both loads are asked for before any step, and one step finishes them in the order asked.
        Operation game = Engine.Scenes.Load("_Scenes/game");
        Assert.False(main.IsDone);
        Engine.Step(Tick);

        Assert.True(main.IsDone && game.IsDone);
        Assert.Equal(["main", "game"], Engine.Scenes.Loaded.Select(scene => scene.Name));
        List<Panel1> panels = Engine.FindAll<Panel1>();
        Assert.Equal((2, panels[1]), (panels.Count, panels[0].stranger));

        SceneObject lent = Engine.New("lent");
        SceneObject kept = Engine.New("kept");
        Engine.Keep(kept);
        // The second panel came with `main` but now hangs under `lent`, so it shares the fate of
        // its new parent.
        panels[1].Transform.SetParent(lent.Transform, false);
        Engine.Scenes.Load("_Scenes/main");
        Engine.Scenes.Unload("_Scenes/game");
        Engine.Step(Tick);

        // Loading adds a scene, even one that is loaded already: main, game, main without `game`
        // leaves main twice. The first `main` is untouched, so its panel lives on. `lent` goes
        // with `game`, while `Keep` preserves `kept`.
        Assert.Equal(["main", "main"], Engine.Scenes.Loaded.Select(scene => scene.Name));
        Assert.True(kept.IsAlive() && panels[0].IsAlive());
        Assert.False(lent.IsAlive() || panels[1].IsAlive());
    }

    [Fact]
    public void A_changed_file_is_loaded_again_with_all_documents_that_use_it()
    {
        WriteFrame();
        WritePopup();
        Blueprint before = Assets.Load<Blueprint>("ui/popup")!;
        List<string> changed = [];
        Assets.Changed += changed.AddRange;
        // Watching has to begin before the file is written, or the change would go unnoticed.
        Assets.Watch();
        Write("ui/common/Frame.json", """{ "name": "Frame", "Panel1": {}, "children": [{ "id": "gem", "Panel1": { "hash": "new" } }] }""");
        // News of the change comes from the file system at a time of its own, so this waits up to
        // 200 rounds of at least about 10 ms and stops at the first report.
        for (int i = 0; i < 200 && changed.Count == 0; i++)
        {
            System.Threading.Thread.Sleep(10);
            Engine.Step(Tick);
        }
        Assert.Contains("ui/common/Frame", changed);
        Blueprint after = Assets.Load<Blueprint>("ui/popup")!;
        // Only the frame was written, yet the popup has to be a new template, because it contains
        // the content of the frame.
        Assert.NotSame(before, after);
        Assert.Equal("new", after.Root.Transform.Find("f1/gem")!.Obj.Get<Panel1>()!.hash);
    }

    [Fact]
    public void Only_assets_that_are_in_use_survive_a_release()
    {
        Write("a.txt", "a");
        Write("b.txt", "b");
        Write("c.json", """{ "name": "C" }""");
        TextAsset held = Assets.Load<TextAsset>("a")!;
        SceneObject objectOfTemplate = Assets.Load<SceneObject>("c")!;
        // The weak reference doesn't keep "b" alive, whereas `held` and `objectOfTemplate` are
        // used again below and therefore stay reachable during the release.
        WeakReference loose = Loose();
        Operation release = Assets.ReleaseUnused();
        Engine.Step(Tick);
        Assert.True(release.IsDone);
        Assert.Same(held, Assets.Load<TextAsset>("a"));
        // Holding just the root object of a template is enough to keep the template.
        Assert.Same(objectOfTemplate, Assets.Load<SceneObject>("c"));
        Assert.False(loose.IsAlive);

        // Without inlining, the strong reference to the asset stays in the frame of this function
        // and is gone when it returns. Inlined, it could linger in the test and keep the asset
        // alive.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        static WeakReference Loose() => new(Assets.Load<TextAsset>("b"));
    }
}
