using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupGachaPercent() : PopupShell("ui/popup/PopupGachaPercent");

/// <summary>Shows which cards a box can contain, and their probabilities. The server uses the same tables.</summary>
public sealed class PopupGachaPercent : GUIWindowBase
{
    public UILabel? titleLabel;
    public UILabel? goldLabel;
    public UILabel? bonusLabel;
    public UISprite? boxSprite;

    /// <summary>Number of cards that are always in the box, by rarity.</summary>
    public UILabel[] countLabels = [];

    public GachaPercentCardCategory[] categories = [];

    /// <summary>
    /// Shows <see cref="categories"/> below each other. The layout has them in reverse order, so the rarest is at the top.
    /// </summary>
    public Table? categoryGrid;

    public ScrollView? mainScroll;

    /// <param name="isWon">
    /// Whether the box was won, not bought. The cards in such a box are colourless or have the colours of the player's Heralds, if there
    /// are such cards.
    /// </param>
    public static void Open(int box, bool isWon = false) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupGachaPercent>(window => window.GetUI<PopupGachaPercent>()?.Refresh(box, isWon));

    public void Refresh(int box, bool isWon)
    {
        int rank = MainSystem.userData.TopRank;
        if (
            DB_OutGame.Instance.FindRandomBoxInfoProperty(box) is not { } info
            || DB_OutGame.Instance.FindRandomBoxCompositionProperty(box, rank) is not { } content
        )
            return;
        titleLabel.Say(info.NAME, MainSystem.userData.rankID);
        Pictures.Show(boxSprite, info.ATLAS, info.IMAGE);
        goldLabel.Write(CommonReward.GetGoldText(content, rank));
        (int[] counts, int[] chances) = CommonReward.CardsIn(content, rank);
        for (int i = 0; i < countLabels.Length; i++)
            countLabels[i].Write(counts[i].ToCommaString());
        int rarest = Array.FindLastIndex(chances, static chance => chance > 0);
        bonusLabel.Show(rarest >= 0);
        if (rarest >= 0)
            bonusLabel.Say("TXT_BOX_BONUS_CHANCE", NameOf(rarest), GachaPercentCardCategory.Percent(chances[rarest] / 10000.0));
        List<(CardProperty Card, double Share)> all = ChancesOf(content, rank, isWon ? MainSystem.userData.GetHasHeraldColor : null);
        for (int i = 0; i < categories.Length; i++)
            categories[i].Refresh(NameOf(i), all.FindAll(one => (int)one.Card.CARD_RARITY == i + 1));
        categoryGrid.OrNone()?.Reposition();
        mainScroll.OrNone()?.ResetPosition();
    }

    /// <summary>
    /// Returns the cards that the box can contain, each with its share among the cards of its rarity. Includes rarities that are in the box
    /// only by chance.
    /// </summary>
    /// <param name="isLed">
    /// Returns whether the player has a Herald of a colour. Cards of colours without a Herald are left out, unless no card of their rarity
    /// would remain. null = cards of all colours.
    /// </param>
    internal static List<(CardProperty Card, double Share)> ChancesOf(
        RandomBoxCompositionProperty content,
        int rank,
        Func<enumCardColor, bool>? isLed = null
    )
    {
        (int[] counts, int[] chances) = CommonReward.CardsIn(content, rank);
        List<(CardProperty, double)> all = [];
        for (int i = 0; i < counts.Length; i++)
        {
            CardProperty[] cards =
                counts[i] + chances[i] == 0
                    ? []
                    : [.. CommonReward.CardsInBoxes((enumCardRarity)(i + 1), rank).OrderBy(static card => card.CARD_ID)];
            if (
                isLed != null
                && Array.FindAll(cards, card => card.CARD_COLOR == enumCardColor.COLORLESS || isLed(card.CARD_COLOR)) is { Length: > 0 } own
            )
                cards = own;
            all.AddRange(cards.Select(card => (card, 1.0 / cards.Length)));
        }
        return all;
    }

    private static string NameOf(int rarity) => StringTable.Get($"TXT_CARD_RARITY_{rarity + 1}");
}

/// <summary>The cards of one rarity that the box can contain.</summary>
public sealed class GachaPercentCardCategory : Component
{
    public UILabel? titleLabel;
    public GachaPercentCard? template;
    public Grid? cardGrid;

    private Rows<GachaPercentCard>? rows;

    internal static string Percent(double share) => StringTable.GetFormat("COMMON_DATATYPE2", StringTable.GetNumber("F2", share * 100));

    public void Refresh(string rarity, List<(CardProperty Card, double Share)> cards)
    {
        Obj.SetActive(cards.Count > 0);
        titleLabel.Write($"{rarity} · {cards.Count}");
        rows ??= new(template, cardGrid);
        rows.Show(cards, static (row, one, _) => row.Refresh(one.Card, Percent(one.Share)));
    }
}

/// <summary>One card and its chance.</summary>
public sealed class GachaPercentCard : Component
{
    /// <summary>The card, in the layout `ui/common/card`.</summary>
    public SceneObject? card;

    public UILabel? percentLabel;

    public void Refresh(CardProperty row, string chance)
    {
        CardPicture.Show(card!, row);
        percentLabel.Write(chance);
    }
}
