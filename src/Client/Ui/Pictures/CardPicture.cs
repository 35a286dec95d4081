/*
 * Draws the front or the back of a card on an object that already has the layout. Show sets the
 * picture and the frame for both sides, then stops for a back, while Paint changes one named
 * child. The children must exist, because their lookups are not checked for null.
 */
namespace RuneClash.Ui;

/// <summary>Fills the layout "ui/common/card", which shows a card.</summary>
public static class CardPicture
{
    /// <param name="row">The card. null = show its back.</param>
    public static void Show(SceneObject card, CardProperty? row)
    {
        Lobby.Pictures.Show(
            card.Transform.Find("image")!.Obj.Get<UISprite>(),
            row?.CARD_ATLAS ?? "Ui_Card_01",
            row?.CARD_IMAGE ?? "card_back"
        );
        // Set in both directions, so an object that has shown a back can show a card next.
        foreach (string part in (ReadOnlySpan<string>)["inner", "color", "cost"])
            card.Transform.Find(part)!.Obj.SetActive(row != null);
        // A back has a frame too, that of COMMON.
        Paint(card, "frame", (row?.CARD_RARITY ?? enumCardRarity.COMMON).GetCardOutFrameSpriteName());
        if (row == null)
            return;
        Paint(card, "inner", row.CARD_RARITY.GetCardInFrameSpriteName());
        Paint(card, "color", row.CARD_COLOR.GetCardColorFrameSpriteName());
        // A Herald costs no mana.
        card.Transform.Find("cost")!.Obj.SetActive(row.CARD_TYPE != enumCardType.HERALD);
        card.Transform.Find("cost/label")!.Obj.Get<UILabel>()!.text = row.IsXMANA() ? "X" : Numerals.Of(row.COST);
    }

    private static void Paint(SceneObject card, string part, string sprite) =>
        card.Transform.Find(part)!.Obj.Get<UISprite>()!.spriteName = sprite;
}
