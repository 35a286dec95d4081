using System.Collections;
using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>Plays the scenes from which the films of the game are recorded. See content/films/README.md.</summary>
internal sealed class FilmDemo : Component
{
    /// <summary>Approximate seconds from the start of a demo to the first recorded frame, if <c>--after</c> isn't set.</summary>
    private const float Before = 0.6f;

    private static readonly Color Night = new(0.04f, 0.05f, 0.13f, 0.66f);

    private readonly List<SceneObject> set = [];
    private IEnumerator? story;

    /// <summary>The opening film, which tells the story of the game.</summary>
    [Demo]
    public static void Opening() => Play(static film => film.TellOpening());

    /// <summary>The publisher's film, which the logo scene shows.</summary>
    [Demo]
    public static void Velmora() => Play(static film => film.TellVelmora());

    /// <summary>
    /// The background of the title screen. It is repeated without a visible break: after eight seconds, the first frame follows again.
    /// </summary>
    [Demo]
    public static void Title() => Play(static _ => TellTitle());

    /// <summary>A Herald in action, shown while content is being downloaded. The environment variable HERALD chooses him.</summary>
    [Demo]
    public static void Herald() => Play(static film => film.TellHerald(Environment.GetEnvironmentVariable("HERALD") ?? "maud-carillon"));

    /// <summary>The opening film as the player sees it, with subtitles.</summary>
    [Demo]
    public static void Story() => LobbyDemos.Enter(static _ => Open());

    /// <summary>The question that a new player gets when he skips the opening film.</summary>
    [Demo]
    public static void StorySkipped() => LobbyDemos.Enter(static lobby => lobby.RunRoutine(Leave()));

    protected override IEnumerator? HookFirstRun() => story;

    private static void Open() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupFullscreenVideo>(static window =>
            window.GetUI<PopupFullscreenVideo>()?.Refresh(PopupFullscreenVideo.VideoEnum.Worldview_Tutorial, null)
        );

    private static IEnumerator Leave()
    {
        Open();
        yield return Wait.Seconds(0.4f);
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupFullscreenVideo>()?.GetUI<PopupFullscreenVideo>()?.OnSkipClick();
    }

    private static void Play(Func<FilmDemo, IEnumerator> tell)
    {
        FilmDemo film = Engine.New("film").Add<FilmDemo>();
        film.story = tell(film);
    }

    private IEnumerator TellOpening()
    {
        // Scene 1: the board at night. A candle is lit, and the pieces wake up.
        SetTable(new Vec3(-1, 0, 0), 27, 62);
        SceneObject[] pieces = [.. PutPieces()];
        ColorBox dark = Cover(Night);
        yield return Wait.Seconds(Before + 2.4f);
        for (int i = 1; i <= 4; i++)
        {
            dark.alpha = Night.A * (1 - i / 4f);
            yield return Wait.Seconds(0.06f);
        }
        foreach (SceneObject piece in pieces)
        {
            Act(piece, "victory");
            yield return Wait.Seconds(0.08f);
        }
        yield return Wait.Seconds(0.5f);

        // Scene 2: the pieces find out that they can move.
        SetTable(new Vec3(1.6f, 0.4f, 0.5f), 25, 28);
        SceneObject[] friends =
        [
            // model, x, z, direction in degrees, size
            Put("thimble-watch", 3, -4.4f, 70, 1.9f),
            Put("acorn-squire", 5, -1.6f, 100, 1.9f),
            Put("glass-hen", 3.4f, 1.4f, 110, 1.8f),
            Put("wax-stub", 5.6f, 3.6f, 120, 1.8f),
            Put("puddle-skater", 2, 5.4f, 110, 1.9f),
        ];
        for (int i = 0; i < friends.Length; i++)
        {
            Act(friends[i], i == 2 ? "cast" : "victory");
            yield return Wait.Seconds(0.3f);
        }
        foreach ((int i, float z) in (ReadOnlySpan<(int, float)>)[(0, 3), (3, -3.4f)])
            Walk(friends[i], new Vec3(i == 0 ? 6.6f : 7, 0, z), 1.5f);
        yield return Wait.Seconds(1.7f);

        // Scene 3: the five Heralds.
        SetTable(new Vec3(-3, 0, 0), 27, 60);
        string[] heralds = ["corvin-isinglass", "mother-tallowick", "maud-carillon", "brask-emberlath", "yarrow-mund"];
        SceneObject[] five = new SceneObject[heralds.Length];
        for (int i = 0; i < five.Length; i++)
        {
            // They stand in an arc, two on each side of the middle one.
            float side = i - 2;
            five[i] = Put(heralds[i], 7 - 0.35f * side * side, 6.6f * side, 90 + 9 * side, 3.2f);
        }
        yield return Wait.Seconds(0.3f);
        foreach (int i in (int[])[2, 1, 3, 0, 4])
        {
            Act(five[i], "cast");
            yield return Wait.Seconds(0.42f);
        }
        yield return Wait.Seconds(0.9f);

        // Scene 4: a battle, in which a tower falls.
        SetTable(new Vec3(1.4f, 0, 2), 36, 44);
        SceneObject tower = Put("side-tower", 2.4f, 12, 160, 2.1f, Side.Enemy);
        string[] army = ["oak-squire", "kettle-drummer", "rivet-ram", "doorstep-warden"];
        SceneObject[] own = [.. army.Select((model, i) => Put(model, i * 3 - 2, -9 - i % 2 * 2.6f, 0, 2))];
        SceneObject[] foes =
        [
            .. ((string[])["wick-rat", "fuse-imp", "twice-lit-monk"]).Select(
                (model, i) => Put(model, i * 3.6f - 1, 8 - i % 2 * 1.4f, 180, 1.9f, Side.Enemy)
            ),
        ];
        for (int i = 0; i < own.Length; i++)
            Walk(own[i], new Vec3(i * 3 - 2, 0, 2.6f + i % 2), 1.5f);
        for (int i = 0; i < foes.Length; i++)
            Walk(foes[i], new Vec3(i * 3.6f - 1, 0, 5.8f), 0.9f);
        yield return Wait.Seconds(1.5f);
        foreach (SceneObject fighter in own.Concat(foes))
            Act(fighter, "attack");
        yield return Wait.Seconds(0.6f);
        foreach (SceneObject fallen in foes)
            Act(fallen, "die");
        foreach (SceneObject fighter in own)
            Act(fighter, "attack");
        yield return Wait.Seconds(0.55f);
        Vec3 place = tower.Transform.Position;
        Drop(tower);
        Put("side-tower-ruined", place.X, place.Z, 160, 2.1f, Side.Enemy);
        if (Stage.ShowEffect("effects/collapse-red", place, 1) is { } dust)
            set.Add(dust.Obj);
        foreach (SceneObject winner in own)
            Act(winner, "victory");
        yield return Wait.Seconds(1.3f);

        // Scene 5: a Herald invites the player.
        SetTable(new Vec3(1.2f, 1.6f, 0.4f), 23, 33);
        SceneObject maud = Put("maud-carillon", 5, -1.4f, 78, 3.1f);
        Put("thimble-watch", 5.5f, 3, 100, 1.7f);
        yield return Wait.Seconds(0.5f);
        Act(maud, "cast");
        yield return Wait.Seconds(1.3f);
        Act(maud, "victory");
        yield return Wait.Seconds(30);
    }

    private IEnumerator TellHerald(string model)
    {
        SetTable(new Vec3(1.5f, 1.9f, 0), 34, 30);
        SceneObject herald = Put(model, 2, 0, 90, 2.6f);
        yield return Wait.Seconds(Before + 0.4f);
        foreach ((string clip, float seconds) in ((string, float)[])[("cast", 1.1f), ("attack", 0.7f), ("attack", 0.7f), ("victory", 30)])
        {
            Act(herald, clip);
            yield return Wait.Seconds(seconds);
        }
    }

    /// <summary>
    /// One Herald after the other greets. The others don't move at all, so that little changes from frame to frame and the film stays
    /// small.
    /// </summary>
    private static IEnumerator TellTitle()
    {
        const float length = 8;
        const float blend = 0.15f;
        ClipPlayer[] heralds = [.. PhotographDemo.SetHeralds().Select(static herald => herald.Get<ClipPlayer>()!)];
        foreach (ClipPlayer herald in heralds)
            if (herald["idle"] is { } breath)
                breath.Speed = 0;
        (int Who, string Clip)[] greetings = [(2, "victory"), (0, "cast"), (3, "victory"), (1, "cast"), (4, "victory")];
        double due = Clock.Now;
        for (int i = 0; ; i = (i + 1) % greetings.Length)
        {
            (int who, string clip) = greetings[i];
            heralds[who].CrossFade(clip, blend);
            double end = due + Math.Min(heralds[who].Length(clip), length / greetings.Length) - blend;
            due += length / greetings.Length;
            while (Clock.Now < end)
                yield return null;
            heralds[who].CrossFade("idle", blend);
            while (Clock.Now < due)
                yield return null;
        }
    }

    private IEnumerator TellVelmora()
    {
        Stage.AddCamera(new Vec3(0, 4.2f, 0), 14, 30, -90, 24).ClearColor = new Color(0.1f, 0.07f, 0.06f);
        Transform front = UiRoot.NewStage("front");
        front.Obj.Below<SceneCamera>()!.ClearsColor = false;
        UILabel name = UiTree.Add(front, Assets.Load<Blueprint>("ui/common/title_wood")!).Get<UILabel>()!;
        (name.text, name.fontSize) = ("Velmora", 130);
        name.Resize(900, 180);
        name.Transform.LocalPosition = new(0, 70, 0);
        SceneObject guard = Put("thimble-watch", 0, -13, 0, 1.9f);
        yield return Wait.Seconds(Before);
        Walk(guard, new Vec3(0, 0, 0), 1);
        yield return Wait.Seconds(1);
        guard.Transform.Euler = new(0, 90, 0);
        Act(guard, "victory");
        yield return Wait.Seconds(30);
    }

    private IEnumerable<SceneObject> PutPieces()
    {
        (string Model, float X, float Z, float Size)[] armies =
        [
            ("main-tower", -3, 16, 1.9f),
            ("side-tower", 4, 12.5f, 1.9f),
            ("oak-squire", 6, 6.4f, 2.2f),
            ("acorn-squire", 3.4f, 4.6f, 2),
            ("thimble-watch", 8.6f, 4, 2),
        ];
        foreach ((string model, float x, float z, float size) in armies)
        {
            yield return Put(model, x, -z, 20, size);
            yield return Put(model, x, z, 160, size, Side.Enemy);
        }
    }

    /// <summary>Removes all objects of the last scene, and prepares the next one.</summary>
    /// <param name="down">The angle at which the camera looks down, in degrees.</param>
    private void SetTable(Vec3 aim, float down, float distance)
    {
        foreach (SceneObject each in set)
            Engine.DestroyNow(each);
        set.Clear();
        set.Add(Engine.Copy(Assets.Load<Blueprint>("maps/plane_1")!, Vec3.Zero, Quat.Identity));
        set.Add(Stage.AddCamera(aim, down, distance, -90, 24).Obj);
    }

    private SceneObject Put(string model, float x, float z, float turn, float size, Side side = Side.Own)
    {
        SceneObject figure = Stage.Place("models/" + model, new Vec3(x, 0, z), turn, size, side)!;
        set.Add(figure);
        return figure;
    }

    private void Drop(SceneObject figure)
    {
        set.Remove(figure);
        Engine.DestroyNow(figure);
    }

    private ColorBox Cover(Color color)
    {
        Transform front = UiRoot.NewStage("cover");
        front.Obj.Below<SceneCamera>()!.ClearsColor = false;
        ColorBox box = Engine.New("box", front).Add<ColorBox>();
        box.color = color;
        box.Resize(2400, 1200);
        set.Add(front.Obj);
        return box;
    }

    private static void Act(SceneObject figure, string clip) => figure.Get<ClipPlayer>()?.CrossFade(clip, 0.1f);

    private void Walk(SceneObject figure, Vec3 to, float seconds) => RunRoutine(Go(figure, to, seconds));

    private static IEnumerator Go(SceneObject figure, Vec3 to, float seconds)
    {
        Vec3 from = figure.Transform.Position;
        Act(figure, "run");
        for (float time = 0; time < seconds; time += Clock.Delta)
        {
            if (!figure.IsAlive())
                yield break;
            figure.Transform.Position = Vec3.Lerp(from, to, time / seconds);
            yield return null;
        }
        if (figure.IsAlive())
            Act(figure, "idle");
    }
}
