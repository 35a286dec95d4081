using System.Globalization;
using K.HTTP;

namespace K.Utils;

// Boxes whose chances a window explains.
public static partial class CommonReward
{
    /// <param name="set">What the list holds already: boxes with cards of one rarity are all alike.</param>
    public static void AddPercentReward(List<Reward> list, HashSet<string> set, REWARD_TYPE type, int id)
    {
        if (type != REWARD_TYPE.RANDOM_BOX || DB_OutGame.Instance.FindRandomBoxInfoProperty(id) is not { } box)
            return;
        int kind = id;
        if (IsCardBox(id) && DB_OutGame.Instance.FindRandomBoxCompositionProperty(id, MainSystem.userData.rankID) is { } row && Array.FindLastIndex(row.CARD_COUNT, static count => count > 0) is >= 0 and int best)
            kind = best;
        if (set.Add(string.Create(CultureInfo.InvariantCulture, $"{box.BOX_UI_TYPE}/{kind}")))
            list.Add(new() { type = type, id = id });
    }

    public static void SortPercentRewardList(List<Reward> list)
    {
        Reward[] sorted = [.. list.OrderByDescending(static reward => DB_OutGame.Instance.GetRandomBoxInfoPropertyUIType(reward.id)).ThenBy(static reward => reward.id)];
        list.Clear();
        list.AddRange(sorted);
    }
}
