namespace RuneClash.Ui;

/// <summary>Parts that a layout may lack.</summary>
internal static class PopupParts
{
    public static void Show(SceneObject? part, bool isShown) => part.OrNone()?.SetActive(isShown);

    public static void Write(UILabel? label, string text)
    {
        if (label.IsAlive())
            label.text = text;
    }

    public static void WriteOrHide(UILabel? label, string? text)
    {
        if (!label.IsAlive())
            return;
        label.Obj.SetActive(!string.IsNullOrEmpty(text));
        label.text = text ?? "";
    }

    /// <summary>The text itself, else that of the key.</summary>
    public static string Or(string? text, string key) => string.IsNullOrEmpty(text) ? StringTable.Get(key) : text;
}
