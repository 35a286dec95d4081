using System.Globalization;
using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Accounts;

// Marks products that the player has not seen yet. What he has seen is stored on this computer for each account.
public sealed partial class ShopManager
{
    private const char SHOP_NEW_LOCAL_SAVE_SEPARATOR = ',';
    private const char SHOP_NEW_LOCAL_KEY_SEPARATOR = '-';

    /// <summary>
    /// Set when the player has paid to replace the daily goods. The next call of <see cref="IsNewShopDaily"/> then returns true, although
    /// no new day has begun.
    /// </summary>
    public bool DailyResetNewFlag { get; set; }

    private static string DailyKey => KeyOf(GameConfigForGantry.SHOP_DAILY_PREFS_KEY);

    /// <summary>
    /// Key under which the limited offers that the player has seen are stored. An offer that comes back counts as a new one.
    /// </summary>
    private static string SpotKey => KeyOf(GameConfigForGantry.SHOP_SPOT_PREFS_KEY);

    /// <summary>Whether the player has not seen the daily goods yet. Also resets <see cref="DailyResetNewFlag"/>.</summary>
    public bool IsNewShopDaily()
    {
        if (DailyResetNewFlag)
        {
            DailyResetNewFlag = false;
            return true;
        }
        return Player.USER is { } user
            && (
                Prefs.GetLong(DailyKey, 0) < user.lastShopDailyRefreshTimestamp
                || KServerTime.GetTime() >= user.nextShopDailyRefreshTimestamp
            );
    }

    public static void SaveNewShopDaily() => Prefs.SetLong(DailyKey, Player.USER?.lastShopDailyRefreshTimestamp ?? 0);

    public bool IsNewShopDataTab() =>
        Array.Exists(
            [CATEGORY_TYPE.PACKAGE, CATEGORY_TYPE.HR, CATEGORY_TYPE.SKIN],
            type => GetShopDataList(type).Exists(static data => data.isNew)
        );

    /// <summary>
    /// Call this when the shop opens. If an account opens it for the first time on this computer, all products except the daily goods count
    /// as seen, and only later ones are marked as new.
    /// </summary>
    public void Meet()
    {
        foreach (CATEGORY_TYPE type in (ReadOnlySpan<CATEGORY_TYPE>)[CATEGORY_TYPE.PACKAGE, CATEGORY_TYPE.HR, CATEGORY_TYPE.SKIN])
        {
            if (!Prefs.HasKey(GetShopDataTabLocalKey(type)))
                SaveNewLocalSaveList(type, GetShopDataList(type));
        }
    }

    /// <summary>Stores that the player has seen these products, and no others of this type.</summary>
    public static void SaveNewLocalSaveList(CATEGORY_TYPE type, List<ShopDataBase> list)
    {
        SaveNewSpotGoods(list);
        if (GetShopDataTabLocalKey(type) is { Length: > 0 } key)
            Prefs.SetString(
                key,
                string.Concat(
                    list.Select(static data => string.Create(CultureInfo.InvariantCulture, $"{data.id}{SHOP_NEW_LOCAL_SAVE_SEPARATOR}"))
                )
            );
    }

    /// <summary>Updates which products in the list are marked as new.</summary>
    public void Update_IsNew(List<ShopDataBase> list, CATEGORY_TYPE type)
    {
        if (type != CATEGORY_TYPE.DAILY)
        {
            MarkNew(list, SeenIn(type));
            return;
        }
        bool isNew = IsNewShopDaily();
        list.ForEach(data => data.isNew = isNew);
    }

    private static void SaveNewSpotGoods(List<ShopDataBase> list)
    {
        string[] seen =
        [
            .. list.OfType<ShopData>()
                .Where(static data => data.Product.isSpot)
                .Select(static data => Instance.GetSpotGoods(data.Product.spotType))
                .OfType<SpotGoods>()
                .Select(EntryOf),
        ];
        if (seen.Length > 0)
            Prefs.SetString(SpotKey, string.Concat(seen));
    }

    private static bool IsNewSpotGoods(SpotGoods offer) =>
        !$"{SHOP_NEW_LOCAL_SAVE_SEPARATOR}{Prefs.GetString(SpotKey, "")}".Contains(
            $"{SHOP_NEW_LOCAL_SAVE_SEPARATOR}{EntryOf(offer)}",
            StringComparison.Ordinal
        );

    private static string EntryOf(SpotGoods offer) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"{offer.spotType}{SHOP_NEW_LOCAL_KEY_SEPARATOR}{offer.endTimestamp}{SHOP_NEW_LOCAL_SAVE_SEPARATOR}"
        );

    private static void MarkNew(List<ShopDataBase> list, HashSet<int>? seen)
    {
        foreach (ShopDataBase data in list)
            data.isNew =
                seen != null && data.GetSaleStatus() == Shop_SaleButtonStatus.SELL && (!seen.Contains(data.id) || HasNewSpotGoods(data));
    }

    private static bool HasNewSpotGoods(ShopDataBase data) =>
        data is ShopData { Product: { isSpot: true, spotType: var kind } }
        && Instance.GetSpotGoods(kind) is { } offer
        && IsNewSpotGoods(offer);

    /// <returns>null for tabs in which nothing is marked as new.</returns>
    private static HashSet<int>? SeenIn(CATEGORY_TYPE type)
    {
        if (GetShopDataTabLocalKey(type) is not { Length: > 0 } key)
            return null;
        string[] parts = Prefs.GetString(key, "").Split(SHOP_NEW_LOCAL_SAVE_SEPARATOR);
        return [.. parts.Select(static part => int.TryParse(part, CultureInfo.InvariantCulture, out int id) ? id : 0)];
    }

    private static string GetShopDataTabLocalKey(CATEGORY_TYPE type) =>
        type switch
        {
            CATEGORY_TYPE.PACKAGE => KeyOf(GameConfigForGantry.SHOP_EVENT_TAB_PREFS_KEY),
            CATEGORY_TYPE.HR => KeyOf(GameConfigForGantry.SHOP_HR_TAB_PREFS_KEY),
            CATEGORY_TYPE.SKIN => KeyOf(GameConfigForGantry.SHOP_SKIN_TAB_PREFS_KEY),
            _ => "",
        };

    private static string KeyOf(string format) => string.Format(CultureInfo.InvariantCulture, format, UserData.PlayerId);
}
