namespace RuneClash.Lobby;

/// <summary>The reward that a rank or a place in the ranking brings at the end of the season.</summary>
public sealed class GUIRankRewardSlot : Component
{
    /// <summary>Places up to this one have texts of their own.</summary>
    private const int LastNamed = 3;

    public UISprite? Spr_RankIcon;
    public UILabel? Label_RankName;
    public ModeRewardSlotBase? RewardIcon;

    /// <summary>Shown beside the player's own rank until he has fought enough battles to get the reward.</summary>
    public SceneObject? Obj_Gauge;

    public GUIGauge? RequireGauge;
    public UILabel? Label_Gauge;

    /// <summary>The points with which the player will begin the next season.</summary>
    public UILabel? Label_InitPoint;

    public UIFxComponent? FxComp_Front;
    public UIFxComponent? FxComp_Back;

    /// <summary>
    /// The player's best rank in this season. It decides the reward at the season's end, unless his place in the ranking has a reward of
    /// its own.
    /// </summary>
    internal static int OwnRank => int.Max(MainSystem.userData.SeasonTopRank, MainSystem.userData.rankID);

    /// <param name="fxClipPanel">Clips the effects around high ranks.</param>
    public void SetInfo(RankRewardProperty row, Panel? fxClipPanel)
    {
        bool isPlace = row.RANK_TYPE == enumRANK_REWARD_TYPE.Rank;
        if (isPlace)
            Pictures.Show(Spr_RankIcon, OutGameConfigration.configData.RANKING_ATLAS, OutGameConfigration.configData.RANKING_ICON);
        else
            Pictures.ShowRank(Spr_RankIcon, row.RANK_VALUE);
        Label_RankName.Write(
            isPlace ? NameOfPlaces(row) : StringTable.Get(DB.Instance.FindTierRankProperty(row.RANK_VALUE)?.RANK_NAME ?? "")
        );
        RewardIcon.OrNone()?.SetInfo(row.REWARD_TYPE, row.REWARD_VALUE, row.REWARD_COUNT);
        RankEffectManager.Show(FxComp_Front, FxComp_Back, row, fxClipPanel);

        int played = MainSystem.userData.PvpInfo?.seasonPlayCount ?? 0;
        int needed = MainSystem.configByServer?.ranking_regist_play_count ?? 0;
        bool isOwn = !isPlace && row.RANK_VALUE == OwnRank;
        Obj_Gauge.Show(isOwn && played < needed);
        RequireGauge.OrNone()?.SetImmediately(played, needed, played, needed);
        Label_Gauge.Say("RANK_UI_REWARD_EXCEPTION_SUM", played, needed);
        int start = DB.Instance.FindTierRankProperty(MainSystem.userData.rankID)?.SEASON_RESET_POINT ?? 0;
        bool canBePlayers = isPlace || (isOwn && played >= needed);
        bool losesPoints = start > 0 && start < MainSystem.userData.matchPoint;
        Label_InitPoint.WriteOrHide(
            canBePlayers && losesPoints ? StringTable.GetFormat("TXT_RANK_SCORE_RESET", StringTable.GetNumber("N0", start)) : null
        );
    }

    private static string NameOfPlaces(RankRewardProperty row)
    {
        RankRewardProperty? before = DB.Instance.FindRankRewardPropertyById(row.NUM - 1);
        int last = before is { RANK_TYPE: enumRANK_REWARD_TYPE.Rank } ? before.RANK_VALUE : 0;
        return last + 1 == row.RANK_VALUE && row.RANK_VALUE <= LastNamed
            ? StringTable.Get($"TXT_RANK_INFO_TOP_{row.RANK_VALUE}")
            : StringTable.GetFormat("RANK_SEASON_REWARD_POPUP_RANK", row.RANK_VALUE, last + 1);
    }
}
