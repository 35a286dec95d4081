/*
 * Sets the atlas and sprite name of a UISprite from the configuration: the item id decides between
 * gold and gem icons, and the amount picks one of four.
 */
namespace K.Utils;

/// <summary>Selects the picture for gold or gems. It shows a larger heap for a larger amount.</summary>
public static class GoodsIconExtension
{
    public static bool IsCanGoodsSprite(int goodsId) => goodsId is UserData.GoldItemId or UserData.GemItemId;

    /// <summary>
    /// Every id except gold gets a gem picture, so callers need IsCanGoodsSprite to rule out other
    /// items first.
    /// </summary>
    public static void SetGoodsSprite(int goodsId, UISprite sprite, int amount)
    {
        OutGameConfig config = OutGameConfigration.configData;
        sprite.atlas = MainSystem.AtlasManager.GetAtlas(config.REWARD_COMPARISON_ICON_ATLAS);
        sprite.spriteName = goodsId == UserData.GoldItemId ? GoldSprite(config, amount) : GemSprite(config, amount);
    }

    /// <summary>
    /// The limits are tested from the highest down, so they must rise from 1 to 3. An amount equal
    /// to a limit keeps the smaller heap: with VALUE_1 at 100, 100 shows the base icon and 101
    /// shows ICON_1.
    /// </summary>
    private static string GoldSprite(OutGameConfig config, int amount) =>
        amount > config.REWARD_GOLD_IMAGE_COMPARISON_VALUE_3 ? config.REWARD_GOLD_IMAGE_COMPARISON_ICON_3
        : amount > config.REWARD_GOLD_IMAGE_COMPARISON_VALUE_2 ? config.REWARD_GOLD_IMAGE_COMPARISON_ICON_2
        : amount > config.REWARD_GOLD_IMAGE_COMPARISON_VALUE_1 ? config.REWARD_GOLD_IMAGE_COMPARISON_ICON_1
        : config.REWARD_GOLD_IMAGE_COMPARISON_ICON;

    private static string GemSprite(OutGameConfig config, int amount) =>
        amount > config.REWARD_GEM_IMAGE_COMPARISON_VALUE_3 ? config.REWARD_GEM_IMAGE_COMPARISON_ICON_3
        : amount > config.REWARD_GEM_IMAGE_COMPARISON_VALUE_2 ? config.REWARD_GEM_IMAGE_COMPARISON_ICON_2
        : amount > config.REWARD_GEM_IMAGE_COMPARISON_VALUE_1 ? config.REWARD_GEM_IMAGE_COMPARISON_ICON_1
        : config.REWARD_GEM_IMAGE_COMPARISON_ICON;
}
