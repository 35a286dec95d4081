using System.Globalization;
using BenchmarkDotNet.Attributes;
using Gantry;
using Trellis;

namespace RuneClash.Benchmarks;

/// <summary>A ranking of ten thousand players as it moves: a whole frame, drawing aside. Each row has a frame, a picture and two texts.</summary>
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
        (rows.minIndex, rows.maxIndex) = (1 - Players, 0);
        rows.onInitializeItem = Fill;
        rows.SortByPosition();
        view.ResetPosition();
        for (int i = 0; i < 10; i++)
            Engine.Step(0.016);
    }

    /// <summary>A slow pull: a new row every fifth frame.</summary>
    [Benchmark]
    public void Pulled_by_20_units_a_frame() => Move(20);

    /// <summary>A hard fling: more than a new row each frame.</summary>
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
