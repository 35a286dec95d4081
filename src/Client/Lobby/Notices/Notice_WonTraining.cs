using K.Utils;

namespace RuneClash.Lobby;

/// <summary>The line broke at the end of a training that the player has won: he gets its prize now.</summary>
public sealed class Notice_WonTraining : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_WonTraining;

    public override void Begin()
    {
        if (TrainingResult.Unsaved is { } won)
            TrainingResult.Save(
                won,
                reply =>
                    PopupRewardList.Show(
                        reply == null ? null : CommonReward.GetList(reply, null),
                        () => SetComplete(true),
                        new("TXT_CHALLENGE_REWARD_POPUP_DESC")
                    )
            );
        else
            SetComplete(true);
    }
}
