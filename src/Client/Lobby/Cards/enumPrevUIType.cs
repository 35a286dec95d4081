namespace RuneClash.Lobby;

/// <summary>
/// Decides how much of a card or reward is visible, and what the player can do with it. The values are named after screens, but other
/// screens use some of them, too.
/// </summary>
public enum enumPrevUIType
{
    none = 0,

    /// <summary>The list of cards in the deck editor.</summary>
    deckedit = 1,

    /// <summary>The deck in the deck editor.</summary>
    deckedit_isdeck = 2,
    hreditor = 3,
    replay = 4,
    sealeddeck = 5,
    shop = 6,
    cardbook = 7,
    reward = 8,
    select = 9,
    selectConfirm = 10,
    userinfo = 11,
    mapeditor = 12,
    team = 13,
    lumenpass = 14,
    traning = 15,
    draft = 16,
    shopCardModeling = 17,
    unlock = 18,
    friendlyMatch = 19,
    cardExchange = 20,

    /// <summary>The window that asks before a deck gets another Herald.</summary>
    deckselector = 21,
    teamShop = 22,
    lumenpass_reward_percent = 23,
    mode_reward_percent = 24,
    rewardTooltip = 25,
}
