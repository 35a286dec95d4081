/*
 * Puts the game's own widgets with sample values on one stage. Widgets loads the texts, builds the
 * background and then calls one Add method per group. These methods share only the stage and don't
 * use each other's results. AddGoods also sets the static UITopBar.Goods, which keeps its value
 * after the demo.
 */
namespace RuneClash.Ui;

/// <summary>Shows the game's own widgets: gauges, numbers, filters, a drop-down list, a text field for names, and the goods bar.</summary>
internal static class WidgetDemo
{
    /// <summary>
    /// Answers with fixed amounts: 12480 for gold and 320 for every other item code.
    /// </summary>
    private sealed class FullPurse : IGoodsOfPlayer
    {
        public int CountOf(int itemCode) => itemCode == UserData.GoldItemId ? 12480 : 320;

        /// <summary>
        /// Opens nothing and reports completion at once, so a caller that waits for the callback
        /// can go on.
        /// </summary>
        public void OpenShop(UITopBar.TopbarCategory category, UITopBar.TopbarOpenType openType, System.Action? complete) =>
            complete?.Invoke();
    }

    [Demo]
    public static void Widgets()
    {
        WindowDemo.Speak();
        DemoStage stage = new();
        stage.Put("top_bar", "Widgets", 800, 48).Transform.Find("gold")!.Obj.SetActive(false);
        // Put names an object after its layout, so the bar can be found again on the stage.
        stage.Transform.Find("top_bar")!.Find("gems")!.Obj.SetActive(false);
        stage.Picture("ui/pictures/page_paper", 800, 500, 1490, 800);
        AddGauges(stage);
        AddNumbers(stage);
        AddFilter(stage);
        AddField(stage);
        AddGoods(stage);
    }

    private static void AddGauges(DemoStage stage)
    {
        stage.Text("Gauges", 300, 170, "title", 30);
        // The gauges cover different cases: 7 of 10, 12 of 10, which is above the maximum, 2 of 10
        // with the colour for too little, and 44 of 100 as a percentage.
        GUIGauge(stage, 230).SetImmediately(7, 10, 7, 10);
        GUIGauge(stage, 284).SetImmediately(12, 10, 12, 10);
        GUIGauge lacking = GUIGauge(stage, 338);
        lacking.useNotEnoughColor = true;
        lacking.SetImmediately(2, 10, 2, 10);
        GUIGauge(stage, 392).SetImmediately(44, 100, 44, 100, labelPercent: true);
        GUIGauge counting = GUIGauge(stage, 446);
        // The callback changes the same gauge, which is why the gauge is kept in a variable.
        counting.Begin(new(0, 10, 100), new(0, 10, 100), 4, 0.3f, () => counting.SetMaxnCount(100, 100, 100, 100));

        GUIGauge_Update gain = stage.Put("gauge_trail", 880, 230).Get<GUIGauge_Update>()!;
        // The two trails use the same numbers in opposite order: this one gains 280, the one below
        // loses 280.
        gain.Begin(new(200, 480, 600), new(200, 480, 600), 2, 0.4f);
        GUIGauge_Update loss = stage.Put("gauge_trail", 880, 290).Get<GUIGauge_Update>()!;
        loss.Begin(new(480, 200, 600), new(480, 200, 600), 2, 0.4f);
    }

    private static GUIGauge GUIGauge(DemoStage stage, float y) => stage.Put("gauge_count", 300, y).Get<GUIGauge>()!;

    private static void AddNumbers(DemoStage stage)
    {
        stage.Text("Numbers", 880, 350, "title", 30);
        (UINumericLabel.NumbericType Type, int Value, int Height)[] numbers =
        [
            (UINumericLabel.NumbericType.BattleNumber, 307, 90),
            (UINumericLabel.NumbericType.ScoreNumber, 2914, 60),
            (UINumericLabel.NumbericType.BattleNumberSmall, 86, 40),
            (UINumericLabel.NumbericType.CardNumber, 12, 40),
        ];
        for (int i = 0; i < numbers.Length; i++)
        {
            SceneObject obj = UiTree.Add(stage.Transform, "number");
            // Relative to the centre of the stage, unlike the arguments of Put: x is -140, 30, 200
            // and 370.
            obj.Transform.LocalPosition = new(-140 + i * 170, 20, 0);
            // Off while the parts are added, so that they start with height, cell width and number
            // type already set. The number follows once the object is on again.
            obj.SetActive(false);
            obj.Add<UIWidget>().height = numbers[i].Height;
            // Makes a digit's cell narrower than high: 55.8 for a height of 90, 24.8 for 40.
            obj.Add<Trellis.Grid>().cellWidth = numbers[i].Height * 0.62f;
            UINumericLabel number = obj.Add<UINumericLabel>();
            number.numberType = numbers[i].Type;
            obj.SetActive(true);
            number.SetNumber(numbers[i].Value);
        }
    }

    private static void AddFilter(DemoStage stage)
    {
        stage.Text("Filter", 800, 520, "title", 30);
        FilterCardUI filter = UiTree.Add(stage.Transform, "filter").Add<FilterCardUI>();
        List<UIButtonSwitch?> slots = [];
        // One switch for each of the seven colour indices. Its caption comes from the colour of
        // the index, but its click action is registered with the index itself.
        for (int i = 0; i < 7; i++)
        {
            SceneObject slot = stage.Put(
                "switch_button",
                FilterCard.GetCardFilterColorString(FilterCard.GetCardColorByIndex(i)),
                260 + i * 180,
                580
            );
            slots.Add(slot.Get<UIButtonSwitch>());
            slots[i]!.SetCustomClickAct(i, filter.OnSelectFilterIndex);
        }
        // All seven colours start as true. ToDictionary throws on a duplicate key, so the indices
        // 0 to 6 must give seven different colours.
        Dictionary<int, bool> colors = Enumerable.Range(0, 7).ToDictionary(FilterCard.GetCardColorByIndex, static _ => true);
        filter.OnInit(
            slots,
            (int)enumCardColor.ALL,
            (int)enumCardColor.COLORLESS,
            colors,
            FilterCard.GetCardColorByIndex,
            FilterCard.GetIndexByCardColor,
            filterAction: null
        );
        // Selects a colour through the same method that the switches use. OnInit must come first,
        // because it hands over the slots and colours.
        filter.OnSelectFilterIndex(2);
    }

    private static void AddField(DemoStage stage)
    {
        CustomInput name = stage.Put("field_name", 420, 720).Get<CustomInput>()!;
        name.byteLimit = 16;
        SceneObject choice = stage.Put("button_icon", "Rank 3", 840, 720, 300, 68);
        GUIFoldOut list = stage.Put("fold_list", 840, 720).Get<GUIFoldOut>()!;
        list.Initialize(12, (item, index) => Fill(list, choice, item, index), choice.Get<UIWidget>()!);
        // The button is low on the stage, at 720 of 900, so there is more room above it.
        list.FoldOutDirection = enumFoldOutDirection.Up;
        choice.Get<UIButton>()!.onClick.Add(() => list.ShowFoldOut(3));
    }

    private static void Fill(GUIFoldOut list, SceneObject choice, UIListItem item, int index)
    {
        string text = FilterCard.GetCardFilterRankString(index);
        DemoStage.LabelOf(item.Target!)!.text = text;
        // Set replaces the handler where Add would keep the old one. If an item is filled again, a
        // click still picks only its current text.
        item.GetContent<UIButton>()!
            .onClick.Set(() =>
            {
                DemoStage.LabelOf(choice)!.text = text;
                list.HideFoldOut();
            });
    }

    private static void AddGoods(DemoStage stage)
    {
        // Set before Initialize, so that the bar has a source of goods from the start.
        UITopBar.Goods = new FullPurse();
        UIWidget anchor = UiTree.Add(stage.Transform, "anchor").Add<UIWidget>();
        // Relative to the centre, this is 1584, 46 in stage coordinates, close to the upper right
        // corner.
        anchor.Transform.LocalPosition = new(784, 404, 0);
        stage.Put("goods_bar", 800, 450).Get<UITopBar>()!.Initialize(10, anchor, true, true, false);
    }
}
