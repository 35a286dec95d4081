using K.HTTP;
using K.NetworkPackets;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.Lobby;

public sealed class GUIWindow_DeckEditor : GUIWindow
{
    public GUIWindow_DeckEditor() => m_PrefabPath = "ui/lobby/DeckEditUI2";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.DeckEditor);
}

/// <summary>
/// The editor for the player's own decks. It works on copies. A deck is sent to the server when the player leaves it, but only if it is
/// complete and has changed.
/// </summary>
public sealed partial class DeckEditorUI : SimpleDeckEditor
{
    public OutGameDeckSlot[] DeckSlots = [];

    /// <summary>Each button shows the cards of one colour. The first one shows all colours.</summary>
    public UIButtonSwitch?[] List_ColorSort = [];

    public UILabel? Label_Sort;
    public SceneObject? HrEditBadge;
    public SceneObject? BookBadge;

    /// <summary>
    /// Invites the player to open the window with the deck's board, see <see cref="ShowMapEditorUI"/>. Shown when he has got the Herald who
    /// unlocks the third deck, until he opens that window.
    /// </summary>
    public SceneObject? Obj_FirstOpenGuardian;

    private static readonly enumCardSort[] Sorts = [enumCardSort.Color, enumCardSort.Cost_Min, enumCardSort.Level, enumCardSort.Rarity_Max];

    private SimpleDeck[] decks = [];

    private enumCardColor filter = enumCardColor.ALL;

    /// <summary>
    /// The deck for the next battle when the player was last here. If it is another one when he returns to the editor, he has selected
    /// that one in a window above.
    /// </summary>
    private int selected;

    private static UserData User => MainSystem.userData;

    /// <summary>The number of the deck that is shown.</summary>
    public int CurrentDeckIndex { get; private set; }

    public SimpleDeck? CurDeckData => Array.Find(decks, deck => deck.deckNo == CurrentDeckIndex);

    protected override DeckBase? CurDeck => CurDeckData;

    protected override SimpleDeckSlot[] Slots => CurDeckData?.slots ?? [];

    protected override int HeraldLevel => User.GetHeraldLevel();

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        (cardSort, filter) = (Sorts[0], enumCardColor.ALL);
        CurrentDeckIndex = selected = User.CurrentDeckIndex;
        TakeDecks();
        User.SetCacheAllOwnCardSeen();
        AllRefresh(GUIScrollViewScrollType.Top);
        Teach();
    }

    /// <summary>Updates the window, because the player may have upgraded cards or got Heralds in a window that covered it.</summary>
    public override void onVisible()
    {
        base.onVisible();
        MainUI.OnRefreshTopbar();
        AllRefresh();
        bool isOther = User.CurrentDeckIndex != selected;
        // set this first, because a message about a lost connection leads back here when it closes
        selected = User.CurrentDeckIndex;
        if (isOther && AvailableDeck)
            OnSelectDeck(selected);
        Teach();
    }

    public override void onInvisible()
    {
        base.onInvisible();
        MainUI.OnHideTopbar();
    }

    public override void OnRefreshWindowDepth()
    {
        base.OnRefreshWindowDepth();
        GoodsBar.Show(this);
    }

    public override void AllRefresh(GUIScrollViewScrollType scroll = GUIScrollViewScrollType.Stay)
    {
        // a new Herald brings a deck
        decks = [.. decks, .. CopyDecks().Where(deck => !Array.Exists(decks, own => own.deckNo == deck.deckNo))];
        ShowFilter();
        base.AllRefresh(scroll);
        Label_Sort.Say($"{cardSort}_Sort");
        for (int i = 0; i < DeckSlots.Length; i++)
        {
            SimpleDeck? deck = Array.Find(decks, own => own.deckNo == i);
            DeckSlots[i].Refresh(this, i, deck, deck == null ? 0 : GetHrSkinID(deck.hrId));
        }
        BadgeRefresh();
    }

    /// <summary>
    /// Starts the lesson about replacing a card of the deck, if it is due. The lesson needs a card that the player can put into the deck.
    /// </summary>
    private void Teach()
    {
        if (gameCardDataList.Count > 0)
            Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_Deck);
    }

    /// <summary>Updates the marks for new Heralds and skins, new cards and boards.</summary>
    public void BadgeRefresh()
    {
        HrEditBadge.Show(User.isNewOwnHr || User.isNewOwnSkin);
        BookBadge.Show(User.isNewCardOwn);
        Obj_FirstOpenGuardian.Show(IsGuardianNew);
    }

    [TrellisEventHandler]
    public override void HrPage()
    {
        if (CurDeckData is { } deck)
            MainSystem.GUIMgr.ShowUI<GUIWindow_HrEditor>(window => window.GetUI<HrEditorUI>()?.OnInit(deck, OnChangeHr));
    }

    [TrellisEventHandler]
    public override void HrInfo()
    {
        if (CurDeckData is { hrId: > 0 } deck)
            SceneLobby.ShowHRUpgradeInfoUI(deck.hrId, GetHrSkinID(deck.hrId), enumPrevUIType.deckedit_isdeck);
    }

    public override void ShowInfo(OutGameCardData data) => SceneLobby.ShowCardInfoDetail(data, enumPrevUIType.deckedit_isdeck);

    private static bool IsGuardianNew =>
        !User.GetContentPref(ContentPrefsKey.DECK_GUARDIAN_FIRST_OPEN, false)
        && DB_OutGame.Instance.FindContentLockPropertyByType(eContentLockType.DeckSlot3) is { } row
        && User.IsHaveCard(row.HR_ID);

    /// <summary>Shows the board of the deck.</summary>
    [TrellisEventHandler]
    public void ShowMapEditorUI()
    {
        if (IsGuardianNew)
        {
            User.SetContentPref(ContentPrefsKey.DECK_GUARDIAN_FIRST_OPEN, true);
            BadgeRefresh();
        }
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMapUI>(window =>
            window.GetUI<PopupMapUI>()?.OnInit(UserData.GetDefaultMapColor_HR(CurDeckData?.hrId ?? 0))
        );
    }

    [TrellisEventHandler]
    public void OnCardBook() => SceneLobby.ShowCardBookUI();

    protected override void OnAfterSwitchCard() => Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.CardEquip);

    /// <summary>Replaces the current deck by the deck that a lesson needs.</summary>
    public void ForceDeckSetting_Tutorial(SimpleDeck deck)
    {
        deck.deckNo = CurrentDeckIndex;
        int place = Array.FindIndex(decks, own => own.deckNo == CurrentDeckIndex);
        if (place >= 0)
            decks[place] = deck;
        else
            decks = [.. decks, deck];
        AllRefresh(GUIScrollViewScrollType.Top);
    }

    [TrellisEventHandler]
    public void OnClick_Sort()
    {
        cardSort = Sorts[(Array.IndexOf(Sorts, cardSort) + 1) % Sorts.Length];
        AllRefresh(GUIScrollViewScrollType.Top);
    }

    [TrellisEventHandler]
    public void OnClick_Filter(int index)
    {
        filter = (enumCardColor)FilterCard.GetCardColorByIndex(index);
        AllRefresh(GUIScrollViewScrollType.Top);
    }

    /// <summary>Gives the deck another Herald. Cards that he can't lead stay in the deck until the player replaces them.</summary>
    public void OnChangeHr(int hrId)
    {
        if (CurDeckData is not { } deck)
            return;
        (deck.hrId, deck.mapColor) = (hrId, UserData.GetDefaultMapColor_HR(hrId));
        filter = enumCardColor.ALL;
        IsModify = true;
        AllRefresh(GUIScrollViewScrollType.Top);
    }

    /// <summary>A Herald leads the cards of his colours, and cards without a colour.</summary>
    protected override bool CanUseColor(enumCardColor color) =>
        DB.Instance.FindCardProperty(CurDeckData?.hrId ?? 0) is { } herald
        && (color == enumCardColor.COLORLESS || (herald.CARD_COLOR & color) != 0);

    protected override bool IsListed(OutGameCardData card) => filter == enumCardColor.ALL || (card.CardColor & filter) != 0;

    protected override IEnumerable<OutGameCardData> GetCards()
    {
        foreach (K.HTTP.Card card in User.cards ?? [])
            if (card.state == (int)CardDataState.Own && DB.Instance.FindCardProperty(card.cardBaseId) is { USE_ABLE: true })
                yield return OutGameCardDatas.Own(card.cardBaseId);
    }

    protected override OutGameCardData DataOf(SimpleDeckSlot slot) => OutGameCardDatas.Own(slot.cardBaseId);

    /// <summary>Hides the buttons of colours in which the player has no card for this deck.</summary>
    private void ShowFilter()
    {
        enumCardColor seen = default;
        foreach (OutGameCardData card in GetCards())
            if (card.CardType != enumCardType.HERALD && CanUseColor(card.CardColor))
                seen |= card.CardColor;
        for (int i = 0; i < List_ColorSort.Length; i++)
        {
            enumCardColor color = (enumCardColor)FilterCard.GetCardColorByIndex(i);
            List_ColorSort[i].Show(color == enumCardColor.ALL || (seen & color) != 0);
            List_ColorSort[i].OrNone()?.Set(color == filter);
        }
        List_ColorSort[0].OrNone()?.Obj.Above<Table>()?.Reposition();
    }
}
