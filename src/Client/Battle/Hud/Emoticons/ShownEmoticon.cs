namespace RuneClash.Battle;

/// <summary>Shows one emoticon: a copy of its animated figure, or a still picture when it has none.</summary>
internal sealed class ShownEmoticon
{
    private SceneObject? copy;

    public bool HasWords => copy.OrNone()?.Get<TextEmoticon>() != null;

    /// <param name="isSmall">Whether an emoticon with text shows the smaller one of its texts, see <see cref="TextEmoticon"/>.</param>
    public void Show(EmoticonProperty row, SceneObject? place, UISprite? still, bool isSmall = true)
    {
        bool moves = !string.IsNullOrEmpty(row.EMOTICON_PREFAB);
        if (moves)
        {
            Clear();
            if (EmoticonManager.Instance.GetEmoticonCache(row.EMOTICON_PREFAB) is { } template && place.IsAlive())
            {
                copy = UiTree.Add(place.Transform, template);
                if (copy.Get<TextEmoticon>() is { } words)
                {
                    if (isSmall)
                        words.SetBottomText();
                    else
                        words.SetMiddleText();
                }
            }
        }
        else
            copy.Show(false);
        if (!still.IsAlive())
            return;
        still.Obj.SetActive(!moves);
        if (moves)
            return;
        still.atlas = MainSystem.AtlasManager.GetAtlas(row.ATLAS);
        still.spriteName = row.IMAGE;
    }

    public void Play(EmoticonProperty row, bool isMute)
    {
        if (copy.OrNone()?.Get<ClipPlayer>() is not { Clips: [{ } clip, ..] } player)
            return;
        if (!player.Playing() && !isMute && !string.IsNullOrEmpty(row.VOICE))
            AudioManager.PlayEmoticonSfx2D(K.Resources.GetSoundEmoticon(row.VOICE));
        player.Play(clip.Name);
    }

    /// <summary>Plays the animation of the figure below this object, if there is one.</summary>
    public static void Greet(SceneObject obj)
    {
        if (obj.Below<ClipPlayer>() is { Clips: [{ } clip, ..] } player)
            player.Play(clip.Name);
    }

    public void Clear()
    {
        Engine.Destroy(copy);
        copy = null;
    }
}
