using System;
using Gantry;

namespace Trellis;

public class UILabel : UIWidget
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

    public enum Alignment { Automatic, Left, Center, Right }

    [Authored] public string text { get; set; } = "";

    [Authored] public UiFont? font { get; set; }

    /// <summary>Layout units.</summary>
    [Authored] public int fontSize { get; set; } = 26;

    [Authored] public Overflow overflow { get; set; }

    [Authored] public Alignment alignment { get; set; }

    [Authored] public bool multiLine { get; set; } = true;

    [Authored] public bool ellipsis { get; set; }

    [Authored] public int overflowWidth { get; set; }

    /// <summary>Reads [rrggbb] and [-]. Off for everything that players typed.</summary>
    [Authored] public bool markup { get; set; } = true;

    /// <summary>Units around each letter; 0 = none.</summary>
    [Authored] public float outline { get; set; }

    [Authored] public Color outlineColor { get; set; } = Color.From255(0x2b, 0x17, 0x10);

    /// <summary>Units that a copy in the outline's colour lies below.</summary>
    [Authored] public float shadow { get; set; }

    [Authored] public bool gradient { get; set; }

    [Authored] public Color topColor { get; set; } = Color.White;

    [Authored] public Color bottomColor { get; set; } = Color.White;

    /// <summary>Only so many characters are drawn, without laying out anew; −1 = all.</summary>
    public int shownCharacters { get; set; } = -1;

    /// <summary>Size of the text as it stands, right in the next statement after any change.</summary>
    public Vec2 measuredSize => throw new NotImplementedException();

    /// <summary>Where the character begins, on its baseline, in this object's space; the count of characters = the end.</summary>
    public Vec2 PlaceOf(int index) => throw new NotImplementedException();

    /// <summary>The character whose beginning is nearest to a point of this object's space.</summary>
    public int IndexAt(Vec2 local) => throw new NotImplementedException();
}
