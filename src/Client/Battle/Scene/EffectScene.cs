/*
 * Builds two still pictures of effects. All makes a grid with a column for each entry of Effects
 * and a row for each colour in Rows, and Events sets out the entries of Shows, five to a row. Both
 * add camera and floor first, stop the clips of the models they place, and simulate each effect up
 * to the time in its table entry. Asset names are put together from effect name and colour, so a
 * new entry in Effects needs an effect in each colour of Rows.
 */
namespace RuneClash.Battle;

/// <summary>Demos that show effects in several colours, each stopped at a typical moment.</summary>
public static class EffectScene
{
    private static readonly (string Name, float Time, float Size)[] Effects =
    [
        ("hit", 0.1f, 0.95f),
        ("blow", 0.1f, 0.95f),
        ("cast", 0.42f, 0.6f),
        ("summon", 0.2f, 0.6f),
        ("heal", 0.46f, 0.95f),
        ("barrier", 0.4f, 0.95f),
        ("freeze", 0.7f, 0.95f),
        ("burn", 0.6f, 0.95f),
        ("death", 0.26f, 0.95f),
        ("trail", 0.36f, 1),
        ("beam", 0.2f, 1),
        ("aura", 0.5f, 0.4f),
        ("collapse", 0.7f, 0.36f),
    ];

    private static readonly (string Name, string Colour, float Time)[] Shows =
    [
        ("arrive", "white", 0.36f),
        ("arrive", "red", 0.36f),
        ("mighty", "blue", 0.5f),
        ("mighty", "black", 0.6f),
        ("mighty", "green", 0.7f),
        ("collapse", "white", 0.5f),
        ("rain", "red", 0.7f),
        ("glaze", "white", 0.4f),
        ("mossy", "green", 0.6f),
        ("backwards", "blue", 0.7f),
        ("funeral", "black", 0.8f),
        ("wish", "black", 0.7f),
        ("toll", "white", 0.6f),
    ];

    private static readonly (string Colour, string Model)[] Rows =
    [
        ("white", "thimble-watch"),
        ("blue", "puddle-skater"),
        ("black", "wax-stub"),
        ("red", "fuse-imp"),
        ("green", "sprout-muster"),
    ];

    [Demo]
    public static void All()
    {
        // A narrow field of view from far away shows all rows at the same size.
        Stage.AddCamera(new Vec3(-0.7f, 0.9f, -0.3f), 38, 498, 0, 2);
        Stage.AddFloor(Color.From255(141, 181, 72));
        for (int row = 0; row < Rows.Length; row++)
        for (int column = 0; column < Effects.Length; column++)
        {
            (string? name, float time, float size) = Effects[column];
            // Centres the grid on the origin. With 13 effects, columns 0 and 12 lie at x = -13.8
            // and 13.8, and rows 0 and 4 at z = 10 and -10.
            Vec3 at = new((column - (Effects.Length - 1) / 2f) * 2.3f, 0, (2 - row) * 5);
            bool flies = name is "trail" or "beam";
            if (!flies && name is not ("death" or "collapse"))
                Stage.Place("models/" + Rows[row].Model, at, 200, 0.85f, Side.Own)?.Get<ClipPlayer>()?.Stop();
            // Flying effects start one unit left of their cell and aim one unit right of it, so
            // they cross the cell without a model in the way.
            Vec3 start = flies ? at - Vec3.UnitX : at;
            if (Stage.ShowEffect($"effects/{name}-{Rows[row].Colour}", start, chest: flies ? 0.5f : 0.75f) is not { } particles)
                continue;
            particles.Transform.LocalScale = new Vec3(size);
            if (flies)
                particles.Target = at + new Vec3(1, 0.8f, 0);
            particles.Simulate(time, restart: true);
        }
    }

    /// <summary>The large effects: arrivals, skills, falling towers and spells.</summary>
    [Demo]
    public static void Events()
    {
        Stage.AddCamera(new Vec3(0, 0.9f, 0), 46, 498, 0, 3.4f);
        Stage.AddFloor(Color.From255(141, 181, 72));
        for (int i = 0; i < Shows.Length; i++)
        {
            (string name, string colour, float time) = Shows[i];
            // Entry 7, for example, has column 7 % 5 = 2 and row 7 / 5 = 1, so it stands at the
            // origin.
            Vec3 at = new((i % 5 - 2) * 10, 0, (1 - i / 5) * 12);
            Stage.Place("models/oak-squire", at, 200, 1.4f, Side.Own)?.Get<ClipPlayer>()?.Stop();
            Stage.ShowEffect($"effects/{name}-{colour}", at, 0.9f)?.Simulate(time, restart: true);
        }
    }
}
