using System.Net.Http;
using K.HTTP;

namespace RuneClash.HomeServer.Scripted;

/// <summary>
/// The first day of a new player, as a series of requests. Whenever the server is killed, each request must have been carried out
/// completely and once, or not at all.
/// </summary>
internal sealed class PlayerDay(ServerDoor door, string pid) : IDisposable
{
    private readonly ScriptedClient client = new(door, pid);
    private Dictionary<int, ShopPackageList> products = [];
    private long shopHash;
    private int next;
    private Deed? doing;
    private bool isAnswered;
    private Belongings? before;

    /// <summary>He also fights a battle after his day.</summary>
    public bool IsFighter { get; init; }

    /// <summary>Number of requests and battles that were stored although the server was killed before it answered.</summary>
    public int Kept { get; private set; }

    /// <summary>Number of requests and battles that were not stored, because the server was killed.</summary>
    public int Undone { get; private set; }

    /// <summary>Number of battles whose rewards he has.</summary>
    public int Battles { get; private set; }

    /// <summary>What he had at the beginning.</summary>
    public Belongings? First { get; private set; }

    /// <summary>What each request has changed.</summary>
    public List<(string Deed, Dictionary<string, long> Changes)> Done { get; } = [];

    /// <summary>
    /// The requests of the day, in this order. Each <see cref="Deed"/> names the values that must change, and by how much; null = by any
    /// amount.
    /// </summary>
    private Func<LoginResponse, Deed>[] Deeds =>
        [TakePresent, Name, BuyCopies, BuyCopies, BuyGold, Raise, OpenLetters, FoundTeam, BuyGold, BuyCopies, Raise, BuyGold];

    /// <summary>
    /// Sends the remaining requests, one after the other. Throws when the server is gone. The next call continues after its restart. Also
    /// throws when something was lost or came twice.
    /// </summary>
    public void GoOn()
    {
        if (doing is { Battle: null } cut && !isAnswered)
            AskAgain(cut);
        while (true)
        {
            SignIn();
            if (next >= Deeds.Length)
                return;
            if (products.Count == 0)
            {
                ShopPackageListResponse shop = client.Ask<ShopPackageListResponse>(new ShopPackageListRequest());
                products = shop.shopPackageList!.ToDictionary(static product => product.id);
                shopHash = shop.shopPackageHash;
            }
            Do(Deeds[next](client.Login!));
        }
    }

    /// <param name="ended">Called when the client reports the end of the battle to the server.</param>
    public void Fight(Action ended)
    {
        while (Battles == 0)
        {
            SignIn();
            if (Battles > 0)
                return;
            doing = new Deed(new AIEndRequest(), ("battles", 1), ("friendships", null))
            {
                // the battle before this request may change these values, too
                Battle = ["rank points", "victories", "letters"],
            };
            isAnswered = false;
            if (!client.TryFight(ended))
                continue;
            client.Ask<AIEndResponse>(doing.Request);
            isAnswered = true;
        }
    }

    /// <summary>Signs in once more, to check that nothing was lost or came twice.</summary>
    public void LookBack() => SignIn();

    /// <summary>Signs in while the server's clock is wrong. Sends the next request only if it doesn't depend on the date.</summary>
    public void LookIn()
    {
        if (before == null)
            return;
        client.SignIn();
        client.Ask<TeamMissionRewardCheckResponse>(new TeamMissionRewardCheckRequest());
        // While `doing` is set, nobody has checked whether the last request was carried out. This is done when the clock is right again.
        // Don't send another request before that.
        if (doing == null && next < Deeds.Length && products.Count > 0 && Deeds[next](client.Login!) is { IsOfAnyDay: true } deed)
            Do(deed);
    }

    public void Dispose() => client.Dispose();

    private void Do(Deed deed)
    {
        doing = deed;
        isAnswered = false;
        Response reply = client.Ask<Response>(deed.Request);
        isAnswered = true;
        if (reply._error != 0)
            throw new InvalidOperationException($"{pid}: {deed.Request._command} was refused with {reply._error}.");
    }

    /// <summary>
    /// Repeats a request whose reply was lost, as a client does. The server was restarted meanwhile, so it must refuse the old session.
    /// </summary>
    private void AskAgain(Deed cut)
    {
        if (client.AskAgain<Response>(cut.Request)._error != (int)Result.SESSION_EXPIRED)
            throw new InvalidOperationException($"{pid}: a server that began anew took an old session for {cut.Request._command}.");
    }

    private void SignIn()
    {
        client.SignIn();
        Belongings now = new(client.Login!);
        Dictionary<string, long> changes = before == null ? [] : now.Since(before);
        bool isDone = doing != null && doing.IsWhole(changes);
        if (!isDone && (changes.Count > 0 || isAnswered))
            throw new InvalidOperationException(
                $"{pid}: {doing?.Request._command ?? "nothing"} was {(isAnswered ? "done" : "begun")} and this changed: "
                    + $"{string.Join(", ", changes)}."
            );
        if (doing != null && !isAnswered)
        {
            if (isDone)
                Kept++;
            else
                Undone++;
        }
        if (isDone)
        {
            if (doing!.Battle != null)
                Battles++;
            else
                next++;
            Done.Add((doing.Request._command, changes));
        }
        First ??= now;
        before = now;
        doing = null;
        isAnswered = false;
    }

    private static Deed TakePresent(LoginResponse login) => new(new EventAttendanceRewardGetRequest(), ("presents", 1)) { HasGoods = true };

    private static Deed OpenLetters(LoginResponse login)
    {
        long[] letters = [.. login.messages!.Where(Belongings.IsOwn).Select(static letter => letter.sn)];
        return new Deed(new MessagereadmultipleRequest { sns = letters }, ("letters", -letters.Length)) { HasGoods = true };
    }

    private static Deed Name(LoginResponse login) => new(new NickChangeRequest { nick = "Wren" }, ("name", null)) { IsOfAnyDay = true };

    private static Deed FoundTeam(LoginResponse login) =>
        new(new TeamCreateRequest { name = $"Team {login.user!.uid}" }, ("team", null), ($"item {Prize.Gold}", null)) { IsOfAnyDay = true };

    private static Deed Raise(LoginResponse login)
    {
        Card card = login.cards!.First(static card => card is { level: 1, count: > 1 });
        return new Deed(
            new CardUpgradeRequest(card.cardBaseId, false),
            ($"level of {card.cardBaseId}", 1),
            ($"copies of {card.cardBaseId}", null),
            ($"item {Prize.Gold}", null)
        )
        {
            IsOfAnyDay = true,
        };
    }

    private Deed BuyGold(LoginResponse login)
    {
        ShopPackageList product = products.Values.First(static product =>
            product.priceValue > 0
            && product.priceItemTableItemCode == Prize.Gems
            && product.rewardValue == Prize.Gold
            && product.purchaseMaxCount == 0
        );
        return new Deed(
            new ShopPackageBuyRequest { shopId = product.id, shopPackageHash = shopHash },
            ($"item {Prize.Gems}", -product.priceValue),
            ($"item {Prize.Gold}", product.rewardCount),
            ($"product {product.id}", 1)
        )
        {
            IsOfAnyDay = true,
        };
    }

    private Deed BuyCopies(LoginResponse login)
    {
        ShopDaily place = login.shopDailys!.First(static place =>
            place.rewardType == K.Logic.REWARD_TYPE.CARD && place.rewardPurchased == 0
        );
        ShopPackageList price = products[place.dailyShopId];
        ShopDailyBuyRequest request = new(
            place.slotNo,
            (int)place.rewardType,
            place.rewardId,
            price.priceItemTableItemCode,
            price.priceValue,
            useGem: false
        );
        return new Deed(
            request,
            ($"item {price.priceItemTableItemCode}", -price.priceValue),
            ($"copies of {place.rewardId}", place.rewardAmount),
            ($"place {place.slotNo}", 1)
        );
    }
}
