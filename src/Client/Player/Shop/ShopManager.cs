/*
 * Keeps the product list, the player's purchases, the daily slots and the special offers in
 * memory, and looks them up by id or kind. TakeLogin fills all but the product list, which comes
 * through Parse_ResponseShopPackageList and also rebuilds the relay chains. Two hashes stand for
 * the state of the shop: the current ones live in fields, the last saved ones in Prefs under keys
 * that contain the player's id. Comparing the two tells whether the shop has changed since
 * SaveShopPackageHash was last called.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using K.HTTP;
using K.Template;
using K.Utils;

namespace RuneClash.Accounts;

/// <summary>What the shop sells to this player, as login and replies tell it.</summary>
public sealed partial class ShopManager : Singleton<ShopManager>
{
    private readonly OrderedDictionary<int, ShopPackageList> m_DBDic = [];
    private readonly Dictionary<int, ShopPackages> m_shopUserDataDic = [];
    private readonly OrderedDictionary<int, SpotGoods> m_spotDic = [];
    private readonly Dictionary<int, List<int>> m_relayDic = [];
    private ShopDaily[]? m_shopDaily;
    private long m_shopPackageHash, m_rewardGroupHash;

    public IReadOnlyList<ShopDaily> ShopDailys => m_shopDaily ?? [];

    /// <summary>All products, in the server's order.</summary>
    public IReadOnlyCollection<ShopPackageList> Packages => m_DBDic.Values;

    public IReadOnlyCollection<SpotGoods> Offers => m_spotDic.Values;

    private static string PackageHashKey => string.Format(CultureInfo.InvariantCulture, GameConfigForGantry.SHOP_PACKAGE_HASH_PREFS_KEY, UserData.PlayerId);

    private static string RewardHashKey => string.Format(CultureInfo.InvariantCulture, GameConfigForGantry.SHOP_REWARD_HASH_PREFS_KEY, UserData.PlayerId);

    /// <summary>A login begins anew: another account bought other things.</summary>
    public void TakeLogin(LoginResponse login)
    {
        // Parse_ResponseShopPackages only adds and replaces, so without this the purchases of the
        // previous account would remain.
        m_shopUserDataDic.Clear();
        Parse_ResponseShopDaily(login.shopDailys);
        Parse_ResponseShopPackages(login.shopPackages);
        // A missing list becomes an empty one here, because Parse_ResponseSpotGoods ignores null
        // and would keep the old offers.
        Parse_ResponseSpotGoods(login.spotGoods ?? []);
        SetShopPackageHash(login.shopPackageHash);
        SetRewardGroupHash(login.rewardGroupHash);
    }

    public ShopPackageList? GetShopPackageList(int id) => m_DBDic.GetValueOrDefault(id);

    /// <summary>
    /// Searches the products in order and ignores case; null if none matches.
    /// </summary>
    public ShopPackageList? GetShopPackageListByItemID(string storeItemId) =>
        m_DBDic.Values.FirstOrDefault(product => product.itemID.Equals(storeItemId, StringComparison.OrdinalIgnoreCase));

    /// <returns>How often and when the player bought it; none when he never did.</returns>
    public ShopPackages? GetShopPackages(int id) => m_shopUserDataDic.GetValueOrDefault(id);

    public SpotGoods? GetSpotGoods(int spotType) => m_spotDic.GetValueOrDefault(spotType);

    /// <returns>Products that are sold one after the other, by the id of the first.</returns>
    public List<int>? GetRelayList(int baseID) => m_relayDic.GetValueOrDefault(baseID);

    /// <summary>
    /// Replaces a slot already held under the same slotNo. An unknown slot or null changes nothing,
    /// so the full list has to be taken first.
    /// </summary>
    public void Parse_ResponseShopDaily(ShopDaily? slot)
    {
        int held = Array.FindIndex(m_shopDaily ?? [], own => own.slotNo == slot?.slotNo);
        if (held >= 0)
            m_shopDaily![held] = slot!;
    }

    public void Parse_ResponseShopDaily(ShopDaily[]? slots)
    {
        if (slots != null)
            m_shopDaily = [.. slots.Where(static slot => slot != null)];
    }

    /// <summary>
    /// Merges by id: a later entry replaces an earlier one, and purchases not in the list are kept.
    /// </summary>
    public void Parse_ResponseShopPackages(ShopPackages[]? list)
    {
        foreach (ShopPackages own in (list ?? []).Where(static own => own != null))
            m_shopUserDataDic[own.id] = own;
    }

    public void Parse_ResponseShopPackageList(ShopPackageList[]? list)
    {
        // Null means no news and keeps the products, while an empty array removes them.
        if (list == null)
            return;
        m_DBDic.Clear();
        // The first product with an id wins, and the order of insertion is the order that Packages
        // shows.
        foreach (ShopPackageList product in list.Where(static product => product != null))
            m_DBDic.TryAdd(product.id, product);
        // Has to follow the filling of m_DBDic, since the chains are built from it and written
        // back into its products.
        MakeRelays();
    }

    /// <summary>One offer of each kind.</summary>
    public void Parse_ResponseSpotGoods(SpotGoods[]? list)
    {
        if (list == null)
            return;
        m_spotDic.Clear();
        foreach (SpotGoods offer in list.Where(static offer => offer != null))
            m_spotDic.TryAdd(offer.spotType, offer);
    }

    public void SetShopPackageHash(long hash) => m_shopPackageHash = hash;

    public void SetRewardGroupHash(long hash) => m_rewardGroupHash = hash;

    /// <param name="read">What the player last saw, not what is there now.</param>
    public long GetShopPackageHash(bool read) => read ? Prefs.GetLong(PackageHashKey, 0) : m_shopPackageHash;

    /// <summary>
    /// Zero counts as not yet known. The saved hash is then loaded into the field, so later
    /// requests and saves use it too.
    /// </summary>
    public long GetRewardGroupHash() => m_rewardGroupHash != 0 ? m_rewardGroupHash : m_rewardGroupHash = Prefs.GetLong(RewardHashKey, 0);

    /// <summary>
    /// With nothing saved the stored hash reads as 0, so any other current hash counts as new.
    /// </summary>
    public bool IsNewShopPackageHash() => GetShopPackageHash(true) != m_shopPackageHash;

    public void SaveShopPackageHash()
    {
        Prefs.SetLong(PackageHashKey, m_shopPackageHash);
        Prefs.SetLong(RewardHashKey, m_rewardGroupHash);
    }

    /// <param name="response">Hears the server's time once the list is stored.</param>
    public void OnRequestAction_ShopPackageDatas(Action<long>? response, long hash) =>
        MainSystem.HttpClient?.send<ShopPackageListResponse>(new ShopPackageListRequest(hash, m_rewardGroupHash), reply =>
        {
            response?.Invoke(reply._now);
            return true;
        });

    /// <summary>Each product may name the one that is sold before it.</summary>
    private void MakeRelays()
    {
        // Maps each product to the one sold after it. If two products name the same predecessor,
        // only the first in the list is linked.
        Dictionary<int, int> next = [];
        foreach (ShopPackageList product in m_DBDic.Values.Where(static product => product.relayChart > 0))
            next.TryAdd(product.relayChart, product.id);
        // A chain starts at an id that has a follower but follows nothing itself. If 11 names 10
        // and 12 names 11, next is 10 to 11 and 11 to 12; only 10 is no follower, which gives the
        // chain 10, 11, 12. Products that name each other in a circle have no start and get no
        // chain.
        foreach (int first in next.Keys.Except(next.Values))
        {
            List<int> chain = [first];
            // This ends, because each id follows at most one other and the start follows none, so
            // no id can come up twice.
            while (next.TryGetValue(chain[^1], out int follower))
                chain.Add(follower);
            foreach (int id in chain)
                GetShopPackageList(id)?.relayBaseID = first;
            m_relayDic[first] = chain;
        }
    }
}
