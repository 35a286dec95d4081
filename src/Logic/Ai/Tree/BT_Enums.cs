// The files of behaviour trees and lessons can store the values of these enums as numbers, except those of BT_Difficulty. So don't change
// the numbers.
namespace K.Logic.BT;

/// <summary>
/// Selects the node class when a record has no class of its own: BT_ExportData.CreateBT maps seven
/// of these values, such as Selector (2) to BT_Selector, and throws an InvalidOperationException
/// for the rest. A new member therefore needs either a case there or a record class that overrides
/// CreateBT.
/// </summary>
public enum BT_NodeType
{
    /// <summary>
    /// The value of a record whose type was not set. CreateBT has no case for it, so such a plain
    /// record throws.
    /// </summary>
    BaseNode = 0,
    Composite = 1,
    Selector = 2,
    Sequence = 3,
    Condition = 4,
    OneOfChildren = 5,
    Probability = 6,
    Wait = 7,
    Parallel = 8,
    UnitCondition = 9,
    SuccessRoot = 10,
    Start = 11,
    FieldCheck = 101,
    GetRecommandedCard = 103,
    CardTarget = 104,
    HrSkillUsable = 105,
    HrSkillFindTarget = 106,
    HrSkillBT = 107,
    HrSkillUse = 108,
    Action = 201,
    Audio = 202,
    Dialogue = 203,
    TriggerGame = 204,
    Visible = 205,
    FX = 206,
    SpeechBubble = 207,
    UnitActive = 208,
    TutorialFinish = 209,
    SetValue = 210,
    CheckValue = 211,
    TriggerScene = 212,
    TriggerUI = 213,
    Highlight = 214,
    Finger = 215,
    TutorialText = 216,
    ActionUI = 217,
    OnlyInput = 219,
    TutorialHRInfo = 220,
    CheckUI = 221,
    CheckUnitCount = 222,
    Toast = 223,
    ChangeValue = 224,
    ChangeValueType = 225,
    Ability = 226,
    DialogueEnd = 228,
    DummyDeckUI = 229,
    FindOutGameObject = 230,
    CheckData = 231,
    Position = 232,
    TutorialScript = 233,
    PostEffect = 250,
    ForceFinish = 301,
    GoalClear = 302,
    CreateBlockCardArea = 401,
    RemoveBlockCardArea = 402,
    CreateUseCardArea = 403,
    RemoveUseCardArea = 404,
}

public enum BT_ConditionType
{
    None = 0,
    Difficulty_Easy = 1,
    Difficulty_Normal = 2,
    Difficulty_Hard = 3,
    Time_ManaDouble = 100,
    Time_Extra = 101,
    Time_RemainMs = 102,
    ManaFull = 201,
    Mana = 202,
    RoyaltyFull = 203,
    Royalty = 204,
    State_Advantage = 301,
    State_DisAdvantage = 302,
}

/// <summary>
/// Shared by BT_ExportConditionData and BT_ExportUnitConditionData, so a change here affects both
/// kinds of record. A record that sets no operator holds None.
/// </summary>
public enum BT_Operator
{
    None = 0,
    Greater = 1,
    GreaterAndEqual = 2,
    Equal = 3,
    LessAndEqual = 4,
    Less = 5,
}

/// <summary>
/// One_Met is 0 and thus the policy of a BT_ExportParallel record that does not set one.
/// </summary>
public enum BT_ParallelPolicy
{
    One_Met = 0,
    All_Met = 1,
}

/// <summary>
/// There is no member for "not set": a field of this type that nothing assigns reads as _bool.
/// </summary>
public enum BT_ValueTypes
{
    _bool = 0,
    _int = 1,
    _vector3 = 2,
    _float = 3,
}

public enum BT_OperatorCalculate
{
    None = 0,
    Sum = 1,
    Multiply = 2,
}

public enum BT_CheckDataTypes
{
    None = 0,
    Have_Card_ID = 1,
    Have_HR_Level = 2,
    Is_Card_Level = 3,
    Is_Clear_Tutorial = 4,
    Is_Deck_Changed = 5,
}

/// <summary>
/// UserAi.Initialize copies this value to the GameUser. AISetting keeps an enumDifficulty instead,
/// which is a separate type, so a value needs an explicit conversion to get from one to the other.
/// </summary>
public enum BT_Difficulty
{
    None = 0,
    Easy = 1,
    Normal = 2,
    Hard = 3,
}

/// <summary>
/// The numbers start at 1, so a field left at its default of 0 matches no trigger.
/// </summary>
public enum BT_TriggerTypes
{
    GameTime = 1,
    Time_ManaDouble = 2,
    GameOver = 3,
    GameOver_Win = 4,
    GameOver_Defeat = 5,
    GameOver_Draw = 6,
    ManaIsFull = 7,
    PlayerCardTouchRelease = 50,
    PlayerCardTouch = 51,
    UseCard = 52,
    PlayerCardTouch_ManaLess = 53,
    Guardian_Damaged = 101,
    Sub_Guardian_Damaged = 102,
    UseSkill = 201,
    SkillTriggerState = 202,
    UnitState_Die = 301,
    Unit_Passes_midline = 401,
    Unit_Enter_Combat = 402,
    Unit_Density_Check = 403,
    CardUseCountCheck = 502,
    GuidePosSummonCheck = 503,
    GoalSuccessCountCheck = 504,
    GoalFailCountCheck = 505,
    CheckUnitPos = 600,
    UnitState = 700,
}

public enum BT_TriggerSceneTypes
{
    Lobby = 1,
    Game = 2,
}

public enum BT_TriggerUITypes
{
    UI_Main = 1,
    UI_Deck = 2,
    UI_CardBook = 3,
    UI_HREdit = 4,
    UI_HRInfo = 5,
    UI_Shop = 6,
    UI_Team = 7,
    UI_LumenPass = 8,
    UI_Arena = 9,
    UI_CardInfo_Detail = 10,
    /// <summary>
    /// The numbers do not follow the order of the tabs, so don't calculate them from a tab index:
    /// the first tab is 24, but 24 + 2 is 26, which is the fourth tab and not the third.
    /// </summary>
    UI_Deck_DeckSlot_2ndTab = 22,
    UI_Deck_DeckSlot_1stTab = 24,
    UI_Deck_DeckSlot_3rdTab = 25,
    UI_Deck_DeckSlot_4thTab = 26,
    UI_Deck_DeckSlot_5thTab = 27,
    UI_Team_Shop = 28,
    UI_Team_CardExchange = 29,
    UI_CardBook_CardExchange = 30,
    BTN_Battle = 50,
    BTN_OnTryUpgrade = 51,
    BTN_RankReward = 52,
    BTN_SelectHR = 55,
    BTN_ApplyHR = 56,
    BTN_HRUpgrade = 57,
    BTN_GUITeam_SelectCard = 58,
    BTN_TutorialHRInfo_OnClose = 59,
    CardEquip = 200,
    UI_Close_InGame_CardInfo = 300,
    UI_Close_OutGame_NickInput = 302,
    UI_Close_OutGame_RewardBoxResult = 303,
    Packet_CardCraft = 1000,
    Packet_DeckSelect_DeckUI = 1001,
    Packet_DeckSave_DeckUI = 1002,
    Packet_MatchRewardReset = 1003,
    Packet_MatchRewardGet = 1004,
    Packet_TeamCardExchange = 1005,
    Packet_CardUpgrade = 1006,
    Packet_RankPointRewardGet = 1007,
    Packet_QuestRewardMultiGet = 1008,
    Packet_LumenPassRewardAll = 1009,
    Packet_ShopDailyBuy = 1010,
    Popup_DeckSelector = 2000,
    Popup_RankRewardInfomation = 2001,
    Popup_OkCancel = 2002,
    Popup_SubMenu = 2004,
    Popup_CharPreviewSimulator = 2005,
    Popup_TierInfo = 2006,
    Main_Touch = 10000,
}

/// <summary>
/// Not interchangeable with BT_CardUseTargetTeam. Enemy is 3 in both, but a cast would turn Me (1)
/// into None (1), and None (0) into a value without a name.
/// </summary>
public enum BT_CardUseTarget
{
    None = 0,
    Me = 1,
    Enemy = 3,
}

/// <summary>
/// Some names occur in BT_NodeType as well, with other numbers: CreateBlockCardArea is 27 here and
/// 401 there. Convert by name and not by a cast.
/// </summary>
public enum BT_ActionTypes
{
    None = 0,
    PauseGame = 1,
    ResumeGame = 2,
    AutoDrawCardOn = 3,
    AutoDrawCardOff = 4,
    GameSpeed = 5,
    ManaRegenChange = 6,
    ManaGain = 7,
    UserAIStop = 10,
    UserAIPlay = 11,
    UseCardByMe = 21,
    UseCardByEnemy = 22,
    SaveCardUsePos = 23,
    SaveUnitDiePos = 24,
    ChangeValue = 25,
    SaveUnitNowPos = 26,
    CreateBlockCardArea = 27,
    RemoveBlockCardArea = 28,
    CreateUseCardArea = 29,
    RemoveUseCardArea = 30,
    /// <summary>
    /// Separate from UseCardByMe (21). A file can hold either number, so the two members can't be
    /// merged without changing what such files mean.
    /// </summary>
    UseCardByMe_New = 31,
    UseCardByEnemy_New = 32,
    GuideHRSkill = 33,
    RemoveGuideHRSkill = 34,
    ClearUnit = 35,
    HrSkillReserve = 36,
    UseSkill = 37,
    ObjAnimationPlay = 38,
    ObjActive = 39,
    PauseGameTime = 40,
    ChangeGameTime = 41,
    UI_PlayerHPBar_Produce = 2000,
    UI_UnitHUD_ChangeHUDDataMode = 2001,
    UI_UnitHUD_Produce = 2002,
}

/// <summary>
/// None is 1 here and not 0. A BT_ExportCardTargetData record without a team therefore holds 0,
/// which equals no member, and a comparison with None is false for it.
/// </summary>
public enum BT_CardUseTargetTeam
{
    None = 1,
    Ally = 2,
    Enemy = 3,
}

public enum BT_CardUseTargetCondition
{
    None = 0,
    Hp_Low = 1,
    Hp_High = 2,
    Distance_Closest = 3,
    MostNum = 4,
    Judged = 5,
    Crowd = 6,
}

/// <summary>
/// BT_ExportFieldCheckData.condition is 0 if nothing sets it, which is none of these members.
/// </summary>
public enum BT_FieldCheckCondition
{
    MostNum = 1,
    LeastNum = 2,
    HpHighest = 3,
    HpLowest = 4,
    Attacker = 5,
    HpLowestOrAny = 6,
}

public enum BT_UnitConditionTypes
{
    None = 0,
    HP = 1,
}

/// <summary>
/// Agrees with BT_SpeechBubbleTargetTypes for 1 and 2 only: 3 is MainGuardian here, but UnitName
/// there.
/// </summary>
public enum BT_UnitConditionTarget
{
    MyHr = 1,
    EnemyHr = 2,
    MainGuardian = 3,
    EnemyMainGuardian = 4,
    SubGuardian = 5,
    EnemySubGuardian = 6,
}

public enum BT_HrSkillCondition
{
    MostNum = 1,
    SafetyZone = 2,
}

public enum BT_ActiveNodeUnitTypes
{
    MyHr = 1,
    EnemyHr = 2,
}

public enum BT_AudioType
{
    BG = 1,
    Sfx = 2,
}

/// <summary>
/// The number 5 is not assigned. C# casts a number to an enum without a check, so a cast of 5 gives
/// a value that equals no member.
/// </summary>
public enum BT_VisibleTypes
{
    UIPrefab = 1,
    GameObject = 2,
    HudToolTip = 3,
    CardPreview = 4,
    GuideIndicator_Ready = 6,
    GuideIndicator_Go = 7,
    GuideSuccess = 8,
    GuideToolTip = 9,
    UnitHud = 10,
}

public enum BT_SpeechBubbleTargetTypes
{
    MyHr = 1,
    EnemyHr = 2,
    UnitName = 3,
}

public enum BT_ActionUITypes
{
    None = 0,
    Open_DeckUI = 1,
    Open_ShopUI = 2,
    Open_HREditUI = 4,
    Open_HRInfoUI = 5,
    OpenTarget_DeckUI = 6,
    OpenTarget_HREditUI = 7,
    Back = 40,
    Battle = 41,
    GoToMainLobby = 46,
    Btn_CardBook_AtMainUI = 47,
    Btn_CardBook_AtDeckUI = 48,
    InGame_CardTrainingInfo = 49,
    ActiveMSG = 50,
    InActiveMSG = 51,
    PreviewToNextPhase = 52,
    UI_Open_OutGame_NickInput = 2000,
}

public enum BT_CheckUITypes
{
    None = 0,
    MainUI = 1,
    DeckEditUI = 2,
    HREditUI = 3,
}

public enum BT_CheckActionTypes
{
    None = 0,
    Started = 1,
    Active = 2,
}

public enum BT_PostEffectTypes
{
    Bloom = 1,
}

public enum BT_ToastType
{
    None = 0,
    TopMessage = 1,
    CenterMessage = 2,
    CenterTouch = 3,
    InGameCenterMessage = 4,
    End = 5,
}
