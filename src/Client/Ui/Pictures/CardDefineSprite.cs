/*
 * Maps a card colour to the name of the sprite that shows it, without any state. The gauge and
 * pointer names join a prefix to the word from NameOf, whereas the cost names are written out in
 * full. An empty name means that there is no sprite for the colour.
 */
namespace K.Utils;

/// <summary>Names of the sprites that show the colour of a card, a map or mana.</summary>
public static class CardDefineSprite
{
    /// <summary>
    /// COLORLESS is caught first, because NameOf would turn it into "multi". RED gives
    /// "mana_gg_red".
    /// </summary>
    public static string GetManaGaugeColor(enumCardColor color) => color == enumCardColor.COLORLESS ? "" : "mana_gg_" + NameOf(color);

    public static string GetManaBgSpriteColor(enumCardColor color) =>
        color == enumCardColor.COLORLESS ? "" : "mana_pointer_" + NameOf(color);

    /// <summary>Empty for mixed colours, except for <see cref="enumCardColor.ALL"/>.</summary>
    public static string GetMapColorSpriteName(enumCardColor color) =>
        color switch
        {
            enumCardColor.COLORLESS or enumCardColor.ALL => "mark_icon_all",
            enumCardColor.BLACK => "mark_icon_bk",
            _ when color.IsSingleColor() => "mark_icon_" + NameOf(color),
            _ => "",
        };

    /// <summary>
    /// RED has the name without a suffix. Colours other than these three, mixed ones included, get
    /// an empty name.
    /// </summary>
    public static string GetCostColor(enumCardColor color) =>
        color switch
        {
            enumCardColor.COLORLESS => "battle_costbackground_nor",
            enumCardColor.BLACK => "battle_costbackground_bk",
            enumCardColor.RED => "battle_costbackground",
            _ => "",
        };

    internal static string NameOf(enumCardColor color) =>
        color switch
        {
            enumCardColor.WHITE => "white",
            enumCardColor.BLUE => "blue",
            enumCardColor.BLACK => "black",
            enumCardColor.RED => "red",
            enumCardColor.GREEN => "green",
            _ => "multi",
        };
}
