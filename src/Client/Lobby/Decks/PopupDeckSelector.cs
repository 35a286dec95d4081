using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupDeckSelector() : PopupShell("ui/popup/PopupDeckSelector2")
{
    public override bool onBack() => CloseSilently();
}

/// <summary>Another Herald for a deck: who goes, who comes, and which cards he does not lead.</summary>
public sealed class PopupDeckSelector : GUIWindowBase
{
    public UISprite? Spr_PrevIcon, Spr_PrevProperty, Spr_NewIcon, Spr_NewProperty;
    public UILabel? Label_PrevName, Label_NewName, Label_Comment;
    public OutGameCard? CardOrigin;
    public Grid? TopCardTable;

    private Rows<OutGameCard>? rows;
    private Action? complete;

    /// <param name="deck">Is not changed here.</param>
    /// <param name="complete">Puts the new Herald in.</param>
    public void Begin(SimpleDeck deck, int skinId, int newHerald, int newSkin, Action complete)
    {
        this.complete = complete;
        ShowHerald(deck.hrId, skinId, Spr_PrevIcon, Spr_PrevProperty, Label_PrevName);
        ShowHerald(newHerald, newSkin, Spr_NewIcon, Spr_NewProperty, Label_NewName);
        enumCardColor color = DB.Instance.FindCardProperty(newHerald)?.CARD_COLOR ?? enumCardColor.COLORLESS;
        OutGameCardData[] cards = [.. (deck.slots ?? []).Where(static slot => slot.cardBaseId > 0).Select(static slot => OutGameCardDatas.Own(slot.cardBaseId))];
        foreach (OutGameCardData card in cards)
            card.SetRequireChange(card.CardColor != enumCardColor.COLORLESS && (card.CardColor & color) == 0);
        rows ??= new(CardOrigin, TopCardTable);
        rows.Show(cards, static (row, card, _) => row.SetOutGameBaseData(enumPrevUIType.deckselector, card));
        int wrong = cards.Count(static card => card.isRequireChange);
        Label_Comment.Say(wrong == 0 ? "DECK_HERALD_LEADS_ALL" : "DECK_HERALD_LEADS_SOME", wrong);
    }

    [TrellisEventHandler]
    public void OnClickCurrentDeck()
    {
        CloseWindow(true);
        complete?.Invoke();
    }

    private static void ShowHerald(int herald, int skin, UISprite? face, UISprite? color, UILabel? name)
    {
        Pictures.ShowHerald(face, herald, skin);
        if (DB.Instance.FindCardProperty(herald) is { } row)
            Pictures.ShowColor(color, row.CARD_COLOR);
        name.Write(DB_OutGame.Instance.FindCardPortrait(herald, skin) is { } portrait ? StringTable.Get(portrait.HR_NAME) : "");
    }
}
