/*
 * Members have no explicit values, so their position is the number that AudioManager casts to int
 * and AudioSoundData looks up in the ID column; inserting or reordering names shifts later ones
 * onto other rows.
 */
namespace RuneClash.Media;

/// <summary>Sounds that the game calls by number; "string/sound_list.csv" gives each its file.</summary>
public enum EnumSoundData
{
    None, scene_change, popup_ui, touch_back, top_toast_open, card_shift, point_reward_get,
    reward_box_open1, reward_box_open2, reward_box_open3, reward_box_open4, reward_box_open5,
    rank_reward_get, rank_reward_reset, reward_stamp, lobby_enter, hr_levelup, card_craft, aura_upgrade, season_start,
    tuto_loading_gauge, tuto_loading_complete, tuto_highlight, tuto_dialogue, tuto_finger_guide,
    rank_reward_reset_1, rank_reward_reset_2, aura_trade_complete, shop_daily_refresh,
    lumen_pass_entry, lumen_pass_reward_enable, lumen_pass_upgrade_complete, lumen_pass_gauge_full, rank_point_reward_gauge_full, lumen_pass_get_point,
    tuto_finger_drag, lumen_pass_gauge_up, victory_bgm, defeat_bgm, draw_bgm,
    /// <summary>
    /// Numbers 40 to 43, which PlayRewardBox picks by the box's prefab name.
    /// </summary>
    arena_box_open_1, arena_box_open_2, arena_box_open_3, arena_box_open_4,
    /// <summary>
    /// Max is 48 and grows with each name inserted before it.
    /// </summary>
    nickname_scroll_on, nickname_input, nickname_scroll_off, quest_spark_gain, Max,
}
