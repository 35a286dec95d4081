using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>A card in a deck that can't be changed here, or a card that is offered in a draft. A click opens its description.</summary>
public sealed class ReplayDeckSlot : Component
{
    public CardUiSimple? card;

    /// <summary>
    /// What the description of the card shows. With <see cref="enumPrevUIType.reward"/> it marks a card that the player doesn't own. With
    /// <see cref="enumPrevUIType.draft"/> it has no buttons for the preview and the training.
    /// </summary>
    public enumPrevUIType view = enumPrevUIType.reward;

    private Card shown = new();
    private int rank;
    private bool isLock;
    private bool isCardMode = true;

    public void SetData(int rankId, Card card)
    {
        isLock = false;
        (shown, rank) = (card, rankId);
        this.card.OrNone()?.SetData(rankId, card);
    }

    /// <summary>Shows whether the player has the card. For decks that he might want to copy.</summary>
    public void MarkMissing() => card.OrNone()?.SetHave(MainSystem.userData.IsHaveCard(shown.cardBaseId));

    public void SetLock()
    {
        isLock = true;
        card.OrNone()?.Setlock(true);
    }

    public void SetVisible(bool isShown) => card.Show(isShown);

    /// <param name="isCardMode">false = the card is face down.</param>
    public void SetPhase(bool isCardMode)
    {
        this.isCardMode = isCardMode;
        card.OrNone()?.SetCover(!isCardMode);
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (isLock || !isCardMode)
            return;
        if (UserData.IsHRCard(shown.cardBaseId))
            SceneLobby.ShowHRUpgradeInfoUI(shown.cardBaseId, shown.skinId, view, shown.level);
        else
            SceneLobby.ShowCardInfoSimple(DB.Instance.FindCardProperty(shown.cardBaseId), null, shown.level, rank, view);
    }
}
