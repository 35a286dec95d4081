namespace RuneClash.Lobby;

/// <summary>How a reward looks, wherever it is shown: cards as cards, gold and gems in heaps, emoticons as they move. Stands in the layout "ui/common/reward_picture".</summary>
public sealed class RewardPicture : Component
{
    public UISprite? icon;

    /// <summary>In the layout that all small cards use.</summary>
    public SceneObject? card;

    /// <summary>Where an emoticon stands.</summary>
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

    /// <summary>An emoticon moves once more, and is heard.</summary>
    /// <returns>false: it is none.</returns>
    public bool Play()
    {
        if (saying != null)
            moving.Play(saying, false);
        return saying != null;
    }
}
