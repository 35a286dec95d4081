using System.Globalization;
using System.Text;
using K.HTTP;

namespace K.Utils;

/// <summary>
/// Formats goods for the log as "type-id-count", separated by commas. <see cref="GetMailBoxItem"/> puts the id of the mail in front.
/// </summary>
public static class VLLog
{
    public static string GetItem(Item item) => GetEtcItem(REWARD_TYPE.ITEM, item.itemId, int.Abs(item.count));

    public static string GetCard(Card card) => GetEtcItem(REWARD_TYPE.CARD, card.cardBaseId, card.count);

    public static string GetItem(ChargedItems item) => GetEtcItem(REWARD_TYPE.CHARGED_ITEM, item.chargerId, int.Abs(item.count));

    public static string GetEmoticon(Emoticon emoticon) => GetEtcItem(REWARD_TYPE.EMOTICON, emoticon.emoticonId, 1);

    public static string GetPlayerIcon(PlayerIcon icon) => GetEtcItem(REWARD_TYPE.PLAYER_ICON, icon.id, 1);

    public static string GetSkin(Skin skin) => GetEtcItem(REWARD_TYPE.SKIN, skin.skinId, 1);

    public static string GetTeamCoin(AccumulateItems coin) => GetEtcItem(REWARD_TYPE.EXCHANGE_TICKET, coin.id, int.Abs(coin.count));

    public static string GetEtcItem(REWARD_TYPE type, int id, int count) =>
        string.Create(CultureInfo.InvariantCulture, $"{(int)type}-{id}-{count}");

    public static string GetMailBoxItem(REWARD_TYPE type, int id, int count, int mailid) =>
        string.Create(CultureInfo.InvariantCulture, $"{mailid}-{GetEtcItem(type, id, count)}");

    /// <summary>Negative numbers stand in brackets, because <c>-</c> separates the fields.</summary>
    public static string GetInt(int value) => value.ToString(value < 0 ? "[0];[-0]" : "0", CultureInfo.InvariantCulture);

    /// <summary>Appends an item, a card or other goods, a number, or a text.</summary>
    public static void SetVLLogString(StringBuilder text, object? record)
    {
        if (text.Length > 0)
            text.Append(',');
        text.Append(
            record switch
            {
                Item item => GetItem(item),
                Card card => GetCard(card),
                ChargedItems item => GetItem(item),
                Emoticon emoticon => GetEmoticon(emoticon),
                PlayerIcon icon => GetPlayerIcon(icon),
                Skin skin => GetSkin(skin),
                AccumulateItems coin => GetTeamCoin(coin),
                int number => GetInt(number),
                _ => record as string ?? "",
            }
        );
    }

    /// <summary>Returns an empty text for null, too.</summary>
    public static string GetString<T>(IEnumerable<T>? list)
    {
        StringBuilder text = new();
        foreach (T entry in list ?? [])
            SetVLLogString(text, entry);
        return text.ToString();
    }

    /// <summary>Lists the keys whose value is true.</summary>
    public static string GetString(IReadOnlyDictionary<int, bool> map) =>
        GetString(map.Where(static entry => entry.Value).Select(static entry => entry.Key));
}
