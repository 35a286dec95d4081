/*
 * Defines rows for the season pass, its banners and details, and the release of Heralds. Steps and
 * banners pack two columns into one int key, and steps can be sorted by their points. The release
 * date is the only value that is calculated later, on first request, and then stored in the row.
 */
using System;
using System.Globalization;

namespace K.Logic;

/// <summary>A step of the season pass: the points that a player needs for it, and its rewards.</summary>
public class PassRewardProperty : IProperty<int>, IComparable<PassRewardProperty>
{
    public int ID;
    public int GROUP_ID;
    public int POINT;
    public int REWARD_TYPE;
    public int REWARD_WORTH;
    public REWARD_TYPE FREE_REWARD_TYPE;
    public int FREE_REWARD_VALUE;
    public int FREE_REWARD_COUNT;
    public int FREE_REWARD_HIGHLIGHT;
    public REWARD_TYPE LUMEN_REWARD_TYPE;
    public int LUMEN_REWARD_VALUE;
    public int LUMEN_REWARD_COUNT;
    public int LUMEN_REWARD_HIGHLIGHT;
    public REWARD_TYPE BONUS_REWARD_TYPE;
    public int BONUS_REWARD_VALUE;
    public int BONUS_REWARD_COUNT;

    /// <summary>
    /// Group 3 with type 2 gives 302. This is unambiguous only while the type is between 0 and 99:
    /// group 3 with type 100 would give 400, like group 4 with type 0. POINT is not included, so
    /// steps that differ only in their points share a key.
    /// </summary>
    public int GetKey() => (GROUP_ID * 100) + REWARD_TYPE;

    /// <summary>
    /// Sorts by ascending points. A null counts as the smallest int and so comes before the steps.
    /// </summary>
    public int CompareTo(PassRewardProperty? other) => POINT.CompareTo(other?.POINT ?? int.MinValue);
}

public class PassBannerInfoProperty : IProperty<int>
{
    public int PASS_REWARD_GROUP_ID;
    public int BANNER_TYPE;
    public string BANNER_TEXTURE = "";

    /// <summary>
    /// Packed like the key of a step: group 3 with banner type 1 gives 301, so the type must stay
    /// below 100.
    /// </summary>
    public int GetKey() => (PASS_REWARD_GROUP_ID * 100) + BANNER_TYPE;
}

public class PassInfoDetailProperty : IProperty<int>
{
    public int SEASON_ID;
    public string ATLAS = "";
    public string IMAGE = "";
    public string TITLE = "";
    public string DESC = "";
    public int IS_HR;

    public int GetKey() => SEASON_ID;

    public bool IsHr() => IS_HR == 1;
}

public class HrSchedulerProperty : IProperty<int>
{
    public int HR_CARD_ID;
    public int RANK_POINT_CONDITION;
    public int RANK_CONDITION;
    public long START_DATE_TIME_STAMP;
    public string START_DATE = "";
    public int LUMENPASS_GROUP_ID;
    public int USEABLE;

    public int GetKey() => HR_CARD_ID;

    public bool USE_ABLE => USEABLE == 1;

    /// <summary>
    /// When the Herald is released, in seconds since 1970. It is calculated from START_DATE if the table has no time stamp.
    /// </summary>
    public long GetStartDate()
    {
        if (
            START_DATE_TIME_STAMP == 0
            && DateTime.TryParse(START_DATE, CultureInfo.InvariantCulture, DateTimeStyles.None, out DateTime start)
        )
        {
            // "1970-01-02" gives 86400. A date without an offset is counted as written, without
            // conversion from local time. The result is stored, so the text is parsed once; if it
            // can't be read, the stamp stays 0 and the next call tries again.
            START_DATE_TIME_STAMP = (long)(start - new DateTime(1970, 1, 1)).TotalSeconds;
        }
        return START_DATE_TIME_STAMP;
    }
}
