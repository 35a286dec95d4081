using Gantry;

namespace Trellis;

/// <summary>A picture of an atlas. Without atlas, or with a name that the atlas lacks, it draws nothing.</summary>
public class UISprite : UIWidget
{
    public enum Kind { Simple, Sliced, Filled }

    public enum FillDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom, Radial }

    [Authored] public Atlas? atlas { get; set; }

    [Authored] public string spriteName { get; set; } = "";

    [Authored] public Kind kind { get; set; }

    [Authored] public FillDirection fillDirection { get; set; }

    /// <summary>0 to 1; reads back clamped.</summary>
    [Authored] public float fillAmount { get; set; } = 1;

    /// <summary>Fills from the other end.</summary>
    [Authored] public bool inverted { get; set; }

    [Authored] public bool gradient { get; set; }

    [Authored] public Color topColor { get; set; } = Color.White;

    [Authored] public Color bottomColor { get; set; } = Color.White;
}
