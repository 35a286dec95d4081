using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Sells cards for team coins. Each rarity has its own coin, and all members share one stock.</summary>
public sealed class GUITeam_Shop : Component
{
    /// <summary>In the order of <see cref="Spr_Coins"/>, <see cref="Label_Coins"/> and <see cref="Tooltip_Coins"/>.</summary>
    private static readonly enumCardRarity[] Rarities = [enumCardRarity.COMMON, enumCardRarity.RARE, enumCardRarity.MYTHIC];

    public UISprite?[] Spr_Coins = [];
    public UILabel?[] Label_Coins = [];
    public GUIToolTipComponent?[] Tooltip_Coins = [];
    public UILabel? Label_RemainTime;
    public UIReuseScrollView? m_ScrollView;

    private TeamCardShopCard[] offers = [];
    private long end;

    private static UserData User => MainSystem.userData;

    public void Begin(GUIScrollViewScrollType scroll)
    {
        ShowCoins();
        Server.Ask<TeamCardShopListResponse>(new TeamCardShopListRequest(), reply => Show(reply.teamCardShop, scroll), Server.Stay);
    }

    /// <summary>
    /// Updates the remaining time, and gets new offers when it is over. Runs late in the frame, so that the time appears in the same frame
    /// as the offers.
    /// </summary>
    protected override void HookLate()
    {
        long left = end - KServerTime.GetTime();
        Label_RemainTime.Write(left <= 0 ? "" : StringTable.GetFormat("TEAM_SHOP_NEXT", TimeUtil.GetOneTimeString(left)));
        if (end == 0 || left > 0)
            return;
        end = 0;
        Begin(GUIScrollViewScrollType.Top);
    }

    /// <summary>Shows the offers. Those that are sold out come last.</summary>
    internal void Show(TeamCardShopGroup? shop, GUIScrollViewScrollType scroll)
    {
        if (shop == null || !Obj.Active)
            return;
        end = shop.nextRefreshTimestamp;
        bool isNew = KServerTime.GetTime() >= User.GetContentPref(ContentPrefsKey.TEAM_SHOP_REFRESH_NEW_PRODUCE, 0);
        if (isNew)
            User.SetContentPref(ContentPrefsKey.TEAM_SHOP_REFRESH_NEW_PRODUCE, shop.nextRefreshTimestamp);
        offers =
        [
            .. (shop.list ?? [])
                .Where(static offer => offer is { id: not 0 })
                .OrderBy(static offer => offer.count == 0)
                .ThenBy(static offer => offer.slotNo),
        ];
        m_ScrollView
            .OrNone()
            ?.Init(
                offers.Length,
                (item, index) =>
                {
                    if (index < offers.Length)
                        item.GetContent<GUITeam_ShopSlot>()?.SetInfo(offers[index], isNew, () => Begin(GUIScrollViewScrollType.Stay));
                },
                scrollType: scroll
            );
        // rows that are filled later, when the player scrolls, must not play the animation of new offers
        isNew = false;
    }

    private void ShowCoins()
    {
        for (int i = 0; i < Rarities.Length && i < Spr_Coins.Length; i++)
        {
            int id = DB.Instance.FindCardRarityInfoProperty(Rarities[i])?.COIN_ID ?? 0;
            CommonProperty? coin = GUITeam_ShopSlot.CoinOf(id);
            Pictures.Show(Spr_Coins[i], coin?.ATLAS, coin?.IMAGE);
            Label_Coins[i].Write(User.GetTeamCoinCount(id).ToCommaString());
            if (coin != null && i < Tooltip_Coins.Length)
                Tooltip_Coins[i].OrNone()?.Initialize(StringTable.Get(coin.NAME), StringTable.Get(coin.DESC));
        }
    }
}

/// <summary>One card of the team shop.</summary>
public sealed class GUITeam_ShopSlot : cUIScrollListBase
{
    public UILabel? Label_Name;
    public UILabel? Label_Stock;
    public UILabel? Label_Price;
    public UISprite? Spr_Price;
    public CardUiSimple? m_Card;

    /// <summary>Covers the card when it is sold out.</summary>
    public SceneObject? Obj_SoldOut;

    /// <summary>Covers a card in stock if the player has never reached the rank that unlocks it.</summary>
    public SceneObject? Obj_Locked;

    /// <summary>The rank that unlocks the card.</summary>
    public UILabel? Label_LockRank;

    private TeamCardShopCard offer = new();
    private Action? changed;

    private static UserData User => MainSystem.userData;

    internal static CommonProperty? CoinOf(int id) => CommonReward.FindCommonProperty(REWARD_TYPE.EXCHANGE_TICKET, id);

    /// <param name="isNew">Whether the card jumps, because the offers were replaced since the player last opened the shop.</param>
    /// <param name="changed">Runs after a purchase, also when it failed because the card was no longer available.</param>
    public void SetInfo(TeamCardShopCard offer, bool isNew, Action changed)
    {
        (this.offer, this.changed) = (offer, changed);
        if (
            DB.Instance.FindCardProperty(offer.id) is not { } card
            || DB.Instance.FindCardRarityInfoProperty(card.CARD_RARITY) is not { } price
        )
            return;
        bool isLocked = User.TopRank < card.UNLOCK_RANK;
        Label_Name.Say(card.CARD_NAME_ID);
        m_Card.OrNone()?.SetData(User.rankID, new K.NetworkPackets.Card(offer.id, int.Max(1, User.GetCardLevel(offer.id))));
        m_Card.OrNone()?.SetHave(User.IsHaveCard(offer.id) || isLocked || offer.count == 0);
        Label_Stock.Write(offer.count == 0 ? "" : StringTable.GetFormat("TEAM_SHOP_STOCK", offer.count));
        CommonProperty? coin = CoinOf(price.COIN_ID);
        Pictures.Show(Spr_Price, coin?.ATLAS, coin?.IMAGE);
        Label_Price.Write((User.GetTeamCoinCount(price.COIN_ID) < price.COIN_COUNT ? "[f0795a]" : "") + price.COIN_COUNT.ToCommaString());
        Obj_SoldOut.Show(offer.count == 0);
        Obj_Locked.Show(offer.count > 0 && isLocked);
        Label_LockRank.Say("TXT_RANK_NAME", card.UNLOCK_RANK);
        if (isNew && m_Card.IsAlive())
            Motion.Jump(m_Card.Obj);
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (
            DB.Instance.FindCardProperty(offer.id) is not { } card
            || DB.Instance.FindCardRarityInfoProperty(card.CARD_RARITY) is not { } price
        )
            return;
        if (User.TopRank < card.UNLOCK_RANK)
            MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_TEAM_SHOP_RANK_LACK_ERROR"));
        else if (offer.count == 0)
            MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_TEAM_SHOP_PRODUCT_STOCK_ERROR"));
        else if (User.GetTeamCoinCount(price.COIN_ID) < price.COIN_COUNT)
            MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_TEAM_SHOP_COIN_LACK_ERROR"));
        else
        {
            // copy both, because the row may show another offer while the player looks at the card
            (TeamCardShopCard wanted, Action? then) = (offer, changed);
            SceneLobby.ShowCardInfoDetail(
                OutGameCardDatas.Of(offer.id),
                enumPrevUIType.teamShop,
                offer: new(REWARD_TYPE.EXCHANGE_TICKET, price.COIN_ID, price.COIN_COUNT, getCount: 1, close => Trade(wanted, then, close))
            );
        }
    }

    private static void Trade(TeamCardShopCard offer, Action? then, Action close)
    {
        Server.Ask<TeamCardShopTradeResponse>(
            new TeamCardShopTradeRequest(offer.slotNo, offer.id),
            reply =>
            {
                if (reply._error != 0)
                    MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_TEAM_SHOP_PRODUCT_STOCK_ERROR"));
                else
                    Gifts.ShowChosen(reply, null);
                MainSystem.LogManager.TeamShop(reply);
                then?.Invoke();
            },
            Server.Stay
        );
        close();
    }
}
