/*
 * Lays out sample texts so that scripts, line breaks and fitting can be judged by eye. Languages
 * fills one message layout per entry of Samples and marks its labels with the culture. Letters
 * shows sizes, colour tags and several scripts on the right, and on the left boxes of given sizes
 * with texts that fit them or do not. Both place objects straight on the transform of the stage,
 * so positions count from its centre with y upwards.
 */
namespace RuneClash.Ui;

/// <summary>Shows texts in all languages of the game, and in boxes of different sizes.</summary>
internal static class Lettering
{
    /// <param name="Culture">
    /// Language of the texts. Chinese, Japanese and Korean share characters that look a little different in each of them.
    /// </param>
    private sealed record Sample(string Culture, string Title, string Card, string Text, string Button);

    /// <summary>
    /// The order here is the order on the screen, row by row. Fourteen entries leave the last two
    /// of sixteen places free, and Languages puts the legend there, so a fifteenth would collide
    /// with it.
    /// </summary>
    private static readonly Sample[] Samples =
    [
        new("en-US", "Not enough gold", "Thimble Watch", "250 gold is missing.", "Go to the shop"),
        new("de-DE", "Zu wenig Gold", "Fingerhutwache", "Es fehlen 250 Gold.", "Zum Laden"),
        new("fr-FR", "Pas assez d’or", "Garde aux dés à coudre", "Il manque 250 pièces.", "Ouvrir la boutique"),
        new("es-ES", "Oro insuficiente", "Guardia del dedal", "Faltan 250 monedas.", "Ir a la tienda"),
        new("pt-BR", "Ouro insuficiente", "Guarda do dedal", "Faltam 250 moedas.", "Ir para a loja"),
        new("it-IT", "Oro insufficiente", "Guardia del ditale", "Mancano 250 monete.", "Vai al negozio"),
        new("tr-TR", "Yetersiz altın", "Yüksük Nöbetçileri", "250 altın eksik.", "Mağazaya git"),
        new("ru-RU", "Недостаточно золота", "Стража напёрстков", "Не хватает 250 монет.", "Открыть магазин"),
        new("id-ID", "Emas tidak cukup", "Penjaga Bidal", "Kurang 250 emas.", "Pergi ke toko"),
        new("th-TH", "ทองไม่พอ", "ยามปลอกนิ้ว", "ขาดอีก 250 ทอง", "ไปที่ร้านค้า"),
        new("ko-KR", "골드가 부족합니다", "골무 파수대", "골드가 250개 모자랍니다.", "상점으로 가기"),
        new("ja-JP", "ゴールドが足りません", "指ぬき番兵", "あと250ゴールドです。", "ショップへ行く"),
        new("zh-CN", "金币不足", "顶针卫兵", "还差250枚金币。", "前往商店"),
        new("zh-TW", "金幣不足", "頂針衛兵", "還差250枚金幣。", "前往商店"),
    ];

    [Demo]
    public static void Languages()
    {
        Transform stage = UiRoot.NewStage();
        DemoStage.AddTable(stage);
        Blueprint layout = Assets.LoadOrStandIn<Blueprint>("demo/language")!;
        for (int i = 0; i < Samples.Length; i++)
        {
            SceneObject message = UiTree.Add(stage, layout);
            // Four messages go in a row. Entry 5 is in column 1 of row 1, counted from 0, at (-594
            // + 396, 326 - 222), which is (-198, 104).
            message.Transform.LocalPosition = new(-594 + i % 4 * 396, 326 - i / 4 * 222, 0);
            Sample sample = Samples[i];
            Write(message, "title", sample.Title, sample.Culture);
            Write(message, "card_name", sample.Card, sample.Culture);
            Write(message, "text", sample.Text, sample.Culture);
            Write(message, "button/content/label", sample.Button, sample.Culture);
        }
        SceneObject legend = UiTree.Add(stage, Assets.LoadOrStandIn<Blueprint>("demo/legend")!);
        legend.Transform.LocalPosition = new(396, -334, 0);
    }

    /// <summary>Sizes, outlines, colours, line breaks, and texts with errors.</summary>
    [Demo]
    public static void Letters()
    {
        Transform stage = UiRoot.NewStage();
        DemoStage.AddTable(stage);
        UISprite paper = UiTree.Add(stage, Assets.LoadOrStandIn<Blueprint>("ui/common/sheet")!).Get<UISprite>()!;
        paper.Resize(760, 860);
        paper.Transform.LocalPosition = new(-400, 0, 0);

        UILabel victory = Add(stage, "title_wood", 400, 370, 700, 110, "Victory! 1:07");
        victory.fontSize = 92;
        victory.outline = 6;
        victory.shadow = 5;
        victory.gradient = true;
        victory.color = Color.White;
        victory.topColor = Color.From255(0xff, 0xfb, 0xe4);
        victory.bottomColor = Color.From255(0xf6, 0xc0, 0x4a);
        Add(stage, "title_wood", 400, 280, 700, 70, "Battle").fontSize = 64;
        Add(stage, "title_wood", 400, 222, 700, 44, "Thimble Watch 0123456789");
        // A colour in brackets starts a tag and [-] ends it, while [plain] is no colour and shows
        // what becomes of other words in brackets.
        Add(stage, "text_wood", 400, 176, 700, 40, "A [f6c04a]gilded[-] word, [a3d6ea]blue, [f0795a]red[-], blue[-], [plain].");
        // The call lowers y inside its argument list, before the value is used, so the seven lines
        // run from 100 down to -80.
        int y = 130;
        foreach (int size in (int[])[27, 24, 22, 20, 16, 13, 11])
            Add(
                stage,
                "text_wood",
                x: 400,
                y: y -= 30,
                width: 700,
                height: 40,
                $"{size} units: Zwölf Boxkämpfer jagen Viktor quer über den Sylter Deich"
            ).fontSize = size;
        // These try out line breaks: the Thai, Chinese and Japanese texts have no spaces between
        // their words, and the long German word offers no space at all.
        Add(stage, "text_wood", 230, -150, 320, 90, "Щит восстанавливается, пока страж стоит у башни.");
        Add(stage, "text_wood", 570, -150, 320, 90, "ยามจะฟื้นโล่ของตนเองทุกครั้งที่ยืนอยู่ใกล้หอคอยของเรา");
        Add(stage, "text_wood", 230, -260, 320, 90, "番兵は味方の塔のそばに立つと、「盾」が少しずつ回復します。");
        Add(stage, "text_wood", 570, -260, 320, 90, "파수병은 우리 탑 가까이에 서 있으면 방패가 조금씩 회복됩니다.");
        Add(stage, "text_wood", 230, -370, 320, 90, "卫兵站在我方塔旁时，盾牌会慢慢恢复。每次恢复十点。");
        Add(stage, "text_wood", 570, -370, 320, 90, "Donaudampfschifffahrtsgesellschaftskapitän");

        Add(stage, "title", -400, 380, 660, 44, "Texts in boxes");
        (string Text, int Width, int Height)[] boxes =
        [
            ("Fits", 300, 44),
            ("Shrinks when it is too long", 300, 44),
            ("Shrinks, and at last it breaks into two lines", 300, 44),
            ("What does not even fit on two lines ends with an ellipsis, as this one", 300, 44),
            ("1,234,567,890 / 9,999,999,999", 160, 44),
            ("Unclosed [ff0000]tag, [zz] no tag, \ud83d half a pair, \t tab", 620, 44),
            (new string('w', 10_000), 620, 44),
            ("Two lines\\nas its author wants", 300, 80),
            ("", 300, 44),
        ];
        // From here on y is the upper edge of the next box. Objects are placed by their centre, so
        // the first box, 44 high, sits at 330 - 22 = 308.
        y = 330;
        foreach ((string text, int width, int height) in boxes)
        {
            UISprite frame = UiTree.Add(stage, Assets.LoadOrStandIn<Blueprint>("ui/common/sheet")!).Get<UISprite>()!;
            (frame.spriteName, frame.depth) = ("row_paper", 1);
            frame.Resize(width + 40, height + 20);
            frame.Transform.LocalPosition = new(-400, y - height / 2, 0);
            Add(stage, "title", -400, y - height / 2, width, height, text).depth = 2;
            // The frame is 20 higher than its box, so a step of the height plus 36 leaves 16
            // between two frames.
            y -= height + 36;
        }
    }

    /// <summary>
    /// Returns the label so that callers can change its size or colours after the text is set. The
    /// layout has to carry a UILabel on its top object.
    /// </summary>
    private static UILabel Add(Transform stage, string layout, int x, int y, int width, int height, string text)
    {
        SceneObject added = UiTree.Add(stage, Assets.LoadOrStandIn<Blueprint>("ui/common/" + layout)!);
        added.Transform.LocalPosition = new(x, y, 0);
        UILabel label = added.Get<UILabel>()!;
        label.Resize(width, height);
        label.text = text;
        return label;
    }

    private static void Write(SceneObject message, string path, string text, string culture)
    {
        // The path leads from child to child. Neither lookup is checked, so a name that is missing
        // in the layout ends in an exception. The language is assigned before the text.
        UILabel label = message.Transform.Find(path)!.Obj.Get<UILabel>()!;
        (label.language, label.text) = (culture, text);
    }
}
