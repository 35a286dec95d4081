/*
 * Runs replies of the server through their own `process` and compares string pictures of the
 * player's data taken before and after. One test walks the `Replies` table and demands the exact
 * text of the changes, so an extra change fails just like a missing one. The other finds reply
 * classes by reflection, fills one field at a time from `Samples` and demands that something
 * changes. Both call `Fresh` before each case, because the player is static and shared, and both
 * switch `isFristLoginMainUI` around that call. The small builders at the end mostly repeat what
 * the player has after `Fresh`, so that a case shows only the values it sets differently.
 */
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using Xunit.Abstractions;
using Card = K.HTTP.Card;
using Emoticon = K.HTTP.Emoticon;

namespace RuneClash.Tests.Player;

/// <summary>Checks what the server's replies change in the player's data, and that nothing else changes.</summary>
public sealed class MergeTests(ITestOutputHelper output) : PlayerTest
{
    /// <summary>
    /// The name of each case, what happens to the player's data, and the expected changes as <see cref="PlayerPicture"/> describes them.
    /// For example, "card 2101: 2+4" means that this card has level 2 and that the player has 4 copies for the next level.
    /// </summary>
    private static readonly (string Command, Action<UserData> Merge, string Changes)[] Replies =
    [
        // account
        ("nickchange", Of(static () => new NickChangeResponse { nick = "Ottilie" }), "user: Ottoline, 7 slots -> Ottilie, 7 slots"),
        ("ChangeIcon", Of(static () => new ChangePlayerIconResponse { user = new User { iconId = 2 } }), "icon 1: 2 -> 1; icon 2: 1 -> 2"),
        // battles
        (
            "gameStart, pool changed",
            Of(static () => new GameStartResponse { _error = 1324, modeDecks = [new ModeDeck { modeId = 202, hrId = Herald }] }),
            "mode deck 202: none -> 1101"
        ),
        (
            "gamepvpend",
            Of(static () => Ended(new PvpEndResponse { totalPlayCount = 9, spotGoods = [new SpotGoods { id = 3, spotType = 1 }] })),
            "box 2: Playing -> Complete; box 3: NoPlay -> Playing; card 1101: 2+0 in 1101 -> 3+0 in 1101; card 2207: Lock -> "
                + "Unlock; card 2405: Lock -> Unlock; offers:  -> 3; quest in 3: 1 at 2 -> 1 at 3; rank: 2, best 2, 120 points, "
                + "title 100 -> 3, best 3, 205 points, title 100; ranking: 0 to 0 -> 90 to 80; sparks: 40 -> 52"
        ),
        (
            "gameaiend",
            Of(static () => Ended(new AIEndResponse { totalPlayCount = 9 })),
            "box 2: Playing -> Complete; box 3: NoPlay -> Playing; card 1101: 2+0 in 1101 -> 3+0 in 1101; card 2207: Lock -> "
                + "Unlock; card 2405: Lock -> Unlock; quest in 3: 1 at 2 -> 1 at 3; rank: 2, best 2, 120 points, title 100 -> 3, "
                + "best 3, 205 points, title 100; ranking: 0 to 0 -> 90 to 80; sparks: 40 -> 52"
        ),
        (
            "gameModeEnd",
            Of(static () =>
                Ended(
                    new GameModeEndResponse
                    {
                        mode = new Modes { id = 201, win = 2 },
                    }
                )
            ),
            "box 2: Playing -> Complete; box 3: NoPlay -> Playing; card 1101: 2+0 in 1101 -> 3+0 in 1101; card 2207: Lock -> "
                + "Unlock; card 2405: Lock -> Unlock; mode 201: 1:0 -> 2:0; quest in 3: 1 at 2 -> 1 at 3; rank: 2, best 2, 120 "
                + "points, title 100 -> 3, best 3, 205 points, title 100; ranking: 0 to 0 -> 90 to 80; sparks: 40 -> 52"
        ),
        (
            "gameFriendlyEnd",
            Of(static () =>
                new FriendlyMatchEndResponse
                {
                    lumenPass = Pass(),
                    pvp = Pvp(),
                    replayHeader = new ReplayHeader
                    {
                        sn = 8,
                        owner = 7,
                        players = [],
                        createTimestamp = (int)Now,
                    },
                }
            ),
            "replays: 0 own, 0 shared, 0 liked -> 1 own, 0 shared, 0 liked"
        ),
        (
            "tutorialSave, battle",
            Of(static () => Ended(new TutorialClearResponse { user = User(2), chargedItems = [Coin(0)] })),
            "box 2: Playing -> Complete; box 3: NoPlay -> Playing; card 1101: 2+0 in 1101 -> 3+0 in 1101; card 2207: Lock -> "
                + "Unlock; card 2405: Lock -> Unlock; charged 1400001: 1 -> 0; quest in 3: 1 at 2 -> 1 at 3; rank: 2, best 2, 120 "
                + "points, title 100 -> 3, best 3, 205 points, title 100; ranking: 0 to 0 -> 90 to 80; sparks: 40 -> 52; tutorials: "
                + "1 -> 1 2"
        ),
        (
            "tutorialSave, step",
            Of(static () => new TutorialSaveResponse { user = User(2), items = Gold(350) }),
            "gold: 300 -> 350; tutorials: 1 -> 1 2"
        ),
        (
            "cardtrainingend",
            Of(static () =>
                new TrainingSaveResponse
                {
                    items = Gold(350),
                    pvp = Pvp(wins: 9),
                    cardTraining =
                    [
                        new CardTraining
                        {
                            // Only the gold and the training may show up in the expected text. The
                            // `Pvp(wins: 9)` in this reply would move the reward boxes if it were
                            // stored, so the case also proves that it is ignored.
                            // `TrainingSaveResponse.pvp` stands in `Unused` for the same reason.
                            cardBaseId = Owned,
                            step = 1,
                            isReward = true,
                        },
                    ],
                }
            ),
            "gold: 300 -> 350; training: False -> True"
        ),
        // cards, decks and emoticons
        (
            "cardupgrade",
            Of(static () => new CardUpgradeResponse { cards = [Cards(Owned, 3, 0)], items = Gold(200) }),
            "card 2101: 2+4 -> 3+0; deck 0: 1101 with 2101:2 0:1 0:1 0:1 0:1 0:1 0:1 -> 1101 with 2101:3 0:1 0:1 0:1 0:1 0:1 "
                + "0:1; deck 1: 1101 with 2101:2 0:1 0:1 0:1 0:1 0:1 0:1 -> 1101 with 2101:3 0:1 0:1 0:1 0:1 0:1 0:1; deck 2: 1101 "
                + "with 2101:2 0:1 0:1 0:1 0:1 0:1 0:1 -> 1101 with 2101:3 0:1 0:1 0:1 0:1 0:1 0:1; gold: 300 -> 200"
        ),
        (
            "decksave",
            Of(static () =>
                new SaveDeckResponse
                {
                    deck = new SimpleDeck
                    {
                        deckNo = 1,
                        hrId = 1201,
                        mapColor = enumCardColor.RED,
                        slots = [new SimpleDeckSlot(Owned)],
                    },
                }
            ),
            "deck 1: 1101 with 2101:2 0:1 0:1 0:1 0:1 0:1 0:1 -> 1201 with 2101:2 0:1 0:1 0:1 0:1 0:1 0:1; deck in use: 0 -> 1"
        ),
        ("deckselect", Of(static () => new SelectDeckResponse { deckNo = 2 }), "deck in use: 0 -> 2"),
        (
            "modeDeckSave",
            Of(static () =>
                new SaveModeDeckResponse
                {
                    modeDeck = new ModeDeck { modeId = 202, hrId = Herald },
                }
            ),
            "mode deck 202: none -> 1101"
        ),
        (
            "hrskinchange",
            Of(static () =>
                new SaveHeraldSkinResponse
                {
                    card = new Card { cardBaseId = Herald, skinId = 9 },
                }
            ),
            "card 1101: 2+0 in 1101 -> 2+0 in 9"
        ),
        (
            "emoticonchange",
            Of(static () =>
                new EmoticonChangeResponse
                {
                    emoticons = [new Emoticon { emoticonId = 1 }, new Emoticon { emoticonId = 2 }],
                    emoticonSlot = [new Emoticon { emoticonId = 2, index = 1 }],
                }
            ),
            "emoticon 1: 2 at 1 -> 1 at 0; emoticon 2: 1 at 0 -> 2 at 1"
        ),
        // shop
        (
            "shopDailyRefresh",
            Of(static () => new ShopDailyRefreshResponse { shopDailys = [new ShopDaily { slotNo = 1, rewardId = 7 }] }),
            "today 1: 5 -> 7"
        ),
        (
            "shopDailyBuy",
            Of(static () =>
                new ShopDailyBuyResponse
                {
                    items = Gold(100),
                    cards = [Cards(Open, 1, 2)],
                    shopDaily = new ShopDaily
                    {
                        slotNo = 1,
                        rewardId = 5,
                        rewardPurchased = 1,
                    },
                }
            ),
            "card 2107: Unlock -> 1+2; gold: 300 -> 100; today 1: 5 -> sold"
        ),
        (
            "shopDailyReset",
            Of(static () => new ShopDailyResetResponse { items = Gems(80), shopDailys = [new ShopDaily { slotNo = 1, rewardId = 6 }] }),
            "gems: 100 -> 80; today 1: 5 -> 6"
        ),
        (
            "shopPackageList",
            Of(static () =>
                new ShopPackageListResponse
                {
                    _now = Now,
                    shopPackageList = [new ShopPackageList { id = 3 }, new ShopPackageList { id = 4, relayChart = 3 }],
                    shopPackageHash = 7,
                }
            ),
            "product 3: none -> after 3; product 4: alone, bought 1 -> after 3, bought 1"
        ),
        (
            "shopPackageBuy",
            Of(static () =>
                new ShopPackageBuyResponse
                {
                    _now = Now,
                    emoticons = [new Emoticon { emoticonId = 6 }],
                    icons = [new PlayerIcon { id = 11 }],
                    items = Gems(20),
                    shopPackages = [new ShopPackages { id = 4, buyCount = 2 }],
                }
            ),
            "emoticon 6: 0 at 0 -> 1 at 0; gems: 100 -> 20; icon 11: 0 -> 1; product 4: alone, bought 1 -> alone, bought 2"
        ),
        (
            "BillingVerifyPU",
            Of(static () =>
                new BillingVerifyPUResponse
                {
                    items = Gems(600),
                    message = new Messages { sn = 6, rewardType = REWARD_TYPE.CARD },
                    shopPackages = [new ShopPackages { id = 4, buyCount = 2 }],
                }
            ),
            "gems: 100 -> 600; mail 6: none -> CARD; product 4: alone, bought 1 -> alone, bought 2"
        ),
        (
            "BillingVerifyPU, refused",
            Of(static () =>
                new BillingVerifyPUResponse
                {
                    _error = 1266,
                    user = new User { nick = "Nobody" },
                }
            ),
            "nothing"
        ),
        (
            "BillingVerifyRM",
            Of(static () => new BillingVerifyRMResponse { messages = [new Messages { sn = 6, rewardType = REWARD_TYPE.CARD }] }),
            "mail 6: none -> CARD"
        ),
        // arena and ranking
        (
            "modeJoin",
            Of(static () =>
                new ModeJoinResponse
                {
                    user = new User { nick = "Nobody" },
                    modes = [new Modes { id = 202 }],
                    modeDecks = [new ModeDeck { modeId = 202, hrId = Herald }],
                    items = Gold(0),
                }
            ),
            "gold: 300 -> 0; mode 202: none -> 0:0; mode deck 202: none -> 1101"
        ),
        (
            "modeWinReward",
            Of(static () =>
                new ModeWinRewardResponse
                {
                    items = Gold(310),
                    modes =
                    [
                        new Modes
                        {
                            // The numbers replace the stored ones and are not added: the player
                            // has 1:0, the reply says 1 and 1, and the result is 1:1, not 2:1. The
                            // `modeReward` case after this one leaves both numbers out, which
                            // makes them zero and gives 0:0.
                            id = 201,
                            win = 1,
                            lose = 1,
                        },
                    ],
                }
            ),
            "gold: 300 -> 310; mode 201: 1:0 -> 1:1"
        ),
        (
            "modeReward",
            Of(static () => new ModeRewardResponse { items = Gold(310), modes = [new Modes { id = 201 }] }),
            "gold: 300 -> 310; mode 201: 1:0 -> 0:0"
        ),
        (
            "rankerList",
            Of(static () =>
                new RankerListResponse
                {
                    _now = Now,
                    pvp = Pvp(point: 130),
                    newSeason = true,
                    seasonSchedule = Season,
                }
            ),
            "rank: 2, best 2, 120 points, title 100 -> 2, best 2, 130 points, title 100; season: 2 -> 3 new"
        ),
        (
            "rankerReward",
            Of(static () =>
                new RankerRewardResponse
                {
                    _now = Now,
                    items = Gold(400),
                    pvp = Pvp(),
                    seasonSchedule = Season,
                }
            ),
            "gold: 300 -> 400; season: 2 -> 3"
        ),
        ("rankerRank", Of(static () => new RankerRankResponse { pvp = Pvp(point: 130) }), "nothing"),
        ("rankerteamlist", Of(static () => new RankerTeamListResponse { team = Team("T1", "Lamps") }), "team: Lanterns (2) -> Lamps (1)"),
        (
            "rankpointrewardget",
            Of(static () => new RankPointRewardGetResponse { items = Gold(400), pvp = Pvp(point: 120) }),
            "gold: 300 -> 400"
        ),
        (
            "matchRewardGet",
            Of(static () =>
                new MatchRewardGetResponse
                {
                    cards = [Cards(Open, 1, 2)],
                    items = Gold(330),
                    pvp = Pvp(opens: 3, wins: 3),
                }
            ),
            "box 2: Playing -> Get; box 3: NoPlay -> Playing; card 2107: Unlock -> 1+2; gold: 300 -> 330"
        ),
        (
            "matchRewardReset",
            Of(static () =>
                new MatchRewardResetResponse
                {
                    _now = Now,
                    pvp = Pvp(opens: 0, wins: 0),
                    chargedItems = [Coin(0)],
                    matchRewardList = [new MatchRewardData { id = 1, point = 2 }],
                }
            ),
            "box 1: Get -> Playing; box 2: Playing -> none; box 3: NoPlay -> none; charged 1400001: 1 -> 0"
        ),
        (
            "titleRewardGet",
            Of(static () => new TitleRewardGetResponse { items = Gold(305), pvp = Pvp(title: 350) }),
            "gold: 300 -> 305; rank: 2, best 2, 120 points, title 100 -> 2, best 2, 120 points, title 350"
        ),
        // friends
        (
            "friendList",
            Of(static () =>
                new FriendListResponse { friends = [new Friend { uid = 14, nick = "Ed" }, new Friend { uid = 14, nick = "Eddie" }] }
            ),
            "friends: Bo Ada -> Eddie"
        ),
        ("friendList without a list", Of(static () => new FriendListResponse()), "nothing"),
        (
            "friendAdd",
            Of(static () =>
                new FriendAddResponse
                {
                    friend = new Friend
                    {
                        uid = 13,
                        nick = "Di",
                        point = 20,
                    },
                }
            ),
            "friends: Bo Ada -> Bo Di Ada"
        ),
        ("friendRemove", static p => p.RemoveFriend(12), "friends: Bo Ada -> Ada"),
        (
            "friendProfile",
            Of(static () =>
                new UserInfoResponse
                {
                    fuser = User(2),
                    fpvp = Pvp(wins: 9),
                    fteam = Team("T2", "Lamps"),
                    fdeck = new SimpleDeckForUserInfo { hrId = Herald, slots = [new SimpleDeckSlot(Owned)] },
                    fcards = [Cards(Owned, 5, 5)],
                }
            ),
            "nothing"
        ),
        (
            "follow",
            Of(static () =>
                new FollowAddResponse
                {
                    followee = new Friend { uid = 22, nick = "Flo" },
                }
            ),
            "follows: Cy -> Cy Flo"
        ),
        ("followDelete", static p => p.RemoveFollow(21), "follows: Cy -> "),
        ("followList", Of(static () => new FollowingListResponse { followings = [] }), "follows: Cy -> "),
        // teams
        (
            "teamList",
            Of(static () => new TeamListResponse { team = Team("T1", "Lamps"), chargedItems = [Coin(0)] }),
            "charged 1400001: 1 -> 0; team: Lanterns (2) -> Lamps (1)"
        ),
        (
            "teamCreate",
            Of(static () => new TeamCreateResponse { team = Team("T2", "Lamps"), items = Gold(0) }),
            "gold: 300 -> 0; team: Lanterns (2) -> Lamps (1)"
        ),
        (
            "teamQuit",
            Of(static () =>
                new TeamQuitResponse { accumulateItems = [new AccumulateItems { id = 1500001 }], cards = [Cards(Owned, 1, 0)] }
            ),
            "team: Lanterns (2) -> none; token 1500001: 5 -> 0"
        ),
        ("teamDestroy", Of(static () => new TeamDestroyResponse()), "team: Lanterns (2) -> none"),
        ("teamJoin", Of(static () => new TeamJoinResponse { team = Team("T2", "Lamps") }), "team: Lanterns (2) -> Lamps (1)"),
        ("teamJoin, too soon", Of(static () => new TeamJoinResponse { _error = 1291 }), "nothing"),
        ("teamKick, not allowed", Of(static () => new TeamKickResponse { _error = 1151 }), "nothing"),
        ("teamKick", Of(static () => new TeamKickResponse { team = Team("T1", "Lanterns") }), "team: Lanterns (2) -> Lanterns (1)"),
        ("teamPromote", Of(static () => new TeamPromoteResponse { team = Team("T1", "Lanterns") }), "team: Lanterns (2) -> Lanterns (1)"),
        (
            "teamJoinRequestAccept",
            Of(static () => new TeamJoinRequestAcceptResponse { team = Team("T1", "Lanterns") }),
            "team: Lanterns (2) -> Lanterns (1)"
        ),
        ("teamJoinRequestAccept, withdrawn", Of(static () => new TeamJoinRequestAcceptResponse { _error = 1307 }), "nothing"),
        ("teamNotice", Of(static () => new TeamNoticeResponse { tag = "T1", notice = "Lights on" }), "team's notice:  -> Lights on"),
        ("teamNotice of another team", Of(static () => new TeamNoticeResponse { tag = "T2", notice = "Lights on" }), "nothing"),
        ("teamSetting", Of(static () => new TeamSettingReponse { team = Team("T1", "Lamps") }), "team: Lanterns (2) -> Lamps (1)"),
        ("teamInfo of another team", Of(static () => new TeamInfoResponse { team = Team("T2", "Lamps") }), "nothing"),
        ("teamInfo", Of(static () => new TeamInfoResponse { team = Team("T1", "Lamps") }), "team: Lanterns (2) -> Lamps (1)"),
        (
            "teamNameChange",
            Of(static () => new TeamNameChangeResponse { team = Team("T1", "Lamps"), items = Gems(0) }),
            "gems: 100 -> 0; team: Lanterns (2) -> Lamps (1)"
        ),
        (
            "cardExchangeRequest",
            Of(static () =>
                new TeamCardExchangeResponse { cardExchange = Wish, accumulateItems = [new AccumulateItems { id = 1500001, count = 4 }] }
            ),
            "token 1500001: 5 -> 4; wish of 7: none -> 2101 PROCEED_EXCHANGE"
        ),
        (
            "cardExchangeAccept",
            Of(static () =>
                new TeamCardExchangeAcceptReseponse
                {
                    giveCard = Cards(Owned, 2, 3),
                    cardExchange = Wish,
                    items = Gold(310),
                }
            ),
            "card 2101: 2+4 -> 2+3; gold: 300 -> 310; wish of 7: none -> 2101 PROCEED_EXCHANGE"
        ),
        (
            "cardExchangeComplete",
            Of(static () => new TeamCardExchangeCompleteResponse { card = Cards(Owned, 2, 5) }),
            "card 2101: 2+4 -> 2+5"
        ),
        (
            "cardExchangeInfo",
            Of(static () => new TeamCardExchangeInfoResponse { cardExchanges = [Wish] }),
            "wish of 7: none -> 2101 PROCEED_EXCHANGE"
        ),
        (
            "cardExchangeCancel",
            Of(static () =>
                new TeamCardExchangeCancelResponse
                {
                    cardExchange = Wish,
                    accumulateItems = [new AccumulateItems { id = 1500001, count = 6 }],
                }
            ),
            "token 1500001: 5 -> 6; wish of 7: none -> 2101 PROCEED_EXCHANGE"
        ),
        (
            "teamMissionRewardCheck",
            Of(static () => new TeamMissionRewardCheckResponse { team = Team("T1", "Lamps"), teamMission = new TeamMission() }),
            "team: Lanterns (2) -> Lamps (1)"
        ),
        (
            "teamMissionRewardGet",
            Of(static () => new TeamMissionRewardGetResponse { accumulateItems = [new AccumulateItems { id = 1500001, count = 9 }] }),
            "token 1500001: 5 -> 9"
        ),
        (
            "teamCardShopTrade",
            Of(static () =>
                new TeamCardShopTradeResponse
                {
                    cards = [Cards(Owned, 2, 5)],
                    accumulateItems = [new AccumulateItems { id = 1500001, count = 1 }],
                }
            ),
            "card 2101: 2+4 -> 2+5; token 1500001: 5 -> 1"
        ),
        (
            "teamBuyPassReward",
            Of(static () =>
                new TeamBuyPassRewardResponse
                {
                    items = Gold(350),
                    lumenPassTeam = new TeamLumenPass { buyPassRewardSeasonId = 1, buyPassRewardFuids = [30] },
                }
            ),
            "gold: 300 -> 350; team's pass:  -> 30"
        ),
        // replays
        (
            "replaylist",
            Of(static () => new ReplayListResponse { replayHeaders = [new ReplayHeader { sn = 1, shareExpireTimestamp = (int)Now + 50 }] }),
            "replays: 0 own, 0 shared, 0 liked -> 0 own, 1 shared, 0 liked"
        ),
        (
            "replayLike",
            Of(static () =>
                new ReplayLikeResponse
                {
                    replayLike = new ReplayLike { sn = 1, expireTimestamp = Now + 50 },
                    items = Gold(301),
                }
            ),
            "gold: 300 -> 301; replays: 0 own, 0 shared, 0 liked -> 0 own, 0 shared, 1 liked"
        ),
        (
            "replayShare",
            Of(static () =>
                new ReplayShareResponse
                {
                    _now = Now,
                    replayHeader = new ReplayHeader
                    {
                        sn = 8,
                        owner = 7,
                        players = [],
                        createTimestamp = (int)Now,
                    },
                    chargedItems = [Coin(0)],
                }
            ),
            "charged 1400001: 1 -> 0; replays: 0 own, 0 shared, 0 liked -> 1 own, 0 shared, 0 liked"
        ),
        // quests, pass, gifts and mail
        (
            "questrefresh",
            Of(static () =>
                new QuestRefreshResponse
                {
                    _now = Now,
                    quests = [Quests(4, 1, 0)],
                    eventChanged = true,
                    eventList = [new K.HTTP.Event { eventType = 502, endTimestamp = Now + 9 }],
                }
            ),
            "events:  -> SPARK_LIMIT_BONUS; quest in 4: none -> 1 at 0"
        ),
        ("questreset", Of(static () => new QuestResetResponse { _now = Now, quest = Quests(3, 4, 0) }), "quest in 3: 1 at 2 -> 4 at 0"),
        (
            "questrewardget",
            Of(static () =>
                new QuestRewardGetResponse
                {
                    _now = Now,
                    quests =
                    [
                        new Quest
                        {
                            // The slot decides which quest is replaced, and the picture then reads
                            // "id at count". Slot 3 holds quest 1 at 2, so count 3 gives "1 at 3",
                            // and `received` adds "done". In the `questreset` case another id in
                            // the same slot replaces the quest: "1 at 2 -> 4 at 0".
                            slotNo = 3,
                            id = 1,
                            count = 3,
                            received = true,
                        },
                    ],
                    items = Gold(320),
                }
            ),
            "gold: 300 -> 320; quest in 3: 1 at 2 -> 1 at 3 done"
        ),
        (
            "questrewardmultiget",
            Of(static () =>
                new QuestRewardMultiGetResponse
                {
                    _now = Now,
                    quests =
                    [
                        new Quest
                        {
                            // Same quest and same gold as for `questrewardget`, which holds both
                            // commands to the same result.
                            slotNo = 3,
                            id = 1,
                            count = 3,
                            received = true,
                        },
                    ],
                    items = Gold(320),
                }
            ),
            "gold: 300 -> 320; quest in 3: 1 at 2 -> 1 at 3 done"
        ),
        (
            "lumenpassbuypass",
            Of(static () =>
                new LumenPassBuyPassResponse
                {
                    _now = Now,
                    lumenPass = Pass(bought: 1),
                    items = Gems(0),
                }
            ),
            "gems: 100 -> 0; pass: 1, taken 0, today 20 -> 1 bought, taken 0, today 20"
        ),
        (
            "lumenpassbuypoint",
            Of(static () => new LumenPassBuyPointResponse { items = [new Item { itemId = UserData.PassPointItemId, count = 90 }] }),
            "sparks: 40 -> 90"
        ),
        (
            "lumenpassreward",
            Of(static () =>
                new LumenPassRewardResponse
                {
                    _now = Now,
                    lumenPass = Pass(taken: 120),
                    items = Gold(320),
                }
            ),
            "gold: 300 -> 320; pass: 1, taken 0, today 20 -> 1, taken 120, today 20"
        ),
        (
            "lumenpassrewardall",
            Of(static () =>
                new LumenPassRewardAllResponse
                {
                    _now = Now,
                    lumenPass = Pass(taken: 240),
                    items = Gold(340),
                }
            ),
            "gold: 300 -> 340; pass: 1, taken 0, today 20 -> 1, taken 240, today 20"
        ),
        (
            "lumenpassseasonrefresh",
            Of(static () =>
                new LumenPassSeasonRefreshResponse
                {
                    _now = Now,
                    lumenPass = Pass(),
                    items = [new Item { itemId = UserData.PassPointItemId }],
                    quests = [Quests(3, 5, 0)],
                }
            ),
            "quest in 3: 1 at 2 -> 5 at 0; sparks: 40 -> 0"
        ),
        (
            "attendancerewardget",
            Of(static () =>
                new AttendanceRewardGetResponse
                {
                    items = Gold(320),
                    attendance = new Attendance { rewardDay = 3 },
                }
            ),
            "attendance: day 3 waits -> day 3; gold: 300 -> 320"
        ),
        (
            "eventattendancerewardget",
            Of(static () =>
                new EventAttendanceRewardGetResponse
                {
                    items = Gold(320),
                    eventAttendance = new EventAttendance { rewardDay = 2 },
                }
            ),
            "gold: 300 -> 320; presents:  -> 2"
        ),
        (
            "AttendanceRefresh",
            Of(static () =>
                new AttendanceRefreshResponse
                {
                    _now = Now,
                    attendance = new Attendance { rewardDay = 4 },
                }
            ),
            "attendance: day 3 waits -> day 4"
        ),
        ("messageRead", Of(static () => new MessageReadResponse { sn = 5, items = Gold(400) }), "gold: 300 -> 400; mail 5: ITEM -> none"),
        (
            "messagereadmultiple",
            Of(static () => new MessagereadmultipleResponse { sns = [5], items = Gold(400) }),
            "gold: 300 -> 400; mail 5: ITEM -> none"
        ),
        (
            "messageRead, a costume that is put on",
            Of(static () =>
                new MessageReadResponse
                {
                    sn = 5,
                    skins =
                    [
                        new Skin
                        {
                            // Three lists work together here: `skins` brings costume 1103 into the
                            // player's possession, `cards` puts it on the herald, and `decks`
                            // sends a deck that must come out unchanged. `sn` 5 removes the mail
                            // that held the costume.
                            skinId = 1103,
                            canEquipCardBaseId = Herald,
                            state = 1,
                        },
                    ],
                    cards =
                    [
                        new Card
                        {
                            // Level 2 is what the herald already has, so the costume is the only
                            // difference in the expected text. Compare the `hrskinchange` case:
                            // its card has no level at all, and the herald must still stay at 2+0.
                            cardBaseId = Herald,
                            level = 2,
                            skinId = 1103,
                        },
                    ],
                    decks =
                    [
                        new SimpleDeck
                        {
                            // No `deckNo` is given, so it is 0. One slot with the owned card and
                            // six with card 0 make seven, the same content that deck 0 has after
                            // `Fresh` ("2101:2 0:1 0:1 0:1 0:1 0:1 0:1"). That is why no deck
                            // appears in the expected text. Another card in these slots would add
                            // a "deck 0" entry.
                            hrId = Herald,
                            slots = [new SimpleDeckSlot(Owned), .. Enumerable.Range(0, 6).Select(static _ => new SimpleDeckSlot(0))],
                        },
                    ],
                }
            ),
            "card 1101: 2+0 in 1101 -> 2+0 in 1103; mail 5: ITEM -> none; skin 1103: 0 -> 1"
        ),
        (
            "what nobody asked for: unknown ids, holes and missing lists",
            static p =>
            {
                // These calls go straight to the player and not through `Of`. They share one case,
                // so an exception in one of them ends the whole test, and a change made by one
                // shows up in the common result. A hole in the list must be skipped, and item 5
                // must not become a new entry.
                p.Parse_ResponseItem([null!, new Item { itemId = 5, count = 9 }], true);
                // A missing list must leave the gold, gems and other items as they are. Replies
                // often leave out lists that have nothing to report, as many cases above do.
                p.Parse_ResponseItem(null, true);
                // Card 999 is unknown to the player. It must be dropped and not be added with
                // level 9.
                p.Parse_ResponseCard([null!, Cards(999, 9, 9)]);
                p.Parse_ResponseCardWithReturn(null);
                p.Parse_ResponseChargedItem([null!], Now, true);
                p.Parse_ResponseQuest([null!], Now, false);
                // The rank and the reward boxes stay as the login left them. A missing `PvpInfo`
                // must not be read as one full of zeros.
                p.Parse_ResponsePvpInfo(null);
                p.Parse_ResponseUser(null);
                // Missing is not the same as empty. Without a list the friends Bo and Ada stay,
                // while an empty list does clear, as the `followList` case shows for the follows.
                p.SetFriends(null);
                p.AddFriend(null);
                // The player's two emoticons must also keep their places. This differs from the
                // `emoticonchange` case, where a list of slots moves emoticon 1 out and emoticon 2
                // in.
                p.SetEmoticon([null!, new Emoticon { emoticonId = 999 }]);
                p.SetPlayerIcon([null!, new PlayerIcon { id = 999 }]);
                p.Parse_Skins([null!, new Skin { skinId = 999 }]);
                // Deck 0 exists, so this checks that a missing deck doesn't empty it.
                p.SetDeckByDeckNo(0, null);
                p.SetMode(null);
                // The pass has to stay at season 1 with 20 points today, even though the two
                // numbers next to the missing pass are zero.
                p.SetLumenPass(null, 0, 0, Now);
                p.UpdateTeamCoin([null!]);
                // The player stays in season 2. Compare `Season`, which moves the player to season
                // 3.
                p.SetRankSeasonSchedule(null, Now);
                p.SetEventList(false, null);
                // Replay 9 is in none of the player's lists. An update may only touch a replay
                // that is already there, so the counts stay at zero. The `replayShare` case, in
                // contrast, does add its replay.
                p.UpdateReplayHeader(new ReplayHeader { sn = 9 });
            },
            "nothing"
        ),
    ];

    /// <summary>
    /// Compares the whole text of the changes and not single values. Therefore a new case must name
    /// all its changes, in the order in which `PlayerPicture.Changes` returns them. The present
    /// expectations are sorted by name, for example "gold" before "mail 5" and "mode 202" before
    /// "mode deck 202".
    /// </summary>
    [Fact]
    public void Every_reply_changes_what_it_names_and_nothing_else()
    {
        // Differences are collected, so that one run reports all the cases that went wrong. This
        // holds for wrong texts only: an exception, or the failed assertion in `Of`, ends the test
        // at the first such case.
        List<string> wrong = [];
        foreach ((string command, Action<UserData> merge, string expected) in Replies)
        {
            // Sign in again, so that each reply meets the same data. In the game, `isFristLoginMainUI` is true from the login until the
            // lobby has opened. The tested replies come later.
            GameConfigForGantry.isFristLoginMainUI = true;
            // Must come before the first picture. Otherwise the changes made by the case before
            // would count as this reply's starting point, and "gold: 300 -> 350" would begin with
            // some other number.
            Fresh();
            GameConfigForGantry.isFristLoginMainUI = false;
            // The picture consists of strings, so it keeps the old values while the reply changes
            // the player's own objects. Holding a reference to the player's lists would not do
            // that.
            Dictionary<string, string> before = PlayerPicture.Of(Player);
            // Cases built with `Of` ignore this argument, since `process` finds the player by
            // itself. `friendRemove`, `followDelete` and the last case do use it and call the
            // player's methods directly.
            merge(Player);
            // An entry reads "name: old -> new", with "none" where one side has no such entry.
            // Equal pictures give the word "nothing", which is what the refused replies expect.
            string changes = PlayerPicture.Changes(before, PlayerPicture.Of(Player));
            // Written for passing cases too, so the output can be used to read the actual text
            // when a case is added. The name is padded to 22 characters; longer names are not cut,
            // they only push the text to the right.
            output.WriteLine($"{command, -22} {changes}");
            // An exact comparison, in which spaces count too. An empty old value leaves two spaces
            // before the arrow, as in "events:  -> SPARK_LIMIT_BONUS".
            if (changes != expected)
                wrong.Add($"{command}\n  is      {changes}\n  must be {expected}");
        }
        // One assertion for all cases. Its message puts the actual and the expected text of each
        // wrong case below each other, which makes long entries easy to compare.
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>Values for the fields of replies, by type. Fields of other types are not checked.</summary>
    private static readonly Dictionary<Type, object> Samples = new object[]
    {
        Gold(350),
        new Card[] { Cards(Open, 1, 2) },
        Cards(Open, 1, 2),
        new ChargedItems[] { Coin(0) },
        new AccumulateItems[]
        {
            new() { id = 1500001, count = 9 },
        },
        new Emoticon[] { new() { emoticonId = 6 } },
        new PlayerIcon[] { new() { id = 11 } },
        new Skin[] { new() { skinId = 1102 } },
        new Quest[] { Quests(4, 1, 0) },
        Quests(4, 1, 0),
        new Messages[]
        {
            new() { sn = 6, rewardType = REWARD_TYPE.CARD },
        },
        new Messages { sn = 6, rewardType = REWARD_TYPE.CARD },
        Pvp(point: 205, rank: 3),
        Pass(taken: 120),
        Team("T1", "Lamps"),
        Wish,
        Season,
        new SimpleDeck
        {
            deckNo = 1,
            hrId = 1201,
            mapColor = enumCardColor.RED,
            slots = [new SimpleDeckSlot(Owned)],
        },
        new ModeDeck { modeId = 202, hrId = Herald },
        new Modes[] { new() { id = 202 } },
        new Modes { id = 202 },
        new ShopDaily[]
        {
            new() { slotNo = 1, rewardId = 7 },
        },
        new ShopDaily { slotNo = 1, rewardId = 7 },
        new ShopPackages[]
        {
            new() { id = 4, buyCount = 2 },
        },
        new MatchRewardData[]
        {
            new() { id = 1, point = 2 },
        },
        new Attendance { rewardDay = 4 },
        new EventAttendance { rewardDay = 2 },
    }.ToDictionary(static sample => sample.GetType());

    /// <summary>
    /// Replies whose `process` doesn't store the player's data. After a login other code does that, and `UserInfoResponse` can be the
    /// profile of another player.
    /// </summary>
    private static readonly Type[] Elsewhere = [typeof(LoginResponse), typeof(FirstLoginResponse), typeof(UserInfoResponse)];

    /// <summary>
    /// Fields that are not checked. The client ignores some of them on purpose. The samples for the others change nothing in
    /// <see cref="PlayerPicture"/>.
    /// </summary>
    private static readonly HashSet<string> Unused =
    [
        "SaveDeckResponse.card",
        "SaveHeraldSkinResponse.card",
        "ModeJoinResponse.modeDeckPool",
        "RankerRankResponse.pvp",
        "TeamCardExchangeCompleteResponse.cardExchange",
        "TrainingSaveResponse.lumenPass",
        "TrainingSaveResponse.messages",
        "TrainingSaveResponse.pvp",
    ];

    /// <summary>Fields that the server leaves empty in replies after battles.</summary>
    private static readonly HashSet<string> NeverWon = ["chargedItems", "emoticons", "skins", "icons", "accumulateItems"];

    /// <summary>Finds the replies by reflection, so new commands are included. The fields of the base class are left out.</summary>
    [Fact]
    public void All_data_of_the_player_in_a_reply_is_taken_over()
    {
        // Holds "type.field" names. They have the same form as the entries of `Unused`, so a name
        // from the failure message can be looked up there directly.
        List<string> lost = [];
        // A type needs a public constructor without parameters, because `Activator.CreateInstance`
        // uses it below. `GetFields` returns public fields, inherited ones included. Those
        // declared in `Response` are dropped, but those of `BaseEndResponse` remain and are
        // checked again for each reply derived from it. The field's type must be exactly a key of
        // `Samples`: an `Item[]` field is found by the `Item[]` sample, and a field of a type
        // without a sample is passed over silently.
        foreach (
            Type type in typeof(Response)
                .Assembly.GetTypes()
                .Where(static type =>
                    type.IsSubclassOf(typeof(Response)) && !type.IsAbstract && type.GetConstructor([]) != null && !Elsewhere.Contains(type)
                )
        )
        foreach (
            System.Reflection.FieldInfo field in type.GetFields()
                .Where(static field => Samples.ContainsKey(field.FieldType) && field.DeclaringType != typeof(Response))
        )
        {
            // `Unused` exempts one field of one reply. `NeverWon` goes by the field's name alone,
            // but only for replies derived from `BaseEndResponse`. So `emoticons` is skipped after
            // a battle and still checked in `ShopPackageBuyResponse`. Renaming a reply class or a
            // field makes its entry here useless, and the field is then checked.
            if (
                Unused.Contains($"{type.Name}.{field.Name}")
                || (typeof(BaseEndResponse).IsAssignableFrom(type) && NeverWon.Contains(field.Name))
            )
                continue;
            // The login is repeated for each field and not once for each type, because processing
            // the field before has already changed the player. The flag has to be true during the
            // login and false again before the reply, as in the other test.
            GameConfigForGantry.isFristLoginMainUI = true;
            Fresh();
            GameConfigForGantry.isFristLoginMainUI = false;
            Dictionary<string, string> before = PlayerPicture.Of(Player);
            // All other fields keep their default values, so `process` must cope with a reply in
            // which almost everything is missing. An exception there fails the test at once.
            Response reply = (Response)Activator.CreateInstance(type)!;
            // Must be set before `process`, since the samples contain times around `Now`.
            // `Season`, for instance, ends 900 after it, and `Pass` has a timestamp 10 before it.
            reply._now = Now;
            // A sample is useful only if it differs from what the player has after `Fresh`.
            // `Gold(350)` shows because the player has 300, whereas `Gold(300)` would report the
            // field as lost although it was stored. For the same reason the samples for `PvpInfo`
            // and the pass don't use the default arguments. The same sample object goes into every
            // reply with a field of this type.
            field.SetValue(reply, Samples[field.FieldType]);
            reply.process("");
            // Asks only whether anything changed at all. What exactly has to change is written
            // down in `Replies`, so a new command needs a case there as well.
            if (PlayerPicture.Changes(before, PlayerPicture.Of(Player)) == "nothing")
                lost.Add($"{type.Name}.{field.Name}");
        }
        // The usual ways out of a failure are to store the field in the reply's `process`, or to
        // list it in `Unused` if it is ignored on purpose.
        Assert.True(lost.Count == 0, "The player never gets: " + string.Join(", ", lost));
    }

    /// <summary>
    /// Brings the shared player back to the state from which the expectations start: 300 gold, 100
    /// gems, 40 sparks, rank 2, season 2, the team Lanterns with two members. The order matters:
    /// first the old data is removed, then the login fills in the new data, then the shop gets its
    /// product. Changing the login data changes the left side of the expected texts.
    /// </summary>
    private static void Fresh()
    {
        Player.OnRestart();
        // This and the next tables are emptied so that nothing from the reply before survives. The
        // `questrefresh` case, for example, adds a quest in slot 4 and expects none there
        // beforehand, and several cases expect "wish of 7: none" although the one before has just
        // stored that wish.
        Player.questTable.Clear();
        Player.chargedItemTable.Clear();
        Player.AccumulateItems.Clear();
        Player.cardExchanges.Clear();
        // Cases that store a deck for mode 202 expect "none" on the left side. Several of them do
        // this, so the deck must be gone each time.
        Player.modeDecks = null;
        Player.rankSeasonSchedule = null;
        // Gives "ranking: 0 to 0", from which the replies after battles go to "90 to 80".
        Player.Parse_ResponseRanking(0, 0);
        Player.PreProcessLogin();
        // Fills the player with the data that the expected texts start from. Clearing the tables
        // after this call would delete what the login has just stored.
        Login(Player, Reply());
        // The products belong to `ShopManager` and not to the player, so the calls above are not
        // enough for them. The `shopPackageList` case makes product 4 follow product 3; without
        // this line the next case would not find it as "alone" again.
        ShopManager.Instance.Parse_ResponseShopPackageList([new ShopPackageList { id = 4 }]);
    }

    /// <summary>
    /// Turns a reply into a step for the table. The reply comes as a function, so it is built when
    /// the case runs and not while the static fields are being set up. The argument of the returned
    /// action is ignored, because `process` reaches the player without it.
    /// </summary>
    private static Action<UserData> Of(Func<Response> reply) =>
        _ =>
        {
            Response made = reply();
            // Also a rule for the cases with an `_error`: codes such as 1324 for
            // `GameStartResponse` or 1291 for `TeamJoinResponse` must count as success, so that
            // `process` gets to handle them. A reply that isn't successful ends the test here.
            Assert.True(made.IsSuccess());
            made.process("");
        };

    /// <summary>Fills fields that the replies after battles have in common.</summary>
    private static BaseEndResponse Ended(BaseEndResponse end)
    {
        end._now = Now;
        // Keeps a user that the case has set. `TutorialClearResponse` brings `User(2)` and expects
        // "tutorials: 1 -> 1 2". The other battles get `User(1)`, a tutorial that the player has
        // already finished, and so show no change.
        end.user ??= User(1);
        (end.prevRanking, end.newRanking) = (90, 80);
        // One more win than after `Fresh`, with rank 3 and 205 points. In the expected texts the
        // win completes box 2 and starts box 3. Together with the new rank, card 1101 goes to
        // level 3 and cards 2207 and 2405 are unlocked.
        end.pvp = Pvp(wins: 3, rank: 3, point: 205);
        // 52 is the new total and not the number won: the expected text is "sparks: 40 -> 52", not
        // 92.
        end.items = [new Item { itemId = UserData.PassPointItemId, count = 52 }];
        // Equal to the pass that the player already has, so no "pass" entry may appear after a
        // battle.
        end.lumenPass = Pass();
        // Quest 1 in slot 3 goes from 2 to 3. It isn't marked as received, so "done" is missing
        // from the expected text.
        end.quests = [Quests(3, 1, 3)];
        return end;
    }

    /// <summary>
    /// The name and the seven deck slots are those of the player after `Fresh`, so storing this
    /// user shows only the tutorial. A finished tutorial is added to the others: `User(2)` leads to
    /// "1 2", not to "2".
    /// </summary>
    private static User User(int tutorial) =>
        new()
        {
            uid = 7,
            nick = "Ottoline",
            deckSlots = 7,
            tutorials = [new K.HTTP.Tutorial { id = tutorial }],
        };

    /// <summary>
    /// Without arguments this is the player's present pass, shown as "1, taken 0, today 20".
    /// `taken: 120` changes only the middle part. `bought: 1` names the season of the purchase, the
    /// same as the joined one, and gives "1 bought".
    /// </summary>
    private static K.HTTP.LumenPass Pass(int taken = 0, int bought = 0) =>
        new()
        {
            joinSeasonId = 1,
            buyPassSeasonId = bought,
            freeReward = taken,
            dailyPassPoint = 20,
            dailyPassPointTimestamp = Now - 10,
        };

    /// <summary>
    /// Has one member, while the player's team has two. So even a team with the old name is visible
    /// when it is stored: "Lanterns (2) -&gt; Lanterns (1)". The tag T1 is the player's own team.
    /// `TeamInfoResponse` with T2 must change nothing, but creating or joining T2 does replace the
    /// team.
    /// </summary>
    private static Team Team(string tag, string name) =>
        new()
        {
            tag = tag,
            name = name,
            members = [new TeamMember { uid = 7 }],
        };

    /// <summary>
    /// A wish of the player, who has uid 7, for card 2101. The property builds a new object on each
    /// access, so the cases in `Replies` don't share one.
    /// </summary>
    private static CardExchange Wish =>
        new()
        {
            uid = 7,
            receiveCardId = Owned,
            state = CardExchangeState.PROCEED_EXCHANGE,
        };

    /// <summary>
    /// One season after the player's season 2, and with its end still 900 ahead of `Now`. The "new"
    /// in the text of `rankerList` comes from `newSeason`; `rankerReward` sends the same schedule
    /// without it and expects just "3".
    /// </summary>
    private static RankSeasonSchedule Season => new() { curSeasonKey = 3, nextSeasonKey = (int)Now + 900 };

    /// <summary>
    /// The coin appears as "charged 1400001" in the expected texts, and the player has 1 after
    /// `Fresh`. `Coin(0)` therefore shows up as "1 -&gt; 0". The time of the charge is `Now`, so no
    /// time has passed since then.
    /// </summary>
    private static ChargedItems Coin(int count) =>
        new()
        {
            chargerId = UserData.ResetCoinId,
            count = count,
            chargeTimestamp = Now,
        };

    /// <summary>
    /// The count is the new total, as with `Gold`: after a purchase for 20 gems the reply says 80,
    /// and the text is "gems: 100 -&gt; 80".
    /// </summary>
    private static Item[] Gems(int count) => [new Item { itemId = UserData.GemItemId, count = count }];

    /// <summary>
    /// The player has 300 after `Fresh`, so `Gold(300)` would show no change. `Gold(0)` is a real
    /// value and must be stored as "300 -&gt; 0"; it must not be skipped as missing.
    /// </summary>
    private static Item[] Gold(int count) => [new Item { itemId = UserData.GoldItemId, count = count }];

    /// <summary>
    /// Level and copies replace the old values: `Cards(Owned, 3, 0)` turns 2+4 into 3+0, and
    /// nothing is added up. An unlocked card that the player doesn't have yet goes from "Unlock" to
    /// "1+2". The `teamQuit` case is different: it sends the owned card as 1+0 and expects the card
    /// to stay as it is.
    /// </summary>
    private static Card Cards(int id, int level, int count) =>
        new()
        {
            cardBaseId = id,
            level = level,
            count = count,
        };

    /// <summary>
    /// Leaves `received` false. The cases that collect a reward need it to be true and therefore
    /// build their quest themselves.
    /// </summary>
    private static Quest Quests(int slot, int id, int count) =>
        new()
        {
            slotNo = slot,
            id = id,
            count = count,
        };

    /// <summary>
    /// The defaults describe the player after `Fresh`, so `rankerReward` can pass `Pvp()` and
    /// expect no change of rank or boxes. With 2 wins box 2 is "Playing", with 3 it is "Complete".
    /// The expectations read `opens` like bits: 1 means that box 1 is taken, 3 means boxes 1 and 2.
    /// As a count, 3 would include box 3, which is still "Playing" in the `matchRewardGet` case.
    /// `rank` also sets the best rank, so both move together.
    /// </summary>
    private static PvpInfo Pvp(int wins = 2, int opens = 1, int rank = 2, int point = 120, int title = 100) =>
        new()
        {
            seasonRank = rank,
            topRank = rank,
            seasonTier = 1,
            seasonPoint = point,
            rewardWins = wins,
            rewardOpens = opens,
            totalWinCount = wins,
            titleReward = title,
        };
}
