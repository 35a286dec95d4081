using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Ranks, and what the change of a season brings.</summary>
internal static class SeasonDemos
{
    /// <summary>The lobby of one of the best.</summary>
    [Demo]
    public static void HighRank() => LobbyDemos.Enter(static lobby =>
    {
        PvpInfo info = MainSystem.userData.PvpInfo!;
        (info.seasonRank, info.seasonTier, info.seasonPoint) = (10, 3, 2710);
        lobby.Show();
    });

    /// <summary>The player was fourth of the last season.</summary>
    [Demo]
    public static void SeasonReward() => LobbyDemos.Enter(static _ => ShowReward(LastSeason(9, 40)));

    /// <summary>He played too little.</summary>
    [Demo]
    public static void SeasonWithoutReward() => LobbyDemos.Enter(static _ => ShowReward(LastSeason(2, 3)));

    [Demo]
    public static void NewSeason() => LobbyDemos.Enter(static _ => GUIRankNewSeasonPopup.Open(LastSeason(9, 40), null));

    [Demo]
    public static void TeamMission() => LobbyDemos.Enter(static _ => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamMissionRewardPopup>(static window =>
    {
        TeamMissionSchedule last = new() { id = 1, teamMissionId = 3, teamMissionTierTableGroupId = 3, missionType = 3 };
        MainSystem.userData.SetTeamMissionSchedule([last]);
        TeamMember[] members = [.. new[] { 0L, 11, 12, 13 }.Select(static (uid, i) => new TeamMember { uid = uid == 0 ? MainSystem.userId : uid, prevMissionSeasonId = 1, prevContributionPoint = 70 - 20 * i })];
        window.GetUI<GUITeam_TeamMissionRewardPopup>()?.Begin(new() { teamMissionReward = true, teamMission = new() { seasonId = 2, prevSeasonId = 1, prevTotalCount = 160 }, team = new() { members = [.. members] } }, null);
    }));

    private static PvpInfo LastSeason(int rank, int battles)
    {
        MainSystem.configByServer = new() { ranking_regist_play_count = 10 };
        PvpInfo pvp = MainSystem.userData.PvpInfo!;
        TierRankProperty row = DB.Instance.FindTierRankProperty(rank)!;
        (pvp.prevSeasonKey, pvp.seasonRewardKey, pvp.prevSeasonPlayCount) = (1, battles < 10 ? 1 : 0, battles);
        (pvp.prevSeasonRank, pvp.prevSeasonTopRank, pvp.prevSeasonTier) = (rank, rank, row.TIER_ID);
        pvp.prevSeasonPoint = pvp.prevSeasonTopPoint = row.REQ_POINT + 57;
        MainSystem.userData.rankSeasonSchedule = new() { prevSeasonKey = 1, curSeasonKey = 2 };
        return pvp;
    }

    private static void ShowReward(PvpInfo pvp) => MainSystem.GUIMgr.ShowUI<GUIWindow_RankSeasonReward>(window =>
    {
        RankInfo[] best = [.. new[] { ("Madame Brasier", 2914), ("Quillon Reef", 2871), ("Old Ashpan", 2871), ("Button Harrow", 2102) }.Select(static (one, i) => new RankInfo
        {
            uid = DemoPlayer.FirstFriend + i,
            nick = one.Item1,
            teamName = i % 2 == 0 ? "Night Kilns" : "",
            point = one.Item2,
            rank = DB.Instance.FindTierRankProperty_Point(one.Item2)!.ID,
            iconId = 2 + i,
        })];
        int place = pvp.seasonRewardKey == 0 ? 4 : 0;
        window.GetUI<GUIRankSeasonReward>()?.Begin(new() { pvp = pvp, currentRanking = place, totalRanking = 260, rankers = best }, null);
    });
}
