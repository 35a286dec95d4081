using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Base of the views that show the player's rank, his points and his place in the ranking.</summary>
public abstract class RankPlate : Component
{
    public UISprite? Spr_GradeIcon;
    public UISprite? Spr_PlayerIcon;
    public UISprite? Spr_PointIcon;

    /// <summary>The player's points.</summary>
    public UILabel? Label_RankValue;

    /// <summary>The player's rank. <see cref="GUIRankInfo_MyInfo"/> shows his place in the ranking here instead.</summary>
    public UILabel? Label_RankNumber;

    /// <summary>The player's place in the ranking.</summary>
    public UILabel? Label_Grade;

    /// <summary>Key of the text for <see cref="Label_Grade"/>. Not used when the place is shown as a percentage.</summary>
    public string M_GRADE_STRING = "RANK_UI_RANKING";

    public UIFxComponent? FxComp_Front;
    public UIFxComponent? FxComp_Back;

    private protected static OutGameConfig Config => OutGameConfigration.configData;

    /// <param name="place">0 = not in the ranking, -1 = not known yet.</param>
    /// <param name="lastPlace">Last place for which the picture of the ranking replaces that of the rank.</param>
    /// <returns>true if the player's place has a season reward of its own.</returns>
    private protected bool ShowRank(int place, int rank, int face, int lastPlace = int.MaxValue)
    {
        RankRewardProperty? reward = DB.Instance.GetCurrentRankRewardTable(int.Max(place, 0), rank);
        bool isAmongBest = reward?.RANK_TYPE == enumRANK_REWARD_TYPE.Rank;
        if (isAmongBest && place <= lastPlace)
            Pictures.Show(Spr_GradeIcon, Config.RANKING_ATLAS, Config.RANKING_ICON);
        else
            Pictures.ShowRank(Spr_GradeIcon, rank);
        Pictures.ShowFace(Spr_PlayerIcon, face);
        if (isAmongBest)
            PlayerIconUtil.SetSpriteColorByPreset(Spr_PlayerIcon, Config.RANKING_PRESET);
        else
            PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, rank);
        RankEffectManager.Show(FxComp_Front, FxComp_Back, reward);
        return isAmongBest;
    }

    private protected void ShowPoints(int tierId, int points)
    {
        TierProperty? tier = DB.Instance.FindTierProperty(tierId);
        Pictures.Show(Spr_PointIcon, tier?.MATCH_POINT_ATLAS, tier?.MATCH_POINT_ICON);
        Label_RankValue.Write(StringTable.GetNumber("N0", points));
    }

    /// <summary>
    /// Text for a place in the ranking: the number of the place up to <paramref name="lastPlace"/>, and for lower places the place as a
    /// percentage of all places. Empty if this percentage, rounded down, is above <paramref name="lastPercent"/>, or if the player has no
    /// place or too few battles.
    /// </summary>
    private protected string TextOfPlace(int place, int all, int battles, int lastPlace, int lastPercent)
    {
        if (place < 1 || battles < (MainSystem.configByServer?.ranking_regist_play_count ?? 0))
            return "";
        if (place <= lastPlace)
            return StringTable.GetFormat(M_GRADE_STRING, StringTable.GetNumber("N0", place));
        float percent = all > 0 ? (float)place / all * 100 : float.MaxValue;
        return (int)percent > lastPercent
            ? ""
            : StringTable.GetFormat("RANK_UI_MY_PECENTILE_RANKING", StringTable.GetNumber("0.0", percent));
    }
}
