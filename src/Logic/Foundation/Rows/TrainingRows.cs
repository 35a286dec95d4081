namespace K.Logic;

/// <summary>
/// Settings for one battle: a card training, in which the player learns how to use a card, or a challenge against a Herald.
/// </summary>
public class TrainingConfigData : StagedBattle
{
    public int GOAL_COUNT;
    public int INIT_MANA;
    public int MY_HR_ROYALTY;
    public string SCRIPT = "";
}

/// <summary>A card training or a challenge: its texts, its reward, and the id of its battle.</summary>
public class TrainingData : IProperty<int>
{
    public int ID;
    public int CARD_ID;
    public int STEP;
    public string TRAINING_NAME = "";
    public string TRAINING_TAB_NAME = "";
    public string TRAINING_GOAL_DESC = "";
    public string TRAINING_FAIL_DESC = "";
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;
    public int STAGE_ID;
    public string TRAINING_START_TITLE = "";
    public string TRAINING_START_DESC = "";
    public string TRAINING_SUCCESS_END_DESC = "";
    public string TRAINING_FAIL_END_DESC = "";

    public int GetKey() => ID;
}
