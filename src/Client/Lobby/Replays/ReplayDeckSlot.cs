using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>One card of a deck that somebody looks at; a touch tells what it does.</summary>
public sealed class ReplayDeckSlot : Component
{
    public CardUiSimple? card;

    /// <summary>The screen on which it lies.</summary>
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

    /// <summary>For a deck that the player might want to copy.</summary>
    public void MarkMissing() => card.OrNone()?.SetHave(MainSystem.userData.IsHaveCard(shown.cardBaseId));

    public void SetLock()
    {
        isLock = true;
        card.OrNone()?.Setlock(true);
    }

    public void SetVisible(bool isShown) => card.Show(isShown);

    /// <param name="isCardMode">False: the card lies on its face.</param>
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
