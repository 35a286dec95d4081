using K.HTTP;

namespace RuneClash.HomeServer.Scripted;

/// <summary>What a player owns and has done, as numbers by name.</summary>
internal sealed class Belongings : Dictionary<string, long>
{
    public Belongings(LoginResponse login)
    {
        foreach (Item item in login.items!)
            this[$"item {item.itemId}"] = item.count;
        // the level counts upgrades, so a new card has 0
        foreach (Card card in login.cards!)
            (this[$"copies of {card.cardBaseId}"], this[$"level of {card.cardBaseId}"]) = (card.count, card.level - 1);
        foreach (ShopDaily place in login.shopDailys!)
            this[$"place {place.slotNo}"] = place.rewardPurchased;
        foreach (ShopPackages bought in login.shopPackages!)
            this[$"product {bought.id}"] = bought.buyCount;
        (this["battles"], this["victories"], this["rank points"]) = (
            login.pvp!.totalPlayCount,
            login.pvp.rewardWins,
            login.pvp.seasonPoint
        );
        this["friendships"] = login.cards!.Sum(static card => card.masteryPoint);
        this["decks"] = login.decks!.Sum(static deck => deck.slots!.Length);
        this["letters"] = login.messages!.Count(IsOwn);
        this["skins"] = login.skins!.Length;
        this["presents"] = login.eventAttendance is { canReceive: true } ? 0 : 1;
        this["team"] = login.team?.id ?? 0;
        // a number that almost always changes when the player changes his name
        this["name"] = login.user!.nick.Sum(static letter => letter);
    }

    /// <summary>
    /// Whether a letter counts as a belonging. Letters from coupons and from `letter.csv` don't, because they come on special occasions,
    /// for example after a number of battles.
    /// </summary>
    public static bool IsOwn(Messages letter) => letter.mailId is <= Mailbox.Team or Mailbox.Season;

    /// <summary>The differences to an earlier state.</summary>
    public Dictionary<string, long> Since(Belongings before) =>
        Keys.Union(before.Keys)
            .Select(name => (Name: name, More: this.GetValueOrDefault(name) - before.GetValueOrDefault(name)))
            .Where(static change => change.More != 0)
            .ToDictionary(static change => change.Name, static change => change.More, StringComparer.Ordinal);
}
