using System.Globalization;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Tells once of the package that the shop has for the rank that the player has reached.</summary>
public sealed class ShopRankupPromotionView
{
    private const string Key = "_shopRankupPromotionList";

    /// <summary>Those he was told of; none until it was read.</summary>
    private HashSet<int>? shopRankupPackages;

    private HashSet<int> Shown => shopRankupPackages ??= Load();

    public void OnEnterLobby()
    {
        int rank = MainSystem.userData.TopRank, item = OutGameConfigration.configData.GetPromotionShopItemID(rank);
        if (item > 0 && !Shown.Contains(item) && ShopManager.Instance.Offers.Any(offer => offer.id == item && offer.IsActive(0)))
            NoticeManager.Instance.AddIfNotExist<Notice_ShopRankupPromotion>().SetData(item, OutGameConfigration.configData.GetPromotionLocation(rank));
    }

    public void SaveShownPromotion(int shopId)
    {
        if (Shown.Add(shopId))
            Prefs.SetString(Key, string.Join(',', Shown.Select(static id => id.ToString(CultureInfo.InvariantCulture))));
    }

    private static HashSet<int> Load()
    {
        HashSet<int> told = [];
        foreach (string part in Prefs.GetString(Key, "").Split(','))
            if (int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out int id))
                told.Add(id);
        return told;
    }
}
