using K.HTTP;

namespace K.Utils;

// Texts that describe rewards.
public static partial class CommonReward
{
    /// <summary>
    /// Texts for the type, the name and the amount of a reward. Those that it doesn't need are empty. For <see cref="REWARD_TYPE.ITEM"/>,
    /// such as gold, <c>type</c> is the name and <c>name</c> is the amount.
    /// </summary>
    public readonly record struct Info(string type, string name, string amount);

    /// <summary>
    /// Keys of the texts in a reward window. Without keys for title and button, general texts are shown there. Without the others, nothing
    /// is shown in their place.
    /// </summary>
    public readonly record struct PopupInfo(string desc, string title = "", string btnText = "", string note = "");

    public static Info GetInfo(REWARD_TYPE type, int value, int amount)
    {
        string nameKey = FindCommonProperty(type, value)?.NAME ?? "";
        string typeKey = type switch
        {
            REWARD_TYPE.EMOTICON => "TXT_POPUP_REWARD_AMOUNT_EMOTICON",
            REWARD_TYPE.PLAYER_ICON => "TXT_POPUP_REWARD_AMOUNT_PLAYER_ICON",
            REWARD_TYPE.SKIN => "TXT_POPUP_REWARD_AMOUNT_HERALD_SKIN",
            REWARD_TYPE.EXCHANGE_TICKET => "TXT_POPUP_REWARD_AMOUNT_TEAM_COIN",
            REWARD_TYPE.RANDOM_BOX => IsCardBox(value) ? "TXT_POPUP_REWARD_AMOUNT_RANDOM_CARD" : "TXT_POPUP_REWARD_AMOUNT_RANDOM_BOX",
            REWARD_TYPE.SKIN_GACHA => "TXT_POPUP_REWARD_AMOUNT_GACHA",
            REWARD_TYPE.SELECT_TICKET => "TXT_POPUP_REWARD_AMOUNT_SELECTION",
            REWARD_TYPE.CARD => UserData.IsHRCard(value) ? "TXT_POPUP_REWARD_AMOUNT_HERALD" : "TXT_POPUP_REWARD_AMOUNT_CARD",
            _ => nameKey,
        };
        string name = type switch
        {
            REWARD_TYPE.EMOTICON or REWARD_TYPE.PLAYER_ICON => "",
            REWARD_TYPE.ITEM => amount.ToCommaString(),
            _ => NameOf(type, nameKey),
        };
        return new(StringTable.Get(typeKey), name, GetAmount_RewardUIType(type, value, amount));
    }

    /// <summary>Explains why the player got something else instead of the reward.</summary>
    public static string GetOverlapText(Reward reward) =>
        reward.type == REWARD_TYPE.CARD && !UserData.IsHRCard(reward.id)
            ? StringTable.GetFormat("TXT_OVERLAP_CARD", reward.amount - reward.receive)
            : StringTable.Get("TXT_OVERLAP_ETC");

    /// <summary>
    /// Returns <paramref name="amount"/>, except for boxes of the type <see cref="RandomBoxInfo_UIType.Aura_One"/>. For these, returns the
    /// number of cards of the highest rarity that is always in the box. No box in the tables has this type.
    /// </summary>
    public static int GetAmount(REWARD_TYPE type, int id, int amount)
    {
        if (
            type != REWARD_TYPE.RANDOM_BOX
            || !IsCardBox(id)
            || DB_OutGame.Instance.FindRandomBoxCompositionProperty(id, MainSystem.userData.TopRank) is not { } row
        )
            return amount;
        return row.GetHighestRarityCount();
    }

    /// <summary>The amount as text. Empty for rewards that come singly or show their amount elsewhere.</summary>
    public static string GetAmount_RewardUIType(REWARD_TYPE type, int id, int amount)
    {
        amount = GetAmount(type, id, amount);
        bool isCounted = type switch
        {
            REWARD_TYPE.ITEM or REWARD_TYPE.EMOTICON or REWARD_TYPE.PLAYER_ICON or REWARD_TYPE.SKIN or REWARD_TYPE.SELECT_TICKET => false,
            REWARD_TYPE.CARD => !UserData.IsHRCard(id),
            REWARD_TYPE.RANDOM_BOX => amount > 1 || IsCardBox(id),
            _ => true,
        };
        return isCounted && amount > 0 ? StringTable.GetFormat("COMMON_DATATYPE3", amount.ToCommaString()) : "";
    }

    public static void GetNameAndDesc(REWARD_TYPE type, int value, out string name, out string desc)
    {
        CommonProperty? look = FindCommonProperty(type, value);
        (name, desc) = type switch
        {
            REWARD_TYPE.EMOTICON or REWARD_TYPE.PLAYER_ICON or REWARD_TYPE.SKIN => (
                look == null ? "" : StringTable.Get($"TXT_REWARD_TYPE_{(int)type}"),
                ""
            ),
            REWARD_TYPE.SKIN_GACHA => (StringTable.Get($"TXT_REWARD_TYPE_{(int)type}"), GetSkinList(value)),
            _ when look == null => ("", ""),
            REWARD_TYPE.RANDOM_BOX when IsCardBox(value) => (
                NameOf(type, look.NAME),
                StringTable.GetFormat(look.DESC, GetAmount(type, value, 1))
            ),
            _ => (NameOf(type, look.NAME), StringTable.Get(look.DESC)),
        };
    }

    /// <summary><c>SKIN_GACHA</c>, a random skin, is not used at present: its table <c>gacha_group</c> is empty.</summary>
    /// <returns>The card of a reward, or the card that shows a Herald's skin. null for all other rewards.</returns>
    public static CardProperty? FindCard(REWARD_TYPE type, int id) =>
        type switch
        {
            REWARD_TYPE.CARD => DB.Instance.FindCardProperty(id),
            REWARD_TYPE.SKIN or REWARD_TYPE.SKIN_GACHA => DB.Instance.GetHRSkinProperty(id) is { } skin
                ? DB.Instance.FindCardProperty(skin.REPLACE_CARD_ID)
                : null,
            _ => null,
        };

    public static Reward GetData(REWARD_TYPE type, int id, int amount, bool checkAlreadyOwn) =>
        new()
        {
            type = type,
            id = id,
            amount = amount,
            receive = amount,
            checkAlreadyOwn = checkAlreadyOwn,
        };

    private static bool IsCardBox(int id) =>
        DB_OutGame.Instance.FindRandomBoxInfoProperty(id)?.BOX_UI_TYPE == RandomBoxInfo_UIType.Aura_One;

    /// <returns>One line for each skin that the reward can turn out to be.</returns>
    private static string GetSkinList(int id)
    {
        return string.Join('\n', (DB_OutGame.Instance.FindGachaGroupDataList(id) ?? []).Select(static row => LineOf(row.REWARD_VALUE)));

        static string LineOf(int skinId)
        {
            bool isOwned = MainSystem.userData.IsHaveSkin(skinId);
            string name = StringTable.Get(FindCard(REWARD_TYPE.SKIN, skinId)?.CARD_NAME_ID ?? "");
            return StringTable.GetFormat(isOwned ? "TXT_LUMENPASS_GACHA_TOOLTIP_POSSESSION" : "TXT_LUMENPASS_GACHA_TOOLTIP", name);
        }
    }

    /// <summary>Name of a reward. The name of a box can contain the player's rank as <c>{0}</c>.</summary>
    private static string NameOf(REWARD_TYPE type, string key) =>
        type == REWARD_TYPE.RANDOM_BOX && key != "" ? StringTable.GetFormat(key, MainSystem.userData.rankID) : StringTable.Get(key);
}
