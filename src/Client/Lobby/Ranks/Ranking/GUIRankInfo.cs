using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Which players take part in a ranking. The ranking of teams is the same for both.</summary>
public enum RankInfoType
{
    World = 0,

    /// <summary>The players of this home server. The world ranking also contains guests, the AI players of the server.</summary>
    Local = 1,
}

/// <summary>What a ranking lists: players, teams, or the players who have won most with one Herald.</summary>
public enum RankListType
{
    Personal = 0,
    Team = 1,
    Herald = 2,
}

public sealed class GUIWindow_RankInfo : GUIWindow
{
    public GUIWindow_RankInfo() => m_PrefabPath = "ui/lobby/RankingSystemUI";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowRoom("bg_ranking");
}

/// <summary>The rankings. The list is on the right. On the left are the player, his team, or the Heralds to choose from.</summary>
public sealed class GUIRankInfo : GUIWindowBase
{
    /// <summary>
    /// A place in the ranking that is too low for a reward of its own. For this place, `GetCurrentRankRewardTable` returns the reward for
    /// the player's rank.
    /// </summary>
    private const int NoPlace = 10000;

    public GUIRankInfo_Rank? Obj_RankInfo;
    public GUIRankInfo_MyInfo? MyInfo;
    public GUIRankInfo_TeamInfo? TeamInfo;
    public GUIRankInfo_HeraldList? HeraldList;
    public UILabel? Label_RemainTime;

    /// <summary>Shows the season reward that the player can expect.</summary>
    public SceneObject? Obj_Reward;

    /// <summary>Shown until the player has fought enough battles for a reward.</summary>
    public SceneObject? Obj_NoReward;
    public SceneObject? Obj_LeftBottomInfo;

    /// <summary>The player's best rank in this season, and the icon beside his best points.</summary>
    public UISprite? Spr_HighGradeIcon;
    public UISprite? Spr_HighPointIcon;

    public UIFxComponent? FxComp_HighGradeFront;
    public UIFxComponent? FxComp_HighGradeBack;
    public UILabel? Label_HighRankValue;
    public UILabel? Label_RewardName;
    public UILabel? Label_Progress;
    public ModeRewardSlotBase? RewardSlot;
    public GUIGauge? ProgressEntrance;
    public SceneObject? Obj_PrevSeasonOn;
    public SceneObject? Obj_PrevSeasonOff;

    private int place = -1;
    private int allPlaces = -1;
    private PvpInfo? ownRecord;

    private static UserData User => MainSystem.userData;

    private static int Needed => MainSystem.configByServer?.ranking_regist_play_count ?? 0;

    /// <summary>Requests the ranking, and opens the window when it has arrived.</summary>
    public static void ServerDataRecvAndShowUI() =>
        Server.Ask<RankerListResponse>(
            new RankerListRequest(),
            static reply =>
                MainSystem.GUIMgr.ShowUI<GUIWindow_RankInfo>(window =>
                {
                    if (window.GetUI<GUIRankInfo>() is not { } view)
                        return;
                    view.OnFirstRefresh();
                    view.Obj_RankInfo.OrNone()?.OnRecvWorldRank(reply);
                }),
            Server.Stay
        );

    public override void onVisible()
    {
        base.onVisible();
        Obj_RankInfo.OrNone()?.UpdateOwn();
    }

    public override void onClose()
    {
        base.onClose();
        HeraldList.OrNone()?.Close();
    }

    public void OnFirstRefresh() => Obj_RankInfo.OrNone()?.Begin(this, true);

    public void OnMenu_Rank() => Obj_RankInfo.OrNone()?.Begin(this, false);

    /// <summary>Runs when the schedule of the ranked seasons has changed.</summary>
    public void OnChangeSeasonRefresh() =>
        Server.Ask<RankerRankResponse>(
            new RankerRankRequest(),
            reply =>
            {
                (place, allPlaces) = (reply.currentRanking, reply.totalRanking);
                Refresh();
            },
            Server.Stay
        );

    public void OnRecvWorldRank(RankerListResponse reply)
    {
        (place, allPlaces, ownRecord) = (reply.currentRanking, reply.totalRanking, reply.pvp);
        Refresh();
    }

    public void SetLeftDisplay(RankListType type)
    {
        ShowLeft(type);
        if (type == RankListType.Personal)
            ShowMyInfo();
        else if (type == RankListType.Team)
            TeamInfo.OrNone()?.Refresh();
        else
            HeraldList.OrNone()?.Refresh(id => Obj_RankInfo.OrNone()?.SendPacket_HRRank(id));
        bool hasPrevious = User.GetPrevSeasonKey() != 0;
        Obj_PrevSeasonOn.Show(hasPrevious);
        Obj_PrevSeasonOff.Show(!hasPrevious);
    }

    /// <summary>Shows what belongs to the list on the left, with its present content.</summary>
    public void ShowLeft(RankListType type)
    {
        MyInfo.Show(type == RankListType.Personal);
        TeamInfo.Show(type == RankListType.Team);
        HeraldList.Show(type == RankListType.Herald);
        Obj_LeftBottomInfo.Show(type != RankListType.Herald);
    }

    public void Refresh()
    {
        if (Obj_RankInfo is { ListType: RankListType.Personal })
            ShowMyInfo();
        GetCurrentRewardInfo();
    }

    /// <summary>Opens the window with all rewards for rank points and ranks.</summary>
    [TrellisEventHandler]
    public void OnRewardInfo() => RankPointReward_UI.AskAndShow(true);

    [TrellisEventHandler]
    public void OnShowPopup_PrevSeasonRank()
    {
        if (User.GetPrevSeasonKey() != 0)
            MainSystem.GUIMgr.ShowUI<GUIWindow_RankSeasonPopup>();
        else
            MainSystem.ShowCenterToast(StringTable.Get("RANK_UI__EXCEPT_PREVIOUS_RANKING"));
    }

    /// <summary>
    /// Shows the time until the season ends. Runs late in the frame, so that the time is there as soon as the window is visible.
    /// </summary>
    protected override void HookLate() =>
        Label_RemainTime.Say("RANK_UI_REMAIL_TIME", TimeUtil.GetOneTimeString(User.GetCurSeasonRemainTime()));

    protected override void Follow(bool isOn)
    {
        if (isOn)
        {
            User.News.RankSeason += OnChangeSeasonRefresh;
            User.News.NewRankSeason += OnMenu_Rank;
        }
        else
        {
            User.News.RankSeason -= OnChangeSeasonRefresh;
            User.News.NewRankSeason -= OnMenu_Rank;
        }
    }

    private void ShowMyInfo()
    {
        PvpInfo pvp = User.PvpInfo ?? new();
        MyInfo.OrNone()?.Refresh(place, allPlaces, pvp.seasonTier, pvp.seasonRank, pvp.seasonPoint, pvp.seasonPlayCount, User.PlayerIconId);
    }

    private void GetCurrentRewardInfo()
    {
        int played = User.PvpInfo?.seasonPlayCount ?? 0;
        Obj_Reward.Show(played >= Needed);
        Obj_NoReward.Show(played < Needed);
        if (played < Needed)
        {
            RankEffectManager.Show(FxComp_HighGradeFront, FxComp_HighGradeBack, null);
            ProgressEntrance.OrNone()?.SetImmediately(played, Needed, played, Needed);
            Label_Progress.Say("RANK_UI_REWARD_EXCEPTION_NUM", played, Needed);
            return;
        }
        int best = ownRecord?.seasonTopRank ?? 0;
        Pictures.ShowRank(Spr_HighGradeIcon, best);
        RankEffectManager.Show(FxComp_HighGradeFront, FxComp_HighGradeBack, DB.Instance.GetCurrentRankRewardTable(NoPlace, best));
        TierProperty? tier = DB.Instance.FindTierProperty(DB.Instance.FindTierRankProperty(best)?.TIER_ID ?? 0);
        Pictures.Show(Spr_HighPointIcon, tier?.MATCH_POINT_ATLAS, tier?.MATCH_POINT_ICON);
        Label_HighRankValue.Write(ownRecord == null ? "" : StringTable.GetNumber("N0", ownRecord.seasonTopPoint));
        RankRewardProperty? prize = DB.Instance.GetCurrentRankRewardTable(int.Max(place, 0), best);
        RewardSlot.Show(prize != null);
        if (prize != null)
            RewardSlot.OrNone()?.SetInfo(prize.REWARD_TYPE, prize.REWARD_VALUE, prize.REWARD_COUNT);
    }
}
