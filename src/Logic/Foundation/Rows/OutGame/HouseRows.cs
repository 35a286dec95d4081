namespace K.Logic;

// Tables of the home server. The game doesn't read them.

/// <summary>
/// The occasion on which the server sends a letter to a player. <see cref="LetterProperty.VALUE"/> says more about it, for example the
/// number of battles.
/// </summary>
public enum LETTER_OCCASION
{
    None = 0,

    /// <summary>Days since the account was created. The day of its creation is day 1.</summary>
    Days = 1,
    Battles = 2,
    Wins = 3,

    /// <summary>The player has reached this rank for the first time.</summary>
    Rank = 4,

    /// <summary>
    /// The player has lost this number of battles in a row. This letter can come once a day, and most of the others only once.
    /// </summary>
    LostInARow = 5,

    /// <summary>
    /// The player returns after at least this number of days. If this is true for several letters, only the one with the largest number is
    /// sent. It can come again.
    /// </summary>
    Away = 6,

    /// <summary>The event with this id in the event calendar is running. The letter comes each time that the event takes place.</summary>
    Feast = 7,

    /// <summary>
    /// Number of arena runs in which the player has won as many battles as possible. Runs in the arena's trial mode don't count.
    /// </summary>
    ArenaCleared = 8,

    /// <summary>Number of cards that have reached their highest level.</summary>
    FinishedCards = 9,

    /// <summary>Number of Heralds with the highest grade of mastery.</summary>
    OldFriends = 10,
}

/// <summary>A letter with a gift. The keys of its texts are TXT_MAIL_TITLE_ and TXT_MAIL_DESC_, followed by its id.</summary>
public class LetterProperty : IProperty<int>
{
    public int ID;
    public LETTER_OCCASION OCCASION;
    public int VALUE;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;

    public int GetKey() => ID;
}

/// <summary>A gift for players who enter the code. Codes consist of capital letters and digits, without spaces.</summary>
public class CouponProperty : IProperty<int>
{
    public int ID;
    public string CODE = "";
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;

    public int GetKey() => ID;
}

/// <summary>
/// An event that begins each year on the date <see cref="START"/>, or in each season on the day given by <see cref="WEEK"/> and
/// <see cref="FIRST_DAY"/>.
/// </summary>
public class EventCalendarProperty : IProperty<int>
{
    public int ID;

    /// <summary>Month and day, for example 1220. 0 if <see cref="WEEK"/> and <see cref="FIRST_DAY"/> give the start.</summary>
    public int START;

    /// <summary>Week of the season, from 1.</summary>
    public int WEEK;

    /// <summary>Weekday from 1 (Monday) to 7.</summary>
    public int FIRST_DAY;
    public int DAYS;

    /// <summary>
    /// The bonus that players get during the event, as a key of `t_event.csv`, or 0. <see cref="EVENT_VALUE"/> is its size.
    /// </summary>
    public int EVENT_TYPE;
    public int EVENT_VALUE;

    /// <summary>The attendance calendar that gives gifts during the event, or 0.</summary>
    public int ATTENDANCE_ID;

    /// <summary>The product that the shop offers during the event, or 0.</summary>
    public int SHOP_ID;

    public int GetKey() => ID;
}

/// <summary>When an arena is open: in which week of the season, from which weekday on, and for how many days.</summary>
public class ModeTimetableProperty : IProperty<int>
{
    public int ID;
    public int WEEK;
    public int EVENT_ID;
    public int FIRST_DAY;
    public int DAYS;

    public int GetKey() => ID;
}

/// <summary>An AI player of the home server. It appears in the rankings and plays against other players.</summary>
public class HousePlayerProperty : IProperty<int>
{
    public int ID;
    public string NAME = "";
    public int HR_ID;
    public int HR_SKIN_ID;
    public int ICON_ID;

    /// <summary>Difficulty of the deck in the player's profile. In a match the strength is adjusted to the opponent.</summary>
    public enumDifficulty DIFFICULTY;

    /// <summary>Rank points that the player reaches by the end of a season.</summary>
    public int BEST_POINT;

    /// <summary>Number of battles on each day on which the player plays.</summary>
    public int BATTLES;

    /// <summary>The weekdays on which the player plays, as digits from 1 (Monday) to 7.</summary>
    public string DAYS = "";
    public int HOUR_FROM;
    public int HOUR_TO;

    /// <summary>Probability in percent that the player sends an emoticon at the start of a battle, and when a tower falls.</summary>
    public int EMOTICON_CHANCE;
    public int EMOTICON_WIN;
    public int EMOTICON_LOSE;

    /// <summary>Describes how the player plays. It is only a note for readers of the table.</summary>
    public string HABIT = "";

    public int GetKey() => ID;
}

/// <summary>A reward for finishing or skipping a tutorial. Each player gets it once.</summary>
public class TutorialRewardProperty : IProperty<int>
{
    public int ID;
    public int TUTORIAL_ID;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;

    public int GetKey() => ID;
}
