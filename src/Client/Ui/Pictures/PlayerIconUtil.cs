/*
 * Switches on the gradient of a sprite or label and sets its top and bottom colours. The methods
 * that take a rank look up its preset number and hand it to the ByPreset methods, which callers
 * with a preset of their own use directly. The colours come from the config asset through Of.
 */
using RuneClash.App;
using RuneClash.Battle;

namespace K.Utils;

/// <summary>Gives sprites and labels the colour gradient of a rank, of a title or of the best players in the ranking.</summary>
public static class PlayerIconUtil
{
    public static void SetSpriteColor(UISprite? sprite, int tierRankId)
    {
        // A rank without a row changes nothing, so a sprite keeps the gradient it had before.
        if (K.Logic.DB.Instance.FindTierRankProperty(tierRankId) is { } row)
            SetSpriteColorByPreset(sprite, row.RANK_COLOR_PRESET);
    }

    public static void SetLabelColor(UILabel? label, int tierRankId)
    {
        if (K.Logic.DB.Instance.FindTierRankProperty(tierRankId) is { } row)
            SetLabelColorByPreset(label, row.RANK_COLOR_PRESET);
    }

    public static void SetSpriteColorByPreset(UISprite? sprite, int presetId)
    {
        if (sprite.IsAlive())
        {
            sprite.gradient = true;
            sprite.topColor = Of(presetId).TopGradient;
            sprite.bottomColor = Of(presetId).BottomGradient;
        }
    }

    public static void SetLabelColorByPreset(UILabel? label, int presetId)
    {
        if (label.IsAlive())
        {
            label.gradient = true;
            label.topColor = Of(presetId).TopGradient;
            label.bottomColor = Of(presetId).BottomGradient;
        }
    }

    /// <summary>
    /// Numbers other than 1 to 3 fall through to preset 4, for example 0 or 7. Without a config
    /// asset, the result is a new GradientColors with its initial values.
    /// </summary>
    private static GameConfigAsset.GradientColors Of(int presetId) =>
        (MainSystem.ConfigAsset, presetId) switch
        {
            (null, _) => new(),
            ({ } asset, 1) => asset.PlayerIconPreset1,
            ({ } asset, 2) => asset.PlayerIconPreset2,
            ({ } asset, 3) => asset.PlayerIconPreset3,
            ({ } asset, _) => asset.PlayerIconPreset4,
        };
}
