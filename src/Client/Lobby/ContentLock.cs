using RuneClash.Accounts;
using RuneClash.App;

namespace K.Utils;

/// <summary>Decides which features a player has unlocked.</summary>
public static class ContentLock
{
    private static UserData User => MainSystem.userData;

    /// <summary>False if the manifest unlocks all features for development. Decks stay locked even then.</summary>
    public static bool EnabledContentLock() => !MainSystem.Manifest_.development.is_unlockContents;

    /// <summary>
    /// Compares the given values with the conditions of the row. -1 stands for the player's own value. Decks are unlocked by a Herald
    /// instead. Without a row (null), the feature is locked.
    /// </summary>
    public static bool IsOpen(ContentLockProperty? row, int totalWins, int topRank, int topPoint)
    {
        if (row == null)
            return false;
        if (row.TYPE is >= eContentLockType.DeckSlot2 and <= eContentLockType.DeckSlot5)
            return User.IsHaveCard(row.HR_ID);
        if (!EnabledContentLock())
            return true;
        return (totalWins == -1 ? User.TotalWinCount : totalWins) >= row.WIN
            && (topRank == -1 ? User.TopRank : topRank) >= row.RANK
            && (topPoint == -1 ? User.TopRankPoint : topPoint) >= row.RANK_POINT;
    }

    public static bool IsOpen(eContentLockType type) =>
        type != eContentLockType.None && IsOpen(DB_OutGame.Instance.FindContentLockPropertyByType(type), -1, -1, -1);

    /// <summary>`deckIndex` begins at 0. Only the second to fifth deck have to be unlocked.</summary>
    public static bool IsOpenByDeckSlot(int deckIndex) => deckIndex is < 1 or > 4 || IsOpen(eContentLockType.DeckSlot2 + deckIndex - 1);

    /// <summary>The Heralds against whom the player can practise.</summary>
    public static List<int> GetUsableTrainingHrIds(int topRankPoint) =>
        [
            .. DB_OutGame
                .Instance.GetHrSchedulerPropList_RankPoint(topRankPoint)
                .Where(static row => row.USEABLE == 1 && row.GetStartDate() <= KServerTime.GetTime())
                .Select(static row => row.HR_CARD_ID)
                .Distinct(),
        ];
}
