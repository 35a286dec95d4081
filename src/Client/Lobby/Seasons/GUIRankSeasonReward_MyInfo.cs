using K.Utils;
using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>How far the player came in a season.</summary>
public sealed class GUIRankSeasonReward_MyInfo : Component
{
    /// <summary>Players know their exact place up to here, then their share of all; the lower half is told neither.</summary>
    private const int LastPlace = 1000, LastPercent = 50;

    public UISprite? Spr_GradeIcon, Spr_PointIcon, Spr_PlayerIcon;

    /// <summary>His best points, his best rank, and his place among all.</summary>
    public UILabel? Label_RankValue, Label_RankNumber, Label_Grade;

    /// <summary>Key of the text with the place.</summary>
    public string M_GRADE_STRING = "";

    public UIFxComponent? FxComp_Front, FxComp_Back;

    private static OutGameConfig Config => OutGameConfigration.configData;

    /// <param name="curRank">0 = not on the ladder.</param>
    public void Refresh(int curRank, int totalRanker, int tierId, int rankId, int point, int seasonPlayCount, int playerIcon)
    {
        RankRewardProperty? reward = DB.Instance.GetCurrentRankRewardTable(curRank, rankId);
        bool isAmongBest = reward?.RANK_TYPE == enumRANK_REWARD_TYPE.Rank;
        if (isAmongBest && curRank <= DB.Instance.ConfigData.DISPLAY_RANKING_NUMBER)
            Pictures.Show(Spr_GradeIcon, Config.RANKING_ATLAS, Config.RANKING_ICON);
        else
            Pictures.ShowRank(Spr_GradeIcon, rankId);
        RankEffectManager.Show(FxComp_Front, FxComp_Back, reward);

        Pictures.ShowFace(Spr_PlayerIcon, playerIcon);
        Pictures.Write(Label_RankNumber, StringTable.GetFormat("TXT_RANK_NAME", rankId));
        if (isAmongBest)
        {
            PlayerIconUtil.SetSpriteColorByPreset(Spr_PlayerIcon, Config.RANKING_PRESET);
        }
        else
        {
            PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, rankId);
            PlayerIconUtil.SetLabelColor(Label_RankNumber, rankId);
        }
        TierProperty? tier = DB.Instance.FindTierProperty(tierId);
        Pictures.Show(Spr_PointIcon, tier?.MATCH_POINT_ATLAS, tier?.MATCH_POINT_ICON);
        Pictures.Write(Label_RankValue, StringTable.GetNumber("N0", point));
        Pictures.Write(Label_Grade, TextOfPlace(curRank, totalRanker, seasonPlayCount));
    }

    private string TextOfPlace(int curRank, int totalRanker, int seasonPlayCount)
    {
        if (seasonPlayCount < (MainSystem.configByServer?.ranking_regist_play_count ?? 0) || curRank == 0)
            return StringTable.GetFormat(M_GRADE_STRING, "–");
        if (curRank <= LastPlace)
            return StringTable.GetFormat(M_GRADE_STRING, StringTable.GetNumber("N0", curRank));
        float percent = totalRanker > 0 ? (float)curRank / totalRanker * 100 : float.MaxValue;
        return (int)percent <= LastPercent
            ? StringTable.GetFormat("RANK_UI_MY_PECENTILE_RANKING", StringTable.GetNumber("0.0", percent))
            : StringTable.GetFormat(M_GRADE_STRING, "–");
    }
}
