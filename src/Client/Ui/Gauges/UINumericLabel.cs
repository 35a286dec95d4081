namespace RuneClash.Ui;

public enum UINumericSort
{
    Horizontal,
    Vertical,
}

public enum UINumericPivot
{
    Center,
    Left,
    Right,
}

/// <summary>
/// Shows a whole number with a sprite for each digit. The sprites are as high as the <see cref="UIWidget"/> on the same object.
/// </summary>
[Order(late: 10)]
public class UINumericLabel : Component
{
    public enum NumbericType
    {
        BattleNumber,
        CardNumber,
        BattleNumberSmall,
        ScoreNumber,
    }

    /// <summary>Number of digits that are created in advance.</summary>
    private const int Spare = 5;

    /// <summary>Beginning of the sprites' names and their atlas, for each <see cref="NumbericType"/>.</summary>
    private static readonly (string Names, string Atlas)[] Sets =
    [
        ("number_", "ui/atlas/Ui_Battle"),
        ("level_no", "ui/atlas/Ui_Card_02"),
        ("number_s_", "ui/atlas/Ui_Battle"),
        ("number_m_", "ui/atlas/Ui_Battle"),
    ];

    public NumbericType numberType;

    /// <summary>Names of the sprites for 0 to 9, if they differ from those of <see cref="numberType"/>.</summary>
    public string[] digitNames = [];

    public Atlas? m_TargetAtlas;
    public UINumericSort Arrangement;
    public UINumericPivot Pivot;
    public int ColumnLimit;
    public bool applyGradient;
    public Color gradientTop = Color.White;
    public Color gradientBottom = Color.White;
    public Color colorTint = Color.White;

    private readonly List<UISprite> digits = [];
    private UIWidget widget = null!;
    private Grid grid = null!;
    private bool fitsCellsToDigits;
    private int depth;
    private int number = int.MinValue;
    private int drawn = int.MinValue;
    private string[] names = [];

    public List<UISprite> numSprites => digits;

    /// <param name="isImmediately">false: the number is shown at the end of the frame.</param>
    public void SetNumber(int num, bool isImmediately = false)
    {
        number = num;
        if (isImmediately)
            Refresh();
    }

    /// <summary>The new colours appear with the next change of the number.</summary>
    public void SetColor(bool _gradient, Color _topColor, Color _bottomColor, Color _colorTint)
    {
        applyGradient = _gradient;
        gradientTop = _topColor;
        gradientBottom = _bottomColor;
        colorTint = _colorTint;
    }

    public void ClearChild()
    {
        foreach (UISprite sprite in digits)
            if (sprite.IsAlive())
                Engine.DestroyNow(sprite.Obj);
        digits.Clear();
    }

    /// <summary>Name of the sprite for a digit. Empty for all other numbers.</summary>
    public string GetNumberString(int num) => num is >= 0 and <= 9 ? names[num] : "";

    protected override void HookCreated()
    {
        (string beginning, string atlas) = Sets[(int)numberType is >= 0 and < 4 ? (int)numberType : 0];
        names = digitNames.Length == 10 ? digitNames : [.. Enumerable.Range(0, 10).Select(digit => beginning + digit)];
        widget = Obj.Get<UIWidget>() ?? Obj.Add<UIWidget>();
        fitsCellsToDigits = Obj.Get<Grid>() == null;
        grid = Obj.Get<Grid>() ?? Obj.Add<Grid>();
        grid.skipInactive = true;
        m_TargetAtlas ??= Assets.Load<Atlas>(atlas);
        digits.AddRange(Obj.All<UISprite>());
        Reserve(Spare);
    }

    protected override void HookLate()
    {
        Refresh();
        // Code that changes the depth of the widget may not know of the digits.
        if (widget.depth == depth)
            return;
        depth = widget.depth;
        foreach (UISprite digit in digits)
            if (digit.IsAlive())
                digit.depth = depth;
    }

    protected override void HookDestroyed() => ClearChild();

    private void Refresh()
    {
        if (number == drawn || !IsCreated)
            return;
        drawn = number;
        Span<char> text = stackalloc char[11];
        number.TryFormat(text, out int length, default, System.Globalization.CultureInfo.InvariantCulture);
        Reserve(length);
        for (int i = 0; i < digits.Count; i++)
        {
            UISprite sprite = digits[i];
            if (!sprite.IsAlive())
                continue;
            sprite.Obj.SetActive(i < length);
            if (i < length)
                Show(sprite, text[i] - '0');
        }
        grid.arrangement = Arrangement == UINumericSort.Horizontal ? Grid.Arrangement.Horizontal : Grid.Arrangement.Vertical;
        grid.pivot = Pivot switch
        {
            UINumericPivot.Center => UIWidget.Pivot.Center,
            UINumericPivot.Left => UIWidget.Pivot.Left,
            _ => UIWidget.Pivot.Right,
        };
        grid.maxPerLine = ColumnLimit;
        if (fitsCellsToDigits)
            (grid.cellWidth, grid.cellHeight) = (digits[0].width, digits[0].height);
        grid.Reposition();
    }

    private void Show(UISprite sprite, int digit)
    {
        sprite.spriteName = GetNumberString(digit);
        sprite.MakePixelPerfect();
        sprite.aspectSource = UIWidget.AspectSource.BasedOnHeight;
        sprite.height = widget.height;
        sprite.depth = widget.depth;
        sprite.gradient = applyGradient;
        if (applyGradient)
            (sprite.topColor, sprite.bottomColor) = (gradientTop, gradientBottom);
        sprite.color = colorTint;
    }

    /// <summary>Creates digits until there are this many.</summary>
    private void Reserve(int count)
    {
        while (digits.Count < count)
        {
            SceneObject digit = Engine.New("FontChild", widget.Transform);
            digit.SetActive(false);
            UISprite sprite = digit.Add<UISprite>();
            sprite.atlas = m_TargetAtlas;
            sprite.depth = widget.depth;
            digits.Add(sprite);
        }
    }
}
