namespace RuneClash.Lobby;

/// <summary>
/// The picture of a reward. Shows cards and skins as cards, gold and gems as heaps, and emoticons with their animation. Its layout is
/// "ui/common/reward_picture".
/// </summary>
public sealed class RewardPicture : Component
{
    public UISprite? icon;

    /// <summary>Shows a reward that is a card or a skin. Its layout is `ui/common/card`.</summary>
    public SceneObject? card;

    /// <summary>Parent of an animated emoticon.</summary>
    public SceneObject? emoticon;

    private readonly ShownEmoticon moving = new();
    private EmoticonProperty? saying;

    public void Show(REWARD_TYPE type, int id, int amount)
    {
        Pictures.ShowReward(icon, card, type, id, amount);
        moving.Clear();
        saying = type == REWARD_TYPE.EMOTICON ? DB.Instance.FindEmoticonProperty(id) : null;
        if (saying == null)
            return;
        moving.Show(saying, emoticon, icon);
        moving.Play(saying, true);
    }

    /// <summary>Plays the emoticon once more, with its sound, unless it is still playing.</summary>
    /// <returns>false if the reward is no emoticon.</returns>
    public bool Play()
    {
        if (saying != null)
            moving.Play(saying, false);
        return saying != null;
    }
}
