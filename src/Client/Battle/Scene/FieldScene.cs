/*
 * Sets up still battlefields as demos, without a running match. Most demos go through Show, which
 * adds the camera, the map, the towers of both sides and the units of Crowd. Positions on the map
 * are the same for both seats; the other seat changes the camera, the colours, the way the figures
 * turn and the direction of the board. Moods instead lines up copies of one model on a bare floor
 * and changes the material of each. Place and ShowEffect return null when their asset can't be
 * had, and callers then leave that object out.
 */
using System;
using Gantry;

namespace RuneClash.Battle;

/// <summary>A map with its towers and a crowd that waits for the battle.</summary>
public static class FieldScene
{
    private const float UnitSize = 1.2f, MainTowerSize = 0.92f, SideTowerSize = 0.95f;

    /// <summary>
    /// Places and sides as seen from the default seat, where the own half has negative z. Show
    /// swaps the sides for the other seat but leaves the places alone.
    /// </summary>
    private static readonly (string Model, float X, float Z, Side Side)[] Crowd =
    [
        ("doorstep-warden", 6.7f, 2.5f, Side.Own), ("thimble-watch", 4.9f, 1.5f, Side.Own), ("thimble-watch", 8.6f, 1.6f, Side.Own), ("aunt-poultice", 6.4f, -1.8f, Side.Own), ("maud-carillon", 7.4f, -4.9f, Side.Own),
        ("furnace-regent", 6.5f, 5.9f, Side.Enemy), ("fuse-imp", 4.5f, 4.0f, Side.Enemy), ("bellows-sister", 8.3f, 8.9f, Side.Enemy), ("kettle-drummer", 5.8f, 9.4f, Side.Enemy), ("brask-emberlath", 1.6f, 11.6f, Side.Enemy),
        ("rivet-ram", -6.7f, -7.4f, Side.Enemy), ("wick-rat", -5.0f, -6.2f, Side.Enemy), ("wick-rat", -8.2f, -5.4f, Side.Enemy), ("wick-rat", -6.4f, -4.4f, Side.Enemy), ("moth-widow", -4.4f, -2.2f, Side.Enemy),
        ("oak-squire", -5.7f, -9.8f, Side.Own), ("sprout-muster", -8.3f, -9.6f, Side.Own), ("sprout-muster", -9.2f, -8.0f, Side.Own), ("vine-angler", -3.2f, -12.6f, Side.Own), ("weathercock-brisk", 1.8f, -0.6f, Side.Own),
        ("goose", 2.2f, -5.6f, Side.Own), ("goose", 0.4f, -5.2f, Side.Own), ("goose-drover", 1.2f, -8.2f, Side.Own), ("acorn-squire", -1.6f, -4.2f, Side.Own), ("twice-lit-monk", -1.2f, 3.4f, Side.Enemy),
        ("snuffer-deacon", 0.8f, 7.2f, Side.Enemy), ("post-heron", -3.4f, 8.6f, Side.Enemy), ("hedge-parliament", 0.2f, -13.2f, Side.Own), ("slag-mortar", -3.0f, 15.0f, Side.Enemy), ("looking-glass-twin", -7.0f, 4.4f, Side.Own),
    ];

    [Demo]
    public static void Field() => Show("saucer-green", FieldCamera.Default);

    [Demo]
    public static void Near() => Show("saucer-green", new FieldCamera(new Vec3(1.6f, 0, 0.5f), 42, 34));

    [Demo]
    public static void Top() => Show("saucer-green", FieldCamera.Top);

    [Demo]
    public static void Ponds() => Show("moonmill-ponds", FieldCamera.Default);

    [Demo]
    public static void Kilns() => Show("kiln-yards", FieldCamera.Default);

    /// <summary>The same field as the other player sees it: everybody's own half is blue and on the left.</summary>
    [Demo]
    public static void OtherSeat() => Show("saucer-green", FieldCamera.Default with { OtherSeat = true });

    /// <summary>One figure in every mood that a battle can put it in.</summary>
    [Demo]
    public static void Moods()
    {
        new FieldCamera(new Vec3(0, 0.6f, 0), 30, 13).Add();
        AddFloor(Color.From255(141, 181, 72));
        // Counts the figures, 1.5 apart: the first of the seven stands at z = -4.5, the last at
        // 4.5. It goes up even if a model is missing, which leaves a gap.
        int at = 0;
        // A given colour takes precedence, and the property and value are then ignored.
        void Add(string property, float value, Color? color = null, bool over = false)
        {
            MeshView? view = Place("models/acorn-squire", new Vec3(0, 0, at++ * 1.5f - 4.5f), 60, 1, Side.Own)?.Get<MeshView>();
            if (view == null)
                return;
            // Puts a copy of the first material on top, so that the change below affects the copy
            // and the normal look remains under it.
            if (over)
                view.Materials.Add(new Material(view.Materials[0]));
            Material material = view.Materials[^1];
            if (color is { } c)
                material.Color = c;
            else
                material.SetFloat(Material.PropertyId(property), value);
        }
        Add("", 0);
        Add("_DiffuseRampIntensity", 1.5f);
        Add("", 0, new Color(1, 1, 1, 0.5f));
        Add("_GrayColor", 1);
        Add("_Cutout", 0.4f);
        Add("", 0, new Color(1, 0.5f, 0.5f));
        Add("", 0, new Color(0.4f, 0.7f, 1, 0.7f), over: true);
    }

    private static void Show(string map, FieldCamera view)
    {
        view.Add();
        // Swaps the two sides for the other seat, so that the viewer's half has the colour of
        // Side.Own. Meant for Own and Enemy only, as None would become Own.
        Side Seen(Side side) => view.OtherSeat ? side == Side.Own ? Side.Enemy : Side.Own : side;
        // Takes the side on the map, not the swapped one, because a unit's direction doesn't
        // depend on the viewer. In the default seat own units turn to 0 + 40 = 40 degrees and
        // enemies to 180 - 40 = 140. In the other seat it is -40 and 220.
        float Turn(Side side) => view.Facing(side == Side.Own ? 0 : 180);

        // rim, trees and table turn with the viewer
        Transform? board = Place("maps/" + map, Vec3.Zero, 0, 1, Side.None)?.Transform.Find("board");
        if (board != null && view.OtherSeat)
            board.LocalEuler = new Vec3(0, 180, 0);
        // With keepPlace false the position counts from the board, so the lamp turns with it and
        // stands at the same corner for both seats.
        ShowEffect("effects/lamp-red", new Vec3(-17.6f, -1.1f, -5.5f), 4.3f)?.Transform.SetParent(board, keepPlace: false);

        foreach (Side side in (ReadOnlySpan<Side>)[Side.Own, Side.Enemy])
        {
            // Mirrors x and z through the centre: the own main tower stands at z = -18.5, the
            // enemy's at 18.5, and a side tower at (-6.5, -12.5) has its counterpart at (6.5,
            // 12.5).
            float half = side == Side.Own ? 1 : -1;
            Place("models/main-tower", new Vec3(0, 0, -18.5f) * half, Turn(side), MainTowerSize, Seen(side));
            Place("models/side-tower", new Vec3(-6.5f, 0, -12.5f) * half, Turn(side), SideTowerSize, Seen(side));
            Place("models/side-tower", new Vec3(6.5f, 0, -12.5f) * half, Turn(side), SideTowerSize, Seen(side));
        }
        // The index also spreads the idle clips over their length. Unit 3, for example, gets 3 *
        // 0.37 % 1 = 0.11.
        for (int i = 0; i < Crowd.Length; i++)
        {
            (string? model, float x, float z, Side side) = Crowd[i];
            SceneObject? unit = Place("models/" + model, new Vec3(x, 0, z), Turn(side), UnitSize, Seen(side));
            // in step they would look like a machine
            if (unit?.Get<ClipPlayer>()?["idle"] is { } idle)
                idle.Share = i * 0.37f % 1;
        }
    }

    /// <summary>A bare stage for things that are looked at alone.</summary>
    public static void AddFloor(Color color)
    {
        MeshView floor = Engine.New("floor").Add<MeshView>();
        floor.Mesh = Mesh.NewFloor("floor", 200, color);
        floor.Still = true;
    }

    /// <summary>
    /// Takes the turn in degrees around the vertical axis and the size as a scale for all three
    /// axes. The side is set on each mesh of the figure, since a model can consist of several.
    /// </summary>
    public static SceneObject? Place(string model, Vec3 at, float turn, float size, Side side)
    {
        if (Assets.LoadOrStandIn<Blueprint>(model) is not { } template)
            return null;
        SceneObject figure = Engine.Copy(template, at, Quat.CreateFromYawPitchRoll(turn * float.Pi / 180, 0, 0));
        figure.Transform.LocalScale = new Vec3(size);
        foreach (MeshView view in figure.All<MeshView>())
            view.Side = side;
        return figure;
    }

    public static Particles? ShowEffect(string effect, Vec3 at, float chest)
    {
        if (Assets.Load<Effect>(effect) is not { } known)
            return null;
        Particles particles = Engine.New(effect).Add<Particles>();
        particles.Transform.Position = at;
        particles.Effect = known;
        particles.Chest = chest;
        return particles;
    }
}
