/*
 * Measures copying, hiding and animating on two object trees that `Build` makes once. The small
 * tree, `card`, is the model for `Copy`, which destroys its copy at once, so the scene doesn't
 * grow from call to call. The large tree, `field`, holds 100 animated figures of 12 parts each.
 * `Switch` hides and shows it, and `Frame` steps the engine and reads where the parts are.
 */
using BenchmarkDotNet.Attributes;
using Gantry;

namespace RuneClash.Benchmarks;

/// <summary>Measures what it costs to copy, hide and animate objects.</summary>
[MemoryDiagnoser]
public class ObjectBenchmark
{
    private const int Figures = 100;
    private const int Parts = 12;

    private SceneObject card = null!;
    private SceneObject field = null!;

    /// <summary>
    /// Has fields of several kinds, such as text, numbers, an array, a reference and a handler
    /// list, so that a copy has to deal with each of them.
    /// </summary>
    public sealed class Widget : Component
    {
        public string text = "gold";
        public int width = 10;
        public int height = 20;
        public int depth = 3;
        public Color color = Color.White;
        public SceneObject? target;
        public float[] steps = [1, 2, 3];
        public HandlerList onClick = new();
    }

    /// <summary>
    /// Gives each part a frame hook and a late hook with next to no work, so that mainly the calls
    /// are measured. The count returns to its old value once both have run.
    /// </summary>
    public sealed class Ticking : Component
    {
        private int count;

        protected override void HookFrame() => count++;

        protected override void HookLate() => count--;
    }

    [GlobalSetup]
    public void Build()
    {
        Engine.Reset();
        card = Engine.New("card");
        for (int i = 0; i < 10; i++)
        {
            SceneObject part = Engine.New("part", card.Transform);
            // Refers back to the root of the copied tree, so the copy also meets a reference to an
            // object within the tree. The second widget leaves its target null.
            part.Add<Widget>().target = card;
            part.Add<Widget>();
        }
        field = Engine.New("field");
        // The 31 key places run from x = 0 to x = 30. The same vectors serve as angles for the
        // turns, and all tracks share the two arrays.
        Vec3[] places = [.. Enumerable.Range(0, 31).Select(i => new Vec3(i, 0, 0))];
        Quat[] turns = [.. places.Select(place => Turns.FromEuler(place))];
        // The tracks are named 0 to 11, like the parts of each figure below. The two must stay in
        // step, because a track knows its part only by this name.
        Clip clip = new(
            "idle",
            1,
            WrapMode.Loop,
            [.. Enumerable.Range(0, Parts).Select(part => new PoseTrack($"{part}", places, turns, []))]
        );
        for (int i = 0; i < Figures; i++)
        {
            SceneObject figure = Engine.New("figure", field.Transform);
            for (int part = 0; part < Parts; part++)
                Engine.New($"{part}", figure.Transform).Add<Ticking>();
            ClipPlayer player = figure.Add<ClipPlayer>();
            player.Add(clip, "idle");
            player.Play("idle");
        }
    }

    [Benchmark(Description = "copy and destroy a card of 10 objects, 20 components")]
    public void Copy() => Engine.DestroyNow(Engine.Copy(card));

    [Benchmark(Description = "hide and show the field: 1300 objects")]
    public void Switch()
    {
        field.SetActive(false);
        field.SetActive(true);
        // The players are started again after each showing, and this is part of the measured time.
        foreach (ClipPlayer player in field.All<ClipPlayer>())
            player.Play("idle");
    }

    [Benchmark(Description = "frame of 100 moving figures with 1200 frame and late hooks, all places read")]
    public float Frame()
    {
        Engine.Step(1 / 60.0);
        float sum = 0;
        for (int i = 0; i < field.Transform.Count; i++)
        for (int part = 0; part < Parts; part++)
            sum += field.Transform[i][part].Matrix.M41;
        // Returning the sum keeps the reads of the matrices from being dropped as unused work.
        return sum;
    }
}
