namespace RuneClash.Lobby;

/// <summary>
/// Base of the windows about one card. Whoever opens one says from which screen: that decides what the player can do here. The window is
/// kept for the next card, so subclasses set all that they show each time in <see cref="Refresh"/>.
/// </summary>
public abstract class Cardinfo_Base : GUIWindowBase
{
    public CardInfoPage? page;
    public SceneObject? playBtn;
    public SceneObject? trainBtn;
    public SceneObject? selectBtn;
    public Grid? buttons;

    private Action<Action>? choose;

    /// <summary>The one on show; a Herald in another look has another than his own.</summary>
    protected CardProperty? cardProp => card?.CardProp;

    protected OutGameCardData? card { get; private set; }

    protected enumPrevUIType prevUIType { get; private set; }

    /// <summary>The level that counts at this player's rank.</summary>
    protected int curLevel { get; set; } = 1;

    /// <summary>Of whose deck it is.</summary>
    protected int userRank { get; private set; }

    protected bool isDeckEditMode => prevUIType is enumPrevUIType.deckedit or enumPrevUIType.deckedit_isdeck;

    protected bool isLevelConfig => card != null && card.Level != curLevel;

    private bool isBadgeSetSeen =>
        isDeckEditMode
        || prevUIType is enumPrevUIType.cardbook or enumPrevUIType.reward or enumPrevUIType.unlock or enumPrevUIType.cardExchange;

    /// <summary>Where cards are met that the player may not have.</summary>
    private bool isMissingTold =>
        prevUIType is enumPrevUIType.reward or enumPrevUIType.lumenpass or enumPrevUIType.unlock or enumPrevUIType.cardExchange;

    /// <param name="rank">Of the player whose card it is; −1: one's own.</param>
    /// <param name="choose">For a card that the player may take: takes it. It is handed what closes the window.</param>
    public void SetData(OutGameCardData card, enumPrevUIType prevUI, int rank = -1, Action<Action>? choose = null)
    {
        (prevUIType, this.choose) = (prevUI, choose);
        userRank = rank >= 0 ? rank : MainSystem.userData.rankID;
        selectBtn.Show(choose != null);
        playBtn.Show(prevUI != enumPrevUIType.draft && DB.Instance.FindCardPreviewProperty(card.CardId) != null);
        trainBtn.Show(
            choose == null && prevUI != enumPrevUIType.draft && DB.Instance.FindCardTrainingDataAtFirst(card.OriginCardId) != null
        );
        buttons.OrNone()?.Reposition();
        SetCard(card);
        if (cardProp != null)
            page.OrNone()?.Show(cardProp);
        page.OrNone()?.missing.Show(isMissingTold && card.State != CardDataState.Own);
        SetSeen(card);
        Refresh(false);
    }

    /// <summary>The same card after it has changed.</summary>
    protected void SetCard(OutGameCardData card)
    {
        this.card = card;
        curLevel = card.CardType == enumCardType.HERALD ? card.Level : UserData.GetCardConfigLevel(userRank, card.Level, out _);
    }

    /// <param name="isProduced">Figures count from what they were.</param>
    protected virtual void Refresh(bool isProduced)
    {
        if (cardProp is { } row)
            page.OrNone()?.ShowLevel(row, curLevel, curLevel, card!.Level, isProduced);
    }

    [TrellisEventHandler]
    public void OnSelect() => choose?.Invoke(() => CloseWindow(true));

    /// <summary>The card at work, by the rules of the battle.</summary>
    [TrellisEventHandler]
    public void OnPlay()
    {
        if (cardProp is { } row)
            MainSystem.GUIMgr.ShowUI<GUIWindow_CharPreviewSimulatorPopup>(window =>
                window.GetUI<CharPreviewSimulatorPopup>()?.Init(row.CARD_ID)
            );
    }

    /// <summary>A small board on which only this card helps. With the copies that it brings the card may be raised at once.</summary>
    [TrellisEventHandler]
    public void OnTrain()
    {
        if (card is { } trained && DB.Instance.FindCardTrainingDataAtFirst(trained.OriginCardId) is { } training)
            DeckEditorUI.LeaveFor(() =>
                TrainingStage.Play(
                    training,
                    () => SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Of(trained.OriginCardId), enumPrevUIType.deckedit)
                )
            );
    }

    /// <summary>Whoever has read about a card knows it.</summary>
    private void SetSeen(OutGameCardData card)
    {
        if (!isBadgeSetSeen || card.State != CardDataState.Own)
            return;
        UserData player = MainSystem.userData;
        player.SetOwnCardSeen(card.OriginCardId, true, prevUIType is enumPrevUIType.reward or enumPrevUIType.unlock);
        player.SetCacheOwnCardSeen(card.OriginCardId, true);
        player.RefreshMainUIBadge();
    }
}
