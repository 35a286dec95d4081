using Gantry;
using RuneClash.App;
using Trellis;

namespace RuneClash.Ui.Demos;

/// <summary>How texts look: in every language of the game, and in every kind of box.</summary>
internal static class Lettering
{
    /// <param name="Culture">Some scripts share characters that each language writes a little differently.</param>
    private sealed record Sample(string Culture, string Title, string Card, string Text, string Button);

    private static readonly Sample[] Samples =
    [
        new("en-US", "Not enough gold", "Thimble Watch", "250 gold is missing.", "Go to the shop"),
        new("de-DE", "Zu wenig Gold", "Fingerhutwache", "Es fehlen 250 Gold.", "Zum Laden"),
        new("fr-FR", "Pas assez d’or", "Garde aux dés à coudre", "Il manque 250 pièces.", "Ouvrir la boutique"),
        new("es-ES", "Oro insuficiente", "Guardia del dedal", "Faltan 250 monedas.", "Ir a la tienda"),
        new("pt-PT", "Ouro insuficiente", "Guarda do dedal", "Faltam 250 moedas.", "Ir para a loja"),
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
        LayoutScene.AddTable(stage);
        Blueprint layout = Assets.LoadOrStandIn<Blueprint>("demo/language")!;
        for (int i = 0; i < Samples.Length; i++)
        {
            SceneObject message = UiTree.Add(stage, layout);
            message.Transform.LocalPosition = new(-594 + i % 4 * 396, 326 - i / 4 * 222, 0);
            Sample sample = Samples[i];
            Write(message, "title", sample.Title, sample.Culture);
            Write(message, "card", sample.Card, sample.Culture);
            Write(message, "text", sample.Text, sample.Culture);
            Write(message, "button/content/label", sample.Button, sample.Culture);
        }
        SceneObject legend = UiTree.Add(stage, Assets.LoadOrStandIn<Blueprint>("demo/legend")!);
        legend.Transform.LocalPosition = new(396, -334, 0);
    }

    private static void Write(SceneObject message, string path, string text, string culture)
    {
        UILabel label = message.Transform.Find(path)!.Obj.Get<UILabel>()!;
        (label.language, label.text) = (culture, text);
    }
}
