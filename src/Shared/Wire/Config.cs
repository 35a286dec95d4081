namespace K.HTTP;

/// <summary>
/// Settings from the server_config table. Those that it lacks are 0. The home server reads them and sends them to the game at login.
/// </summary>
public sealed class Config
{
    public int lumen_pass_point_price;
    public int card_max_level;
    public int pass_get_daily_point_limit;
    public int training_easymode_ai_group_id;
    public int lumen_pass_purchase_minimum_point;
    public int ranking_display_percentage;
    public int playericon_overlap_gold;
    public int pass_daily_common_quest_count_max;
    public int daily_shop_reset_lock;
    public int team_max_members;
    public int rank_team_regist_point;
    public int pass_daily_interval;
    public int pass_daily_quest_reset_limit;
    public int pass_weekly_quest_reset_limit;
    public int pass_get_win_count;
    public int team_clearance_master;
    public int friends_count_max;
    public int card_levelup_limited;
    public int version;
    public int beginner_match_num;
    public int training_easymode_rankpoint;
    public int mode_reward_provide_restriction;
    public int ranking_regist_play_count;
    public int team_clearance_submaster;
    public int emoticon_overlap_gold;
    public int team_clearance_regular;
    public int team_rejoin_cooldown_time;
    public int team_join_cooldown_time;
    public int spectate_delay_rank;
    public int spectate_delay_casual;
    public int spectate_delay_standard;
    public int spectate_delay_sealed;
    public int spectate_delay_draft;
}
