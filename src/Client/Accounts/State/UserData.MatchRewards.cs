using K.HTTP;

namespace RuneClash.Accounts;

// The boxes that the player gets for wins, one after the other.
public sealed partial class UserData
{
    public enum MatchRewardStatus
    {
        NoPlay = 0,
        Playing = 1,

        /// <summary>Ready to be opened.</summary>
        Complete = 2,
        Get = 3,
        End = 4,
    }

    /// <summary>Id of the extra box that owners of the season pass get together with the last box.</summary>
    private const int PassBonusBox = 2000099;

    /// <summary>Number of wins for an unknown box. It has no effect, because such a box counts as already opened.</summary>
    private const int UnknownRange = 3;

    public OrderedDictionary<int, MatchRewardData> matchRewardDataTable = [];

    /// <summary>
    /// Ids of the boxes that the player has just opened. The window with all boxes animates their marks, and clears the list when it
    /// closes.
    /// </summary>
    public List<int> matchRewardDirectList = [];

    public void Parse_ResponseMatchReward(MatchRewardData[]? list)
    {
        matchRewardDataTable.Clear();
        MatchRewardData[] boxes = [.. (list ?? []).Where(static box => box != null)];
        if (boxes.Length > 0)
            boxes[^1].passBouns = PassBonusBox;
        int before = 0;
        foreach (MatchRewardData box in boxes)
        {
            box.range = box.point - before;
            before = box.point;
            matchRewardDataTable.TryAdd(box.id, box);
        }
    }

    public MatchRewardData? GetMatchRewardData(int id) => matchRewardDataTable.GetValueOrDefault(id);

    public MatchRewardStatus GetMatchRewardStatus(int id)
    {
        MatchRewardData? box = GetMatchRewardData(id);
        int point = box?.point ?? 0;
        int range = box?.range ?? UnknownRange;
        if (rewardOpens >= point)
            return MatchRewardStatus.Get;
        if (rewardWins >= point)
            return MatchRewardStatus.Complete;
        return point - range <= rewardWins ? MatchRewardStatus.Playing : MatchRewardStatus.NoPlay;
    }

    public bool IsMatchRewardGet(int id) => GetMatchRewardStatus(id) == MatchRewardStatus.Get;

    public int GetMatchRewardLastID() =>
        matchRewardDataTable.Count > 0 ? matchRewardDataTable.GetAt(matchRewardDataTable.Count - 1).Key : 0;

    public bool IsMatchRewardGetMax() => IsMatchRewardGet(GetMatchRewardLastID());

    public int GetMatchRewardNextID(int id)
    {
        int next = matchRewardDataTable.IndexOf(id) + 1;
        return next > 0 && next < matchRewardDataTable.Count ? matchRewardDataTable.GetAt(next).Key : 0;
    }

    public int GetCurrentMatchRewardID()
    {
        foreach (int id in matchRewardDataTable.Keys)
        {
            if (GetMatchRewardStatus(id) is MatchRewardStatus.Playing or MatchRewardStatus.Complete)
                return id;
        }
        return GetMatchRewardLastID();
    }

    public int GetCurrentMatchRewardIDByWins(int wins) =>
        matchRewardDataTable.Values.FirstOrDefault(box => box.point - box.range <= wins && wins < box.point)?.id ?? 0;

    /// <param name="wins">A negative number stands for the wins that the player has.</param>
    public int GetMatchRewardGauge(int id, int wins)
    {
        if (GetMatchRewardData(id) is not { } box)
            return 0;
        int won = wins < 0 ? rewardWins : wins;
        return Math.Clamp(box.range + won - box.point, 0, box.range);
    }

    public int GetMatchRewardOpenCount() => matchRewardDataTable.Keys.TakeWhile(IsMatchRewardGet).Count();

    /// <summary>Copies for display. The extra box of the season pass follows its normal box as a separate entry.</summary>
    public List<MatchRewardData> GetMatchRewardList(bool exceptTaken)
    {
        List<MatchRewardData> boxes = [];
        foreach (MatchRewardData box in matchRewardDataTable.Values.Where(box => !exceptTaken || !IsMatchRewardGet(box.id)))
        {
            MatchRewardData plain = box.Clone();
            plain.passBouns = 0;
            boxes.Add(plain);
            if (!box.isPassBonus)
                continue;
            MatchRewardData bonus = box.Clone();
            bonus.boxGroupId = box.passBouns;
            boxes.Add(bonus);
        }
        return boxes;
    }
}
