/*
 * Chooses the picture for an amount of gold or gems from thresholds and icon names in the
 * configuration. Callers can ask IsCanGoodsSprite first, because SetGoodsSprite treats every id
 * other than gold as gems.
 */
using System;
using Trellis;

namespace K.Utils;

/// <summary>Gold and gems lie in larger heaps the more there are.</summary>
public static class GoodsIconExtension
{
    private static OutGameConfig Config => OutGameConfigration.configData;

    public static bool IsCanGoodsSprite(int goodsId) => goodsId is UserData.GoldItemId or UserData.GemItemId;

    public static void SetGoodsSprite(int goodsId, UISprite sprite, int amount)
    {
        // Highest threshold first, because the loop stops at the first one exceeded. In ascending
        // order every large amount would get the smallest heap.
        ReadOnlySpan<(int Above, string Icon)> heaps = goodsId == UserData.GoldItemId
            ?
            [
                (Config.REWARD_GOLD_IMAGE_COMPARISON_VALUE_3, Config.REWARD_GOLD_IMAGE_COMPARISON_ICON_3),
                (Config.REWARD_GOLD_IMAGE_COMPARISON_VALUE_2, Config.REWARD_GOLD_IMAGE_COMPARISON_ICON_2),
                (Config.REWARD_GOLD_IMAGE_COMPARISON_VALUE_1, Config.REWARD_GOLD_IMAGE_COMPARISON_ICON_1),
            ]
            :
            [
                (Config.REWARD_GEM_IMAGE_COMPARISON_VALUE_3, Config.REWARD_GEM_IMAGE_COMPARISON_ICON_3),
                (Config.REWARD_GEM_IMAGE_COMPARISON_VALUE_2, Config.REWARD_GEM_IMAGE_COMPARISON_ICON_2),
                (Config.REWARD_GEM_IMAGE_COMPARISON_VALUE_1, Config.REWARD_GEM_IMAGE_COMPARISON_ICON_1),
            ];
        // Stays in use when the amount exceeds none of the thresholds.
        string icon = goodsId == UserData.GoldItemId ? Config.REWARD_GOLD_IMAGE_COMPARISON_ICON : Config.REWARD_GEM_IMAGE_COMPARISON_ICON;
        foreach ((int above, string heap) in heaps)
        {
            // The amount must be above the threshold, not equal to it. With thresholds of 100, 500
            // and 1000, an amount of 500 gets the icon for 100, and 501 the icon for 500.
            if (amount <= above)
                continue;
            icon = heap;
            break;
        }
        sprite.atlas = MainSystem.AtlasManager.GetAtlas(Config.REWARD_COMPARISON_ICON_ATLAS);
        sprite.spriteName = icon;
    }
}
