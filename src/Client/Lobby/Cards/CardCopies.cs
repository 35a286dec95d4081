using RuneClash.Media;

namespace RuneClash.Lobby;

/// <summary>
/// The bar that shows how many copies of a card the player has, and how many its next level needs. At the highest level the bar is full,
/// whatever the number of copies.
/// </summary>
internal static class CardCopies
{
    /// <param name="isConfig">The player's rank limits the level of the card.</param>
    public static void Show(GUIGauge? gauge, CardProperty card, int count, int level, bool isConfig)
    {
        if (!gauge.IsAlive())
            return;
        OutGameConfig colors = OutGameConfigration.configData;
        gauge.ConfigColorStr = colors.CONFIG_COLOR;
        if (DB.Instance.FindCardUpgradeCostWithNextLevel(card.CARD_RARITY, level) is { REQ_COUNT: > 0 } next)
        {
            gauge.useNotEnoughColor = true;
            (gauge.notEnoughColorStr, gauge.NormalColorStr) = (colors.NOT_ENOUGH_COLOR, colors.NORMAL_COLOR);
            gauge.SetImmediately(count, next.REQ_COUNT, count, next.REQ_COUNT, config: isConfig);
            return;
        }
        gauge.useNotEnoughColor = false;
        gauge.NormalColorStr = colors.MAX_COLOR;
        int most = DB.Instance.GetCardMaxCount(card.CARD_RARITY) - DB.Instance.GetCardCumulativeCount(card.CARD_RARITY);
        gauge.SetMaxnCount(count, most, count, most, config: isConfig);
    }
}
