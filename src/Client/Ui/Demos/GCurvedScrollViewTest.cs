/*
 * Lets sliders and buttons change a curved card list while it is shown. Tuning builds the stage,
 * gets the list from FanDemo.NewList and ties the controls to one test component. The settings
 * sliders and the two switches end in OnBeginScroll, which copies the switches and the card count
 * to the list and starts it anew. The list then calls ChangeScroll for a slot, which looks up its
 * text by index, so the texts have to be filled before the list starts.
 */
using System.Globalization;

namespace RuneClash.Ui;

/// <summary>Tries out a <see cref="GUICurvedScrollView"/>. Its sliders change the settings of the list, and scroll it.</summary>
public sealed class GCurvedScrollViewTest : Component
{
    private const int M_SLOT_MAX_COUNT = 300;

    public GUICurvedScrollView? m_ScrollView;
    public bool m_Horizontal = true;
    public bool m_UseCurve = true;

    /// <summary>
    /// Holds one text per card, at the index of the card. OnBeginScroll rebuilds it from count, so
    /// a new count takes effect only there.
    /// </summary>
    private readonly List<string> texts = [];
    private int count = 40;

    [Demo]
    public static void Tuning()
    {
        DemoStage stage = new();
        GCurvedScrollViewTest test = UiTree.Add(stage.Transform, "test").Add<GCurvedScrollViewTest>();
        GUICurvedScrollView list = test.m_ScrollView = FanDemo.NewList(stage, true, 800, 300, 1480, 500);
        (string Name, float Most, Func<float> Get, Action<float> Set)[] settings =
        [
            ("Flatness", 60, () => list.posValue, value => list.posValue = value),
            ("Uprightness", 20, () => list.rotValue, value => list.rotValue = value),
            ("Distance across", 100, () => list.slotOffsetX, value => list.slotOffsetX = (int)value),
            ("Distance down", 100, () => list.slotOffsetY, value => list.slotOffsetY = (int)value),
            ("Lift", 10, () => list.slotHeightMultiply, value => list.slotHeightMultiply = value),
            ("Arm", 30, () => list.m_OffsetCorrection, value => list.m_OffsetCorrection = (int)value),
            ("Cards", M_SLOT_MAX_COUNT, () => test.count, value => test.count = (int)value),
            ("Width", 1480, () => list.ScrollView!.panel!.width, value => Resize(list, value, list.ScrollView!.panel!.height)),
            ("Height", 500, () => list.ScrollView!.panel!.height, value => Resize(list, list.ScrollView!.panel!.width, value)),
        ];
        // Four sliders go in a row, 360 apart, so the sixth (i = 5) lands at x 620, y 714.
        for (int i = 0; i < settings.Length; i++)
            AddSlider(stage, settings[i], 260 + i % 4 * 360, 624 + i / 4 * 90, test.OnBeginScroll);
        // This slider only scrolls: half way, with 40 cards, it gives index 20. Its follow-up is
        // empty, so the list isn't started anew, and its getter is constant, so the label stays at
        // 0.
        AddSlider(stage, ("Go to", 1, static () => 0, value => test.OnMoveToIndex((int)(value * test.count))), 620, 804, static () => { });
        (string Name, Action Act)[] ways =
        [
            ("Direction", test.OnHorizontal),
            ("Arc", test.OnCurve),
            ("Refresh", test.RefreshScroll),
            ("Clear", test.OnClearScroll),
        ];
        for (int i = 0; i < ways.Length; i++)
            stage.Put("button_second", ways[i].Name, 890 + i * 180, 804, 172, 70).Get<UIButton>()!.onClick.Add(ways[i].Act);
        // NewList has already filled the list with its own callback. This call replaces that with
        // ChangeScroll, without which RefreshScroll would change texts that no card reads.
        test.OnBeginScroll();
    }

    [TrellisEventHandler]
    public void OnHorizontal()
    {
        // Flipping the field alone shows nothing, since only OnBeginScroll hands it to the view.
        m_Horizontal = !m_Horizontal;
        OnBeginScroll();
    }

    [TrellisEventHandler]
    public void OnCurve()
    {
        m_UseCurve = !m_UseCurve;
        OnBeginScroll();
    }

    [TrellisEventHandler]
    public void OnBeginScroll()
    {
        if (m_ScrollView?.ScrollView is not { } view)
            return;
        texts.Clear();
        texts.AddRange(Enumerable.Range(1, count).Select(static place => $"{place}"));
        view.movement = m_Horizontal ? ScrollMovement.Horizontal : ScrollMovement.Vertical;
        m_ScrollView.UseCurvedScrollView = m_UseCurve;
        m_ScrollView.BeginScrollView(count, ChangeScroll);
    }

    [TrellisEventHandler]
    public void OnRefreshScroll() => m_ScrollView?.Refresh();

    /// <summary>Changes the texts on the cards.</summary>
    [TrellisEventHandler]
    public void RefreshScroll()
    {
        // The texts are built from the index and not from the old text, so a second call gives
        // "3!" again and not "3!!". The next OnBeginScroll drops the marks.
        for (int i = 0; i < texts.Count; i++)
            texts[i] = $"{i + 1}!";
        OnRefreshScroll();
    }

    [TrellisEventHandler]
    public void OnClearScroll() => m_ScrollView?.Clear();

    public void OnMoveToIndex(int index) => m_ScrollView?.MoveToIndex(index);

    private void ChangeScroll(SceneObject go, int index) => go.Get<GUICurvedTestSlot>()?.SetInfo(texts[index], index);

    private static void Resize(GUICurvedScrollView list, float width, float height) =>
        list.ScrollView!.panel!.clipRegion = new(0, 0, width, height);

    private static void AddSlider(
        DemoStage stage,
        (string Name, float Most, Func<float> Get, Action<float> Set) setting,
        float x,
        float y,
        Action then
    )
    {
        UILabel label = stage.Text("", x, y - 32, "text_wood", 22);
        Slider slider = stage.Put("slider", x, y).Get<Slider>()!;
        // The slider works with fractions, so 40 cards out of 300 put it at about 0.13.
        slider.Set(setting.Get() / setting.Most, false);
        Write();
        slider.onChange.Add(() =>
        {
            // Some of the settings must not be 0, because the list divides by them.
            setting.Set(MathF.Max(slider.value, 0.01f) * setting.Most);
            // The label reads the setting back, so one that is stored as an int shows what was
            // kept: 33.3 becomes 33.
            Write();
            then();
        });

        void Write() => label.text = string.Create(CultureInfo.InvariantCulture, $"{setting.Name}: {setting.Get():0.##}");
    }
}

/// <summary>A card in the demo lists. It gets smaller while it is pressed.</summary>
public sealed class GUICurvedTestSlot : GUIScrollViewChildBase
{
    private static readonly string[] Cards = ["card_2101", "card_2203", "card_2304", "card_2402", "card_2505", "card_2107"];

    public UISprite? picture;
    public UILabel? number;

    public void SetInfo(string data, int index)
    {
        number.Write(data);
        // The six pictures repeat, so index 7 shows card_2203.
        if (picture.IsAlive())
            picture.spriteName = Cards[index % Cards.Length];
    }

    public override void OnPress(bool pressed)
    {
        base.OnPress(pressed);
        ScaleTween.Begin(Obj, 0.2f, new(pressed ? 0.9f : 1));
    }
}
