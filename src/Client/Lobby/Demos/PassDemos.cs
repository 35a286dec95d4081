using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Demos of the Lumen Pass, with and without the paid rewards.</summary>
internal static class PassDemos
{
    private const int Season = 1;
    private const int Group = 1;
    private const int Points = 730;

    /// <summary>Id of the product that sells points of the pass.</summary>
    private const int PointProduct = 2100702;

    [Demo]
    public static void Pass() => Open(Points, isPaid: false);

    [Demo]
    public static void Paid() => Open(Points, isPaid: true);

    /// <summary>The player has reached all normal rewards and the first bonus rewards.</summary>
    [Demo]
    public static void Finished() => Open(5300, isPaid: true);

    /// <summary>The player has got new points, and the progress bar is being filled.</summary>
    [Demo]
    public static void Running() => Open(Points, isPaid: true, shown: 250);

    [Demo]
    public static void NewSeason() =>
        Enter(Points, false, static () => PopupLumenPassNotice.Open(MainSystem.userData.CurrentLumenPass, "TXT_LUMENPASS_SEASON_START"));

    [Demo]
    public static void Promotion() => Enter(Points, false, static () => PopupLumenPassPromotion.Open(null));

    [Demo]
    public static void Upgrade() => Enter(Points, false, static () => PopupLumenPassUpgrade.Open(null));

    [Demo]
    public static void BuyPoints() =>
        Enter(
            Points,
            isPaid: true,
            static () =>
                PopupLumenPassBuyPoint.Open(
                    MainSystem.userData.CurrentLumenPass,
                    ShopManager.Instance.GetShopData(PointProduct)!,
                    pointTo: 900,
                    static () => { }
                )
        );

    /// <summary>Opens the pass while the lobby is open. The player has reached all its rewards.</summary>
    internal static void ShowAll()
    {
        SetSeason(9000, true);
        Show(9000);
    }

    private static void Open(int points, bool isPaid, int shown = -1) => Enter(points, isPaid, () => Show(shown < 0 ? points : shown));

    private static void Show(int shown)
    {
        string player = Orvick.VelmoraSDK.PlayerId;
        Prefs.SetInt($"{player}/lumenpass/last_season_id", Season);
        Prefs.SetInt($"{player}/lumenpass/last_cached_point", shown);
        SceneLobby.ShowLumenPassUI();
    }

    private static void Enter(int points, bool isPaid, Action then) =>
        ShopDemos.Enter(() =>
        {
            SetSeason(points, isPaid);
            then();
        });

    private static void SetSeason(int points, bool isPaid)
    {
        UserData player = MainSystem.userData;
        long now = KServerTime.GetTime();
        player.SetLumenPassSchedule([
            new LumenPassSchedule
            {
                id = Season,
                rewardGroupId = Group,
                startTimestamp = now - 600_000,
                endTimestamp = now + 1_800_000,
                buyPointLimit = 4800,
                upgradeShopId = 2100701,
                pointShopId = PointProduct,
            },
        ]);
        player.SetLumenPass(
            new LumenPass
            {
                joinSeasonId = Season,
                buyPassSeasonId = isPaid ? Season : 0,
                // The player has taken the rewards up to these points, so some that he has reached are left. The bonus rewards begin at
                // 5000 points, so he has taken none of them.
                freeReward = points / 100 * 100 - 150,
                lumenReward = points / 100 * 100 - 250,
                bonusReward = 4900,
            },
            battlePointBonusRate: 0,
            battleDailyPointLimit: 0,
            now
        );
        player.Parse_ResponseItem([new Item { itemId = UserData.PassPointItemId, count = points }], false);
        player.Parse_ResponseQuest(
            [
                new Quest
                {
                    slotNo = 1,
                    id = 2,
                    count = 3,
                    timestamp = now,
                },
                new Quest
                {
                    slotNo = 2,
                    id = 4,
                    count = 3,
                    timestamp = now,
                },
            ],
            now,
            initial: true
        );
    }
}
