namespace K.Shop;

/// <summary>Categories of products in the shop.</summary>
public enum CATEGORY_TYPE
{
    NONE = 0,
    GOLD = 1,
    GEM = 2,
    HR = 3,
    DAILY = 5,
    PACKAGE = 6,
    SKIN = 7,
    EMOTICON = 8,
    GOLD_PACKGE = 9,
    END = 10,
}

/// <summary>What a product is for: goods of the shop, or something else that players can buy, such as points of the season pass.</summary>
public enum CONTENT_PRODUCT_TYPE
{
    GOODS = 1,
    DAILY_SHOP = 2,
    DAILY_SHOP_RESET = 3,
    MATCH_REWARD_RESET = 4,
    LUMENPASS_UPGRADE = 5,
    LUMENPASS_POINT = 6,
    MODE_ADMISSION = 7,
    TEAM_NAME_CHANGE = 8,
}
