using RuneClash.Accounts;
using RuneClash.App;

namespace K.Utils;

/// <summary>How far a player must have come for what. A row without a condition is open.</summary>
public static class ContentLock
{
    private static UserData User => MainSystem.userData;

    /// <summary>Off while the game is worked on.</summary>
    public static bool EnabledContentLock() => !MainSystem.Manifest_.development.is_unlockContents;

    /// <summary>-1 takes the player's own value.</summary>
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

    /// <summary>The first one is everybody's.</summary>
    public static bool IsOpenByDeckSlot(int deckIndex) => deckIndex is < 1 or > 4 || IsOpen(eContentLockType.DeckSlot2 + deckIndex - 1);

    /// <summary>Against whom the player may practise.</summary>
    public static List<int> GetUsableTrainingHrIds(int topRankPoint) =>
        [
            .. DB_OutGame
                .Instance.GetHrSchedulerPropList_RankPoint(topRankPoint)
                .Where(static row => row.USEABLE == 1 && row.GetStartDate() <= KServerTime.GetTime())
                .Select(static row => row.HR_CARD_ID)
                .Distinct(),
        ];
}
