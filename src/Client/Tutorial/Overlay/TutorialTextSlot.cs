namespace RuneClash.Tutorial;

/// <summary>
/// A text box with or without a background. Its position is that of one corner of the background. <see cref="PopupTutorial"/> has four such
/// boxes, one for each corner.
/// </summary>
public sealed class TutorialTextSlot : Component
{
    public UILabel? _label;
    public UISprite? _sprite;

    public void SetData(string text, float x, float y, int fontSize, bool hasGround)
    {
        if (_label.IsAlive())
            _label.fontSize = fontSize;
        _label.Write(text);
        _sprite.Show(hasGround);
        Transform.LocalPosition = new(x, y, 0);
    }
}
