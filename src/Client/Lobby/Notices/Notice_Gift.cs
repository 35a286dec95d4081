namespace RuneClash.Lobby;

/// <summary>Something that the player got when nobody could show it to him: a battle began, or a page covered the place.</summary>
public sealed class Notice_Gift : NoticeBase
{
    private Action<Action>? tell;

    /// <param name="tell">Shows it, and runs what it is handed as soon as the player has seen it.</param>
    public static void Post(Action<Action> tell) => NoticeManager.Instance.Add<Notice_Gift>().tell = tell;

    public override enumNoticePriority GetPriority() => enumNoticePriority.RankReward;

    public override void Begin() => tell!(() => SetComplete(true));
}
