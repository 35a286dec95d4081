/*
 * Measures what an interface page costs when it rests, moves, or changes its labels. `Build` makes
 * 500 sprites with a label on each, a thousand widgets in all, and the benchmarks work on this one
 * page. Those that change something count `number` up first, so that each call differs from the
 * one before and the interface can't treat it as unchanged.
 */
using BenchmarkDotNet.Attributes;
using Gantry;
using Trellis;

namespace RuneClash.Benchmarks;

/// <summary>Measures an interface of a thousand widgets, without drawing.</summary>
[MemoryDiagnoser]
public class PanelBenchmark
{
    private const int Cards = 500;
    private Transform page = null!;
    private UILabel label = null!;
    private UILabel[] labels = null!;
    private int number;

    [GlobalSetup]
    public void Build()
    {
        Engine.Reset();
        // The folder must be set before the atlas and the font are loaded from it.
        Folders.Assets = ContentFolder.FindRepositoryFolder("packed");
        Transform stage = UiRoot.NewStage();
        page = Engine.New("page", stage).Transform;
        Atlas atlas = Assets.Load<Atlas>("ui/atlas/Ui_Common")!;
        UiFont title = Assets.Load<UiFont>("fonts/title")!;
        for (int i = 0; i < Cards; i++)
        {
            UISprite sprite = Engine.New("sprite", page).Add<UISprite>();
            int column = i % 25;
            int row = i / 25;
            // Lays the sprites out in 25 columns and 20 rows around the middle. Sprite 60 is in
            // column 10 and row 2, at x = -120, y = -320. The size of 58 × 38 leaves a gap of 2 to
            // the neighbours.
            sprite.Transform.LocalPosition = new(column * 60 - 720, row * 40 - 400, 0);
            sprite.atlas = atlas;
            sprite.spriteName = "btn_primary_nor";
            sprite.kind = UISprite.Kind.Sliced;
            sprite.Resize(58, 38);
            sprite.Obj.Add<BoxArea>();
            sprite.Obj.Add<UIButton>();
            label = Engine.New("label", sprite.Transform).Add<UILabel>();
            label.font = title;
            label.text = $"Card {i}";
            label.outline = 2.5f;
        }
        // After the loop, `label` is the last one made, "Card 499". The hundred counting labels
        // are taken from the start of the page.
        labels = [.. page.Obj.All<UILabel>().Take(100)];
        // Gets the first layout of the new page out of the way, so that it doesn't count as part
        // of a measured frame.
        for (int i = 0; i < 10; i++)
            Engine.Step(0.016);
    }

    [Benchmark]
    public void Still_page_of_a_thousand_widgets() => Engine.Step(0.016);

    [Benchmark]
    public void Moving_page_of_a_thousand_widgets()
    {
        // Shifts the page by 0 to 6, always to another place than in the call before.
        page.LocalPosition = new(++number % 7, 0, 0);
        Engine.Step(0.016);
    }

    [Benchmark]
    public void Hide_or_show_one_label()
    {
        // Odd calls hide the label and even ones show it, so the result is the mean of both.
        label.Obj.SetActive(++number % 2 == 0);
        Engine.Step(0.016);
    }

    [Benchmark]
    public Vec2 Measure_a_new_text()
    {
        // Counts on without repeating, so a size kept from an earlier text is of no use. No frame
        // is stepped: reading `measuredSize` alone has to deliver the result.
        label.text = (++number).ToString(System.Globalization.CultureInfo.InvariantCulture);
        return label.measuredSize;
    }

    [Benchmark]
    public void A_hundred_counting_numbers()
    {
        number++;
        // All hundred labels show the same number, which starts again at 0 after 4999.
        foreach (UILabel counting in labels)
            counting.text = (number % 5000).ToString(System.Globalization.CultureInfo.InvariantCulture);
        Engine.Step(0.016);
    }

    [GlobalCleanup]
    public void Clear() => Engine.Reset();
}
