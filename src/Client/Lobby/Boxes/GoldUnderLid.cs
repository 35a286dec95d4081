using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>
/// Gold that the player has received, but that still lies in closed boxes on the screen. <see cref="UITopBar"/> doesn't show it until its
/// box opens.
/// </summary>
internal static class GoldUnderLid
{
    /// <summary>The contents of the closed boxes: the one on the screen, and those that follow it.</summary>
    private static readonly List<List<Reward>> boxes = [];

    public static int Amount => boxes.Sum(static goods => goods.Sum(GoldIn));

    /// <param name="closed">Boxes that are covered already don't count twice.</param>
    public static void Cover(params IEnumerable<List<Reward>> closed)
    {
        boxes.AddRange([.. closed.Except(boxes)]);
        MainSystem.RefreshTopbar();
    }

    public static void Uncover(List<Reward> opened)
    {
        if (boxes.Remove(opened))
            MainSystem.RefreshTopbar();
    }

    public static void UncoverAll()
    {
        if (boxes.Count == 0)
            return;
        boxes.Clear();
        MainSystem.RefreshTopbar();
    }

    private static int GoldIn(Reward reward) =>
        (reward is { type: REWARD_TYPE.ITEM, id: UserData.GoldItemId } ? reward.receive : 0)
        + (reward.addId == UserData.GoldItemId ? reward.addAmount : 0);
}
