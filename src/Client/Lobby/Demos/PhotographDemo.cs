using System;
using Gantry;
using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>What content/art/photographs.sh takes its pictures of.</summary>
internal static class PhotographDemo
{
    private const float Cell = 540, Turn = 25;

    private static readonly string[] Heralds = ["1101", "1201", "1301", "1401", "1501"];

    /// <summary>All Heralds on the first board, for the title. Below them is room for its button, above them for its name.</summary>
    [Demo]
    public static void HeraldsAtTable()
    {
        const float middle = 2;
        string[] models = ["corvin-isinglass", "mother-tallowick", "maud-carillon", "brask-emberlath", "yarrow-mund"];
        Engine.Copy(Assets.Load<Blueprint>("maps/plane_1")!, Vec3.Zero, Quat.Identity);
        Stage.AddCamera(new Vec3(-3, 0, 0), 27, 66, -90, 24);
        for (int i = 0; i < models.Length; i++)
        {
            float off = i - middle;
            Stage.Place("models/" + models[i], new Vec3(7 - 0.35f * off * off, 0, 6.6f * off), 90 + 9 * off, off == 0 ? 3.4f : 3.05f, Side.Own);
        }
    }

    /// <summary>As the loading screen shows them: own ones above, enemies below.</summary>
    [Demo]
    public static void PortraitsOnBlack() => Stand(new(0, 0, 0, 1));

    [Demo]
    public static void PortraitsOnWhite() => Stand(new(1, 1, 1, 1));

    private static void Stand(Color back)
    {
        MainSystem.Begin = () =>
        {
            OutGameBg.Instance!.Show(false);
            SceneCamera eye = Engine.New("eye").Add<SceneCamera>();
            eye.Order = 500;
            eye.ClearColor = back;
            eye.Orthographic = true;
            eye.Size = Cell;
            eye.Near = -4000;
            eye.Far = 4000;
            for (int i = 0; i < Heralds.Length; i++)
            {
                Stand(Heralds[i], new((i - 2) * Cell, 40), -Turn, Side.Own);
                Stand(Heralds[i], new((i - 2) * Cell, 40 - Cell), Turn, Side.Enemy);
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
        foreach (MeshView part in figure.All<MeshView>())
            part.Side = side;
    }
}
