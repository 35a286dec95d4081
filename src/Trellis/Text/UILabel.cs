using Gantry;

namespace Trellis;

/// <summary>Shows a text. Its size and the positions of its letters are correct immediately after any change, before it is drawn.</summary>
public partial class UILabel : UIWidget
{
    public enum Overflow
    {
        /// <summary>
        /// Reduces the font size until the text fits into the box, but not below a minimum. A text that still doesn't fit is cut off with
        /// an ellipsis. Only texts without letters, such as amounts, may get smaller than the minimum.
        /// </summary>
        Shrink,

        /// <summary>Cuts off the text at the edges of the box, with an ellipsis if <see cref="ellipsis"/> is set.</summary>
        Clamp,

        /// <summary>The box takes the size of the text, which is wrapped at <see cref="overflowWidth"/> if that is above 0.</summary>
        Grow,

        /// <summary>The width stays the same, and the height follows the text.</summary>
        GrowHeight,
    }

    public enum Alignment
    {
        /// <summary>Left, centred or right, like <see cref="UIWidget.pivot"/>.</summary>
        Automatic,
        Left,
        Center,
        Right,
    }

    private string ownText = "";
    private UiFont? ownFont;
    private int ownFontSize = 26;
    private int ownOverflowWidth;
    private Overflow ownOverflow;
    private Alignment ownAlignment;
    private bool hasLines = true;
    private bool hasEllipsis;
    private bool hasMarkup = true;
    private bool hasGradient;
    private float ownOutline;
    private float ownShadow;
    private Color ownOutlineColor = Color.From255(0x2b, 0x17, 0x10);
    private Color top = Color.White;
    private Color bottom = Color.White;
    private string ownLanguage = "";
    private int shown = -1;

    /// <summary>
    /// The game's language, such as "ja-JP" or "zh-TW". Labels need it because Chinese, Japanese and Korean texts share characters that
    /// look a little different in each language.
    /// </summary>
    public static string defaultLanguage { get; set; } = "";

    [Authored]
    public string text
    {
        get => ownText;
        set => SetAndLayOut(ref ownText, value ?? "");
    }

    /// <summary>null = the font for normal text.</summary>
    [Authored]
    public UiFont? font
    {
        get => ownFont;
        set
        {
            if (ownFont == value)
                return;
            ownFont = value;
            LayOut();
        }
    }

    /// <summary>In layout units.</summary>
    [Authored]
    public int fontSize
    {
        get => ownFontSize;
        set => SetAndLayOut(ref ownFontSize, Math.Max(1, value));
    }

    [Authored]
    public Overflow overflow
    {
        get => ownOverflow;
        set => SetAndLayOut(ref ownOverflow, value);
    }

    [Authored]
    public Alignment alignment
    {
        get => ownAlignment;
        set => SetAndLayOut(ref ownAlignment, value);
    }

    [Authored]
    public bool multiLine
    {
        get => hasLines;
        set => SetAndLayOut(ref hasLines, value);
    }

    [Authored]
    public bool ellipsis
    {
        get => hasEllipsis;
        set => SetAndLayOut(ref hasEllipsis, value);
    }

    [Authored]
    public int overflowWidth
    {
        get => ownOverflowWidth;
        set => SetAndLayOut(ref ownOverflowWidth, value);
    }

    /// <summary>
    /// Whether the text may contain the colour tags [rrggbb] and [-], and escaped line breaks. Must be off for text that players have
    /// typed.
    /// </summary>
    [Authored]
    public bool markup
    {
        get => hasMarkup;
        set => SetAndLayOut(ref hasMarkup, value);
    }

    /// <summary>The label's own language. Empty = <see cref="defaultLanguage"/>.</summary>
    [Authored]
    public string language
    {
        get => ownLanguage;
        set => SetAndLayOut(ref ownLanguage, value);
    }

    /// <summary>Width of the outline around each letter in layout units. 0 = no outline.</summary>
    [Authored]
    public float outline
    {
        get => ownOutline;
        set => SetAndDraw(ref ownOutline, value);
    }

    [Authored]
    public Color outlineColor
    {
        get => ownOutlineColor;
        set => SetAndDraw(ref ownOutlineColor, value);
    }

    /// <summary>Layout units by which a shadow in the colour of the outline is drawn below the letters. 0 = no shadow.</summary>
    [Authored]
    public float shadow
    {
        get => ownShadow;
        set => SetAndDraw(ref ownShadow, value);
    }

    [Authored]
    public bool gradient
    {
        get => hasGradient;
        set => SetAndDraw(ref hasGradient, value);
    }

    [Authored]
    public Color topColor
    {
        get => top;
        set => SetAndDraw(ref top, value);
    }

    [Authored]
    public Color bottomColor
    {
        get => bottom;
        set => SetAndDraw(ref bottom, value);
    }

    /// <summary>Number of characters that are drawn, −1 = all. The other ones still take their place.</summary>
    public int shownCharacters
    {
        get => shown;
        set => SetAndDraw(ref shown, value);
    }

    private UiFont Font => ownFont.OrNone() ?? UiFont.Body;

    /// <summary>Removes the characters that the font doesn't have, which would appear as empty boxes.</summary>
    internal string Legible(string words) =>
        Font.Face(0) == null
            ? words
            : string.Concat(words.EnumerateRunes().Where(letter => letter.Value == '\n' || Font.Has(letter.Value)));

    /// <summary>Lays out the text again too, because the lines depend on the size of the box.</summary>
    public override void Redraw() => LayOut();

    /// <summary>
    /// Takes the size that the text has without automatic line breaks. With <see cref="Overflow.Grow"/>, <see cref="overflowWidth"/> still
    /// limits the width. With <see cref="Overflow.GrowHeight"/> the text is wrapped again if the label gets narrower later.
    /// </summary>
    public override void MakePixelPerfect() => TakeNaturalSize();

    protected override void Recolor() => Filling.IsStale = true;

    private void LayOut()
    {
        isLaidOut = false;
        Filling.IsStale = true;
    }

    private void SetAndLayOut<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        LayOut();
    }

    private void SetAndDraw<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Filling.IsStale = true;
    }
}
