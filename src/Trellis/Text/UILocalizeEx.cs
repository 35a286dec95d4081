using Gantry;

namespace Trellis;

/// <summary>
/// Puts a text of the player's language in place of its key: on a label, as the hint of the text field that the label belongs to,
/// or as the name of a sprite. Without a <see cref="key"/> the label's own text is the key.
/// </summary>
public class UILocalizeEx : Component
{
    /// <summary>Told once each.</summary>
    private static readonly HashSet<string> Missed = [];

    public string key = "";

    private UILabel? mLabel;

    /// <summary>The game's string table; answers none for a key that it lacks, which then shows as itself.</summary>
    public static Func<string, string?>? Texts { get; set; }

    /// <summary>An empty one changes nothing.</summary>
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
