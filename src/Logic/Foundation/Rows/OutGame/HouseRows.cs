namespace K.Logic;

// The house's own calendar, letters and guests. Only the server reads them.

/// <summary>When the house writes, and gives.</summary>
public enum LETTER_OCCASION
{
    None = 0,

    /// <summary>On that day since the first one.</summary>
    Days = 1,
    Battles = 2,
    Wins = 3,

    /// <summary>A rank is reached for the first time.</summary>
    Rank = 4,

    /// <summary>So many battles were lost one after the other. Once a day; all other letters come once.</summary>
    LostInARow = 5,

    /// <summary>Somebody comes back after so many days. Each time.</summary>
    Away = 6,

    /// <summary>That feast begins. Each year.</summary>
    Feast = 7,

    /// <summary>Arena runs in which all battles were won that can be.</summary>
    ArenaCleared = 8,

    /// <summary>Cards that can't be raised any more.</summary>
    FinishedCards = 9,

    /// <summary>Heralds at the last grade of mastery.</summary>
    OldFriends = 10,
}

/// <summary>A letter with a gift. Its words are TXT_MAIL_TITLE_ and TXT_MAIL_DESC_ with its number.</summary>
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

/// <summary>A gift for whoever knows the code: capital letters and digits, without gaps.</summary>
public class CouponProperty : IProperty<int>
{
    public int ID;
    public string CODE = "";
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;

    public int GetKey() => ID;
}

/// <summary>A feast that returns each year on its date, or in each season on a day of one of its weeks.</summary>
public class EventCalendarProperty : IProperty<int>
{
    public int ID;

    /// <summary>Month and day, such as 1220; 0 = by week and weekday.</summary>
    public int START;

    /// <summary>Of the season, from 1.</summary>
    public int WEEK;

    /// <summary>1 = Monday.</summary>
    public int FIRST_DAY;
    public int DAYS;

    /// <summary>A row of t_event that runs meanwhile, with its value; 0 = none.</summary>
    public int EVENT_TYPE;
    public int EVENT_VALUE;

    /// <summary>A calendar of gifts in attendance; 0 = none.</summary>
    public int ATTENDANCE_ID;

    /// <summary>What the shop offers as long as it lasts; 0 = nothing.</summary>
    public int SHOP_ID;

    public int GetKey() => ID;
}

/// <summary>When an arena is open: a week of the season, from that weekday on.</summary>
public class ModeTimetableProperty : IProperty<int>
{
    public int ID;
    public int WEEK;
    public int EVENT_ID;
    public int FIRST_DAY;
    public int DAYS;

    public int GetKey() => ID;
}

/// <summary>A guest of the house: a computer's player who stands in the rankings and sits down against others.</summary>
public class HousePlayerProperty : IProperty<int>
{
    public int ID;
    public string NAME = "";
    public int HR_ID;
    public int HR_SKIN_ID;
    public int ICON_ID;

    /// <summary>Of the deck that his profile shows. At the table he plays as well as whoever sits opposite.</summary>
    public enumDifficulty DIFFICULTY;

    /// <summary>Rank points at the end of a season.</summary>
    public int BEST_POINT;

    /// <summary>On each day on which he plays.</summary>
    public int BATTLES;

    /// <summary>Weekdays as digits, 1 = Monday.</summary>
    public string DAYS = "";
    public int HOUR_FROM;
    public int HOUR_TO;

    /// <summary>That he says something, in hundredths.</summary>
    public int EMOTICON_CHANCE;
    public int EMOTICON_WIN;
    public int EMOTICON_LOSE;

    /// <summary>How he plays, for whoever builds his deck. No player reads it.</summary>
    public string HABIT = "";

    public int GetKey() => ID;
}

/// <summary>What a tutorial brings, once.</summary>
public class TutorialRewardProperty : IProperty<int>
{
    public int ID;
    public int TUTORIAL_ID;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;

    public int GetKey() => ID;
}
