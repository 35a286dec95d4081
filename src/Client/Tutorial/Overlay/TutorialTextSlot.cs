namespace RuneClash.Tutorial;

/// <summary>A text with or without a paper behind it. Its position is that of the corner that points to something.</summary>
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
