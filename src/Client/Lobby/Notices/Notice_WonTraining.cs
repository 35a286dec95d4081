using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// Sends the result of a won card training to the server again, if it may not have arrived before the game was closed or restarted. Shows
/// the reward.
/// </summary>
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
