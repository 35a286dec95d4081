namespace RuneClash.Tutorial;

/// <summary>
/// A text box with or without a background. One corner of the background lies at its position. <see cref="PopupTutorial"/> has a box for
/// each of the four corners.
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
