using RuneClash.Ui;

namespace RuneClash.Battle;

/// <summary>
/// Demos that show many cards or figures at once. <see cref="Cards"/> and <see cref="Figures"/> have a row for each colour. It begins with
/// the Herald of that colour. A card with two colours is in the row of one of them.
/// </summary>
internal static class GalleryDemos
{
    private const int Columns = 9;
    private const int TwoColours = 99;

    /// <summary>Best seen in a window of 1600 × 1380 pixels.</summary>
    [Demo]
    public static void Cards()
    {
        MainSystem.Load_LogicMain();
        DemoStage stage = new();
        const float step = 176;
        const float height = 268;
        int row = 0;
        foreach (List<CardProperty> cards in Rows())
        {
            for (int i = 0; i < cards.Count; i++)
            {
                CardProperty card = cards[i];
                int colour = (int)card.CARD_COLOR;
                bool hasOneColour = (colour & (colour - 1)) == 0;
                float x = 800 + (i - (Columns - 1) / 2f) * step;
                float y = 450 + (row - 2) * height - 8;
                stage.Card(card.CARD_ID, (int)card.CARD_RARITY, hasOneColour ? colour : TwoColours, card.COST, x, y, 164);
                stage.Text(StringTable.Get(card.CARD_NAME_ID), x, y + 124, "title_wood", 20, width: 172).height = 52;
            }
            row++;
        }
    }

    /// <summary>
    /// Shows the figures of all cards, then figures that have no card of their own, then the towers. Best seen in a window of 1600 × 1160
    /// pixels.
    /// </summary>
    [Demo]
    public static void Figures()
    {
        MainSystem.Load_LogicMain();
        // A narrow field of view from far away shows all rows at the same size.
        Stage.AddCamera(new Vec3(0, 1.1f, 0), 32, 498, 0, 2.45f);
        Stage.AddFloor(Color.From255(112, 92, 74));
        int row = 0;
        foreach (List<CardProperty> cards in Rows())
            Place(cards.Select(static card => DB.Instance.FindUnitProperty(card.CARD_ID * 100 + 1)?.MODEL), row++);
        Place(["wax-stub", "glass-hen", "goose", "oak-squire"], row);
        Place(["side-tower", "side-tower-damaged", "main-tower", "main-tower-damaged", "main-tower-ruined"], row, from: 4, size: 0.62f);
    }

    /// <summary>
    /// Shows all creatures that can attack, each at six moments of its attack and about as large as in a battle. Best seen in a window of
    /// 2400 × 1500 pixels.
    /// </summary>
    [Demo]
    public static void Blows()
    {
        MainSystem.Load_LogicMain();
        Stage.AddCamera(new Vec3(0, 0, 0), 46, 300, 0, 8.2f);
        Stage.AddFloor(Color.From255(141, 181, 72));
        const int inRow = 3;
        int[] frames = [0, 4, 6, 8, 10, 13];
        string[] models =
        [
            .. DB
                .Instance.UnitTable.Values.Where(static row => row is { UNIT_TYPE: enumUnitType.CREATURE, ATK: > 0 })
                .Select(static row => row.MODEL)
                .Distinct()
                .Order(StringComparer.Ordinal),
        ];
        for (int i = 0; i < models.Length; i++)
        for (int frame = 0; frame < frames.Length; frame++)
        {
            float middleOfModel = (i % inRow - (inRow - 1) / 2f) * 21;
            float x = middleOfModel + (frame - 2.5f) * 3.2f;
            float z = (models.Length / inRow / 2f - i / inRow) * 5;
            ClipPlayer? clips = Stage.Place("models/" + models[i], new Vec3(x, 0, z), 150, 1.2f, Side.Own)?.Get<ClipPlayer>();
            if (clips?["attack"] is not { } blow)
                continue;
            clips.Play(blow.Name);
            blow.Time = frames[frame] / 30f;
            blow.Speed = 0;
            clips.Sample();
        }
    }

    private static void Place(IEnumerable<string?> models, int row, int from = 0, float size = 1.15f)
    {
        int column = from;
        foreach (string? model in models)
        {
            Vec3 at = new((column - (Columns - 1) / 2f) * 3.1f, 0, (2.5f - row) * 5.6f);
            Stage.Place("models/" + model, at, 196, size, Side.Own)?.Get<ClipPlayer>()?.Stop();
            column++;
        }
    }

    private static IEnumerable<List<CardProperty>> Rows()
    {
        IEnumerable<CardProperty> cards = DB.Instance.CardTable.Values.Where(static card =>
            card.CARD_ID == card.CARD_BASE_ID && card is { CARD_TYPE: not enumCardType.GUARDIAN, USEABLE: 1 }
        );
        return cards
            .GroupBy(static card => ColourDigit(card.CARD_ID))
            .OrderBy(static colour => colour.Key)
            .Select(static colour => colour.OrderBy(static card => card.CARD_ID).ToList());
    }

    private static int ColourDigit(int cardId) => cardId / 100 % 10;
}
