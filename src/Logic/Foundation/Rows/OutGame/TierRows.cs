/*
 * Holds the table rows for tiers, the ranks inside them and the titles that rank points unlock. A
 * row reports the number it is looked up by through GetKey, and in two of the three classes that
 * number is not the row's own ID.
 */
namespace K.Logic;

/// <summary>A tier, which consists of several ranks.</summary>
public class TierProperty : IProperty<int>
{
    public int ID;
    public string BG = "";
    public string MATCH_POINT_ATLAS = "";
    public string MATCH_POINT_ICON = "";
    public int PLANE_TYPE;
    public string BGM = "";
    public string BGM_EXTRA = "";
    public string LOADING_BG = "";

    public int GetKey() => ID;
}

public class TierRankProperty : IProperty<int>
{
    public int ID;
    public int TIER_ID;
    public int INDEX;
    public string ATLAS = "";
    public string IMAGE = "";
    public string BG_ATLAS = "";
    public string BG_IMAGE = "";
    public string RANK_NAME = "";
    public int REQ_POINT;
    public int SEASON_RESET_POINT;
    public int GUARDIAN_LEVEL;
    public int RANK_COLOR_PRESET;
    public int HR_LEVEL;

    /// <summary>
    /// The key is the tier, so all ranks of one tier share it. A lookup by the rank's ID must
    /// compare ID itself.
    /// </summary>
    public int GetKey() => TIER_ID;
}

public class TierTitleProperty : IProperty<int>
{
    public int ID;
    public string NAME = "";
    public int UNLOCK_RANK_POINT;
    public int REWARD_VALUE;
    public string ATLAS = "";
    public string TITLE_FRAME = "";
    public string TITLE_FRAME_SUB = "";
    public int COLOR_PRESET;

    /// <summary>
    /// The key is the point threshold, so this row is found by rank points and not by ID.
    /// </summary>
    public int GetKey() => UNLOCK_RANK_POINT;
}
