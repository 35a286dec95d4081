namespace K.Logic;

/// <summary>Settings of one tutorial battle.</summary>
public class TutorialConfigData : StagedBattle
{
    public int RANK;
    public int TIER;

    /// <summary>0 replaces the player's deck and map by those of this row.</summary>
    public int MY_DECK_USABLE;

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
    public float HR_CARD_INIT_TIME;
}
