/*
 * Names the kinds of reward; no member has the value 3, so the numbers aren't contiguous.
 */
namespace K.Logic;

public enum REWARD_TYPE
{
    NONE = 0,
    ITEM = 1,
    CARD = 2,
    CHARGED_ITEM = 4,
    TEAM_STIKER = 5,
    EMOTICON = 6,
    PLAYER_ICON = 7,
    SKIN = 8,
    EXCHANGE_TICKET = 9,
    RANDOM_BOX = 10,
    PACKAGE = 11,
    SKIN_GACHA = 12,
    SELECT_TICKET = 13,
    END = 14,
}
