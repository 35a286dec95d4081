using K.NetworkPackets;

namespace K.Logic.AI_ML;

/// <summary>Lets a program outside of the game play one side of a match.</summary>
public interface IAI
{
    void Initialize(PlayerList.Player player, PlayerList.Player? otherPlayer);

    /// <summary>
    /// Called in each frame in which the AI players are not paused. While it returns false, no observations are collected.
    /// </summary>
    bool CanAction(GameMain gameMain);

    Action? DoAction(Observations observations, AvailableActions availableActions);
}

/// <summary>The decision of an agent.</summary>
public sealed class Action
{
    public int type;
    public int slotId;

    /// <summary>
    /// Index of the cell in which the card is dropped, see <see cref="Helper"/>. The skill of a Herald uses <see cref="position_x"/> and
    /// <see cref="position_z"/> instead.
    /// </summary>
    public int position;
    public int xmanaCost;
    public long userId;
    public float position_x;
    public float position_z;
}

public enum API_Result
{
    OK = 0,
    Err_UnDefinedActionType = 1001,
    Err_NotEnoughMana = 1002,
    Err_NotEnoughRoyalty = 1003,
    Err_NotFoundPlayer = 1004,
    Err_NotActive_Hr = 1005,
    Err_Active_Hr = 1006,
    Err_CardSlotEmpty = 1007,
    Err_AlreadyGameOver = 1008,
    Err_GameIsNull = 1009,
    Err_NotPlaying = 1010,
    Err_DragablePositionIsNull = 1011,
    Err_TestAction_HrSkill_NotSupport = 1012,
    Err_GameMainIsNull = 1013,
    Err_NotEnoughHrSkillPoint = 1014,
    Err_UploadReplay_Fail = 1015,
    Err_UserAIManager_Not_Initilized = 1016,
    Err_NotFoundUser = 1017,
    Err_GameUserIsNull = 1018,
    Err_Failed_AttachAI = 1019,
    Err_AgentIsNull = 1020,
    Err_NotFoundEnemyUser = 1021,
}
