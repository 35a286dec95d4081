using Gantry;

namespace Trellis;

/// <summary>
/// Replaces the key of a text by the text in the player's language. Sets it as the text of the label on this object, as the default text of
/// the text field to which the label belongs, or as the name of the sprite on this object. Without a <see cref="key"/>, the text of the
/// label is the key.
/// </summary>
public class UILocalizeEx : Component
{
    /// <summary>Keys without a text. Each of them is logged only once.</summary>
    private static readonly HashSet<string> Missed = [];

    public string key = "";

    private UILabel? mLabel;

    /// <summary>
    /// Looks up a key in the game's string table. Returns null if the key is missing. The label then shows the key itself.
    /// </summary>
    public static Func<string, string?>? Texts { get; set; }

    /// <summary>Sets the text, or the name of the sprite. An empty value changes nothing.</summary>
    public string value
    {
        set
        {
            if (string.IsNullOrEmpty(value))
                return;
            switch (Obj.Get<UIWidget>())
            {
                case UILabel label when Obj.Above<InputField>() is { } owner && owner.label == label:
                    owner.defaultText = value;
                    break;
                case UILabel label:
                    label.text = value;
                    break;
                case UISprite sprite:
                    // The button sets its own sprite name whenever its state changes.
                    if (Obj.Above<UIButton>() is { } button && (button.tinted ?? button.Obj.Get<UIWidget>())?.Obj == Obj)
                        button.normalSprite = value;
                    sprite.spriteName = value;
                    sprite.MakePixelPerfect();
                    break;
            }
        }
    }

    public void OnLocalize()
    {
        if (key == "" && mLabel.IsAlive())
            key = mLabel.text;
        if (key != "")
            value = TextOf(key);
    }

    protected override void HookCreated()
    {
        if (key == "")
            mLabel = Obj.Get<UILabel>();
    }

    protected override void HookEnabled() => OnLocalize();

    private string TextOf(string key)
    {
        if (Texts is not { } texts)
            return key;
        if (texts(key) is { } text)
            return text;
        if (Missed.Add(key))
            Log.Warning($"{Obj.Path}: there is no text for \"{key}\".");
        return key;
    }
}
