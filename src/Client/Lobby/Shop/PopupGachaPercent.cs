using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupGachaPercent() : PopupShell("ui/popup/PopupGachaPercent");

/// <summary>What may lie in a box, and how likely it is. The server draws by the same tables.</summary>
public sealed class PopupGachaPercent : GUIWindowBase
{
    public UILabel? titleLabel, goldLabel, bonusLabel;
    public UISprite? boxSprite;

    /// <summary>By rarity.</summary>
    public UILabel[] countLabels = [];

    public UIReuseScrollView? cardList;

    private readonly record struct Chance(CardProperty Card, string Text);

    public static void Open(int box) => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupGachaPercent>(window => window.GetUI<PopupGachaPercent>()?.Refresh(box));

    public void Refresh(int box)
    {
        int rank = MainSystem.userData.TopRank;
        if (DB_OutGame.Instance.FindRandomBoxInfoProperty(box) is not { } info || DB_OutGame.Instance.FindRandomBoxCompositionProperty(box, rank) is not { } content)
            return;
        titleLabel.Say(info.NAME, MainSystem.userData.rankID);
        Pictures.Show(boxSprite, info.ATLAS, info.IMAGE);
        if (content.GOLD_MIN == content.GOLD_MAX)
            goldLabel.Write(content.GOLD_MIN.ToCommaString());
        else
            goldLabel.Say("BOX_INFO_MIN_MAX", content.GOLD_MIN.ToCommaString(), content.GOLD_MAX.ToCommaString());
        for (int i = 0; i < countLabels.Length; i++)
            countLabels[i].Write(content.CARD_COUNT[i].ToCommaString());
        int rarest = Array.FindLastIndex(content.BONUS_RATIO, static ratio => ratio > 0);
        bonusLabel.Show(rarest >= 0);
        if (rarest >= 0)
            bonusLabel.Say("TXT_BOX_BONUS_CHANCE", StringTable.Get($"TXT_CARD_RARITY_{rarest + 1}"), Percent(content.BONUS_RATIO[rarest] / 100.0));
        ShowCards(Chances(content, rank));
    }

    /// <summary>The rarest first. A rarity that only the chance of one more brings is there too.</summary>
    internal static List<(CardProperty Card, double Share)> ChancesOf(RandomBoxCompositionProperty content, int rank)
    {
        List<(CardProperty, double)> all = [];
        for (int rarity = 3; rarity >= 1; rarity--)
        {
            if (content.CARD_COUNT[rarity - 1] == 0 && content.BONUS_RATIO[rarity - 1] == 0)
                continue;
            CardProperty[] cards = [.. DB.Instance.cardTable.Values.Where(card => card.USE_ABLE && (int)card.CARD_RARITY == rarity && card.UNLOCK_RANK > 0 && card.UNLOCK_RANK <= rank).OrderBy(static card => card.CARD_ID)];
            all.AddRange(cards.Select(card => (card, 1.0 / cards.Length)));
        }
        return all;
    }

    private static List<Chance> Chances(RandomBoxCompositionProperty content, int rank) => ChancesOf(content, rank).ConvertAll(static one => new Chance(one.Card, Percent(one.Share * 100)));

    private static string Percent(double value) => StringTable.GetFormat("COMMON_DATATYPE2", StringTable.GetNumber("F2", value));

    private void ShowCards(List<Chance> cards) => cardList.OrNone()?.Init(cards.Count, (item, index) =>
    {
        if (index < cards.Count)
            item.GetContent<GachaPercentCard>()?.Refresh(cards[index].Card, cards[index].Text);
    });
}

/// <summary>One card and its chance.</summary>
public sealed class GachaPercentCard : cUIScrollListBase
{
    /// <summary>In the layout that all small cards use.</summary>
    public SceneObject? card;

    public UILabel? percentLabel;

    public void Refresh(CardProperty row, string chance)
    {
        CardPicture.Show(card!, row);
        percentLabel.Write(chance);
    }
}
