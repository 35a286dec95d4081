namespace K.Logic;

/// <summary>Settings of one tutorial battle.</summary>
public class TutorialConfigData : IProperty<int>, IBattleTimeConfigData
{
    public int ID;
    public int RANK;
    public int TIER;

    /// <summary>0 replaces the player's deck and map by the ones below.</summary>
    public int MY_DECK_USABLE;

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
    public string ENEMY_AI_BT = "";
    public int ENEMY_AI_BT_TOGGLE;
    public int UI_HR_CARD_TOGGLE;
    public int UI_HR_SKILL_TOGGLE;
    public int UI_EMOTICON_TOGGLE;
    public int UI_BATTLE_START_TOGGLE;
    public int UI_BATTLE_RESULT_TOGGLE;
    public int UI_CARD_HAND_UI_TOGGLE;
    public int UI_VICTORY_POPUP_ID;
    public int UI_LOSE_POPUP_ID;
    public int UI_DRAW_POPUP_ID;
    public int RULE_SHUFFLE_DECK;
    public int INIT_AUTO_DRAW;
    public int FORCE_INGAME;
    public int BASIC_TIME;
    public int MANA_DOUBLE_TIME;
    public int EXTRA_TIME;
    public float HR_CARD_INIT_TIME;

    public int GetKey() => ID;

    public int GetBasicTime(enumGameMode mode) => BASIC_TIME;

    public int GetManaDoubleTime(enumGameMode mode) => MANA_DOUBLE_TIME;

    public int GetExtraTime(enumGameMode mode) => EXTRA_TIME;
}
