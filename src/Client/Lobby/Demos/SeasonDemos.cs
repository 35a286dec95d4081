/*
 * Opens the lobby's windows about ranks, seasons and team missions with made-up values in place of
 * a server's answers. The demos run inside LobbyDemos.Enter, write what they need into the shared
 * MainSystem.userData and then open a window or show the lobby. Season prepares a running season
 * and LastSeason a finished one; both change the player's own PvpInfo in place, replace
 * MainSystem.configByServer and return that same PvpInfo. ShowRanking and ShowReward put it into
 * an answer together with a list of the best players and pass that to the view. The values have to
 * be in place before a view is started with them.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Demos of ranks, of the end and the beginning of a season, and of the reward for team missions.</summary>
internal static class SeasonDemos
{
    /// <summary>The lobby of one of the best players.</summary>
    [Demo]
    public static void HighRank() =>
        LobbyDemos.Enter(static lobby =>
        {
            // The PvpInfo of the player is changed directly, not a copy, so the lobby finds these
            // values when Show runs as the last step.
            PvpInfo info = MainSystem.userData.PvpInfo!;
            info.seasonRank = 10;
            info.seasonTier = 3;
            info.seasonPoint = 2710;
            MainSystem.userData.UpdateTeam(new Team { tag = "7", name = "Night Kilns" });
            lobby.Show();
        });

    /// <summary>The player was fourth in the last season.</summary>
    [Demo]
    public static void SeasonReward() => LobbyDemos.Enter(static _ => ShowReward(LastSeason(9, 40)));

    /// <summary>The player has not fought enough battles for a reward.</summary>
    [Demo]
    public static void SeasonWithoutReward() => LobbyDemos.Enter(static _ => ShowReward(LastSeason(2, 3)));

    /// <summary>
    /// LastSeason runs while the arguments are evaluated, so the schedule and the previous season's
    /// values are already set when the popup opens.
    /// </summary>
    [Demo]
    public static void NewSeason() => LobbyDemos.Enter(static _ => GUIRankNewSeasonPopup.Open(LastSeason(9, 40), null));

    /// <summary>
    /// Shows what four members gave to a finished mission. The ids have to agree: the schedule
    /// entry, prevMissionSeasonId and prevSeasonId are all 1, the past mission, while seasonId is
    /// 2.
    /// </summary>
    [Demo]
    public static void TeamMission() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_TeamMissionRewardPopup>(static window =>
            {
                TeamMissionSchedule last = new()
                {
                    id = 1,
                    teamMissionId = 3,
                    teamMissionTierTableGroupId = 3,
                    missionType = 3,
                };
                // The schedule is set before Begin, so the view can find the entry with id 1 that
                // prevSeasonId refers to.
                MainSystem.userData.SetTeamMissionSchedule([last]);
                // Uid 0 stands for the player and is replaced by his real id, so he comes first.
                // The shares are 70, 50, 30 and 10, which add up to the 160 given below as
                // prevTotalCount; change them together.
                TeamMember[] members =
                [
                    .. new[] { 0L, 11, 12, 13 }.Select(
                        static (uid, i) =>
                            new TeamMember
                            {
                                uid = uid == 0 ? MainSystem.userId : uid,
                                prevMissionSeasonId = 1,
                                prevContributionPoint = 70 - 20 * i,
                            }
                    ),
                ];
                window
                    .GetUI<GUITeam_TeamMissionRewardPopup>()
                    ?.Begin(
                        new()
                        {
                            teamMissionReward = true,
                            teamMission = new()
                            {
                                seasonId = 2,
                                prevSeasonId = 1,
                                prevTotalCount = 160,
                            },
                            team = new() { members = [.. members] },
                        },
                        completeAct: null
                    );
            })
        );

    /// <summary>The player himself is in the list of the best players.</summary>
    [Demo]
    public static void Ranking() =>
        LobbyDemos.Enter(static _ =>
        {
            // These values are set before ShowRanking because Season, which it calls, derives the
            // season's top rank and top points from them. Place 8 belongs to index 7, the row
            // where Rankers puts the player.
            PvpInfo own = MainSystem.userData.PvpInfo!;
            own.seasonRank = 10;
            own.seasonTier = 3;
            own.seasonPoint = 2893;
            ShowRanking(47, 8, [.. Rankers(1000)]);
        });

    /// <summary>The player has fought few battles, and the ranking is empty.</summary>
    [Demo]
    public static void RankingOfNobody() => LobbyDemos.Enter(static _ => ShowRanking(3, 0, []));

    /// <summary>The player can take a reward for his rank points.</summary>
    [Demo]
    public static void Road() =>
        LobbyDemos.Enter(static _ =>
        {
            // Season comes first because it writes seasonTopPoint itself. The demo then sets its
            // own numbers: the last reward was taken at 755 points and the best score is 831, so
            // the points between them are still unrewarded.
            PvpInfo pvp = Season(47);
            pvp.seasonPoint = 823;
            pvp.seasonTopPoint = 831;
            pvp.lastRankPointReward = 755;
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRankPointReward>(static window => window.GetUI<RankPointReward_UI>()?.init(104, false));
        });

    /// <summary>
    /// The player has taken the last reward for rank points. The window also says with how many points he will begin the next season.
    /// </summary>
    [Demo]
    public static void RoadEnd() =>
        LobbyDemos.Enter(static _ =>
        {
            // As in Road, the exact points are set after Season, which would otherwise have the
            // last word on seasonTopPoint.
            PvpInfo pvp = Season(47);
            pvp.seasonRank = 10;
            pvp.seasonTier = 3;
            pvp.seasonPoint = 4680;
            pvp.seasonTopPoint = 6700;
            pvp.lastRankPointReward = 4600;
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRankPointReward>(static window => window.GetUI<RankPointReward_UI>()?.init(0, false));
        });

    /// <summary>
    /// Opens the ranking with a given number of battles, the player's place and the rows to list. A
    /// place of 0 with an empty array shows a player without a place, as in RankingOfNobody.
    /// </summary>
    internal static void ShowRanking(int battles, int place, RankInfo[] rankers)
    {
        PvpInfo pvp = Season(battles);
        MainSystem.GUIMgr.ShowUI<GUIWindow_RankInfo>(window =>
        {
            // The view gets its first refresh, then the answer built here, and UpdateOwn comes
            // last, when the answer with the player's own place has already been received.
            GUIRankInfo view = window.GetUI<GUIRankInfo>()!;
            view.OnFirstRefresh();
            view.Obj_RankInfo!.OnRecvWorldRank(
                new()
                {
                    pvp = pvp,
                    currentRanking = place,
                    totalRanking = 260,
                    rankers = rankers,
                }
            );
            view.Obj_RankInfo.UpdateOwn();
        });
    }

    /// <summary>
    /// Builds rows lazily: the arrays are made at the call, but the player's id and nick and the
    /// rank table are read when the caller enumerates the result. A count below 8 leaves the player
    /// out, as he takes index 7.
    /// </summary>
    internal static IEnumerable<RankInfo> Rankers(int count)
    {
        string[] names = ["Madame Brasier", "Quillon Reef", "Old Ashpan", "Button Harrow", "Pewter Wren", "Lady Plumbago"];
        string[] teams = ["Night Kilns", "", "Inkwell Nine", "Saucer Society"];
        // The card table must hold at least one Herald, because the index below is taken modulo
        // this length and a length of 0 would throw.
        int[] heralds = [.. DB.Instance.FindAllHRBaseCardList().Select(static herald => herald.CARD_ID)];
        // Points fall by 3 for each row: index 1 has 2911 and index 2 has 2911 again. From index
        // 972 on, 2914 - 3 * i is negative, so the rank lookup is clamped to 0; its result is used
        // without a null check and must exist.
        return Enumerable
            .Range(0, count)
            .Select(i => new RankInfo
            {
                uid = i == 7 ? MainSystem.userId : DemoPlayer.FirstFriend + i,
                nick = i == 7 ? MainSystem.userData.nick : names[i % names.Length],
                teamName = teams[i % teams.Length],
                // every fifth player has as many points as the one before him, so they share a place
                point = 2914 - (3 * (i - (i % 5 == 2 ? 1 : 0))),
                rank = DB.Instance.FindTierRankProperty_Point(int.Max(2914 - (3 * i), 0))!.ID,
                iconId = 2 + (i % 6),
                hrId = heralds[i % heralds.Length],
                hrMasteryPoint = 40 * i,
            });
    }

    /// <summary>
    /// Sets up a running season in which the player has fought the given number of battles. The top
    /// values come from the rank and points at the moment of the call, so set those before it if
    /// the top values should follow them.
    /// </summary>
    private static PvpInfo Season(int battles)
    {
        MainSystem.configByServer = new() { ranking_regist_play_count = 10, ranking_display_percentage = 50 };
        PvpInfo pvp = MainSystem.userData.PvpInfo!;
        pvp.seasonPlayCount = battles;
        pvp.seasonTopRank = pvp.seasonRank;
        pvp.seasonTopPoint = int.Max(pvp.seasonTopPoint, pvp.seasonPoint);
        // The old schedule is removed first, so that the call below starts without one. The season
        // then has 12 * 86400 = 1,036,800 seconds left, which is twelve days.
        MainSystem.userData.rankSeasonSchedule = null;
        long now = KServerTime.GetTime();
        MainSystem.userData.SetRankSeasonSchedule(
            new()
            {
                prevSeasonKey = 1,
                curSeasonKey = 2,
                nextSeasonKey = (int)now + (12 * 86400),
            },
            now
        );
        return pvp;
    }

    /// <summary>
    /// Sets up a finished season in which the player reached the given rank, which must exist in
    /// the rank table because the row is used without a null check.
    /// </summary>
    private static PvpInfo LastSeason(int rank, int battles)
    {
        // The 10 here and the limit for seasonRewardKey below belong together: 40 battles give key
        // 0, and 3 battles give key 1. Change both or neither.
        MainSystem.configByServer = new() { ranking_regist_play_count = 10 };
        PvpInfo pvp = MainSystem.userData.PvpInfo!;
        TierRankProperty row = DB.Instance.FindTierRankProperty(rank)!;
        pvp.prevSeasonKey = 1;
        // 0 means that the player can still take a reward
        pvp.seasonRewardKey = battles < 10 ? 1 : 0;
        pvp.prevSeasonPlayCount = battles;
        pvp.prevSeasonRank = rank;
        pvp.prevSeasonTopRank = rank;
        pvp.prevSeasonTier = row.TIER_ID;
        // The points are 57 above what the row requires, and the tier comes from the same row, so
        // rank, tier and points fit each other.
        pvp.prevSeasonPoint = pvp.prevSeasonTopPoint = row.REQ_POINT + 57;
        MainSystem.userData.rankSeasonSchedule = new() { prevSeasonKey = 1, curSeasonKey = 2 };
        return pvp;
    }

    /// <summary>
    /// Shows the result of the last season for a PvpInfo that LastSeason has prepared. Its
    /// seasonRewardKey decides which place the player gets.
    /// </summary>
    private static void ShowReward(PvpInfo pvp) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_RankSeasonReward>(window =>
        {
            (string Name, int Points)[] players =
            [
                ("Madame Brasier", 2914),
                ("Quillon Reef", 2871),
                ("Old Ashpan", 2871),
                ("Button Harrow", 2102),
            ];
            // The second and third players both have 2871 points, so the list contains a tie. Even
            // indexes have a team and odd ones an empty team name, which shows both kinds of row.
            RankInfo[] best =
            [
                .. players.Select(
                    static (player, i) =>
                        new RankInfo
                        {
                            uid = DemoPlayer.FirstFriend + i,
                            nick = player.Name,
                            teamName = i % 2 == 0 ? "Night Kilns" : "",
                            point = player.Points,
                            rank = DB.Instance.FindTierRankProperty_Point(player.Points)!.ID,
                            iconId = 2 + i,
                        }
                ),
            ];
            // A player who can still take a reward gets place 4, any other gets 0. With 40 battles
            // the key is 0 and the place 4; with 3 battles the key is 1 and the place 0.
            int place = pvp.seasonRewardKey == 0 ? 4 : 0;
            window
                .GetUI<GUIRankSeasonReward>()
                ?.Begin(
                    new()
                    {
                        pvp = pvp,
                        currentRanking = place,
                        totalRanking = 260,
                        rankers = best,
                    },
                    closeAct: null
                );
        });
}
