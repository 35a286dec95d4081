namespace RuneClash.Battle;

/// <summary>One emoticon in a view: a copy of its moving figure, or else its still picture.</summary>
internal sealed class ShownEmoticon
{
    private SceneObject? copy;

    public void Show(EmoticonProperty row, SceneObject? place, UISprite? still)
    {
        bool moves = !string.IsNullOrEmpty(row.EMOTICON_PREFAB);
        if (moves)
        {
            Clear();
            if (EmoticonManager.Instance.GetEmoticonCache(row.EMOTICON_PREFAB) is { } template && place.IsAlive())
            {
                copy = UiTree.Add(place.Transform, template);
                copy.Get<TextEmoticon>()?.SetBottomText();
            }
        }
        else
            copy.OrNone()?.SetActive(false);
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

    public void Clear()
    {
        Engine.Destroy(copy);
        copy = null;
    }
}
