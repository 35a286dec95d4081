namespace RuneClash.Ui;

/// <summary>Lists with more entries than fit on the screen.</summary>
internal static class ListDemo
{
    private static readonly string[] Goods = ["gold", "gem", "ticket", "box_1", "box_2", "box_3", "box_4", "box_5", "spark"];

    /// <summary>A grid of three hundred goods. It creates objects only for the visible ones, and for one more line.</summary>
    [Demo]
    public static void Grid()
    {
        DemoStage stage = new();
        stage.Put("sheet", 800, 450, 1280, 780);
        NewGrid(stage, 300);
    }

    /// <summary>Two lists that scroll together when the strip between them is dragged.</summary>
    [Demo]
    public static void Twins()
    {
        DemoStage stage = new();
        stage.Put("sheet", 800, 450, 1280, 780);
        UIReuseScrollView[] lists = [NewGrid(stage, 60, 480, 2), NewGrid(stage, 60, 1110, 2)];
        UISprite strip = stage.Sprite("panel_felt", 800, 450, 130, 700, kind: UISprite.Kind.Sliced);
        strip.Obj.Add<BoxArea>();
        strip.Obj.Add<UIDragScrollViewList>().RegistScrollView(lists);
    }

    public static UIReuseScrollView NewGrid(DemoStage stage, int count, float x = 790, int columns = 6)
    {
        UIReuseScrollView list = stage.Put("reuse_list", x, 450, columns * 200, 700).Below<UIReuseScrollView>()!;
        list.CellWidth = 200;
        list.CellHeight = 200;
        list.LineCount = columns;
        list.TemplatePrefab = Assets.Load<Blueprint>("demo/goods_row")!.Root;
        list.Init(count, Fill);
        return list;
    }

    private static void Fill(UIListItem item, int index) => item.GetContent<GoodsRow>()?.Show(Goods[index % Goods.Length], index + 1);
}

public sealed class GoodsRow : cUIScrollListBase
{
    public UILabel? number;
    public UISprite? picture;

    public void Show(string sprite, int place)
    {
        number!.text = $"{place}";
        picture!.spriteName = sprite;
    }
}
