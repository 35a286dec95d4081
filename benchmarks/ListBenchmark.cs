using System.Globalization;
using BenchmarkDotNet.Attributes;
using Gantry;
using Trellis;

namespace RuneClash.Benchmarks;

/// <summary>
/// Scrolls a ranking of ten thousand players and measures whole frames, without drawing. Each row has a background, a picture and two
/// texts.
/// </summary>
[MemoryDiagnoser]
public class ListBenchmark
{
    private const int Players = 10_000;
    private ScrollView view = null!;

    [GlobalSetup]
    public void Build()
    {
        Engine.Reset();
        Folders.Assets = ContentFolder.FindRepositoryFolder("packed");
        SceneObject list = UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/common/list")!);
        view = list.Below<ScrollView>()!;
        WrapList rows = list.Below<WrapList>()!;
        for (int i = 0; i < 8; i++)
            UiTree.Add(rows.Transform, Assets.Load<Blueprint>("ui/common/row")!);
        // The first row has index 0, the rows below it have negative ones.
        rows.minIndex = 1 - Players;
        rows.maxIndex = 0;
        rows.onInitializeItem = Fill;
        rows.SortByPosition();
        view.ResetPosition();
        for (int i = 0; i < 10; i++)
            Engine.Step(0.016);
    }

    /// <summary>A slow drag. A new row appears in every fifth frame.</summary>
    [Benchmark]
    public void Pulled_by_20_units_a_frame() => Move(20);

    /// <summary>A fast fling. One or two new rows appear in each frame.</summary>
    [Benchmark]
    public void Flung_by_130_units_a_frame() => Move(130);

    [Benchmark]
    public void At_rest() => Engine.Step(0.016);

    private void Move(float units)
    {
        if (view.Transform.LocalPosition.Y > (Players - 10) * 100)
            view.ResetPosition();
        view.MoveRelative(new(0, units, 0));
        Engine.Step(0.016);
    }

    private void Fill(SceneObject row, int place, int index)
    {
        row.Transform.Find("label")!.Obj.Get<UILabel>()!.text = string.Create(CultureInfo.InvariantCulture, $"Player {1 - index}");
        row.Transform.Find("note")!.Obj.Get<UILabel>()!.text = string.Create(CultureInfo.InvariantCulture, $"{Players + index:N0}");
    }

    [GlobalCleanup]
    public void Clear() => Engine.Reset();
}
