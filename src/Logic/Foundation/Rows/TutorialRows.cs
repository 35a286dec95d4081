/*
 * Holds the rows that describe tutorials: when one starts, the texts it shows or speaks, and its
 * dialogues with a picture. TutorialProperty combines up to two check points with a condition and
 * its parameter. The script and dialogue rows are separate tables with their own IDs, and the
 * script row also works out the path of its voice file and whether the background is hidden.
 */
namespace K.Logic;

/// <summary>Moments at which a tutorial can start.</summary>
public enum enumTutorialCheckPoint
{
    /// <summary>
    /// The two special values are negative because 0 is already a real moment, Login.
    /// </summary>
    None = -2,
    All = -1,
    Login = 0,
    EnterUI_Main = 1,
    MainBattleClick = 2,
    EnterUI_Deck = 3,
    /// <summary>
    /// The numbering skips 4, so a value can't be found by counting the members.
    /// </summary>
    EnterUI_HREdit = 5,
    EnterUI_LumenPass = 6,
    EnterUI_Mode_SealedDeck = 7,
    EnterUI_Shop = 8,
    EnterUI_Team = 9,
    Clear_Tutorial = 10,
    EnterUI_MapEditor = 11,
    EnterUI_PopupDeckSelector = 12,
    CloseUI_RewardBox = 13,
    EnterUI_ModeSystem = 14,
    EnterUI_MainUI_BeforeToast = 15,
    EnterUI_EmoticonUI = 16,
    EnterUI_Team_Shop = 17,
    EnterUI_Team_CardExchange = 18,
}

/// <summary>
/// The numbers have a gap between 3 and 6. What CONDITION_PARAM means depends on the condition
/// chosen.
/// </summary>
public enum enumTutorialCondition
{
    None = 0,
    Rank = 1,
    NickName = 2,
    Rank_WinCount = 3,
    IsHaveTeam = 6,
    IsJoinMode = 7,
    IsHaveCardID = 8,
    IsMoreRankPoint = 9,
    Rank_LoseCount = 10,
    Rank_WinCount_Deck_FirstOpen = 11,
}

public enum enumTutorialEvent
{
    None = 0,
    GoToInGame = 1,
}

/// <summary>A tutorial, and when it starts.</summary>
public class TutorialProperty : IProperty<int>
{
    public int ID;
    /// <summary>
    /// The initial value is needed here and for CHECK_POINT2. Without it, an unset field would be
    /// 0, which is Login, and the tutorial would appear to belong to that moment.
    /// </summary>
    public enumTutorialCheckPoint CHECK_POINT = enumTutorialCheckPoint.None;
    public enumTutorialCheckPoint CHECK_POINT2 = enumTutorialCheckPoint.None;
    public int INDEX;
    public int CLEARED_TUTORIAL;
    public enumTutorialCondition CONDITION;
    public int CONDITION_PARAM;
    public enumTutorialEvent TUTORIAL_EVENT;
    public int TUTORIAL_EVENT_PARAM;
    public int IS_BATTLE_MODE;
    public int IS_TEAM_DELETE_CLEAR;
    public int SKIP_ORDER;
    public string SCRIPT = "";
    public bool SERVER_REWARD_SHOW;
    public int SEQUANCE_CHECK;
    public string CHECK_THUMNAIL = "";
    public string LOADING_BG = "";
    public string LOADING_DESC = "";
    public int USE_CONTAINER;
    public int PATCH_STEP;

    public int GetKey() => ID;
}

/// <summary>A text that a tutorial shows or speaks.</summary>
public class TutorialScriptProperty : IProperty<int>
{
    public int ID;
    public string TEXT = "";
    public int BG_OFF;
    public int TXT_POSITION_Y;
    public string VOICE = "";

    public int GetKey() => ID;

    /// <summary>
    /// Tells whether GetVoiceFile gives a usable path; a row without a voice is text only.
    /// </summary>
    public bool HasVoice() => !string.IsNullOrEmpty(VOICE);

    /// <summary>
    /// Joins folder and name without a check and adds no file extension: a VOICE of "a01" gives
    /// "sound/Voice/Tutorial/a01". With an empty VOICE only the folder is left, so call HasVoice
    /// first.
    /// </summary>
    public string GetVoiceFile() => "sound/Voice/Tutorial/" + VOICE;

    /// <summary>
    /// Exactly 1 hides the background; 0 and any other number leave it visible.
    /// </summary>
    public bool IsHideBg() => BG_OFF == 1;
}

/// <summary>
/// An unset DIRECTION or IMAGE_SIZE is 0, which means left and big.
/// </summary>
public class TutorialDialogueProperty : IProperty<int>
{
    public enum DIRECTION_TYPE
    {
        DIRECTION_LEFT = 0,
        DIRECTION_RIGHT = 1,
    }

    public enum IMAGE_TYPE
    {
        SIZE_BIG = 0,
        SIZE_RHOMBUS = 1,
    }

    public int ID;
    public string IMAGE = "";
    public string TEXT = "";
    public DIRECTION_TYPE DIRECTION;
    public IMAGE_TYPE IMAGE_SIZE;
    public int SIZE_WIDTH;
    public int SIZE_HEIGHT;
    public int BG_OFF;
    public int POSITION_CHAR_X;
    public int POSITION_CHAR_Y;
    public int POSITION_TEXT_X;
    public int POSITION_TEXT_Y;
    public string ANIMATION_START = "";
    public string ANIMATION_END = "";

    public int GetKey() => ID;
}
