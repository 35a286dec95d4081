using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// What a team gives its members: rewards for missions, a shop for cards, and a bonus when a member buys the season's pass.
/// </summary>
[Commands]
public static class TeamRewardCommands
{
    /// <summary>For each rarity, the number of different cards that the shop offers each day, and the copies of each.</summary>
    private static readonly (enumCardRarity Rarity, int Kinds, int Stock)[] Offers =
    [
        (enumCardRarity.COMMON, 3, 60),
        (enumCardRarity.RARE, 2, 20),
        (enumCardRarity.MYTHIC, 1, 4),
    ];

    public static Response CheckMission(Call call, TeamMissionRewardCheckRequest request)
    {
        TeamState? team = TeamCalls.FindOwn(call, call.Account);
        return new TeamMissionRewardCheckResponse
        {
            team = team == null ? null : call.Show(team),
            teamMission = team?.mission,
            teamMissionReward = team != null && TeamMissions.FindReward(team, call.Account.user.uid) != null,
        };
    }

    public static Response TakeMissionReward(Call call, TeamMissionRewardGetRequest request)
    {
        TeamState team = call.Team();
        TeamMissionTierProperty tier = TeamMissions.FindReward(team, call.Account.user.uid) ?? throw new Refusal(Result.ALREADY_RECEIVE);
        TeamMissions.NoteReward(team, call.Account.user.uid, call.Now);
        Bag bag = new(call);
        return bag.Tell(new TeamMissionRewardGetResponse(), bag.Add(tier.REWARD_TYPE, tier.REWARD_VALUE, tier.REWARD_COUNT));
    }

    public static Response ListShop(Call call, TeamCardShopListRequest request) =>
        new TeamCardShopListResponse { teamCardShop = Shop(call, call.Team()) };

    /// <summary>Sells one copy of a card for coins of its rarity. All members buy from the same stock.</summary>
    public static Response Trade(Call call, TeamCardShopTradeRequest request)
    {
        TeamCardShopCard? offer = Array.Find(
            Shop(call, call.Team()).list ?? [],
            offer => offer.slotNo == request.slotNo && offer.id == request.cardId
        );
        if (offer is not { count: > 0 })
            return new TeamCardShopTradeResponse { _error = (int)Result.NEED_REFRESH };
        CardProperty card = DB.Instance.FindCardProperty(offer.id)!;
        CardRarityInfoProperty price = DB.Instance.FindCardRarityInfoProperty(card.CARD_RARITY)!;
        AccumulateItems purse = call.Account.CoinOf(price.COIN_ID);
        if (purse.count < price.COIN_COUNT || call.Account.pvp.topRank < card.UNLOCK_RANK)
            throw new Refusal(Result.INSUFFICIENT_RANK);
        purse.count -= price.COIN_COUNT;
        offer.count--;
        Bag bag = new(call);
        TeamCardShopTradeResponse reply = bag.Tell(new TeamCardShopTradeResponse(), bag.Add(REWARD_TYPE.CARD, offer.id, 1));
        reply.accumulateItems = [purse];
        return reply;
    }

    /// <summary>
    /// Gives the player a bonus because another member has bought the season's pass since the player joined the team. He gets it once for
    /// each such member.
    /// </summary>
    public static Response ShareInPass(Call call, TeamBuyPassRewardRequest request)
    {
        Account account = call.Account;
        int season = account.pass.joinSeasonId;
        TeamState team = call.Team();
        if (request.fuid == account.user.uid || team.Find(request.fuid) == null || call.Accounts.Find(request.fuid) is not { } buyer)
            return new TeamBuyPassRewardResponse { _error = (int)Result.MEMBER_NOT_FOUND, lumenPassTeam = account.teamPass };
        if (buyer.pass.buyPassSeasonId != season)
            return new TeamBuyPassRewardResponse { _error = (int)Result.NO_SEASON, lumenPassTeam = account.teamPass };
        // clients don't offer a bonus for earlier purchases
        if (buyer.passBought < team.Find(account.user.uid)!.joinTimestamp)
            throw new Refusal(Result.NEED_REFRESH);
        if (account.teamPass.buyPassRewardSeasonId != season)
            account.teamPass = new TeamLumenPass { buyPassRewardSeasonId = season, buyPassRewardFuids = [] };
        if (account.teamPass.buyPassRewardFuids!.Contains(request.fuid))
            throw new Refusal(Result.ALREADY_RECEIVE);
        account.teamPass.buyPassRewardFuids = [.. account.teamPass.buyPassRewardFuids!, request.fuid];
        LumenPassSchedule terms = PassCommands.TermsOf(season);
        Bag bag = new(call);
        return bag.Tell(
            new TeamBuyPassRewardResponse { lumenPassTeam = account.teamPass },
            bag.Add(REWARD_TYPE.ITEM, terms.teamBonusItemId, terms.teamBonusItemCount)
        );
    }

    /// <summary>The team's shop. Its cards are chosen anew each day.</summary>
    private static TeamCardShopGroup Shop(Call call, TeamState team)
    {
        int tomorrow = (int)Days.StartOf(Days.Of(call.Now) + 1);
        if (team.shop.nextRefreshTimestamp == tomorrow)
            return team.shop;
        List<TeamCardShopCard> offers = [];
        int rank = team.team.members.Max(member => call.Accounts.Find(member.uid)?.pvp.topRank ?? 1);
        foreach ((enumCardRarity rarity, int kinds, int stock) in Offers)
        {
            foreach (int card in ServerTables.Draw.Pick(rarity, rank, kinds))
                offers.Add(
                    new TeamCardShopCard
                    {
                        slotNo = offers.Count + 1,
                        id = card,
                        count = stock,
                    }
                );
        }
        return team.shop = new TeamCardShopGroup
        {
            teamId = team.id,
            nextRefreshTimestamp = tomorrow,
            list = [.. offers],
        };
    }
}
