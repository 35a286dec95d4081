namespace RuneClash.Battle;

/// <summary>An emoticon with text below its face.</summary>
public sealed class TextEmoticon : Component
{
    /// <summary>The smaller text, for all places except the list in the emoticon window.</summary>
    public SceneObject? Obj_Deck;

    /// <summary>The larger text, for the list in the emoticon window.</summary>
    public SceneObject? Obj_Normal;

    public void SetMiddleText() => Show(isSmall: false);

    public void SetBottomText() => Show(isSmall: true);

    private void Show(bool isSmall)
    {
        Obj_Deck.Show(isSmall);
        Obj_Normal.Show(!isSmall);
    }
}
