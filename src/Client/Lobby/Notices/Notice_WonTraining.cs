using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Saves a won training whose result could not be sent because the connection was lost, and gives the player its reward.</summary>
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
