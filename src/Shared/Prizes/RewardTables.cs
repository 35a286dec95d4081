using K.HTTP;

namespace RuneClash.Shared;

/// <summary>
/// Tables with rewards, prices, events and so on. The home server uses them, and the content tool simulates players with them.
/// </summary>
public sealed class RewardTables
{
    public Dictionary<int, ItemProperty> Items { get; } =
        Read<ItemProperty>(nameof(TableType.item)).ToDictionary(static row => row.ITEM_CODE);
    public TeamShopCoinProperty[] Coins { get; } = Read<TeamShopCoinProperty>(nameof(TableType.accumulate_item));
    public TeamMissionProperty[] TeamMissions { get; } = Read<TeamMissionProperty>(nameof(TableType.team_mission));
    public HRMasteryProperty[] Masteries { get; } = Read<HRMasteryProperty>("hr_mastery");
    public TierTitleProperty[] Titles { get; } = Read<TierTitleProperty>(nameof(TableType.tier_title));
    public Dictionary<int, ChargedItemProperty> ChargedItems { get; } =
        Read<ChargedItemProperty>(nameof(TableType.charged_item)).ToDictionary(static row => row.ID);
    public PlayerIconProperty[] Icons { get; } = Read<PlayerIconProperty>(nameof(TableType.player_icon));
    public Dictionary<int, SelectTicketProperty> Tickets { get; } =
        Read<SelectTicketProperty>("selection").ToDictionary(static row => row.GROUP_ID);
    public ILookup<int, SelectTicketRewardGroupProperty> TicketChoices { get; } =
        Read<SelectTicketRewardGroupProperty>("selection_group").ToLookup(static row => row.GROUP_ID);
    public Dictionary<int, RandomBoxInfoProperty> Boxes { get; } =
        Read<RandomBoxInfoProperty>(nameof(TableType.random_box_info)).ToDictionary(static row => row.BOX_GROUP_ID);
    public ILookup<int, RandomBoxCompositionProperty> BoxContents { get; } =
        Read<RandomBoxCompositionProperty>(nameof(TableType.random_box_composition)).ToLookup(static row => row.BOX_GROUP_ID);

    /// <summary>Rewards that players get when they reach certain numbers of rank points.</summary>
    public RankPointRewardProperty[] Road { get; } = Read<RankPointRewardProperty>(nameof(TableType.rank_point_reward));

    /// <summary>The steps of the season pass by <see cref="PassRewardProperty.GetKey"/>, which combines GROUP_ID and REWARD_TYPE.</summary>
    public ILookup<int, PassRewardProperty> PassSteps { get; } =
        Read<PassRewardProperty>(nameof(TableType.pass_reward)).ToLookup(static row => row.GetKey());
    public LumenPassSchedule[] PassSeasons { get; } = Read<LumenPassSchedule>("pass_season");
    public Dictionary<int, BattleRewardProperty> Battles { get; } =
        Read<BattleRewardProperty>("battle_reward").ToDictionary(static row => row.RANK);

    /// <summary>Boxes that the player earns by victories.</summary>
    public MatchRewardData[] MatchRewards { get; } = Read<MatchRewardData>("match_reward");
    public ILookup<int, AttendanceProperty> Attendance { get; } =
        Read<AttendanceProperty>("attendance").ToLookup(static row => row.ATTENDANCE_TYPE);
    public ShopPackageList[] Shop { get; } = Read<ShopPackageList>("shop_package");
    public ILookup<int, ShopPackageItemProperty> ShopPackages { get; } =
        Read<ShopPackageItemProperty>("shop_package_item").ToLookup(static row => row.SHOP_ID);
    public ShopDailyProperty[] DailyShop { get; } = Read<ShopDailyProperty>("shop_daily");
    public ILookup<int, TutorialRewardProperty> TutorialPrizes { get; } =
        Read<TutorialRewardProperty>("tutorial_reward").ToLookup(static row => row.TUTORIAL_ID);

    /// <summary>Messages with a gift that the server sends, and their occasions.</summary>
    public LetterProperty[] Letters { get; } = Read<LetterProperty>("letter");
    public CouponProperty[] Coupons { get; } = Read<CouponProperty>("coupon");
    public EventCalendarProperty[] Events { get; } = Read<EventCalendarProperty>("event_calendar");

    /// <summary>Weeks and days of a season on which each arena is open.</summary>
    public ModeTimetableProperty[] Timetable { get; } = Read<ModeTimetableProperty>("mode_timetable");

    /// <summary>What a player must have reached before he can use a part of the game.</summary>
    public ContentLockProperty[] Ways { get; } = Read<ContentLockProperty>(nameof(TableType.contentLock));

    /// <summary>AI players of the home server.</summary>
    public HousePlayerProperty[] Guests { get; } = Read<HousePlayerProperty>("house_player");
    public Config Config { get; } = SerializeTable.LoadForColumnKeyValue<Config>(PathOf("server_config"), out _);

    private static string PathOf(string table) => $"logics/table/{table}.csv";

    private static T[] Read<T>(string table)
        where T : class, new()
    {
        SerializeTable.Serialize(LogicMain.ResourceLoader.LoadAssetText(PathOf(table), true), out T[] rows);
        return rows;
    }
}
