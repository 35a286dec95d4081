namespace RuneClash.HomeServer;

/// <summary>
/// Clients post notices in the chat of a team, for example when a member has joined. This class checks whether a notice can be true.
/// </summary>
internal static class TeamNotices
{
    private const int LongestName = 20;

    /// <param name="key">Key of the notice's text. `first` and `second` are its arguments: names, or keys of other texts.</param>
    public static bool IsTrue(AccountStore accounts, Account speaker, TeamState team, string key, string first, string second) =>
        key switch
        {
            "TEAM_MSG_CHAT_NOTICE_JOIN" => IsMember(accounts, team, first),
            "TEAM_MSG_CHAT_NOTICE_LEAVE" => first == speaker.user.nick && team.Find(speaker.user.uid) == null,
            // it can't be found out any more whether `second` was a member until now, so all short names are accepted, except those of
            // members
            "TXT_TEAM_KICED" => first == speaker.user.nick
                && second.Length <= LongestName
                && !IsMember(accounts, team, second)
                && team.IsGrade(speaker.user.uid, TeamCalls.Master),
            // a master who has made another member master is already a submaster when his notice arrives
            "TEAM_MSG_CHAT_NOTICE_CHANGE_GRADE" => IsMember(accounts, team, first)
                && second is "TEAM_GRADE_MEMBER" or "TEAM_GRADE_SUBMASTER" or "TEAM_GRADE_MASTER"
                && team.IsGrade(speaker.user.uid, TeamCalls.Master, TeamCalls.SubMaster),
            "TEAM_MSG_CHAT_NOTICE_TEAM_NAME_CHANGE" => first == team.team.name && team.IsGrade(speaker.user.uid, TeamCalls.Master),
            _ => false,
        };

    private static bool IsMember(AccountStore accounts, TeamState team, string nick) =>
        team.team.members.Exists(member => accounts.Find(member.uid)?.user.nick == nick);
}

/// <summary>Limits how often each player or computer can do something within a number of seconds.</summary>
internal sealed class RateLimit(int most, int seconds)
{
    private readonly Dictionary<long, Queue<long>> attempts = [];

    /// <summary>Counts an attempt. Returns false, without counting, when the limit is reached.</summary>
    public bool Allow(long uid, long now)
    {
        if (!attempts.TryGetValue(uid, out Queue<long>? times))
        {
            times = new();
            attempts.Add(uid, times);
        }
        // also forgets times in the future, which are left when the clock is set back
        while (times.TryPeek(out long first) && (now - first >= seconds || first > now))
            times.Dequeue();
        if (times.Count >= most)
            return false;
        times.Enqueue(now);
        return true;
    }
}
