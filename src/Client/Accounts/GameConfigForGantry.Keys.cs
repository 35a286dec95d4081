/*
 * Holds the composite format strings from which the names of stored entries are built. A caller
 * fills in the numbers and uses the result as the key, so each player has his own entries even
 * when several accounts share one computer. The finished text is the only link to a stored value:
 * after a change to a template, values saved under the old text are no longer found. Templates
 * must therefore also stay distinct from each other.
 */
namespace RuneClash.Accounts;

// Keys under which the game stores what the player has seen, and whose chat messages he has reported. {0} is `UserData.PlayerId`, or
// `MainSystem.userId` for reports. {1} tells which item he has seen, or which player he has reported.
public static partial class GameConfigForGantry
{
    public const string QUEST_LIST_PREFS_KEY = "SEEN_LUMEN_QUEST_LIST_{0}";
    /// <summary>
    /// Needs both values: player 7 and item 12 give "SEEN_LUMEN_QUEST_7_12". With only one
    /// argument, string.Format throws a FormatException.
    /// </summary>
    public const string QUEST_PREFS_KEY = "SEEN_LUMEN_QUEST_{0}_{1}";
    public const string SHOP_DAILY_PREFS_KEY = "SEEN_SHOP_DAILY_{0}";
    public const string SHOP_PACKAGE_HASH_PREFS_KEY = "SEEN_SHOP_PACKAGE_HASH_{0}";
    public const string SHOP_REWARD_HASH_PREFS_KEY = "SEEN_SHOP_REWARD_HASH_{0}";
    public const string SHOP_SPOT_PREFS_KEY = "SEEN_SHOP_SPOT_{0}";
    public const string SHOP_EVENT_TAB_PREFS_KEY = "SEEN_SHOP_EVENT_TAB_{0}";
    public const string SHOP_HR_TAB_PREFS_KEY = "SEEN_SHOP_HR_TAB_{0}";
    public const string SHOP_SKIN_TAB_PREFS_KEY = "SEEN_SHOP_SKIN_TAB_{0}";
    public const string CARD_TRAINING_LIST_PREFS_KEY = "SEEN_CHALLENGE_LIST_{0}";
    public const string CARD_TRAINING_PREFS_KEY = "SEEN_CHALLENGE_{0}_{1}";
    public const string ARENA_MODE_LIST_PREFS_KEY = "SEEN_ARENA_LIST_{0}";
    public const string ARENA_MODE_PREFS_KEY = "SEEN_ARENA_{0}_{1}";
    /// <summary>
    /// The word TIME keeps this entry and the next apart from the two arena entries above, so
    /// neither pair overwrites the other.
    /// </summary>
    public const string ARENA_MODE_LIST_SEEN_PREFS_KEY = "SEEN_ARENA_TIME_LIST_{0}";
    public const string ARENA_MODE_LIST_SEEN_TIMESTAMP_KEY = "SEEN_ARENA_TIME_{0}_{1}";
    public const string EMOTICON_LIST_PREFS_KEY = "SEEN_EMOTICON_LIST_{0}";
    public const string EMOTICON_PREFS_KEY = "SEEN_EMOTICON_{0}_{1}";
    public const string FRIEND_LIST_PREFS_KEY = "SEEN_FRIEND_LIST_{0}";
    public const string FRIEND_PREFS_KEY = "SEEN_FRIEND_{0}_{1}";
    public const string CARD_CRAFT_LIST_PREFS_KEY = "SEEN_CRAFT_CARD_LIST_{0}";
    public const string CARD_CRAFT_PREFS_KEY = "SEEN_CRAFT_CARD_{0}_{1}";
    /// <summary>
    /// Here the number follows LIST directly, so player 7 gets "SEEN_NEW_CARD_LIST7".
    /// </summary>
    public const string CARD_LIST_PREFS_KEY = "SEEN_NEW_CARD_LIST{0}";
    public const string CARD_PREFS_KEY = "SEEN_NEW_CARD_{0}_{1}";
    /// <summary>
    /// The stored text says AURA, not EMBLEM. Search for both words when you trace this entry.
    /// </summary>
    public const string EMBLEM_LIST_PREFS_KEY = "SEEN_NEW_AURA_LIST_{0}";
    public const string EMBLEM_PREFS_KEY = "SEEN_NEW_AURA_{0}_{1}";
    public const string TEAM_MESSAGE_PREFS_KEY = "TIME_SEEN_TEAM_{0}";
    public const string TEAM_MEMBERS_LIST_PREFS_KEY = "SEEN_TEAM_MEMBERS_LIST_{0}";
    public const string TEAM_MEMBERS_PREFS_KEY = "SEEN_TEAM_MEMBERS_{0}_{1}";
    public const string PLAYER_ICON_LIST_PREFS_KEY = "SEEN_PLAYER_ICON_LIST_{0}";
    public const string PLAYER_ICON_PREFS_KEY = "SEEN_PLAYER_ICON_{0}_{1}";
    public const string HERALD_SKIN_LIST_PREFS_KEY = "SEEN_HR_LIST_{0}";
    public const string HERALD_SKIN_PREFS_KEY = "SEEN_HR_{0}_{1}";
    public const string TEAM_CHAT_REPORT_USER_ID_LIST_KEY = "CHAT_REPORT_USER_ID_LIST_{0}";
    public const string TEAM_CHAT_REPORT_USER_ID_KEY = "CHAT_REPORT_USER_ID_{0}_{1}";
}
