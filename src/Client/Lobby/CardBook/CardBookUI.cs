using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_CardBook : GUIWindow
{
    public GUIWindow_CardBook() => m_PrefabPath = "ui/lobby/CardBookUI";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowRoom("bg_book");
}

public enum CardBookUIType
{
    Book = 0,
    CardExchange = 1,
}

public enum CardBookSortType
{
    RANK_ASCENDING = 0,
    RANK_DESCENDING = 1,
    COST_ASCENDING = 2,
    COST_DESCENDING = 3,
    MAX = 4,
}

/// <summary>
/// Lists all cards of the game except Heralds, also those that the player lacks. As `CardExchange`, it lists the cards that the player can
/// request from his team.
/// </summary>
public sealed class CardBookUI : GUIWindowBase
{
    private const string SortKey = "CardBookUI_Sort";

    /// <summary>Additional height of a row that shows the number of copies.</summary>
    private const float RoomForCopies = 44;

    public UILabel? Label_LeftTopTitle;
    public UILabel? Label_Sort;
    public UILabel? Label_ListEmpty;
    public UILabel? Label_Count;
    public UILabel? Label_Filter;
    public UIReuseScrollView? m_ScrollView;
    public FilterCardUI? rankFilter;
    public FilterCardUI? colorFilter;
    public FilterCardUI? rarityFilter;
    public List<UIButtonSwitch?> List_RankSort = [];
    public List<UIButtonSwitch?> List_ColorSort = [];
    public List<UIButtonSwitch?> List_RaritySort = [];
    public SceneObject? filterPopup;
    public SceneObject? filterPopupBg;
    public SceneObject? filterPopupBtn;

    private readonly List<OutGameCardData> cards = [];

    /// <summary>
    /// Ids of the new cards, which are at the top of the list. A card that the player has looked at stays there until he sorts or filters
    /// the list or opens it again, so that the other cards don't move.
    /// </summary>
    private readonly HashSet<int> news = [];

    private Dictionary<int, bool> ranks = [];
    private Dictionary<int, bool> colors = [];
    private Dictionary<int, bool> rarities = [];
    private CardBookSortType sort;
    private float rowHeight;

    public CardBookUIType UIType { get; private set; }

    private static UserData User => MainSystem.userData;

    public void Begin(CardBookUIType type)
    {
        UIType = type;
        if (m_ScrollView.IsAlive())
        {
            rowHeight = rowHeight > 0 ? rowHeight : m_ScrollView.CellHeight;
            m_ScrollView.CellHeight = rowHeight + (type == CardBookUIType.CardExchange ? RoomForCopies : 0);
        }
        Label_LeftTopTitle.Say(type == CardBookUIType.Book ? "BTN_CARD_BOOK" : "TEAM_REQUEST_CARD_TAB");
        // Remember which cards are new, for the marks in this window. After that, all cards except Heralds count as seen.
        User.SetCacheAllOwnCardSeen();
        User.SetOwnAllCardSeen();
        // `all` is the value of the button that switches all values on or off. If all are on, a click on one of them leaves only this one
        // and `empty` on. Ranks have no `empty` value, so it is -1.
        ranks = Bind(
            rankFilter,
            List_RankSort,
            Enumerable.Range(0, DB.Instance.GetMaxTierRankID() + 1),
            all: 0,
            empty: -1,
            FilterCard.GetCardRankByIndex,
            FilterCard.GetIndexByCardRank
        );
        colors = Bind(
            colorFilter,
            List_ColorSort,
            [
                (int)enumCardColor.ALL,
                (int)enumCardColor.WHITE,
                (int)enumCardColor.BLUE,
                (int)enumCardColor.BLACK,
                (int)enumCardColor.RED,
                (int)enumCardColor.GREEN,
                (int)enumCardColor.COLORLESS,
            ],
            all: (int)enumCardColor.ALL,
            empty: (int)enumCardColor.COLORLESS,
            FilterCard.GetCardColorByIndex,
            FilterCard.GetIndexByCardColor
        );
        rarities = Bind(
            rarityFilter,
            List_RaritySort,
            [
                (int)enumCardRarity.ALL,
                (int)enumCardRarity.COMMON,
                (int)enumCardRarity.RARE,
                (int)enumCardRarity.MYTHIC,
                (int)enumCardRarity.HERALD,
            ],
            all: (int)enumCardRarity.ALL,
            empty: (int)enumCardRarity.HERALD,
            FilterCard.GetCardRarityByIndex,
            FilterCard.GetIndexByCardRarity
        );
        sort = (CardBookSortType)Prefs.GetInt(SortKey, 0);
        OffFilterPopup();
        Fill(GUIScrollViewScrollType.Top);
    }

    /// <summary>Updates the list, because a card that the player has read in another window is no longer marked as new.</summary>
    public override void onVisible()
    {
        base.onVisible();
        if (cards.Count > 0)
            Fill(GUIScrollViewScrollType.Stay);
    }

    public override void onClose()
    {
        OffFilterPopup();
        base.onClose();
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
            User.News.TeamLeft += OnTeamLeft;
        else
            User.News.TeamLeft -= OnTeamLeft;
    }

    private void OnTeamLeft()
    {
        if (UIType == CardBookUIType.CardExchange)
            CloseWindow(false);
    }

    [TrellisEventHandler]
    public void OnClick_Sort()
    {
        sort = (CardBookSortType)(((int)sort + 1) % (int)CardBookSortType.MAX);
        Prefs.SetInt(SortKey, (int)sort);
        Fill(GUIScrollViewScrollType.Top);
    }

    [TrellisEventHandler]
    public void OnFilterPopup()
    {
        UICamera.ExpectDoubleClick();
        if (filterPopup is { OwnActive: true })
        {
            OffFilterPopup();
            return;
        }
        TrellisExtensions.AddPressDelegate(CheckPress);
        filterPopup.Show(true);
    }

    public void OffFilterPopup()
    {
        TrellisExtensions.RemovePressDelegate(CheckPress, true);
        filterPopup.Show(false);
    }

    [TrellisEventHandler]
    public void SelectCardRankFilter(SceneObject slot) => rankFilter.OrNone()?.OnSelectFilterSlot(slot);

    [TrellisEventHandler]
    public void SelectCardColorFilter(SceneObject slot) => colorFilter.OrNone()?.OnSelectFilterSlot(slot);

    [TrellisEventHandler]
    public void SelectCardRarityFilter(SceneObject slot) => rarityFilter.OrNone()?.OnSelectFilterSlot(slot);

    private void CheckPress(SceneObject? surface, bool isPressed)
    {
        if (!isPressed)
            return;
        // the buttons for colours are filters, too, but outside the popup
        SceneObject?[] filters = [filterPopup, filterPopupBtn, colorFilter.OrNone()?.Obj];
        if (surface != null && Array.Exists(filters, part => GantryObj.CheckTransform(part.OrNone()?.Transform, surface)))
            return;
        AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
        OffFilterPopup();
    }

    private Dictionary<int, bool> Bind(
        FilterCardUI? widget,
        List<UIButtonSwitch?> switches,
        IEnumerable<int> values,
        int all,
        int empty,
        Func<int, int> toValue,
        Func<int, int> toIndex
    )
    {
        Dictionary<int, bool> filter = values.ToDictionary(static value => value, static _ => true);
        widget.OrNone()?.OnInit(switches, all, empty, filter, toValue, toIndex, _ => Fill(GUIScrollViewScrollType.Top));
        widget.OrNone()?.SetFilterSlot();
        return filter;
    }

    private void Fill(GUIScrollViewScrollType scroll)
    {
        if (scroll == GUIScrollViewScrollType.Top)
            news.Clear();
        InitCards();
        Label_Sort.Say($"TXT_CARD_BOOK_{sort}");
        // the player owns all cards that he can request
        Label_Count.Show(UIType == CardBookUIType.Book);
        Label_Count.Say("CARD_BOOK_COUNT", cards.Count(static card => card.state == CardDataState.Own), cards.Count);
        Label_ListEmpty.Show(cards.Count == 0);
        Label_ListEmpty.Say(UIType == CardBookUIType.Book ? "TXT_CARD_BOOK_EXCEPT_DESC" : "TEAM_MSG_CARD_TRADE_REQUEST_CARD_NONE");
        m_ScrollView.OrNone()?.Init(cards.Count, ChangeScroll, null, scroll);
    }

    private void InitCards()
    {
        cards.Clear();
        HashSet<int> taken = [];
        foreach (CardProperty row in DB.Instance.cardTable.Values)
        {
            if (!row.USE_ABLE || row.CARD_TYPE == enumCardType.HERALD || !taken.Add(row.CARD_BASE_ID))
                continue;
            OutGameCardData card = OutGameCardDatas.Of(row.CARD_BASE_ID);
            if (
                (UIType == CardBookUIType.Book || CanAskFor(card, row))
                && ranks.GetValueOrDefault(row.UNLOCK_RANK)
                && FilterCard.CheckFilterColor(colors, row.CARD_COLOR)
                && rarities.GetValueOrDefault((int)row.CARD_RARITY)
            )
                cards.Add(card);
        }
        news.UnionWith(cards.Where(static card => card.isCacheNew).Select(static card => card.OriginCardId));
        OutGameCardData[] sorted =
        [
            .. cards
                .OrderByDescending(card => news.Contains(card.OriginCardId))
                .ThenBy(static card => card.CardColor == enumCardColor.COLORLESS)
                .ThenBy(static card => DB_OutGame.Instance.GetColorSort(card.CardColor))
                .ThenBy(KeyOf)
                .ThenBy(static card => card.CardId),
        ];
        cards.Clear();
        cards.AddRange(sorted);
    }

    /// <summary>
    /// The player can request a card that he owns, whose rarity can be exchanged, and of which he still needs copies for the last level.
    /// Further copies would only turn into a little gold.
    /// </summary>
    private static bool CanAskFor(OutGameCardData card, CardProperty row) =>
        card.state == CardDataState.Own
        && DB.Instance.FindCardTradePropertyByCardRarity(row.CARD_RARITY) != null
        && !User.IsHaveFullCard(row.CARD_BASE_ID);

    private int KeyOf(OutGameCardData card) =>
        sort switch
        {
            CardBookSortType.RANK_ASCENDING => card.CardProp!.UNLOCK_RANK,
            CardBookSortType.COST_ASCENDING => card.CardProp!.COST,
            CardBookSortType.COST_DESCENDING => -card.CardProp!.COST,
            _ => -card.CardProp!.UNLOCK_RANK,
        };

    private void ChangeScroll(UIListItem item, int index)
    {
        if (item.Target?.Get<OutGameCard>() is not { } row)
            return;
        row.SetOutGameBaseData(
            UIType == CardBookUIType.Book ? enumPrevUIType.cardbook : enumPrevUIType.cardExchange,
            index < cards.Count ? cards[index] : null
        );
        row.m_CustomClick = ShowInfo;
    }

    private void ShowInfo(OutGameCardData? card)
    {
        if (card == null)
            return;
        if (UIType == CardBookUIType.Book)
            MainSystem.GUIMgr.ShowUI<GUIWindow_CardInfo_Book>(window =>
                window.GetUI<CardInfo_Book>()?.SetData(card, enumPrevUIType.cardbook)
            );
        else
            SceneLobby.ShowCardInfoDetail(card, enumPrevUIType.cardExchange);
    }
}
