/*
 * Asks the player to confirm a new Herald by showing the old and the new one beside the cards of
 * the deck. `Begin` fills the window and keeps the caller's callback without changing the deck,
 * and `OnClickCurrentDeck` later runs that callback. `ShowMaps` turns the same window to a page of
 * boards and writes the choice straight into the deck. Each page builds its rows on first use and
 * fills them again afterwards.
 */
using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupDeckSelector() : PopupShell("ui/popup/PopupDeckSelector2")
{
    public override bool onBack() => CloseSilently();
}

/// <summary>
/// Asks for confirmation before a deck gets another Herald. Shows both Heralds, and marks the cards that the new one can't lead.
/// </summary>
public sealed class PopupDeckSelector : GUIWindowBase
{
    public UISprite? Spr_PrevIcon;
    public UISprite? Spr_PrevProperty;
    public UISprite? Spr_NewIcon;
    public UISprite? Spr_NewProperty;
    public UILabel? Label_PrevName;
    public UILabel? Label_NewName;
    public UILabel? Label_Comment;
    public OutGameCard? CardOrigin;
    public Grid? TopCardTable;
    public SceneObject? cardPage;
    public SceneObject? mapPage;
    public PopupMapBaseBoxSlot? MapOrigin;
    public Grid? TopMapTable;

    private Rows<OutGameCard>? rows;
    private Rows<PopupMapBaseBoxSlot>? maps;
    private Action? complete;

    /// <param name="deck">The deck that gets another Herald. `complete` has to change it.</param>
    /// <param name="complete">Runs when the player confirms.</param>
    public void Begin(SimpleDeck deck, int skinId, int newHerald, int newSkin, Action complete)
    {
        this.complete = complete;
        cardPage.Show(true);
        mapPage.Show(false);
        ShowHerald(deck.hrId, skinId, Spr_PrevIcon, Spr_PrevProperty, Label_PrevName);
        ShowHerald(newHerald, newSkin, Spr_NewIcon, Spr_NewProperty, Label_NewName);
        enumCardColor color = DB.Instance.FindCardProperty(newHerald)?.CARD_COLOR ?? enumCardColor.COLORLESS;
        // Empty slots have card id 0 and get no row, so there can be fewer rows than slots.
        OutGameCardData[] cards =
        [
            .. (deck.slots ?? []).Where(static slot => slot.cardBaseId > 0).Select(static slot => OutGameCardDatas.Own(slot.cardBaseId)),
        ];
        // Colours are compared as bits. With a Herald of 1, a card of 2 gives 2 & 1 = 0 and is
        // marked, while a card of 3 gives 1 and is not. Colourless cards are exempt from the test.
        foreach (OutGameCardData card in cards)
            card.SetRequireChange(card.CardColor != enumCardColor.COLORLESS && (card.CardColor & color) == 0);
        rows ??= new(CardOrigin, TopCardTable);
        rows.Show(cards, static (row, card, _) => row.SetOutGameBaseData(enumPrevUIType.deckselector, card));
        int wrong = cards.Count(static card => card.isRequireChange);
        Label_Comment.Say(wrong == 0 ? "DECK_HERALD_LEADS_ALL" : "DECK_HERALD_LEADS_SOME", wrong);
    }

    /// <summary>
    /// Shows a second page, on which the player chooses a board. Only a demo uses it. `deck` changes at once, without a confirmation.
    /// </summary>
    public void ShowMaps(SimpleDeck deck, int newHerald)
    {
        cardPage.Show(false);
        mapPage.Show(true);
        deck.mapColor = UserData.GetDefaultMapColor_HR(newHerald);
        int tier = MainSystem.userData.tierID;
        // Herald 0 gives the boards to show, and the new Herald gives those that can be chosen. A
        // board outside the second list still appears, but a click on it does nothing.
        int[] boards = [.. UserData.GetMapIDList_HR(tier, 0).Take(DB.Instance.ConfigData.SINGLE_COLOR_COUNT)];
        int[] allowed = [.. UserData.GetMapIDList_HR(tier, newHerald)];
        maps ??= new(MapOrigin, TopMapTable);
        Refresh();

        void Refresh() => maps.Show(boards, ShowMap);

        void ShowMap(PopupMapBaseBoxSlot slot, int id, int index)
        {
            bool isAllowed = allowed.Contains(id);
            slot.SetInfo(id, Choose);
            // The deck stores a colour and not a board id, so the chosen board is recognised by
            // its colour.
            bool isChosen = slot.MapData?.MAP_COLOR == deck.mapColor;
            slot.RefreshSelect(isAllowed, isTaken: isChosen, isSeen: isChosen);

            void Choose()
            {
                if (!isAllowed)
                    return;
                deck.mapColor = slot.MapData!.MAP_COLOR;
                // Draws all boards again, so that the mark also leaves the one chosen before.
                Refresh();
            }
        }
    }

    [TrellisEventHandler]
    public void OnClickCurrentDeck()
    {
        CloseWindow(true);
        complete?.Invoke();
    }

    private static void ShowHerald(int herald, int skin, UISprite? face, UISprite? color, UILabel? name)
    {
        CardPortraitProperty? portrait = DB_OutGame.Instance.FindCardPortrait(herald, skin);
        Pictures.Show(face, portrait?.SLOT_ATLAS, portrait?.SLOT_SPRITE);
        // Without a card row the colour icon is left as it was, whereas a missing portrait empties
        // the name.
        if (DB.Instance.FindCardProperty(herald) is { } row)
            Pictures.ShowColor(color, row.CARD_COLOR);
        name.Write(portrait != null ? StringTable.Get(portrait.HR_NAME) : "");
    }
}
