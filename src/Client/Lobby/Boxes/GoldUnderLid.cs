using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>
/// Gold that the player has received, but that still lies in a closed box on the screen. <see cref="UITopBar"/> doesn't show it until the
/// box opens.
/// </summary>
internal static class GoldUnderLid
{
    public static int Amount { get; private set; }

    public static void Cover(IEnumerable<Reward> goods) =>
        Set(
            goods.Sum(static reward =>
                (reward is { type: REWARD_TYPE.ITEM, id: UserData.GoldItemId } ? reward.receive : 0)
                + (reward.addId == UserData.GoldItemId ? reward.addAmount : 0)
            )
        );

    public static void Uncover() => Set(0);

    private static void Set(int amount)
    {
        if (Amount == amount)
            return;
        Amount = amount;
        MainSystem.RefreshTopbar();
    }
}
