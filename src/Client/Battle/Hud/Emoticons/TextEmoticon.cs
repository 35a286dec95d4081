namespace RuneClash.Battle;

/// <summary>An emoticon that says something in words: small and low in battle, in the middle elsewhere.</summary>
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
