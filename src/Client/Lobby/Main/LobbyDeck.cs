/*
 * Shows a deck with its number, average cost and Herald. Show keeps the cards and the Herald in
 * fields, from which the click handlers open the details.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>The player's current deck, shown in small cards.</summary>
public class LobbyDeck : Component
{
    public SceneObject[] cards = [];
    public UILabel? title;
    public UILabel? cost;
    public UILabel? herald;
    public UISprite? color;

    private List<CardProperty> shown = [];
    private CardProperty? leader;

    [TrellisEventHandler]
    public void OnClick_Card(int index)
    {
        if (index < shown.Count)
            SceneLobby.ShowCardInfoSimple(shown[index], from: enumPrevUIType.deckedit_isdeck);
    }

    [TrellisEventHandler]
    public void OnClick_Herald() => SceneLobby.ShowOwnHerald(leader);

    public void Show(SimpleDeck? deck)
    {
        // Slots whose card is not found are dropped and later cards move up, so an index here
        // matches the index in `cards`. A null deck gives an empty list.
        shown = [.. (deck?.slots ?? []).Select(static slot => DB.Instance.FindCardProperty(slot.cardBaseId)).OfType<CardProperty>()];
        for (int i = 0; i < cards.Length; i++)
            CardPicture.Show(cards[i], i < shown.Count ? shown[i] : null);
        // Deck numbers count from 0, so deckNo 0 is shown as 1.
        title.Say("TXT_DECK_NUMBER", (deck?.deckNo ?? 0) + 1);
        // Average throws on an empty list of numbers, hence the check. Costs of 2, 3 and 5 give
        // 3.3.
        cost.Write(shown.Count == 0 ? "" : StringTable.GetNumber("N1", (float)shown.Average(static card => card.COST)));
        leader = deck == null ? null : DB.Instance.FindCardProperty(deck.hrId);
        herald.Write(leader?.GetCARD_NAME() ?? "");
        if (leader != null && color.IsAlive())
            color.spriteName = DB_OutGame.Instance.GetColorIconSpriteName(leader.CARD_COLOR);
    }
}
