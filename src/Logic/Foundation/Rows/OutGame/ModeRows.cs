/*
 * Defines rows for game modes, their rewards, events and the conditions that lock content. The
 * rows only carry data; what varies is the column that serves as key, and it isn't always the one
 * called ID. Check GetKey before looking up a row by a number from another table.
 */
namespace K.Logic;

public enum eContentLockType
{
    None = 0,
    Shop = 1,
    LumenPass = 2,
    RankReward = 3,
    Team = 4,
    Arena = 5,
    VictoryReward = 6,
    DeckSlot2 = 7,
    DeckSlot3 = 8,
    DeckSlot4 = 9,
    DeckSlot5 = 10,
    /// <summary>
    /// The largest int, so it stays above all other members. The values between 10 and End are
    /// undefined, so a loop that counts up to End is not practical.
    /// </summary>
    End = 2147483647,
}

public enum eContentLockCheckPoint
{
    None = 0,
    Lobby = 1,
    DeckEdit = 2,
}

public class ModeConfigProperty : IProperty<int>
{
    public int EVENT_ID;
    public int MODE_ID;
    public enumGameMode GAME_RULE;
    /// <summary>
    /// TIER and RANK start at 1, so a row that is given no values has 1 in both and not 0.
    /// </summary>
    public int TIER = 1;
    public int RANK = 1;
    public int RETRY_AVALID;
    public int SHOP_ID;
    public int MODE_REWARD_TABLE_REWARD_ID;
    public int MODE_WIN;
    public int MODE_LOSE;
    public int TIME_EXPRESS;
    public string MODE_TITLE = "";
    public string MODE_EXPLANATION = "";
    public string MODE_POPUP_REWARD = "";
    public string MODE_POPUP_DESC = "";
    public string MODE_POPUP_LEVEL = "";
    public string MODE_BG_IMAGE = "";
    public int FREE_ADMISSION;
    public int DISPOSITION_ORDER;

    /// <summary>
    /// The key is the event and not MODE_ID, so several events can use the same mode and still have
    /// different keys.
    /// </summary>
    public int GetKey() => EVENT_ID;
}

public class ModeRewardProperty : IProperty<int>
{
    public int NUM;
    public int REWARD_ID;
    public int WIN_COUNT;
    public REWARD_TYPE BASE_REWARD_TYPE;
    public int BASE_REWARD_VALUE;
    public int BASE_REWARD_COUNT;
    public REWARD_TYPE ADDITION_REWARD_TYPE;
    public int ADDITION_REWARD_VALUE;
    public int ADDITION_REWARD_COUNT;
    public REWARD_TYPE ADDITION_REPEAT_REWARD_TYPE;
    public int ADDITION_REPEAT_REWARD_VALUE;
    public int ADDITION_REPEAT_REWARD_COUNT;
    public string BONUS_IMAGE_ATLAS = "";
    public string BONUS_IMAGE = "";
    public string REPEAT_BONUS_IMAGE_ATLAS = "";
    public string REPEAT_BONUS_IMAGE = "";

    /// <summary>
    /// NUM identifies the single row. To collect the rows of one REWARD_ID, compare that field,
    /// since the key doesn't contain it.
    /// </summary>
    public int GetKey() => NUM;
}

public class TEventProperty : IProperty<int>
{
    public int ID;
    public int EVENT_TYPE;
    public int SHOW_UI;
    public string EVENT_NAME = "";
    public string EVENT_DESC = "";
    public string ATLAS = "";
    public string ICON = "";
    public int SORT;
    public int DISPLAY_TYPE;

    /// <summary>
    /// Rows are found by EVENT_TYPE, not by ID. Two events of the same type therefore have equal
    /// keys.
    /// </summary>
    public int GetKey() => EVENT_TYPE;
}

public class ContentLockProperty : IProperty<int>
{
    public int ID;
    public eContentLockType TYPE;
    public int WIN;
    public int RANK;
    public int RANK_POINT;
    public int HR_ID;
    public eContentLockCheckPoint UNLOCK_CHECK_POINT;
    public string WARNING_TEXT = "";

    public int GetKey() => ID;
}
