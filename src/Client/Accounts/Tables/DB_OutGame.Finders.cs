/*
 * Looks up rows in the tables that DB_OutGame loads. Lookups by key give null for an unknown key
 * unless the finder supplies a default, and they behave the same way while a table is still empty.
 * Filters over a whole table build a new list, but a list found by key is the table's own, so a
 * change to it reaches later callers. Finders that take a first row depend on the order in which
 * the table was filled.
 */
namespace RuneClash.Accounts;

public sealed partial class DB_OutGame
{
    /// <summary>
    /// Sort value for a colour without a row, which puts it behind rows with a smaller SORT.
    /// </summary>
    private const int LastColor = 99;

    /// <summary>
    /// The key joins both numbers: group 12 and type 3 give 1203. Types must stay within 0 to 99,
    /// because group 1 with type 100 would give 200, the key of group 2 with type 0. A missing key
    /// gives a new empty list that is not stored in the table.
    /// </summary>
    public List<PassRewardProperty> FindPassRewardDataList(int groupId, int rewardType) =>
        passRewardTable.GetValueOrDefault(groupId * 100 + rewardType) ?? [];

    /// <summary>
    /// Uses the same kind of joined key as FindPassRewardDataList, so banner types have the same
    /// range of 0 to 99.
    /// </summary>
    public List<PassBannerInfoProperty> FindPassBannerInfoDataList(int groupId, int bannerType) =>
        passBannerInfoTable.GetValueOrDefault(groupId * 100 + bannerType) ?? [];

    public List<PassInfoDetailProperty>? FindPassInfoDetailDataList(int seasonId) => passInfoDetailTable.GetValueOrDefault(seasonId);

    /// <summary>
    /// If both tables have the id, the row in itemTable wins; the display table only fills gaps.
    /// </summary>
    public ItemProperty? FindItemProperty(int itemID) => itemTable.GetValueOrDefault(itemID) ?? FindItemDisplayProperty(itemID);

    public ItemProperty? FindItemDisplayProperty(int itemID) => itemDisplayTable.GetValueOrDefault(itemID);

    public ChargedItemProperty? FindChargedItemProperty(int id) => chargedItemTable.GetValueOrDefault(id);

    public LocalPushProperty? FindLocalPush(int id) => localPushTable.GetValueOrDefault(id);

    public TPushProperty? FindTPushData(int id) => tPushTable.GetValueOrDefault(id);

    public List<AchievementProperty>? FindAchievementProperties(int type) => achievementTable.GetValueOrDefault(type);

    public List<LoadingTipProperty>? FindLoadingTipDataList(int userType)
    {
        List<LoadingTipProperty>? tips = loadingTipTable.GetValueOrDefault(userType);
        // Sorts the table's own list in place on each call. The sort is not stable, so tips with
        // equal ORDER may change places.
        tips?.Sort(static (a, b) => a.ORDER.CompareTo(b.ORDER));
        return tips;
    }

    public List<GameTipProperty> FindGameTipDataList(int point) => [.. gameTipTable.Values.Where(row => IsFor(row, point))];

    public List<GameTipProperty> FindGameTipForWinDataList(int point, int hrId) =>
        [.. gameTipForWinTable.Values.Where(row => IsFor(row, point) && row.HR_ID == hrId)];

    public PlayerIconProperty? FindPlayerIconProperty(int id) => playerIconTable.GetValueOrDefault(id);

    public CountryProperty? FindCountryFirstProperty() => countryTable.Values.FirstOrDefault();

    /// <summary>
    /// The table is keyed by number, so the code is searched row by row. Upper and lower case must
    /// match.
    /// </summary>
    public CountryProperty? FindCountryProperty(string code) => countryTable.Values.FirstOrDefault(row => row.COUNTRY_CODE == code);

    /// <summary>
    /// An unknown limit gives the first row instead, so the result is null only while the table is
    /// empty.
    /// </summary>
    public TeamRankLimitProperty? FindTeamRankLimitPropertyByValue(int tierLimit) =>
        teamRankLimitTable.Values.FirstOrDefault(row => row.VALUE == tierLimit) ?? teamRankLimitTable.Values.FirstOrDefault();

    public StickerProperty? FindStickerProperty(int id) => stickerTable.GetValueOrDefault(id);

    public StickerProperty? GetStickerPropertyByFirst() => stickerTable.Values.FirstOrDefault();

    public List<StickerProperty> FindAllStickerProperty() => [.. stickerTable.Values];

    public ContentLockProperty? FindContentLockProperty(int id) => contentLockTable.GetValueOrDefault(id);

    public ContentLockProperty? FindContentLockPropertyByType(eContentLockType type) =>
        contentLockTable.Values.FirstOrDefault(row => row.TYPE == type);

    public List<RankPointRewardProperty> FindRankPointRewardPropListByRankType(int rankRewardType) =>
        [.. rankPointRewardTable.Values.Where(row => row.REWARD_TYPE == rankRewardType)];

    public RandomBoxInfoProperty? FindRandomBoxInfoProperty(int id) => randomBoxInfoTable.GetValueOrDefault(id);

    /// <summary>
    /// A missing box gives the enum value 0, which callers can't tell from a box that really has
    /// that type.
    /// </summary>
    public RandomBoxInfo_UIType GetRandomBoxInfoPropertyUIType(int id) => FindRandomBoxInfoProperty(id)?.BOX_UI_TYPE ?? 0;

    /// <summary>
    /// Finds what a box contains for a player of that rank. A row with rank 0 applies to all ranks that have no row before it.
    /// </summary>
    public RandomBoxCompositionProperty? FindRandomBoxCompositionProperty(int id, int rank) =>
        randomBoxCompositionTable.GetValueOrDefault(id)?.Find(row => row.RANK == rank || row.RANK == 0);

    public SelectTicketProperty? FindSelectTicketProperty(int ticketGroupID) => selectTicketTable.GetValueOrDefault(ticketGroupID);

    public List<SelectTicketRewardGroupProperty>? FindSelectTicketRewardGroupPropertyList(int ticketGroupID) =>
        selectTicketRewardGroupTable.GetValueOrDefault(ticketGroupID);

    public ColorSortProperty? GetColorProp(enumCardColor cardColor) => colorSortTable.GetValueOrDefault(cardColor);

    public int GetColorSort(enumCardColor cardColor) => FindColorOrLog(cardColor, nameof(GetColorSort))?.SORT ?? LastColor;

    public string GetColorIconAtlas(enumCardColor cardColor) =>
        FindColorOrLog(cardColor, nameof(GetColorIconAtlas))?.COLOR_ATLAS ?? "Ui_Common";

    /// <summary>
    /// A colour without a row gets the default here and in GetColorIconAtlas alike, so the two
    /// defaults are used as a pair.
    /// </summary>
    public string GetColorIconSpriteName(enumCardColor cardColor) =>
        FindColorOrLog(cardColor, nameof(GetColorIconSpriteName))?.COLOR_ICON ?? "mark_all";

    public GachaProperty? FindGachaData(int groupId) => gachaTable.GetValueOrDefault(groupId);

    public List<GachaGroupProperty>? FindGachaGroupDataList(int groupId) => gachaGroupTable.GetValueOrDefault(groupId);

    public CardPortraitProperty? FindCardPortrait(int cardId) => cardPortrait.GetValueOrDefault(cardId);

    /// <summary>The portrait of a Herald in that skin.</summary>
    public CardPortraitProperty? FindCardPortrait(int cardBaseId, int skinId) =>
        FindCardPortrait(DB.Instance.FindCardIDBySkin(skinId, cardBaseId));

    public HrSchedulerProperty? FindHrSchedulerProp(int hrBaseId) => hrSchedulerTable.GetValueOrDefault(hrBaseId);

    /// <summary>
    /// The condition is inclusive: a row that asks for 500 points is in the list at exactly 500.
    /// </summary>
    public List<HrSchedulerProperty> GetHrSchedulerPropList_RankPoint(int topRankPoint) =>
        [.. hrSchedulerTable.Values.Where(row => row.RANK_POINT_CONDITION <= topRankPoint)];

    public TEventProperty? FindTEventData(int type) => tEventTable.GetValueOrDefault(type);

    /// <summary>
    /// The minimum is inclusive and the maximum exclusive. A tip for 100 to 200 fits 199 but not
    /// 200, so adjoining ranges don't both match.
    /// </summary>
    private static bool IsFor(GameTipProperty row, int point) => row.REQ_RANK_POINT_MIN <= point && point < row.REQ_RANK_POINT_MAX;

    private ColorSortProperty? FindColorOrLog(enumCardColor cardColor, string finder)
    {
        ColorSortProperty? row = GetColorProp(cardColor);
        // ALL may lack a row without an error, and its callers then use their defaults. For other
        // colours the log names the finder that was called.
        if (row == null && cardColor != enumCardColor.ALL)
            Debug.LogErrorFormat("DB." + finder + " : ColorSortProperty is null. Color({0})", cardColor);
        return row;
    }
}
