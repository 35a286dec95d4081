using System.Globalization;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Announces the package that the shop sells for the player's highest rank, until he has seen the announcement.</summary>
public sealed class ShopRankupPromotionView
{
    /// <summary>Contains the player's id, because several players may use this computer.</summary>
    private static string Key => $"_shopRankupPromotionList{MainSystem.userId}";

    public void OnEnterLobby()
    {
        int rank = MainSystem.userData.TopRank;
        int item = OutGameConfigration.configData.GetPromotionShopItemID(rank);
        if (item > 0 && !Load().Contains(item) && ShopManager.Instance.Offers.Any(offer => offer.id == item && offer.IsActive(0)))
            NoticeManager
                .Instance.AddIfNotExist<Notice_ShopRankupPromotion>()
                .SetData(item, OutGameConfigration.configData.GetPromotionLocation(rank));
    }

    public void SaveShownPromotion(int shopId)
    {
        HashSet<int> told = Load();
        if (told.Add(shopId))
            Prefs.SetString(Key, string.Join(',', told.Select(static id => id.ToString(CultureInfo.InvariantCulture))));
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
