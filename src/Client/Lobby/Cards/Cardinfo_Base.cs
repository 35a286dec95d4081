namespace RuneClash.Lobby;

/// <summary>
/// Base of the windows about one card. What the player can do here depends on <see cref="prevUIType"/>. The window is used again for the
/// next card, so each <see cref="Refresh"/> must set everything that it shows.
/// </summary>
public abstract class Cardinfo_Base : GUIWindowBase
{
    public CardInfoPage? page;
    public SceneObject? playBtn;
    public SceneObject? trainBtn;
    public SceneObject? selectBtn;
    public Grid? buttons;

    private Action<Action>? choose;

    /// <summary>The row of the card. A Herald with a skin has another row than without one.</summary>
    protected CardProperty? cardProp => card?.CardProp;

    protected OutGameCardData? card { get; private set; }

    protected enumPrevUIType prevUIType { get; private set; }

    /// <summary>
    /// The level that the window shows. It can be lower than the card's own level, because <see cref="userRank"/> limits it. In the card
    /// book the player chooses it.
    /// </summary>
    protected int curLevel { get; set; } = 1;

    /// <summary>The rank that limits the level that is shown. 0 means no limit. The level of a Herald is never limited.</summary>
    protected int userRank { get; private set; }

    protected bool isDeckEditMode => prevUIType is enumPrevUIType.deckedit or enumPrevUIType.deckedit_isdeck;

    protected bool isLevelConfig => card != null && card.Level != curLevel;

    private bool isBadgeSetSeen =>
        isDeckEditMode
        || prevUIType is enumPrevUIType.cardbook or enumPrevUIType.reward or enumPrevUIType.unlock or enumPrevUIType.cardExchange;

    /// <summary>On these screens, the window marks a card that the player doesn't own.</summary>
    private bool isMissingTold =>
        prevUIType is enumPrevUIType.reward or enumPrevUIType.lumenpass or enumPrevUIType.unlock or enumPrevUIType.cardExchange;

    /// <param name="rank">Limits the level that is shown. 0 means no limit, and −1 the rank of the player of this computer.</param>
    /// <param name="choose">Selects the card. Its argument closes this window. null if there is nothing to select.</param>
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

    /// <summary>Sets the card, or its new state after it has changed.</summary>
    protected void SetCard(OutGameCardData card)
    {
        this.card = card;
        curLevel = card.CardType == enumCardType.HERALD ? card.Level : UserData.GetCardConfigLevel(userRank, card.Level, out _);
    }

    /// <param name="isProduced">The values change gradually from the last ones.</param>
    protected virtual void Refresh(bool isProduced)
    {
        if (cardProp is { } row)
            page.OrNone()?.ShowLevel(row, curLevel, curLevel, card!.Level, isProduced);
    }

    /// <summary>Shows how many copies the player has for the next level, if he owns the card.</summary>
    protected void ShowOwnCopies()
    {
        if (card is { state: CardDataState.Own })
            page.OrNone()?.ShowCopies(cardProp!, card.Count, card.Level, isLevelConfig);
        else
            page.OrNone()?.HideCopies();
    }

    /// <summary>
    /// Shows the new level and number of copies of the player's card. He may have got copies in another window, for example in the season
    /// pass, to which the message about a finished quest leads.
    /// </summary>
    protected void UpdateOwnCard()
    {
        if (card is not { state: CardDataState.Own } shown)
            return;
        OutGameCardData own = OutGameCardDatas.Own(shown.OriginCardId);
        if ((own.Level, own.Count) == (shown.Level, shown.Count))
            return;
        SetCard(own);
        Refresh(false);
    }

    [TrellisEventHandler]
    public void OnSelect() => choose?.Invoke(() => CloseWindow(true));

    /// <summary>Shows the card in a small battle with the real rules.</summary>
    [TrellisEventHandler]
    public void OnPlay()
    {
        if (cardProp is { } row)
            MainSystem.GUIMgr.ShowUI<GUIWindow_CharPreviewSimulatorPopup>(window =>
                window.GetUI<CharPreviewSimulatorPopup>()?.Init(row.CARD_ID)
            );
    }

    /// <summary>
    /// Starts the training of the card, and opens the card again afterwards. The reward can be copies of the card, so the player may be
    /// able to upgrade it then.
    /// </summary>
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
