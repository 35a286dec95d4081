using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Lists of the best players.</summary>
public static class GUIRankInfo_Rank
{
    /// <summary>Equal points share a place, and the next player's place counts all before him: 1, 2, 2, 4.</summary>
    public static void OnConvertArrayToListByRankerList(List<RankInfo> list, RankInfo?[]? rankers)
    {
        if (rankers == null)
            return;
        list.Clear();
        foreach (RankInfo ranker in rankers.OfType<RankInfo>())
        {
            ranker.grade = list.Count > 0 && list[^1].point == ranker.point ? list[^1].grade : list.Count + 1;
            list.Add(ranker);
        }
    }
}
