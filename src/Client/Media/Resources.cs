/*
 * Puts together path strings only; nothing here loads an asset or checks that it exists. Most
 * results are relative to the content folder and fit ResourceManager.Load, which cuts the
 * extension, so paths with and without one both work. The methods for directories and those
 * starting with Set go through ResourceManager and therefore include the folder itself.
 */
using System.Globalization;

namespace K;

/// <summary>Builds the paths of assets in the packed content.</summary>
public static class Resources
{
    public const string unit_hud = "ui/unit_hud.prefab";
    public const string unit_preview = "ui/unit_preview";
    public const string common_skillRangeGuide = "Fx/skillguide/SkillRangeGuide";
    public const string ramp_gray_texture = "game/rampdiffuse_gray";
    public const string unit_shadow = "Fx/etcfx/circle_shadow.prefab";

    /// <summary>
    /// An absolute path with forward slashes. The slash at the end is kept, so a file name can be
    /// appended directly.
    /// </summary>
    public static string GetUnitSignalDirectory() => ResourceManager.GetFullPath("logics/unit/");

    public static string GetUnitSignalModelDirectory() => ResourceManager.GetFullPath("unit/");

    public static string GetUnitModel(string modelFileName) => $"unit/{modelFileName}.prefab";

    public static string GetUnitShadow() => unit_shadow;

    /// <summary>
    /// None gives an empty path, which a caller has to handle before loading. A value without its
    /// own arm falls back to the general prefab.
    /// </summary>
    public static string GetUnitHud(enumUnitHUDType type) =>
        type switch
        {
            enumUnitHUDType.None => "",
            enumUnitHUDType.Normal => "ui/unit_hud_m.prefab",
            enumUnitHUDType.Small => "ui/unit_hud_s.prefab",
            enumUnitHUDType.HR => "ui/unit_hud_HR.prefab",
            enumUnitHUDType.Tower => "ui/unit_hud_Tower.prefab",
            enumUnitHUDType.Nexus => "ui/unit_hud_MianTower.prefab",
            _ => unit_hud,
        };

    /// <summary>
    /// Appended without a separator, so the caller supplies it: "_a" gives "ui/unit_preview_a".
    /// </summary>
    public static string GetPreviewUI(string subName) => unit_preview + subName;

    public static string GetSkillRangeGuideCommon() => common_skillRangeGuide;

    public static string GetRampGrayTexture() => ramp_gray_texture;

    /// <summary>
    /// Level 12 gives "logics/levels/level12", which is relative to the content folder.
    /// </summary>
    public static string GetMapScanCache(int levelId) => Numbered("logics/levels/level", levelId);

    /// <summary>
    /// Changes nothing, but returns the path of the same cache with the folder in front: level 12
    /// gives "Assets/Bundles/logics/levels/level12".
    /// </summary>
    public static string SetMapScanCache(int levelId) => ResourceManager.GetPath(GetMapScanCache(levelId));

    /// <summary>
    /// Ends like the path of the scan cache but lies under "maps/", so the two don't collide.
    /// </summary>
    public static string GetMapCache(int levelId) => Numbered("maps/level", levelId);

    public static string GetBaseMapCache(string baseMap) => $"maps/{baseMap}";

    public static string GetMapTriggerCache(int levelId) => Numbered("logics/levels/trigger", levelId);

    public static string SetMapTriggerCache(int levelId) => ResourceManager.GetPath(GetMapTriggerCache(levelId));

    public static string GetTable(string tableName) => $"logics/table/{tableName}.csv";

    /// <summary>
    /// The name of the enum member becomes the file name, so renaming a member changes which file
    /// is looked for.
    /// </summary>
    public static string GetLocalizeTable(StringTable.enumLanguage language) => $"string/{language}.csv";

    public static string GetSoundFx(string fileName) => $"sound/SFX/{fileName}";

    public static string GetSoundEmoticon(string fileName) => $"sound/Voice/{fileName}";

    public static string GetSoundUI(string fileName) => $"sound/UI/{fileName}";

    public static string GetSoundBgm(string fileName) => $"sound/BGM/{fileName}";

    public static string GetTutorialBG(string fileName) => $"ui/bg/{fileName}";

    public static string GetHrPrefab(string fileName) => $"ui/lobby/deck/{fileName}";

    public static string GetRenderTexturePrefab() => "ui/lobby/CharPreviewSimulatorRender";

    public static string GetDialogueHrPrefab(string fileName) => $"ui/Dialogue/{fileName}";

    /// <summary>
    /// Gives the same path as GetTutorialBG for the same name, so both kinds of picture share one
    /// set of file names.
    /// </summary>
    public static string GetHrTexture(string fileName) => $"ui/bg/{fileName}";

    /// <summary>
    /// AtlasManager loads from this path. UIAtlasChanger writes out the same folder itself, so a
    /// move of the folder has to be made in both places.
    /// </summary>
    public static string GetAtlasPath(string atlasName) => $"ui/atlas/{atlasName}";

    public static string GetMaterialPath(string fileName) => $"ui/material/{fileName}";

    public static string GetLoadingHrPath(string fileName) => $"ui/bg/Loading_HR/{fileName}";

    public static string GetShopTexture(string fileName) => $"ui/shop/{fileName}";

    public static string GetSpawnAreaTIle(string dimension, string fileName) => $"SpawnAreaTile/{dimension}/{fileName}";

    /// <summary>
    /// Only the start of a path, to which the caller adds the name.
    /// </summary>
    public static string GetPreviewTimeline() => "Preview/";

    public static string GetRewardBox3D(string boxName) => $"ui/item_3d/{boxName}";

    public static string GetRewardBox2D(string boxName) => $"ui/Draft/{boxName}";

    public static string GetRewardBoxUI(string name) => $"ui/RewardMatch/{name}";

    public static string GetRewardUIEffect(string name) => $"Fx/ui_layer_fx/lobby/rewardboxresult_fx/{name}";

    public static string GetModeSystemUI(string name) => $"ui/ModeSystem/{name}";

    public static string GetEmoticonPrefab(string name) => $"ui/Emoticon/{name}.prefab";

    public static string GetTierEffectPrefab(string name) => $"Fx/ui_layer_fx/lobby/tier_fx/{name}.prefab";

    /// <summary>
    /// The invariant culture keeps the text independent of the player's regional settings. Numbers
    /// aren't padded: 7 becomes "7", not "07".
    /// </summary>
    private static string Numbered(string start, int number) => start + number.ToString(CultureInfo.InvariantCulture);
}
