namespace K.Logic;

/// <summary>Settings of one stage in which a card is trained.</summary>
public class TrainingConfigData : IProperty<int>, IBattleTimeConfigData
{
    public int ID;
    public int GOAL_COUNT;
    public int INIT_MANA;
    public int MY_HR_ROYALTY;
    public string SCRIPT = "";
    public int MY_HR;
    public int MY_DECK_1;
    public int MY_DECK_2;
    public int MY_DECK_3;
    public int MY_DECK_4;
    public int MY_DECK_5;
    public int MY_DECK_6;
    public int MY_DECK_7;
    public int MY_DECK_8;
    public int MY_DECK_9;
    public int MY_MAP_ID;
    public int ENEMY_HR;
    public int ENEMY_DECK_1;
    public int ENEMY_DECK_2;
    public int ENEMY_DECK_3;
    public int ENEMY_DECK_4;
    public int ENEMY_DECK_5;
    public int ENEMY_DECK_6;
    public int ENEMY_DECK_7;
    public int ENEMY_DECK_8;
    public int ENEMY_DECK_9;
    public int ENEMY_MAP_ID;
    public int BASIC_TIME;
    public int MANA_DOUBLE_TIME;
    public int EXTRA_TIME;

    public int GetKey() => ID;

    public int GetBasicTime(enumGameMode mode) => BASIC_TIME;

    public int GetManaDoubleTime(enumGameMode mode) => MANA_DOUBLE_TIME;

    public int GetExtraTime(enumGameMode mode) => EXTRA_TIME;
}

/// <summary>One entry of the card-training catalogue.</summary>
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
