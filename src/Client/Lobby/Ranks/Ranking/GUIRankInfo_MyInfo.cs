using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Where the player himself stands this season.</summary>
public sealed class GUIRankInfo_MyInfo : Component
{
    public UISprite? Spr_GradeIcon, Spr_PlayerIcon, Spr_PointIcon;
    public UILabel? Label_RankName, Label_RankValue;

    /// <summary>His place, for the first of all shown large on the picture of the rank.</summary>
    public UILabel? Label_RankNumber, Label_Grade;

    /// <summary>With how many points he will begin the next season.</summary>
    public UILabel? Label_ResetPoint;

    public GUIToolTipComponent? Obj_ToolTipBtn;
    public UIFxComponent? FxComp_Front, FxComp_Back;

    /// <summary>Key of the text with the place.</summary>
    public string M_GRADE_STRING = "RANK_UI_RANKING";

    private int place, allPlaces, ownRank, battles, face;

    /// <param name="curRank">0 = not on the ladder.</param>
    public void Refresh(int curRank, int totalRanker, int tierId, int rankId, int point, int seasonPlayCount, int playerIcon)
    {
        (ownRank, battles, face) = (rankId, seasonPlayCount, playerIcon);
        Obj_ToolTipBtn.OrNone()?.Initialize("", StringTable.Get("TXT_RANKING_INFO"));
        UpdateOnlyGradeInfo(curRank, totalRanker);
        TierProperty? tier = DB.Instance.FindTierProperty(tierId);
        TierRankProperty? rank = DB.Instance.FindTierRankProperty(rankId);
        Pictures.Show(Spr_PointIcon, tier?.MATCH_POINT_ATLAS, tier?.MATCH_POINT_ICON);
        Label_RankName.Write(StringTable.Get(rank?.RANK_NAME ?? ""));
        Label_RankValue.Write(StringTable.GetNumber("N0", point));
        // nobody gains by the change of a season, so it is worth a word only to whom it takes something
        Label_ResetPoint.Show(rank is { SEASON_RESET_POINT: > 0 } && point > rank.SEASON_RESET_POINT);
        Label_ResetPoint.Say("TXT_RANK_SCORE_RESET", StringTable.GetNumber("N0", rank?.SEASON_RESET_POINT ?? 0));
    }

    public void UpdateOnlyGradeInfo(int curRank, int totalRank)
    {
        (place, allPlaces) = (curRank, totalRank);
        RankRewardProperty? reward = DB.Instance.GetCurrentRankRewardTable(int.Max(curRank, 0), ownRank);
        bool isAmongBest = reward?.RANK_TYPE == enumRANK_REWARD_TYPE.Rank;
        OutGameConfig config = OutGameConfigration.configData;
        if (isAmongBest)
            Pictures.Show(Spr_GradeIcon, config.RANKING_ATLAS, config.RANKING_ICON);
        else
            Pictures.ShowRank(Spr_GradeIcon, ownRank);
        Label_RankNumber.Show(isAmongBest);
        Label_RankNumber.Write(StringTable.GetNumber("N0", curRank));
        PlayerIconUtil.SetLabelColorByPreset(Label_RankNumber, config.RANKING_PRESET);
        Pictures.ShowFace(Spr_PlayerIcon, face);
        if (isAmongBest)
            PlayerIconUtil.SetSpriteColorByPreset(Spr_PlayerIcon, config.RANKING_PRESET);
        else
            PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, ownRank);
        RankEffectManager.Show(FxComp_Front, FxComp_Back, reward);
        string words = TextOfPlace();
        Label_Grade.Show(words != "");
        Label_Grade.Write(words);
    }

    private string TextOfPlace()
    {
        Config? config = MainSystem.configByServer;
        if (place < 1 || battles < (config?.ranking_regist_play_count ?? 0))
            return "";
        if (place <= DB.Instance.ConfigData.DISPLAY_RANKING_NUMBER)
            return StringTable.GetFormat(M_GRADE_STRING, StringTable.GetNumber("N0", place));
        float percent = allPlaces > 0 ? (float)place / allPlaces * 100 : float.MaxValue;
        return (int)percent > (config?.ranking_display_percentage ?? 0) ? "" : StringTable.GetFormat("RANK_UI_MY_PECENTILE_RANKING", StringTable.GetNumber("0.0", percent));
    }
}
