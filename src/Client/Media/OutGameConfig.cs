/*
 * Keeps settings in plain fields whose initial values serve as defaults wherever the table gives
 * no other value. OutGameConfigration puts a new object in place when it loads the table and again
 * when it is cleared, so code that holds on to an older object goes on reading the older values.
 * The methods turn the numbered SHOP_RANK fields into lookups by rank: one gives the package of a
 * rank, one its page, and the third searches the pages backwards to find the rank.
 */
namespace RuneClash.Lobby;

/// <summary>Settings, most of them for things outside of battles. The table <c>outgame_config</c> sets them by name.</summary>
public sealed class OutGameConfig
{
    /// <summary>
    /// In seconds: 7 * 24 * 60 * 60 = 604800, which is one week.
    /// </summary>
    public int PASS_WEEKLY_INTERVAL = 604800;
    public int PASS_DAILY_LUMEN_QUEST_COUNT_MAX = 2;
    public int LUMENPASS_BANNER_SHOWING_POINT;
    public string RANKING_ATLAS = "";
    public string RANKING_ICON = "";
    public string RANKING_BG = "";
    public int RANKING_PRESET;
    public string RANKING_FX_FRONT = "";
    public string RANKING_FX_BACK = "";
    public int DAILY_SHOP_RESET_TIMEOUT = 60;
    public string NOT_ENOUGH_COLOR = "[c70606]";
    public string NORMAL_COLOR = "[ffffff]";
    public string MAX_COLOR = "[4ac395]";
    public string CONFIG_COLOR = "[ffffff]";
    public string CONFIG_VALUE_COLOR = "[4F7AF6]";
    public string HR_CONFIG_VALUE_COLOR = "[4F7AF6]";
    public string BASE_VALUE_COLOR = "[ffffff]";
    public string HR_BASE_VALUE_COLOR = "[FABC45]";
    public string DOWN_VALUE_COLOR = "[c70606]";
    public string UP_VALUE_COLOR = "[4ac395]";
    public int SERVER_CHECK_CONTENT_LIMIT;
    public float STATUS_SLOT_PRODUCE_TIME = 0.5f;
    public float HR_STATUS_SLOT_PRODUCE_TIME = 2.0f;
    public int TUTO_LOBBY_CHANGE_TUTORIAL_ID;
    public string TUTO_LOBBY_CHANGE_MODEL_NAME = "";
    public string TUTO_LOBBY_CHANGE_BG_NAME = "";
    public int CARD_LEVELUP_LIMITED = 1;
    public int LEVEL_UP_LIMITED_TOAST = 2;
    public string REWARD_COMPARISON_ICON_ATLAS = "Ui_Reward";
    public string REWARD_GEM_IMAGE_COMPARISON_ICON = "gem1";
    /// <summary>
    /// The three values rise, 100, 200 and 400, and stand among four icons, because the first icon
    /// has no number. The gold fields below follow the same pattern with 200, 400 and 800.
    /// </summary>
    public int REWARD_GEM_IMAGE_COMPARISON_VALUE_1 = 100;
    public string REWARD_GEM_IMAGE_COMPARISON_ICON_1 = "gem2";
    public int REWARD_GEM_IMAGE_COMPARISON_VALUE_2 = 200;
    public string REWARD_GEM_IMAGE_COMPARISON_ICON_2 = "gem3";
    public int REWARD_GEM_IMAGE_COMPARISON_VALUE_3 = 400;
    public string REWARD_GEM_IMAGE_COMPARISON_ICON_3 = "gem4";
    public string REWARD_GOLD_IMAGE_COMPARISON_ICON = "gold";
    public int REWARD_GOLD_IMAGE_COMPARISON_VALUE_1 = 200;
    public string REWARD_GOLD_IMAGE_COMPARISON_ICON_1 = "gold2";
    public int REWARD_GOLD_IMAGE_COMPARISON_VALUE_2 = 400;
    public string REWARD_GOLD_IMAGE_COMPARISON_ICON_2 = "gold3";
    public int REWARD_GOLD_IMAGE_COMPARISON_VALUE_3 = 800;
    public string REWARD_GOLD_IMAGE_COMPARISON_ICON_3 = "gold4";
    public string EMPTY_CARD_ATLAS = "Ui_Card_02";
    public string EMPTY_CARD_SPRITENAME = "card_back";
    public string EMPTY_HR_CARD_ATLAS = "Ui_Card_02";
    public string EMPTY_HR_CARD_SPRITENAME = "card_back";
    public string CARD_GAGUE_FRAME_ATLAS = "Ui_Card_02";
    public string CARD_ARROW_FRAME_ATLAS = "Ui_Card_02";
    public string CARD_LEVEL_FRAME_ATLAS = "Ui_Card_02";
    public string CARD_FRAME_ATLAS = "Ui_Card_02";
    public string CARD_COLOR_FRAME_ATLAS = "Ui_Card_02";
    public float MATCH_REWARD_DIVIDED_MIN = 0.01f;
    public float MATCH_REWARD_DIVIDED_MAX = 0.99f;
    /// <summary>
    /// Stored without square brackets, unlike the other colour fields above, so the two forms can't
    /// be exchanged in a text.
    /// </summary>
    public string MAIL_REWARD_TEXT_COLOR = "FFFFFF";
    public string SOUND_BATTLE_START = "Sound/UI/battle_start.ogg";
    public int MAX_SPECTATE_LIST = 10;
    public string LUMEN_TV_BG_IMAGE = "LUMEN_TV_BANNER_1";
    public int LUMEN_TV_NOTI_TIME = 5;
    /// <summary>
    /// By default the last digit equals the rank, but the lookup reads each field separately, so
    /// the table can give a rank an unrelated id.
    /// </summary>
    public int SHOP_RANK2_ITEMID = 2100902;
    public int SHOP_RANK3_ITEMID = 2100903;
    public int SHOP_RANK4_ITEMID = 2100904;
    public int SHOP_RANK5_ITEMID = 2100905;
    public int SHOP_RANK6_ITEMID = 2100906;
    public int SHOP_RANK7_ITEMID = 2100907;
    public int SHOP_RANK8_ITEMID = 2100908;
    public int SHOP_RANK9_ITEMID = 2100909;
    /// <summary>
    /// The defaults are the rank plus 10. Keep the pages distinct: if two ranks share one, the
    /// search by page finds only the lower rank.
    /// </summary>
    public int SHOP_RANK2_LOCATION = 12;
    public int SHOP_RANK3_LOCATION = 13;
    public int SHOP_RANK4_LOCATION = 14;
    public int SHOP_RANK5_LOCATION = 15;
    public int SHOP_RANK6_LOCATION = 16;
    public int SHOP_RANK7_LOCATION = 17;
    public int SHOP_RANK8_LOCATION = 18;
    public int SHOP_RANK9_LOCATION = 19;

    /// <summary>Id of the package that is announced to players who have reached this rank. 0 if none is announced.</summary>
    public int GetPromotionShopItemID(int topRank) =>
        topRank switch
        {
            2 => SHOP_RANK2_ITEMID,
            3 => SHOP_RANK3_ITEMID,
            4 => SHOP_RANK4_ITEMID,
            5 => SHOP_RANK5_ITEMID,
            6 => SHOP_RANK6_ITEMID,
            7 => SHOP_RANK7_ITEMID,
            8 => SHOP_RANK8_ITEMID,
            9 => SHOP_RANK9_ITEMID,
            _ => 0,
        };

    /// <summary>
    /// The publisher's platform announces the packages on numbered pages. Returns the rank whose package is announced on page
    /// <paramref name="location"/>, or 0 if none is.
    /// </summary>
    public int GetPromotionRank(int location)
    {
        // The second argument is a count, not an end: 8 numbers from 2 on are 2 to 9, the same
        // ranks that the switches cover. A new rank needs a new arm in both switches and a larger
        // count here.
        IEnumerable<int> ranksFrom2To9 = Enumerable.Range(2, 8);
        // Tries the ranks in rising order and stops at the first match. With the defaults, page 14
        // gives rank 4, while page 30 matches none and gives 0, the default of int.
        return ranksFrom2To9.FirstOrDefault(rank => GetPromotionLocation(rank) == location);
    }

    /// <summary>
    /// Gives 0 for a rank outside 2 to 9, so a page set to 0 can't be told apart from no page.
    /// </summary>
    public int GetPromotionLocation(int topRank) =>
        topRank switch
        {
            2 => SHOP_RANK2_LOCATION,
            3 => SHOP_RANK3_LOCATION,
            4 => SHOP_RANK4_LOCATION,
            5 => SHOP_RANK5_LOCATION,
            6 => SHOP_RANK6_LOCATION,
            7 => SHOP_RANK7_LOCATION,
            8 => SHOP_RANK8_LOCATION,
            9 => SHOP_RANK9_LOCATION,
            _ => 0,
        };
}
