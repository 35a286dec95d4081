/*
 * Shows figures outside a battle, for looking at their clips and materials. Show places the named
 * figure with a camera and a floor and adds this component to it; HookCreated then fetches the
 * clip player, and HookFrame turns the figure and moves to the next clip when the time of the
 * present one is up. Moods builds a separate scene of its own and doesn't use the component.
 */
namespace RuneClash.Battle;

/// <summary>The scene of `./play --model`. It shows a single figure, which turns and plays all its clips one after another.</summary>
public sealed class ModelScene : Component
{
    private const float TurnsPerSecond = 0.1f;

    /// <summary>Seconds for which each clip is shown at least.</summary>
    private const float LeastShown = 1.5f;

    private ClipPlayer? player;
    /// <summary>
    /// Seconds left for the present clip. It starts at 0, so the first frame already begins a clip.
    /// </summary>
    private float shown;
    /// <summary>
    /// Starts at -1 because HookFrame adds 1 before use, which makes clip 0 the first.
    /// </summary>
    private int clip = -1;

    public static bool Show(string name)
    {
        const string folder = "models/";
        // The name is checked first, so Place isn't called for an unknown one. Both failures end
        // in the same message, with a hint drawn from the existing figures.
        if (!Assets.Exists(folder + name) || Stage.Place(folder + name, Vec3.Zero, 206, 1, Side.Own) is not { } figure)
        {
            IEnumerable<string> figures = Assets
                .Names.Where(static path => path.StartsWith(folder, StringComparison.Ordinal))
                .Select(static path => path[folder.Length..]);
            Console.Error.WriteLine($"There is no figure \"{name}\"{Nearest.Hint(name, figures)}");
            return false;
        }
        float height = figure.Named("top_node")?.Transform.LocalPosition.Y ?? 2;
        // The camera values grow with the figure. For a height of 2, the first argument has y 0.9
        // and the third is 7.8.
        Stage.AddCamera(new Vec3(0, height * 0.45f, 0), 20, height * 2.9f + 2, 0, 24);
        Stage.AddFloor(Color.From255(184, 161, 132));
        figure.Add<ModelScene>();
        return true;
    }

    /// <summary>Shows several copies of a figure. The material of each is changed in another way, except for the first one.</summary>
    [Demo]
    public static void Moods()
    {
        Stage.AddCamera(new Vec3(0, 0.6f, 0), 30, 13, -90, 30);
        Stage.AddFloor(Color.From255(141, 181, 72));
        int count = 0;
        void Add(string property = "", float value = 0, Color? color = null, bool over = false)
        {
            // Each call moves on by 1.5, so the seven copies stand at z from -4.5 to 4.5. A copy
            // that can't be placed still uses up its place and leaves a gap.
            MeshView? view = Stage.Place("models/acorn-squire", new Vec3(0, 0, count++ * 1.5f - 4.5f), 60, 1, Side.Own)?.Get<MeshView>();
            if (view == null)
                return;
            // Adds a second material on top. The change below goes to the last one, so the first
            // keeps its look.
            if (over)
                view.Materials.Add(new Material(view.Materials[0]));
            Material material = view.Materials[^1];
            if (color is { } c)
                material.Color = c;
            else
                material.SetFloat(Material.PropertyId(property), value);
        }
        Add();
        Add("_DiffuseRampIntensity", 1.5f);
        Add(color: new Color(1, 1, 1, 0.5f));
        Add("_GrayColor", 1);
        Add("_Cutout", 0.4f);
        Add(color: new Color(1, 0.5f, 0.5f));
        Add(color: new Color(0.4f, 0.7f, 1, 0.7f), over: true);
    }

    protected override void HookCreated() => player = Obj.Get<ClipPlayer>();

    protected override void HookFrame()
    {
        // This is 36 degrees per second, a full turn in ten seconds. It comes before the check for
        // clips, so figures without any also turn.
        Transform.LocalEuler += new Vec3(0, 360 * TurnsPerSecond * Clock.Delta, 0);
        if (player is not { States.Count: > 0 })
            return;
        shown -= Clock.Delta;
        if (shown > 0)
            return;
        // With three clips, the index goes 0, 1, 2 and then 0 again.
        clip = (clip + 1) % player.States.Count;
        ClipState next = player.States[clip];
        // A clip that was played before would otherwise continue from its old time.
        next.Time = 0;
        player.CrossFade(next.Name, 0.1f);
        // Loops are shown twice, so that the seam is visible. A loop of 1 second gets 2 seconds; a
        // single clip of 0.4 seconds gets 1.5.
        shown = MathF.Max(LeastShown, next.Length * (next.Wrap == WrapMode.Loop ? 2 : 1));
        Log.Info($"{Obj.Name}: {next.Name}");
    }
}
