/*
 * Shows the cards that the caller suggests and, when the player accepts, closes the window and
 * runs the caller's callback, which has to put them into the deck.
 */
namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupDeckSlotSuggest() : PopupShell("ui/popup/PopupDeckSlotSuggest")
{
    public override bool onBack() => CloseSilently();
}

/// <summary>Suggests cards for the empty slots of a deck.</summary>
public sealed class PopupDeckSlotSuggest : GUIWindowBase
{
    public OutGameCard? CardOrigin;
    public Grid? CardTable;

    private Rows<OutGameCard>? rows;
    private Action? confirm;

    public void Begin(OutGameCardData[] cards, enumPrevUIType view, Action confirm)
    {
        this.confirm = confirm;
        // Created once, so a later call fills the same rows with other cards.
        rows ??= new(CardOrigin, CardTable);
        rows.Show(cards, (row, card, _) => row.SetOutGameBaseData(view, card));
    }

    [TrellisEventHandler]
    public void OnConfirm()
    {
        CloseWindow(true);
        confirm?.Invoke();
    }
}
