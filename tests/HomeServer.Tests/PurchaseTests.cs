using System.IO;
using System.Net.Http;
using System.Threading.Tasks;
using K.HTTP;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>Purchases that are interrupted, because the server is killed or a reply is lost.</summary>
public sealed class PurchaseTests : ServerTest
{
    private const int Purchases = 1000;

    /// <summary>Approximate number of times that the server is killed.</summary>
    private const int Kills = 30;

    /// <summary>A product that costs gems and gives gold.</summary>
    private const int Gold = 2100301;

    /// <summary>A product that is paid in the store and gives gems.</summary>
    private const int Gems = 2100211;

    private const string GemsInStore = "gems_100";

    private readonly System.Random chance = new(11);

    /// <summary>
    /// Transactions that were paid in the store. The store remembers each one until it is told that the player has the goods.
    /// </summary>
    private readonly List<string> paid = [];

    private ScriptedClient player = null!;
    private long hash;
    private int payments;
    private int gems;
    private int bought;

    [Fact]
    public async Task A_thousand_purchases_are_paid_and_given_exactly_once_although_the_server_is_killed()
    {
        using ServerProcess server = new(Path.Combine(Folder, "shop"));
        server.Start();
        Return(server);
        Dictionary<string, long> before = new Belongings(player.Login!);
        int deaths = 0;
        while (bought < Purchases)
        {
            bool isGone = false;
            Task killing =
                chance.Next(Purchases / Kills) == 0
                    ? Task.Delay(chance.Next(4)).ContinueWith(_ => server.Kill(), TaskScheduler.Default)
                    : Task.CompletedTask;
            try
            {
                BuyOne();
            }
            catch (HttpRequestException)
            {
                isGone = true;
            }
            await killing;
            if (!server.IsAlive)
            {
                deaths++;
                server.Start();
                isGone = true;
            }
            if (isGone)
                Return(server);
        }

        Return(server);
        Belongings after = new(player.Login!);
        Assert.True(deaths > Kills / 3, $"only {deaths} servers died");
        Assert.Equal(payments, Bought(Gems));
        Assert.Equal(before[$"item {Prize.Gems}"] + (100 * Bought(Gems)) - (60 * Bought(Gold)), after[$"item {Prize.Gems}"]);
        Assert.Equal(before[$"item {Prize.Gold}"] + (1000 * Bought(Gold)), after[$"item {Prize.Gold}"]);
        player.Dispose();
    }

    /// <summary>Signs in as a new client, and collects what was paid for.</summary>
    private void Return(ServerProcess server)
    {
        player?.Dispose();
        player = new ScriptedClient(server.Door, "buyer");
        player.SignIn();
        hash = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest()).shopPackageHash;
        Array.ForEach(paid.ToArray(), Collect);
        player.SignIn();
        (gems, bought) = (player.Login!.items!.First(static item => item.itemId == Prize.Gems).count, Bought(Gold) + Bought(Gems));
    }

    private int Bought(int product) => player.Login!.shopPackages!.FirstOrDefault(own => own.id == product)?.buyCount ?? 0;

    private void BuyOne()
    {
        if (gems < 60 || chance.Next(3) == 0)
        {
            Opened order = player.Ask<Opened>(
                new BillingInitializeRequest
                {
                    itemId = GemsInStore,
                    shopId = Gems,
                    shopPackageHash = hash,
                }
            );
            Assert.Equal(0, order._error);
            paid.Add(order.vlresponse!.transactionId);
            payments++;
            Collect(paid[^1]);
            gems += 100;
        }
        else
        {
            ShopPackageBuyRequest buy = new() { shopId = Gold, shopPackageHash = hash };
            Assert.Equal(0, player.Ask<ShopPackageBuyResponse>(buy)._error);
            // the reply was lost, and the client repeats the request
            if (chance.Next(10) == 0)
                Assert.Equal(0, player.AskAgain<ShopPackageBuyResponse>(buy)._error);
            gems -= 60;
        }
        bought++;
    }

    private void Collect(string transaction)
    {
        BillingVerifyPUResponse reply = player.Ask<BillingVerifyPUResponse>(
            new BillingVerifyPURequest { purchases = $$"""{"transactionId":"{{transaction}}"}""" }
        );
        Assert.True(reply._error is 0 or (int)Result.BILLING_VERIFY_FAIL);
        paid.Remove(transaction);
    }

    private sealed class Opened : Response
    {
        public BillingCommands.StoreAnswer? vlresponse = null;
    }
}
