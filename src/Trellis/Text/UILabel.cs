using Gantry;

namespace Trellis;

/// <summary>A text. Its size and places are right in the next statement after any change, with or without a window.</summary>
public partial class UILabel : UIWidget
{
    public enum Overflow
    {
        /// <summary>Smaller type until it fits the box.</summary>
        Shrink,

        /// <summary>Cut at the box.</summary>
        Clamp,

        /// <summary>The size follows the content, wrapped at <see cref="overflowWidth"/> when that is above 0.</summary>
        Grow,

        /// <summary>The width stays, the height follows.</summary>
        GrowHeight,
    }

    public enum Alignment
    {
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

    /// <summary>"ja-JP", "ko-KR", "zh-CN", "zh-TW": these share characters that each writes a little differently.</summary>
    public static string defaultLanguage { get; set; } = "";

    [Authored]
    public string text
    {
        get => ownText;
        set => Lay(ref ownText, value ?? "");
    }

    /// <summary>none = the body type.</summary>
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

    /// <summary>Layout units.</summary>
    [Authored]
    public int fontSize
    {
        get => ownFontSize;
        set => Lay(ref ownFontSize, Math.Max(1, value));
    }

    [Authored]
    public Overflow overflow
    {
        get => ownOverflow;
        set => Lay(ref ownOverflow, value);
    }

    [Authored]
    public Alignment alignment
    {
        get => ownAlignment;
        set => Lay(ref ownAlignment, value);
    }

    [Authored]
    public bool multiLine
    {
        get => hasLines;
        set => Lay(ref hasLines, value);
    }

    [Authored]
    public bool ellipsis
    {
        get => hasEllipsis;
        set => Lay(ref hasEllipsis, value);
    }

    [Authored]
    public int overflowWidth
    {
        get => ownOverflowWidth;
        set => Lay(ref ownOverflowWidth, value);
    }

    /// <summary>Reads [rrggbb] and [-]. Off for everything that players typed.</summary>
    [Authored]
    public bool markup
    {
        get => hasMarkup;
        set => Lay(ref hasMarkup, value);
    }

    /// <summary>In place of the game's language.</summary>
    [Authored]
    public string language
    {
        get => ownLanguage;
        set => Lay(ref ownLanguage, value);
    }

    /// <summary>Units around each letter; 0 = none.</summary>
    [Authored]
    public float outline
    {
        get => ownOutline;
        set => Draw(ref ownOutline, value);
    }

    [Authored]
    public Color outlineColor
    {
        get => ownOutlineColor;
        set => Draw(ref ownOutlineColor, value);
    }

    /// <summary>Units that a copy in the outline's colour lies below.</summary>
    [Authored]
    public float shadow
    {
        get => ownShadow;
        set => Draw(ref ownShadow, value);
    }

    [Authored]
    public bool gradient
    {
        get => hasGradient;
        set => Draw(ref hasGradient, value);
    }

    [Authored]
    public Color topColor
    {
        get => top;
        set => Draw(ref top, value);
    }

    [Authored]
    public Color bottomColor
    {
        get => bottom;
        set => Draw(ref bottom, value);
    }

    /// <summary>Only so many characters are drawn, without laying out anew; −1 = all.</summary>
    public int shownCharacters
    {
        get => shown;
        set => Draw(ref shown, value);
    }

    private UiFont Font => ownFont.OrNone() ?? UiFont.Body;

    /// <summary>Without the characters that would be empty boxes here.</summary>
    internal string Legible(string words) =>
        Font.Face(0) == null
            ? words
            : string.Concat(words.EnumerateRunes().Where(letter => letter.Value == '\n' || Font.Has(letter.Value)));

    /// <summary>Anything that changes the box changes the lines.</summary>
    public override void Redraw() => LayOut();

    /// <summary>Takes the size of its text without line breaks of our own. A label that grows in height breaks it again when made narrower.</summary>
    public override void MakePixelPerfect() => TakeNaturalSize();

    protected override void Recolor() => Filling.IsStale = true;

    private void LayOut() => isLaidOut = !(Filling.IsStale = true);

    private void Lay<T>(ref T place, T value)
    {
        if (EqualityComparer<T>.Default.Equals(place, value))
            return;
        place = value;
        LayOut();
    }

    private void Draw<T>(ref T place, T value)
    {
        if (EqualityComparer<T>.Default.Equals(place, value))
            return;
        place = value;
        Filling.IsStale = true;
    }
}
