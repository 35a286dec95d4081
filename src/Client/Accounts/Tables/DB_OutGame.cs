/*
 * Holds the tables in memory, fills them and empties them; the finders in the other part of the
 * class read them. LoadDBAsync clears everything and then reads one table per step, so a table
 * stays empty until its own step has run. Two tables are special: box compositions are regrouped
 * after reading, and the Herald schedule can be replaced by rows from the server. A new table
 * needs a field, a read in LoadDBAsync and an entry in ClearDB.
 */
using System.Collections;
using K.Template;

namespace RuneClash.Accounts;

/// <summary>Tables for the client's screens, not for the rules of battle. They are loaded after the tables for battles.</summary>
public sealed partial class DB_OutGame : Singleton<DB_OutGame>
{
    /// <summary>
    /// Keyed by group id * 100 + reward type, as FindPassRewardDataList computes it.
    /// </summary>
    private OrderedDictionary<int, List<PassRewardProperty>> passRewardTable = [];
    /// <summary>
    /// Keyed by group id * 100 + banner type.
    /// </summary>
    private OrderedDictionary<int, List<PassBannerInfoProperty>> passBannerInfoTable = [];
    private OrderedDictionary<int, List<PassInfoDetailProperty>> passInfoDetailTable = [];
    private OrderedDictionary<int, ItemProperty> itemTable = [];
    /// <summary>
    /// Second choice for ids that itemTable does not have.
    /// </summary>
    private OrderedDictionary<int, ItemProperty> itemDisplayTable = [];
    private OrderedDictionary<int, ChargedItemProperty> chargedItemTable = [];
    private OrderedDictionary<int, RewardSortProperty> rewardSortTable = [];
    private OrderedDictionary<int, RandomBoxInfoProperty> randomBoxInfoTable = [];
    /// <summary>
    /// Keyed by BOX_GROUP_ID, unlike the table as read, which has one row per key. The order in
    /// each list matters, because the finder takes the first row that fits.
    /// </summary>
    private OrderedDictionary<int, List<RandomBoxCompositionProperty>> randomBoxCompositionTable = [];
    private OrderedDictionary<int, RankPointRewardProperty> rankPointRewardTable = [];
    /// <summary>
    /// Keyed by user type. LoadTipsAhead can fill it before the other tables.
    /// </summary>
    private OrderedDictionary<int, List<LoadingTipProperty>> loadingTipTable = [];
    private OrderedDictionary<int, GameTipProperty> gameTipTable = [];
    private OrderedDictionary<int, GameTipProperty> gameTipForWinTable = [];
    private OrderedDictionary<int, LocalPushProperty> localPushTable = [];
    private OrderedDictionary<int, TPushProperty> tPushTable = [];
    private OrderedDictionary<int, List<AchievementProperty>> achievementTable = [];
    private OrderedDictionary<int, PlayerIconProperty> playerIconTable = [];
    private OrderedDictionary<int, CountryProperty> countryTable = [];
    /// <summary>
    /// The first row serves as the default for unknown limits, so the order of the rows matters.
    /// </summary>
    private OrderedDictionary<int, TeamRankLimitProperty> teamRankLimitTable = [];
    private OrderedDictionary<int, StickerProperty> stickerTable = [];
    private OrderedDictionary<int, ContentLockProperty> contentLockTable = [];
    /// <summary>
    /// Read from the table `selection` and keyed by the ticket group id, like the rewards in
    /// selectTicketRewardGroupTable.
    /// </summary>
    private OrderedDictionary<int, SelectTicketProperty> selectTicketTable = [];
    private OrderedDictionary<int, List<SelectTicketRewardGroupProperty>> selectTicketRewardGroupTable = [];
    /// <summary>
    /// The only table here with a key that is not an int, which is why ClearDB works through the
    /// untyped IDictionary.
    /// </summary>
    private OrderedDictionary<enumCardColor, ColorSortProperty> colorSortTable = [];
    private OrderedDictionary<int, CardPortraitProperty> cardPortrait = [];
    private OrderedDictionary<int, GachaProperty> gachaTable = [];
    private OrderedDictionary<int, List<GachaGroupProperty>> gachaGroupTable = [];
    private OrderedDictionary<int, HRMasteryProperty> hrMasteryTable = [];
    /// <summary>
    /// Filled from the client's own table first; SetHrScheduler then puts the server's rows in
    /// place of these.
    /// </summary>
    private OrderedDictionary<int, HrSchedulerProperty> hrSchedulerTable = [];
    private OrderedDictionary<int, TEventProperty> tEventTable = [];

    /// <summary>
    /// Gives the dictionary that the field holds at the moment. A load assigns the field anew, so
    /// fetch it again after loading instead of keeping it.
    /// </summary>
    public OrderedDictionary<int, RankPointRewardProperty> RankPointRewardTable => rankPointRewardTable;
    public OrderedDictionary<int, PlayerIconProperty> PlayerIconTable => playerIconTable;
    public OrderedDictionary<int, CountryProperty> CountryTable => countryTable;

    public OrderedDictionary<int, StickerProperty> StickerTable => stickerTable;
    public OrderedDictionary<int, TeamRankLimitProperty> TeamRankLimitTable => teamRankLimitTable;
    public OrderedDictionary<int, HRMasteryProperty> HRMasteryTable => hrMasteryTable;
    public OrderedDictionary<int, HrSchedulerProperty> HrSchedulerTable => hrSchedulerTable;

    /// <summary>Loads one table in each step. The caller decides how many steps run in one frame.</summary>
    public IEnumerator LoadDBAsync()
    {
        // As this is an iterator, nothing is cleared before the caller takes the first step. Tips
        // from LoadTipsAhead are emptied here too and come back when their own step runs.
        ClearDB();
        // Each delegate assigns its field only when it is run, not when the array is built. The
        // order of the entries is the order of loading.
        Action[] reads =
        [
            () => SerializeTable.Load(TableType.pass_reward, out passRewardTable, out _),
            () => SerializeTable.Load(TableType.pass_banner_info, out passBannerInfoTable, out _),
            () => SerializeTable.Load(TableType.pass_info_detail, out passInfoDetailTable, out _),
            () => SerializeTable.Load(TableType.item, out itemTable, out _),
            () => SerializeTable.Load(TableType.item_display, out itemDisplayTable, out _),
            () => SerializeTable.Load(TableType.charged_item, out chargedItemTable, out _),
            () => SerializeTable.Load(TableType.reward_sort, out rewardSortTable, out _),
            () => SerializeTable.Load(TableType.random_box_info, out randomBoxInfoTable, out _),
            LoadCompositions,
            () => SerializeTable.Load(TableType.rank_point_reward, out rankPointRewardTable, out _),
            () => SerializeTable.Load(TableType.loading_tip, out loadingTipTable, out _),
            () => SerializeTable.Load(TableType.gametip, out gameTipTable, out _),
            () => SerializeTable.Load(TableType.gametip_for_win, out gameTipForWinTable, out _),
            () => SerializeTable.Load(TableType.local_push, out localPushTable, out _),
            () => SerializeTable.Load(TableType.t_push, out tPushTable, out _),
            () => SerializeTable.Load(TableType.archieve_os, out achievementTable, out _),
            () => SerializeTable.Load(TableType.player_icon, out playerIconTable, out _),
            () => SerializeTable.Load(TableType.country, out countryTable, out _),
            () => SerializeTable.Load(TableType.team_rank_limit, out teamRankLimitTable, out _),
            () => SerializeTable.Load(TableType.sticker, out stickerTable, out _),
            () => SerializeTable.Load(TableType.contentLock, out contentLockTable, out _),
            () => SerializeTable.Load(TableType.selection, out selectTicketTable, out _),
            () => SerializeTable.Load(TableType.selection_group, out selectTicketRewardGroupTable, out _),
            () => SerializeTable.Load(TableType.color_sort, out colorSortTable, out _),
            () => SerializeTable.Load(TableType.card_portrait, out cardPortrait, out _),
            () => SerializeTable.Load(TableType.gacha, out gachaTable, out _),
            () => SerializeTable.Load(TableType.gacha_group, out gachaGroupTable, out _),
            () => SerializeTable.Load(TableType.hr_mastery, out hrMasteryTable, out _),
            () => SerializeTable.Load(TableType.hr_scheduler, out hrSchedulerTable, out _),
            () => SerializeTable.Load(TableType.t_event, out tEventTable, out _),
        ];
        foreach (Action read in reads)
        {
            read();
            // Hands control back after each table, so a caller that stops early leaves the later
            // tables empty.
            yield return null;
        }
    }

    /// <summary>Loads only `loading_tip`, which the screen for long downloads shows. The other tables may not be loaded yet.</summary>
    public void LoadTipsAhead() => SerializeTable.Load(TableType.loading_tip, out loadingTipTable, out _);

    /// <summary>
    /// Empties the dictionaries in place, so whoever holds one sees it become empty as well. Lists
    /// taken from a dictionary earlier keep their rows.
    /// </summary>
    public void ClearDB()
    {
        // Must name each table field. One left out would keep its old rows until its own load step
        // replaces them.
        foreach (
            IDictionary table in (IDictionary[])
                [
                    passRewardTable,
                    passBannerInfoTable,
                    passInfoDetailTable,
                    itemTable,
                    itemDisplayTable,
                    chargedItemTable,
                    rewardSortTable,
                    randomBoxInfoTable,
                    randomBoxCompositionTable,
                    rankPointRewardTable,
                    loadingTipTable,
                    gameTipTable,
                    gameTipForWinTable,
                    localPushTable,
                    tPushTable,
                    achievementTable,
                    playerIconTable,
                    countryTable,
                    teamRankLimitTable,
                    stickerTable,
                    contentLockTable,
                    selectTicketTable,
                    selectTicketRewardGroupTable,
                    colorSortTable,
                    cardPortrait,
                    gachaTable,
                    gachaGroupTable,
                    hrMasteryTable,
                    hrSchedulerTable,
                    tEventTable,
                ]
        )
        {
            table.Clear();
        }
    }

    /// <summary>
    /// Groups the rows by box and keeps their order. It adds to what is already there, so a second
    /// call without clearing would hold each row twice.
    /// </summary>
    public void SetRandomBoxCompositionTable(OrderedDictionary<int, RandomBoxCompositionProperty> byNumber)
    {
        // Order decides the result: with ranks 3 and 0 in that order, a player of rank 3 gets his
        // own row, but with 0 first he would get the general one.
        foreach (RandomBoxCompositionProperty row in byNumber.Values)
            randomBoxCompositionTable.GroupOf(row.BOX_GROUP_ID).Add(row);
    }

    /// <summary>Replaces the table `hr_scheduler` by the rows from the server. They say which Heralds are released, and when.</summary>
    public void SetHrScheduler(HrSchedulerProperty[]? rows)
    {
        // Clearing comes first, so null or an empty array leaves no Heralds in the schedule. Call
        // this after the load step for `hr_scheduler`, which would otherwise overwrite the
        // server's rows.
        hrSchedulerTable.Clear();
        foreach (HrSchedulerProperty row in rows ?? [])
        {
            // Null rows are skipped silently. If two rows have the same key, the first stays and
            // the second is only logged, so one bad row does not stop the rest.
            if (row != null && !hrSchedulerTable.TryAdd(row.GetKey(), row))
                Debug.LogErrorFormat("[E] {0} load failed. same key already exist in dictionary. {1}", "server_hrscheduler", row.GetKey());
        }
    }

    /// <summary>
    /// A step of its own, because the rows arrive one per key and have to be grouped by box before
    /// the finder can use them.
    /// </summary>
    private void LoadCompositions()
    {
        // The other loads replace their table, but SetRandomBoxCompositionTable only adds, so old
        // rows must go first.
        randomBoxCompositionTable.Clear();
        SerializeTable.Load(TableType.random_box_composition, out OrderedDictionary<int, RandomBoxCompositionProperty> byNumber, out _);
        SetRandomBoxCompositionTable(byNumber);
    }
}
