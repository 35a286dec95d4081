namespace RuneClash.Battle;

/// <summary>An emoticon with text. In battle the text is small and low, elsewhere it stands in the middle.</summary>
public sealed class TextEmoticon : Component
{
    public SceneObject? Obj_Deck;
    public SceneObject? Obj_Normal;

    public void SetMiddleText() => Show(isLow: false);

    public void SetBottomText() => Show(isLow: true);

    private void Show(bool isLow)
    {
        Obj_Deck.Show(isLow);
        Obj_Normal.Show(!isLow);
    }
}
