/*
 * Flattens the goods of a reply into a list of rewards, and looks up how a reward is shown. The
 * other GetList overloads hand their work to the array overload, where Collect walks nested
 * packages and merges equal rewards before sorting. A reply runs this twice, so a reward in both
 * goods and goodsList stays two entries. FindCommonProperty picks a table by reward type, and Look
 * brings differently shaped rows into one form.
 */
using K.HTTP;

namespace K.Utils;

// Collects the rewards of a reply in one list, and finds their names and pictures.
public static partial class CommonReward
{
    /// <returns>First the rewards in <c>goods</c>, then those in <c>goodsList</c>.</returns>
    public static List<Reward>? GetList(RewardResponse? res, RewardSort.OnSort? sort) =>
        res == null ? null : [.. GetList(res.goods, sort) ?? [], .. GetList(res.goodsList, sort)];

    /// <summary>
    /// A package is judged by its own reward before its children are looked at. If that reward is
    /// missing or inactive, the result is null, although the array overload would still collect the
    /// children.
    /// </summary>
    public static List<Reward>? GetList(IGoods? goods, RewardSort.OnSort? sort) =>
        goods?.reward?.IsActive() == true ? GetList([goods], sort) : null;

    /// <returns>All rewards, also those inside packages. Rewards with the same type and id are added up.</returns>
    public static List<Reward> GetList(IGoods[]? goods, RewardSort.OnSort? sort)
    {
        List<Reward> list = [];
        foreach (IGoods one in goods ?? [])
            Collect(one, list);
        (sort ?? RewardSort.SortList)(list);
        return list;
    }

    /// <summary>
    /// Callers use NAME as a key for StringTable, not as finished text. The result is null if no
    /// row is found or the type has no case here.
    /// </summary>
    public static CommonProperty? FindCommonProperty(REWARD_TYPE type, int id) =>
        type switch
        {
            REWARD_TYPE.ITEM => DB_OutGame.Instance.FindItemProperty(id) is { } row
                ? Look(row.ITEM_CODE, row.ITEM_NAME, row.ITEM_ATLAS, row.ITEM_IMAGE, row.DESC)
                : null,
            REWARD_TYPE.CARD => DB.Instance.FindCardProperty(id) is { } row
                ? Look(row.CARD_ID, row.CARD_NAME_ID, row.CARD_ATLAS, row.CARD_IMAGE, row.CARD_DESC)
                : null,
            REWARD_TYPE.CHARGED_ITEM => DB_OutGame.Instance.FindChargedItemProperty(id),
            REWARD_TYPE.TEAM_STIKER => DB_OutGame.Instance.FindStickerProperty(id) is { } row
                ? Look(id, "", row.ATLAS, row.STICKER, "")
                : null,
            REWARD_TYPE.EMOTICON => DB.Instance.FindEmoticonProperty(id),
            REWARD_TYPE.PLAYER_ICON => DB_OutGame.Instance.FindPlayerIconProperty(id),
            REWARD_TYPE.SKIN => SkinLook(id),
            REWARD_TYPE.EXCHANGE_TICKET => DB.Instance.FindTeamShopCoinProperty(id),
            REWARD_TYPE.RANDOM_BOX => DB_OutGame.Instance.FindRandomBoxInfoProperty(id),
            REWARD_TYPE.PACKAGE => ShopManager.Instance.GetShopPackageList(id) is { } row
                ? Look(id, row.name, row.atlas, row.image, row.desc)
                : null,
            REWARD_TYPE.SKIN_GACHA => GachaLook(id),
            REWARD_TYPE.SELECT_TICKET => DB_OutGame.Instance.FindSelectTicketProperty(id) is { } row
                ? Look(row.GROUP_ID, row.NAME, row.ATLAS, row.IMAGE, row.DESC)
                : null,
            _ => null,
        };

    private static void Collect(IGoods? goods, List<Reward> list)
    {
        if (goods?.p is { Count: > 0 } children)
        {
            foreach (IGoods child in children)
                Collect(child, list);
            // The package's own reward is left out, only its children count. Goods with an empty p
            // go on as a single reward.
            return;
        }
        if (goods?.reward is not { } reward || !reward.IsActive())
            return;
        // This changes the reward object of the reply itself, because the list takes it without a
        // copy.
        reward.mailid = goods.mailId;
        int known = list.FindIndex(own => own.type == reward.type && own.id == reward.id);
        if (known < 0)
            list.Add(reward);
        else
            list[known] += reward;
    }

    private static CommonProperty Look(int id, string name, string atlas, string image, string desc) =>
        new()
        {
            ID = id,
            NAME = name,
            ATLAS = atlas,
            IMAGE = image,
            DESC = desc,
        };

    /// <summary>
    /// The name comes from the card that the skin replaces, the picture from a portrait. If either
    /// is missing, its texts are empty but the result isn't null, so GetNameAndDesc still treats
    /// the skin as known.
    /// </summary>
    private static CommonProperty? SkinLook(int id)
    {
        if (DB.Instance.GetHRSkinProperty(id) is not { } skin)
            return null;
        CardProperty? card = DB.Instance.FindCardProperty(skin.REPLACE_CARD_ID);
        CardPortraitProperty? portrait = DB_OutGame.Instance.FindCardPortrait(skin.CARD_BASE_ID, skin.SKIN_ID);
        return Look(skin.SKIN_ID, card?.CARD_NAME_ID ?? "", portrait?.REPLAY_ATLAS ?? "", portrait?.REPLAY_PREFAB ?? "", "");
    }

    private static CommonProperty? GachaLook(int id) =>
        DB_OutGame.Instance.FindGachaData(id) is { } row ? Look(row.GROUP_ID, row.NAME, row.ATLAS, row.IMAGE, row.DESC) : null;
}
