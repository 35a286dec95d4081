using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>The scenes that content/art/photographs.sh photographs.</summary>
internal static class PhotographDemo
{
    /// <summary>Width of the space for one Herald in <see cref="PortraitsOnBlack"/> and <see cref="PortraitsOnWhite"/>.</summary>
    private const float Cell = 540;

    /// <summary>Height of that space. It is larger than the width, because some Heralds are tall.</summary>
    private const float Row = 675;

    /// <summary>Degrees by which the Heralds are turned to the side.</summary>
    private const float Turn = 25;

    /// <summary>Card ids of the Heralds in one picture, five at most.</summary>
    private static readonly string[] Heralds = (Environment.GetEnvironmentVariable("HERALDS") ?? "1101 1201 1301 1401 1501").Split(' ');

    /// <summary>
    /// All Heralds on the first board, for the title screen. There is free space for the title above them and for a button below them.
    /// </summary>
    [Demo]
    public static void HeraldsAtTable() => SetHeralds();

    /// <returns>The figures, from left to right.</returns>
    internal static SceneObject[] SetHeralds()
    {
        const float middle = 2;
        const float roomy = 1.45f;
        string[] models = ["corvin-isinglass", "mother-tallowick", "maud-carillon", "brask-emberlath", "yarrow-mund"];
        // In a narrow window, the camera is farther away, so that all Heralds fit. It also looks down more steeply, to hide the end of the
        // table behind them.
        float far = MathF.Max(1, roomy / Display.Aspect);
        SetTable(new Vec3(-3, 0, 0), 19 + (8 * far), 66 * far);
        return
        [
            .. models.Select(
                static (model, i) =>
                {
                    float off = i - middle;
                    return Stage.Place(
                        "models/" + model,
                        new Vec3(7 - 0.35f * off * off, 0, 6.6f * off),
                        turn: 90 + 9 * off,
                        size: off == 0 ? 3.4f : 3.05f,
                        Side.Own
                    )!;
                }
            ),
        ];
    }

    /// <summary>
    /// A Herald teaches small figures. There is free space for a text above them, and for the progress of the lessons below them.
    /// </summary>
    [Demo]
    public static void Lesson()
    {
        (string Model, float X, float Z, float Turn, float Size)[] pupils =
        [
            ("acorn-squire", 4.2f, -2.6f, 250, 2.4f),
            ("glass-hen", 7, 1.4f, 232, 2.4f),
            ("wax-stub", 3.2f, 2.4f, 245, 2.4f),
            ("thimble-watch", 6, 6, 240, 2.4f),
            ("rivet-ram", 2.4f, 9, 240, 2.3f),
            ("crooked-signpost", -2.4f, 14.6f, 100, 2.2f),
        ];
        SetTable(new Vec3(0.4f, 0, 0), 27, 60);
        Stage.Place("models/maud-carillon", new Vec3(4.5f, 0, -10.4f), 65, 4.1f, Side.Own);
        foreach ((string model, float x, float z, float turn, float size) in pupils)
            Stage.Place("models/" + model, new Vec3(x, 0, z), turn, size, Side.Own);
    }

    /// <summary>Both armies on the board, ready for battle.</summary>
    [Demo]
    public static void BoardReady()
    {
        SetTable(new Vec3(1.5f, 0, 0), 26, 62);
        (string Model, float X, float Z, float Size)[] armies =
        [
            ("main-tower", -3, 16, 1.9f),
            ("side-tower", 4, 12.5f, 1.9f),
            ("oak-squire", 6, 6.4f, 2.2f),
            ("acorn-squire", 3.4f, 4.6f, 2),
            ("acorn-squire", 8.6f, 4, 2),
        ];
        foreach ((string model, float x, float z, float size) in armies)
        {
            Stage.Place("models/" + model, new Vec3(x, 0, -z), 20, size, Side.Own);
            Stage.Place("models/" + model, new Vec3(x, 0, z), 160, size, Side.Enemy);
        }
    }

    /// <summary>Pictures of the boards, for the windows that describe them.</summary>
    [Demo]
    public static void Map1() => Map(1);

    [Demo]
    public static void Map2() => Map(2);

    [Demo]
    public static void Map3() => Map(3);

    private static void Map(int id)
    {
        float side = id == 3 ? 13.5f : 12.5f;
        Engine.Copy(Assets.Load<Blueprint>("maps/plane_" + id)!, Vec3.Zero, Quat.Identity);
        Stage.AddCamera(new Vec3(0.6f, 0, 0), 44, 67, -90, 24);
        (string Model, float X, float Z)[] towers = [("main-tower", 0.5f, 18.4f), ("side-tower", 6.7f, side), ("side-tower", -6.3f, side)];
        foreach ((string model, float x, float z) in towers)
        {
            Stage.Place("models/" + model, new Vec3(x, 0, -z), 20, 1.25f, Side.Own);
            Stage.Place("models/" + model, new Vec3(x, 0, z), 160, 1.25f, Side.Enemy);
        }
    }

    /// <summary>
    /// The Heralds for the loading screen, in the upper row for the player and in the lower row for his opponent. `photographs.sh` compares
    /// the pictures on black and on white to find out where they are transparent.
    /// </summary>
    [Demo]
    public static void PortraitsOnBlack() => Stand(new(0, 0, 0, 1));

    [Demo]
    public static void PortraitsOnWhite() => Stand(new(1, 1, 1, 1));

    /// <param name="down">The angle at which the camera looks down, in degrees.</param>
    private static void SetTable(Vec3 aim, float down, float distance)
    {
        Engine.Copy(Assets.Load<Blueprint>("maps/plane_1")!, Vec3.Zero, Quat.Identity);
        Stage.AddCamera(aim, down, distance, -90, 24);
    }

    private static void Stand(Color back)
    {
        MainSystem.Begin = () =>
        {
            OutGameBg.Instance!.Show(false);
            SceneCamera eye = Engine.New("eye").Add<SceneCamera>();
            eye.Order = 500;
            eye.ClearColor = back;
            eye.Orthographic = true;
            eye.Size = Row;
            eye.Near = -4000;
            eye.Far = 4000;
            for (int i = 0; i < Heralds.Length; i++)
            {
                Stand(Heralds[i], new((i - 2) * Cell, 40), -Turn, Side.Own);
                Stand(Heralds[i], new((i - 2) * Cell, 40 - Row), Turn, Side.Enemy);
            }
        };
        MainSystem.LoadMain();
    }

    private static void Stand(string name, Vec2 foot, float turn, Side side)
    {
        SceneObject figure = Engine.Copy(K.ResourceManager.Load<Blueprint>("ui/lobby/deck/" + name)!).Get<UIObjComponent>()!.ObjPrefab!;
        figure.Transform.SetParent(null, false);
        figure.Transform.LocalPosition = new(foot, 0);
        figure.Get<DragRotateObjContainor>()!.RotateObjList[0].LocalEuler = new(0, turn, 0);
        figure.SetActive(true);
        // Freeze the Herald in one frame of the clip in which he is ready for battle.
        foreach (ClipPlayer clips in figure.All<ClipPlayer>())
            if (clips["loop_battle"] is { } eager)
            {
                clips.Play(eager.Name);
                (eager.Time, eager.Speed) = (turn < 0 ? 0.3f : 0.9f, 0);
            }
        foreach (MeshView part in figure.All<MeshView>())
            part.Side = side;
    }
}
