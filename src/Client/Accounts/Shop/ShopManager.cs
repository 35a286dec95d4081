using K.HTTP;
using K.Template;
using K.Utils;

namespace RuneClash.Accounts;

/// <summary>What the shop sells to the player and what he has bought, as the login and later replies report it.</summary>
public sealed partial class ShopManager : Singleton<ShopManager>
{
    private readonly OrderedDictionary<int, ShopPackageList> products = [];
    private readonly Dictionary<int, ShopPackages> purchases = [];
    private readonly OrderedDictionary<int, SpotGoods> offers = [];
    private readonly Dictionary<int, List<int>> relays = [];
    private ShopDaily[]? daily;

    /// <summary>
    /// Value of <see cref="NextDay"/> when the daily goods were loaded. If it differs now, a new day has begun and the goods are out of
    /// date.
    /// </summary>
    private long dailyUntil;

    private long shopPackageHash;
    private long rewardGroupHash;

    public IReadOnlyList<ShopDaily> ShopDailys => daily ?? [];

    /// <summary>All products, in the server's order.</summary>
    public IReadOnlyCollection<ShopPackageList> Packages => products.Values;

    public IReadOnlyCollection<SpotGoods> Offers => offers.Values;

    /// <summary>Raised after a purchase, when the player has the goods already.</summary>
    public event Action? BuyPacketSucc;

    /// <summary>
    /// Raised when a request by <c>Purchases.SendShopPackageList</c> was answered or has failed, and after the daily goods of a new day
    /// were loaded. The value is true if windows have to update.
    /// </summary>
    public event Action<bool>? ListPacketSucc;

    private static string PackageHashKey => KeyOf(GameConfigForGantry.SHOP_PACKAGE_HASH_PREFS_KEY);

    private static string RewardHashKey => KeyOf(GameConfigForGantry.SHOP_REWARD_HASH_PREFS_KEY);

    /// <summary>Takes the shop's part of a login. Removes all purchases first, because they may belong to another account.</summary>
    public void TakeLogin(LoginResponse login)
    {
        purchases.Clear();
        Parse_ResponseShopDaily(login.shopDailys);
        Parse_ResponseShopPackages(login.shopPackages);
        Parse_ResponseSpotGoods(login.spotGoods ?? []);
        SetShopPackageHash(login.shopPackageHash);
        SetRewardGroupHash(login.rewardGroupHash);
    }

    public ShopPackageList? GetShopPackageList(int id) => products.GetValueOrDefault(id);

    public ShopPackageList? GetShopPackageListByItemID(string storeItemId) =>
        products.Values.FirstOrDefault(product => product.itemID.Equals(storeItemId, StringComparison.OrdinalIgnoreCase));

    /// <returns>How often and when the player bought it. Can be null if he never did.</returns>
    public ShopPackages? GetShopPackages(int id) => purchases.GetValueOrDefault(id);

    public SpotGoods? GetSpotGoods(int spotType) => offers.GetValueOrDefault(spotType);

    /// <returns>Ids of the products that are sold one after the other, beginning with this one. null if there are none.</returns>
    public List<int>? GetRelayList(int baseID) => relays.GetValueOrDefault(baseID);

    public void Parse_ResponseShopDaily(ShopDaily? slot)
    {
        int held = Array.FindIndex(daily ?? [], own => own.slotNo == slot?.slotNo);
        if (held < 0)
            return;
        // the shop shows the old object until the player has seen what he got
        daily![held].rewardPurchased = slot!.rewardPurchased;
        daily[held] = slot;
    }

    public void Parse_ResponseShopDaily(ShopDaily[]? slots)
    {
        if (slots != null)
        {
            daily = [.. slots.Where(static slot => slot != null)];
            dailyUntil = NextDay;
        }
    }

    public void Parse_ResponseShopPackages(ShopPackages[]? list)
    {
        foreach (ShopPackages own in (list ?? []).Where(static own => own != null))
            purchases[own.id] = own;
    }

    public void Parse_ResponseShopPackageList(ShopPackageList[]? list)
    {
        if (list == null)
            return;
        products.Clear();
        relays.Clear();
        foreach (ShopPackageList product in list.Where(static product => product != null))
            products.TryAdd(product.id, product);
        MakeRelays();
    }

    /// <summary>Replaces the limited offers, and keeps one of each kind.</summary>
    public void Parse_ResponseSpotGoods(SpotGoods[]? list)
    {
        if (list == null)
            return;
        offers.Clear();
        foreach (SpotGoods offer in list.Where(static offer => offer != null))
            offers.TryAdd(offer.spotType, offer);
    }

    public void SetShopPackageHash(long hash) => shopPackageHash = hash;

    public void SetRewardGroupHash(long hash) => rewardGroupHash = hash;

    /// <param name="read">True for the hash of the list that the player last saw, false for that of the current one.</param>
    public long GetShopPackageHash(bool read) => read ? Prefs.GetLong(PackageHashKey, 0) : shopPackageHash;

    public long GetRewardGroupHash()
    {
        if (rewardGroupHash == 0)
            rewardGroupHash = Prefs.GetLong(RewardHashKey, 0);
        return rewardGroupHash;
    }

    public bool IsNewShopPackageHash() => GetShopPackageHash(true) != shopPackageHash;

    public void SaveShopPackageHash()
    {
        Prefs.SetLong(PackageHashKey, shopPackageHash);
        Prefs.SetLong(RewardHashKey, rewardGroupHash);
    }

    /// <param name="response">
    /// Called with the server time of the reply. <c>ShopPackageListResponse.process</c> has stored the products before.
    /// </param>
    public void OnRequestAction_ShopPackageDatas(Action<long>? response, long hash) =>
        MainSystem.HttpClient?.send<ShopPackageListResponse>(
            new ShopPackageListRequest(hash, rewardGroupHash),
            reply =>
            {
                response?.Invoke(reply._now);
                return true;
            }
        );

    internal void TellBought() => BuyPacketSucc?.Invoke();

    internal void TellListed(bool isNew) => ListPacketSucc?.Invoke(isNew);

    /// <summary>Finds the products that are sold one after the other. Each product may name the one before it.</summary>
    private void MakeRelays()
    {
        Dictionary<int, int> next = [];
        foreach (ShopPackageList product in products.Values.Where(static product => product.relayChart > 0))
            next.TryAdd(product.relayChart, product.id);
        foreach (int first in next.Keys.Except(next.Values))
        {
            List<int> chain = [first];
            while (next.TryGetValue(chain[^1], out int follower))
                chain.Add(follower);
            foreach (int id in chain)
                GetShopPackageList(id)?.relayBaseID = first;
            relays[first] = chain;
        }
    }
}
