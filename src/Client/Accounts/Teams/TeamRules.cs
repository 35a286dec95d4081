namespace K.HTTP;

// Values that the client derives from the records of teams and their members.

public partial class Team
{
    public DateTime CreatedTimestampByDatetime => DateTime.UnixEpoch.AddSeconds(createdTimestamp);

    public DateTime RenameTimestampByDateTime => DateTimeOffset.FromUnixTimeSeconds(renameTimestamp).LocalDateTime;

    public long[] GetMemberUids() => [.. members.Select(static member => member.uid)];
}

public partial class TeamMember
{
    public enumTeamGrade Grade => TeamHelper.ConvertTeamGrade(clearance);

    public bool IsConnect => Presence is TcpUserInfo.State.Online or TcpUserInfo.State.PlayingGame;

    public bool IsPlayingGame => Presence == TcpUserInfo.State.PlayingGame;

    private TcpUserInfo.State? Presence => TcpUserInfoManager.Instance.FindUserInfo(uid)?.state;

    public int GetContributionPointBySeasonId(int seasonId) =>
        seasonId == missionSeasonId ? contributionPoint
        : seasonId == prevMissionSeasonId ? prevContributionPoint
        : 0;

    /// <summary>Also for members of other teams, because all teams have the same seasons.</summary>
    public int GetContributePointByCurrentSeason() =>
        GetContributionPointBySeasonId(TeamHelper.CurTeamMission?.seasonId ?? MainSystem.userData.GetCurrentTeamMissionSchedule()?.id ?? 0);
}

public partial class TeamMission
{
    public int GetTotalCount() => white + blue + black + red + green + guardian;
}

public partial class TeamMissionSchedule
{
    public bool IsRunning() => startTimestamp <= KServerTime.GetTime() && KServerTime.GetTime() < endTimestamp;
}

public partial class TeamLumenPass
{
    /// <summary>
    /// Whether to offer the player the gift for another member's purchase of the season pass. There is one gift for each such member and
    /// season.
    /// </summary>
    /// <param name="lumenPassSeasonId">The season of the pass that the member has bought.</param>
    /// <param name="uid">The member who has bought it.</param>
    public bool IsCanReward(int lumenPassSeasonId, long uid)
    {
        if (buyPassRewardSeasonId == 0)
            return true;
        // `buyPassRewardFuids` are the members whose gifts the player took in the season `buyPassRewardSeasonId`. In a new season this list
        // no longer counts. The chat can still show purchases of the previous season, but their gifts can't be taken any more.
        return buyPassRewardSeasonId == MainSystem.userData.lumenPassSeasonId
            ? !Array.Exists(buyPassRewardFuids ?? [], rewarded => rewarded == uid)
            : lumenPassSeasonId != MainSystem.userData.lumenPass.prev.season_id;
    }

    public bool IsContainRewardedUser(int lumenPassSeasonId, long uid) =>
        (buyPassRewardSeasonId == 0 || buyPassRewardSeasonId == lumenPassSeasonId)
        && Array.Exists(buyPassRewardFuids ?? [], rewarded => rewarded == uid);
}
