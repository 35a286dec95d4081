using K.HTTP;
using K.NetworkPackets;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.Lobby;

public sealed class GUIWindow_SealedDeckEditor : GUIWindow
{
    public GUIWindow_SealedDeckEditor() => m_PrefabPath = "ui/lobby/Sealed_DeckEditUI2";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowRoom("bg_deck");
}

/// <summary>
/// The deck editor of a sealed mode. All cards come from the player's boxes, and each Herald can lead cards of all colours. The deck is
/// saved when the player leaves, complete or not.
/// </summary>
public sealed partial class SealedDeckEditor_UI : SimpleDeckEditor
{
    /// <summary>Steps in which the player first sees the Heralds from his boxes. `Done` shows the deck editor itself.</summary>
    public enum enumProducePhase
    {
        Done = 0,
        FirstProduce_Wait = 1,
        FirstProduce_Appear = 2,
        FirstProduce_Done = 3,
        FirstProduce_FadeOut = 4,
    }

    public SceneObject? hrPageRoot;

    /// <summary>The template for the Heralds in the list.</summary>
    public SealedDeck_Hr_Slot? hrPrefab;

    public Grid? hrGrid;

    private Rows<SealedDeck_Hr_Slot>? heralds;
    private ModeInfoData? data;
    private ModeDeck? deck;

    /// <summary>`onClose` doesn't have to save the deck any more.</summary>
    private bool isKept;

    protected override DeckBase? CurDeck => deck;

    protected override SimpleDeckSlot[] Slots => deck?.slots ?? [];

    protected override int HeraldLevel => Math.Max(1, deck?.hrLevel ?? 1);

    private static UserData User => MainSystem.userData;

    private int Rank => data?.m_Table!.RANK ?? 1;

    /// <summary>Opens the editor if the mode has a sealed deck.</summary>
    /// <returns>false if it has none.</returns>
    public static bool Open(ModeInfoData mode, enumProducePhase phase)
    {
        bool isSealed = (GAME_TYPE)mode.m_Table!.MODE_ID is GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial;
        if (isSealed)
            MainSystem.GUIMgr.ShowUI<GUIWindow_SealedDeckEditor>(window => window.GetUI<SealedDeckEditor_UI>()?.OnInit(mode, phase));
        return isSealed;
    }

    public void OnInit(ModeInfoData mode, enumProducePhase phase)
    {
        data = mode;
        int modeId = mode.m_Table!.MODE_ID;
        deck = User.GetModeDeck(modeId) ?? new ModeDeck { modeId = modeId, deckNo = -1 };
        if (deck.slots is not { } slots || slots.Length < User.deckSlotCount)
            deck.slots =
            [
                .. (deck.slots ?? [])
                    .Concat(Enumerable.Range(0, User.deckSlotCount).Select(static _ => new DeckSlot()))
                    .Take(User.deckSlotCount),
            ];
        IsModify = isKept = false;
        hrPageRoot.Show(false);
        AllRefresh(GUIScrollViewScrollType.Top);
        Reveal(phase);
    }

    [TrellisEventHandler]
    public override void HrPage()
    {
        hrPageRoot.Show(true);
        heralds ??= new(hrPrefab, hrGrid);
        heralds.Show(gameHrCardDataList, (slot, herald, _) => slot.SetData(herald, herald.OriginCardId == deck?.hrId, HrSlotBtnClick));
    }

    [TrellisEventHandler]
    public override void HrInfo()
    {
        if (deck is { hrId: > 0 })
            SceneLobby.ShowHRUpgradeInfoUI(deck.hrId, GetHrSkinID(deck.hrId), ListView, HeraldLevel);
    }

    [TrellisEventHandler]
    public void HrPageOFF() => hrPageRoot.Show(false);

    /// <summary>Opens the window in which the player chooses a board for the deck.</summary>
    [TrellisEventHandler]
    public void ShowMapEditorUI()
    {
        if (deck is { hrId: > 0 })
            PopupMapEditorUI.Open(deck, User.tierID, Rank, () => AllRefresh());
        else
            MainSystem.ShowCenterToast(StringTable.Get("DRAFT_HR_UI_NOTICE_FRONT"));
    }

    /// <summary>
    /// Lets the player choose a missing Herald, or suggests cards for empty slots, before the deck is saved. The back button saves the deck
    /// without this.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_Done()
    {
        if (deck is not { hrId: > 0 })
            HrPage();
        else if (!SuggestForGaps(OnClick_Return_Main))
            OnClick_Return_Main();
    }

    [TrellisEventHandler]
    public void OnClick_Return_Main()
    {
        if (deck != null)
            Server.Ask<SaveModeDeckResponse>(RequestFor(deck), Response_SaveDeck, Server.Stay);
    }

    /// <summary>The window can close without `OnClick_Return_Main`, for example because a battle begins.</summary>
    public override void onClose()
    {
        Keep();
        base.onClose();
    }

    /// <summary>The player can close the game without leaving the editor.</summary>
    public override void onQuit()
    {
        if (isKept)
            return;
        Keep();
        MainSystem.HttpClient?.FinishAll();
    }

    /// <summary>Saves the deck, unless that is already done. Does nothing if the deck has no Herald.</summary>
    private void Keep()
    {
        if (!isKept && User.IsLoaded && deck is { hrId: > 0 } left)
            Server.Refresh<SaveModeDeckResponse>(RequestFor(left), static _ => { });
        isKept = true;
    }

    /// <summary>
    /// Closes the list of Heralds, skips the presentation of the Heralds from the boxes, or saves the deck and closes the window. If the
    /// mode has ended meanwhile, the player is told so first.
    /// </summary>
    public override bool onBack()
    {
        if (hrPageRoot is { OwnActive: true })
            HrPageOFF();
        else if (phase != enumProducePhase.Done)
            Reveal(phase == enumProducePhase.FirstProduce_FadeOut ? enumProducePhase.Done : enumProducePhase.FirstProduce_FadeOut);
        else if (KServerTime.GetLeftTimeSec(data?.m_Info!.close ?? 0) > 0)
            OnClick_Return_Main();
        else
            MainSystem.ShowPopupOk(
                StringTable.Get("MODE_UI_GAME_END_TEXT"),
                () => CloseWindow(true),
                StringTable.Get("MODE_NAME_SEALED_DECK")
            );
        return false;
    }

    public override void ShowInfo(OutGameCardData card) =>
        SceneLobby.ShowCardInfoSimple(DB.Instance.FindCardProperty(card.OriginCardId), null, card.Level, Rank, ListView);

    protected override enumPrevUIType ListView => enumPrevUIType.sealeddeck;

    protected override enumPrevUIType DeckView => enumPrevUIType.sealeddeck;

    protected override IEnumerable<OutGameCardData> GetCards() =>
        (User.modeDeckPool ?? [])
            .Where(static card => DB.Instance.FindCardProperty(card.cardBaseId) != null)
            .DistinctBy(static card => card.cardBaseId)
            .Select(DataOf);

    protected override OutGameCardData DataOf(SimpleDeckSlot slot) =>
        UserData.IsHRCard(slot.cardBaseId)
            ? OutGameCardDatas.Borrowed(slot.cardBaseId, slot.level)
            : OutGameCardDatas.Make(slot.cardBaseId, CardDataState.Own, 0, slot.level);

    private void HrSlotBtnClick(OutGameCardData herald)
    {
        deck!.hrId = herald.OriginCardId;
        deck.hrSkinId = GetHrSkinID(herald.OriginCardId);
        deck.hrLevel = herald.Level;
        deck.mapColor = UserData.GetDefaultMapColor_HR(herald.OriginCardId);
        HrPageOFF();
        AllRefresh();
    }

    /// <summary>
    /// Called with the server's reply. Closes the window. But if the deck contains cards that the player no longer has in this mode, he
    /// begins again with his current ones.
    /// </summary>
    private void Response_SaveDeck(SaveModeDeckResponse reply)
    {
        if (reply._error == (int)Result.CHANGE_MODE_DECK_POOL)
            MainSystem.ShowPopupOk(
                StringTable.Get("TXT_ARENA_DECK_RESET"),
                () => OnInit(data!, enumProducePhase.FirstProduce_Wait),
                StringTable.Get("TXT_NOTICE")
            );
        else
        {
            isKept = true;
            CloseWindow(true);
        }
    }

    private static SaveModeDeckRequest RequestFor(ModeDeck deck) => new(0, deck.hrId, deck.slots, (int)deck.mapColor);
}
