using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// A purchase through a store. The client opens it here and pays in the store. The server gives the goods once, when the client sends the
/// store's record. The only store is `HomeStore` in the client, a test store that takes no money.
/// </summary>
public sealed class Order
{
    public string transactionId = "";
    public int shopId;
    public bool isGranted;
}

/// <summary>Purchases that players pay in a store.</summary>
[Commands]
public static class BillingCommands
{
    private const int MostOrdersKept = 1000;

    public static Response Open(Call call, BillingInitializeRequest request)
    {
        if (request.shopPackageHash != ShopCommands.Hash)
            throw new Refusal(Result.SHOP_LIST_CHANGED);
        ShopPackageList product =
            ServerTables.Rewards.Shop.FirstOrDefault(product =>
                product.id == request.shopId && product.googleId.Length > 0 && product.googleId == request.itemId
            ) ?? throw new Refusal(Result.BILLING_INITIALIZE_FAIL);
        // refuse the order now if the player may not buy the product, because after he has paid he must get it
        ShopCommands.Check(call, product);
        Order order = new() { transactionId = NewNumber(), shopId = product.id };
        call.Account.orders.Add(order);
        // if possible, removes a granted order, because the player may have paid the others and must still get their goods
        if (call.Account.orders.Count > MostOrdersKept)
            call.Account.orders.RemoveAt(int.Max(call.Account.orders.FindIndex(static old => old.isGranted), 0));
        return new Opened
        {
            vlresponse = new StoreAnswer
            {
                transactionId = order.transactionId,
                productName = product.name,
                productId = product.googleId,
            },
        };
    }

    public static Response Verify(Call call, BillingVerifyPURequest request)
    {
        StoreAnswer paid = JsonFields.FromJson<StoreAnswer>(request.purchases) ?? new();
        Order? order = call.Account.orders.Find(order => order.transactionId == paid.transactionId);
        // A store reports a purchase again until the client marks it as finished. So its record can come twice, but the goods are given
        // only once.
        if (order is not { isGranted: false })
            return new Verified { _error = (int)Result.BILLING_VERIFY_FAIL, vlresponse = paid };
        ShopPackageList product = ServerTables.Product(order.shopId);
        ShopPackages bought = ShopCommands.Count(call, product);
        order.isGranted = true;
        Bag bag = new(call);
        Goods goods = bag.Add(product);
        return bag.Tell(
            new Verified
            {
                shopPackages = [bought],
                spotGoods = ShopCommands.Offers(call.Account, call.Now),
                bonusGoods = bag.AddBonus(product),
                vlresponse = paid,
            },
            goods
        );
    }

    /// <summary>Returns the letters that the player can open. Clients send this request to update the mailbox.</summary>
    public static Response Deliver(Call call, BillingVerifyRMRequest request) =>
        new BillingVerifyRMResponse { messages = [.. Mailbox.Of(call.Account, call.Now)] };

    /// <summary>The record of a purchase that store and server exchange through the client.</summary>
    public sealed class StoreAnswer
    {
        public int resCode;
        public string transactionId = "";
        public string productName = "";
        public string productId = "";
        public string storeType = "";
    }

    /// <summary>Stores identify a transaction by a 64-bit integer.</summary>
    private static string NewNumber() =>
        (BinaryPrimitives.ReadInt64LittleEndian(RandomNumberGenerator.GetBytes(sizeof(long))) & long.MaxValue).ToString(
            CultureInfo.InvariantCulture
        );

    private sealed class Opened : Response
    {
        public StoreAnswer? vlresponse;
    }

    private sealed class Verified : RewardResponse
    {
        public Goods? bonusGoods;
        public ShopPackages[]? shopPackages;
        public SpotGoods[]? spotGoods;
        public StoreAnswer? vlresponse;
    }
}
