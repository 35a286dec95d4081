/*
 * Derives rank and tier from `seasonPoint`, so callers set the points first and then call `Place`.
 */
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Calculates ranks from rank points.</summary>
internal static class Ranks
{
    public static TierRankProperty? Of(int points) =>
        DB.Instance.GetTierRankTable().Where(row => row.REQ_POINT <= points).MaxBy(static row => row.REQ_POINT);

    public static void Place(PvpInfo pvp)
    {
        pvp.seasonTopPoint = Math.Max(pvp.seasonTopPoint, pvp.seasonPoint);
        pvp.topPoint = Math.Max(pvp.topPoint, pvp.seasonPoint);
        // With fewer points than the lowest REQ_POINT, the former rank and tier stay.
        if (Of(pvp.seasonPoint) is not { } rank)
            return;
        pvp.seasonRank = rank.ID;
        pvp.seasonTier = rank.TIER_ID;
        // The best rank is the largest ID, so better ranks need higher IDs.
        pvp.topRank = Math.Max(pvp.topRank, rank.ID);
        pvp.seasonTopRank = Math.Max(pvp.seasonTopRank, rank.ID);
    }
}
