using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A reward that a ticket can give. If it is a card or costume, a click opens its details.</summary>
public sealed class RewardTooltipCard : Component
{
    public RewardPicture? picture;
    public UILabel? countLabel;

    private CardProperty? shown;

    public void SetData(SelectTicketRewardGroupProperty row)
    {
        shown = CommonReward.FindCard(row.REWARD_TYPE, row.REWARD_VALUE);
        picture.OrNone()?.Show(row.REWARD_TYPE, row.REWARD_VALUE, row.REWARD_COUNT);
        countLabel.Write(CommonReward.GetAmount_RewardUIType(row.REWARD_TYPE, row.REWARD_VALUE, row.REWARD_COUNT));
    }

    /// <returns>false if the reward is neither a card nor a costume.</returns>
    public bool Open()
    {
        SceneLobby.ShowCardInfoSimple(shown);
        return shown != null;
    }
}
