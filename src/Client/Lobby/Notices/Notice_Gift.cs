namespace RuneClash.Lobby;

/// <summary>
/// Shows a reward or a message about new mail in the lobby. If a battle begins first or the player has left the lobby, it is shown when he
/// is back.
/// </summary>
public sealed class Notice_Gift : NoticeBase
{
    private Action<Action>? tell;

    /// <param name="tell">Shows the reward or message, and runs its argument when the player has seen it.</param>
    public static void Post(Action<Action> tell) => NoticeManager.Instance.Add<Notice_Gift>().tell = tell;

    public override enumNoticePriority GetPriority() => enumNoticePriority.RankReward;

    public override void Begin() => tell!(() => SetComplete(true));
}
