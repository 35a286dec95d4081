/*
 * Puts pictures and text on widgets of the lobby. The methods for Heralds, ranks, faces and
 * mastery find a table row by id or points and pass its atlas and image name to Show. A missing
 * row gives null for both, which clears the old picture.
 */
using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>Pictures of players and Heralds, as all lists of the lobby show them.</summary>
internal static class Pictures
{
    /// <summary>Without a name nothing is drawn.</summary>
    public static void Show(UISprite? sprite, string? atlas, string? image)
    {
        // Callers may pass a widget that is missing or no longer alive; it is skipped.
        if (!sprite.IsAlive())
            return;
        // An empty atlas name sets the atlas to null without asking AtlasManager.
        sprite.atlas = string.IsNullOrEmpty(atlas) ? null : MainSystem.AtlasManager.GetAtlas(atlas);
        sprite.spriteName = image ?? "";
    }

    public static void ShowHerald(UISprite? sprite, int hrId, int skinId)
    {
        CardPortraitProperty? row = DB_OutGame.Instance.FindCardPortrait(hrId, skinId);
        Show(sprite, row?.REPLAY_ATLAS, row?.REPLAY_PREFAB);
    }

    public static void ShowRank(UISprite? sprite, int rankId)
    {
        TierRankProperty? row = DB.Instance.FindTierRankProperty(rankId);
        Show(sprite, row?.ATLAS, row?.IMAGE);
    }

    public static void ShowFace(UISprite? sprite, int iconId)
    {
        PlayerIconProperty? row = DB_OutGame.Instance.FindPlayerIconProperty(iconId);
        Show(sprite, row?.ATLAS, row?.IMAGE);
    }

    public static void ShowColor(UISprite? sprite, enumCardColor color) =>
        Show(sprite, DB_OutGame.Instance.GetColorIconAtlas(color), DB_OutGame.Instance.GetColorIconSpriteName(color));

    /// <summary>The frame that tells how well a player knows his Herald.</summary>
    public static void ShowMastery(UISprite? sprite, int points)
    {
        HRMasteryProperty? row = HrMasteryManager.GetCurGradeData(points);
        Show(sprite, row?.ATLAS, row?.FRAME);
    }

    /// <summary>
    /// The text goes onto the label as given, so callers look up translated strings themselves.
    /// </summary>
    public static void Write(UILabel? label, string text)
    {
        if (label.IsAlive())
            label.text = text;
    }
}
