namespace RuneClash.Ui;

/// <summary>Changes parts of a window. All methods accept null, because a layout may not have the part.</summary>
internal static class Parts
{
    private static readonly Color Ink = Color.From255(0x3a, 0x21, 0x16);
    private static readonly Color Cream = Color.From255(0xff, 0xf1, 0xcf);

    public static void Show(this SceneObject? part, bool isShown) => part.OrNone()?.SetActive(isShown);

    public static void Show(this Component? part, bool isShown) => part.OrNone()?.Obj.SetActive(isShown);

    public static void Write(this UILabel? label, string text)
    {
        if (label.IsAlive())
            label.text = text;
    }

    public static void WriteOrHide(this UILabel? label, string? text)
    {
        label.Show(!string.IsNullOrEmpty(text));
        label.Write(text ?? "");
    }

    /// <summary>Shows the text of a key in the player's language.</summary>
    public static void Say(this UILabel? label, string? key, params object?[] values) =>
        label.Write(values.Length == 0 ? StringTable.Get(key) : StringTable.GetFormat(key, values));

    /// <summary>Makes a text readable on its background: light with an outline on wood, dark on paper.</summary>
    public static void InkFor(this UILabel? label, bool isWood)
    {
        if (label.IsAlive())
            (label.color, label.outline) = isWood ? (Cream, 2.5f) : (Ink, 0);
    }

    /// <summary>Shows a text that depends on the current time, and keeps it up to date.</summary>
    public static void Age(this UILabel? label, Func<string> words)
    {
        if (label.IsAlive())
            (label.Obj.Get<AgeingText>() ?? label.Obj.Add<AgeingText>()).SetText(words);
    }

    /// <summary>Returns the text, or the text of the key if <paramref name="text"/> is null or empty.</summary>
    public static string Or(string? text, string key) => string.IsNullOrEmpty(text) ? StringTable.Get(key) : text;
}
