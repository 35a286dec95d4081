namespace RuneClash.Ui;

/// <summary>
/// Creates an interface for a demo and adds parts to it. Positions are in layout units from the top left corner of a screen of 1600 × 900.
/// </summary>
internal sealed class DemoStage
{
    private const string Common = "ui/atlas/Ui_Common";

    private readonly Transform top;
    private readonly bool countsFromCorner;

    public DemoStage()
    {
        top = UiRoot.NewStage("demo");
        countsFromCorner = true;
        AddTable(top);
    }

    private DemoStage(Transform top) => this.top = top;

    public Transform Transform => top;

    /// <summary>
    /// Returns a stage that adds its parts as children of an existing object. Positions then count from the origin of that object.
    /// </summary>
    public static DemoStage In(Transform parent) => new(parent);

    /// <summary>Adds the wooden table that is the background of demos.</summary>
    public static void AddTable(Transform stage)
    {
        UITexture table = Engine.New("table", stage).Add<UITexture>();
        table.mainTexture = Assets.LoadOrStandIn<Texture>("ui/pictures/bg_table");
        table.depth = -1000;
        table.Obj.Add<Backdrop>();
    }

    /// <summary>Adds a copy of a layout with its origin at this position.</summary>
    public SceneObject Put(string layout, float x, float y, int width = 0, int height = 0)
    {
        if (Assets.Load<Blueprint>(layout.Contains('/') ? layout : "ui/common/" + layout) is not { } template)
            return Place(Engine.New(layout, top), x, y);
        SceneObject obj = Place(UiTree.Add(top, template), x, y);
        if (width > 0 && obj.Get<UIWidget>() is { } widget)
        {
            widget.Resize(width, height);
            UiRect.AnchorAll(obj.Transform);
        }
        return obj;
    }

    /// <summary>Adds a copy of a layout, and writes a text on its label if it has one.</summary>
    public SceneObject Put(string layout, string text, float x, float y, int width = 0, int height = 0)
    {
        SceneObject obj = Put(layout, x, y, width, height);
        if (LabelOf(obj) is { } label)
            label.text = text;
        return obj;
    }

    public UISprite Sprite(
        string name,
        float x,
        float y,
        int width,
        int height,
        string atlas = Common,
        UISprite.Kind kind = UISprite.Kind.Simple
    )
    {
        UISprite sprite = Place(Engine.New(name, top), x, y).Add<UISprite>();
        sprite.atlas = Assets.Load<Atlas>(atlas);
        sprite.kind = kind;
        sprite.spriteName = name;
        sprite.Resize(width, height);
        return sprite;
    }

    /// <param name="color">The number of the card's colour in <see cref="enumCardColor"/>. 99 = several colours.</param>
    public SceneObject Card(int id, int rarity, int color, int cost, float x, float y, int width)
    {
        SceneObject card = Put("card", x, y);
        card.Transform.LocalScale = new(width / 240f);
        Show("image", $"card_{id}");
        Show("inner", $"CARD_FRAME_IN_{rarity:00}");
        Show("color", $"CARD_FLAG_COLOR_{color:00}");
        Show("frame", $"CARD_FRAME_OUT_{rarity:00}");
        card.Transform.Find("cost/label")!.Obj.Get<UILabel>()!.text = $"{cost}";
        return card;

        void Show(string part, string sprite) => card.Transform.Find(part)!.Obj.Get<UISprite>()!.spriteName = sprite;
    }

    /// <summary>Adds several sprites side by side. <paramref name="step"/> is the distance between their centres.</summary>
    public void Row(string[] names, float x, float y, float step, int width, int height, string atlas = Common)
    {
        for (int i = 0; i < names.Length; i++)
            Sprite(names[i], x + i * step, y, width, height, atlas);
    }

    public void Box(Color color, float x, float y, int width, int height)
    {
        ColorBox box = Place(Engine.New("box", top), x, y).Add<ColorBox>();
        box.color = color;
        box.Resize(width, height);
    }

    public UITexture Picture(string path, float x, float y, int width, int height)
    {
        UITexture picture = Place(Engine.New(path, top), x, y).Add<UITexture>();
        picture.mainTexture = Assets.LoadOrStandIn<Texture>(path);
        picture.Resize(width, height);
        return picture;
    }

    /// <param name="style">One of the layouts title, title_wood, text and text_wood.</param>
    public UILabel Text(
        string text,
        float x,
        float y,
        string style = "text",
        int size = 0,
        UIWidget.Pivot pivot = UIWidget.Pivot.Center,
        int width = 300
    )
    {
        UILabel label = Put(style, x, y).Get<UILabel>()!;
        label.pivot = pivot;
        label.width = width;
        label.text = text;
        if (size > 0)
            label.fontSize = size;
        return label;
    }

    public static UILabel? LabelOf(SceneObject obj) =>
        obj.Get<UILabel>() ?? (obj.Transform.Find("label") ?? obj.Transform.Find("content/label"))?.Obj.Get<UILabel>();

    private SceneObject Place(SceneObject obj, float x, float y)
    {
        obj.Transform.LocalPosition = countsFromCorner ? new(x - 800, 450 - y, 0) : new(x, -y, 0);
        return obj;
    }
}
