/*
 * Drives a running game client against a test server through a fixed chain of actions, and checks
 * that the data and lobby texts held by the client equal those it has after signing in again. The
 * chain is ordered: many actions use a team, friend, letter or arena that an earlier one has left
 * behind. Player commands go through `Ask`, which asserts success and notes the command, while
 * deeds of others go through `ServerActions`. Each batch ends with a snapshot, a new sign-in and a
 * second snapshot. At the end, the noted commands are checked against those the server knows. A
 * separate test moves the server's clock and checks two times in the game.
 */
extern alias home;
using Gantry;
using K.HTTP;
using K.Logic;
using RuneClash.Net;
using RuneClash.Tests.Live;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>
/// Both the server and the game keep the player's data. Whatever the player or others do, the game must then know and show the same as
/// after a new sign-in.
/// </summary>
public sealed partial class KeptTwiceTests : ServerTest
{
    /// <summary>The game signs in again after this number of actions. Doing so after each one would take too long.</summary>
    private const int DeedsAtOnce = 16;

    /// <summary>On this Friday the draft, sealed and standard arenas are open.</summary>
    private static readonly DateTimeOffset Friday = new(2031, 3, 28, 12, 0, 0, TimeSpan.Zero);

    /// <summary>Commands that `Ask` has sent.</summary>
    private static readonly HashSet<string> asked = [];

    /// <summary>Actions of the player by the name of their command, and actions of others.</summary>
    private static readonly (string Name, Action Do)[] Deeds =
    [
        ("nickchange", static () => Ask<NickChangeResponse>(new NickChangeRequest { nick = "Ottilie" })),
        (
            "ChangeIcon",
            static () =>
                Ask<ChangePlayerIconResponse>(new ChangePlayerIconRequest(Player.playerIcons.Find(static icon => icon.state == 1)!.id))
        ),
        ("progressSave", static () => Player.SetContentPref(ContentPrefsKey.TEAM_SHOP_TAB_FIRST_OPEN, true)),
        (
            "attendancerewardget",
            static () =>
            {
                // `Act` returns only when requests and chat have been quiet for a while, so the
                // refresh below already meets the server state that the two claims need.
                Act("GiveDay");
                Ask<AttendanceRefreshResponse>(new AttendanceRefreshRequest());
                Ask<EventAttendanceRewardGetResponse>(new EventAttendanceRewardGetRequest());
                Ask<AttendanceRewardGetResponse>(new AttendanceRewardGetRequest());
            }
        ),
        ("AttendanceRefresh", static () => Ask<AttendanceRefreshResponse>(new AttendanceRefreshRequest())),
        ("couponUse", static () => Ask<CouponUseResponse>(new CouponUseRequest("WARMSAUCER"))),
        (
            "cardupgrade",
            static () =>
                Ask<CardUpgradeResponse>(
                    new CardUpgradeRequest(Player.cards!.First(static card => Player.CanRaise(card.cardBaseId)).cardBaseId, false)
                )
        ),
        (
            "decksave",
            static () =>
                Ask<SaveDeckResponse>(
                    new SaveDeckRequest(deckNo: 1, Player.decks![0].hrId, hrSkinId: 0, Player.decks[0].slots!, mapColor: 0)
                )
        ),
        ("deckselect", static () => Ask<SelectDeckResponse>(new SelectDeckRequest(0))),
        ("hrskinchange", static () => Ask<SaveHeraldSkinResponse>(new SaveHeraldSkinRequest(1101, 1103))),
        (
            "emoticonchange",
            static () =>
                Ask<EmoticonChangeResponse>(
                    new EmoticonChangeRequest([
                        .. Player.emoticons.Where(static own => own.state > 0).TakeLast(5).Select(static own => own.emoticonId),
                    ])
                )
        ),
        (
            "matchRewardGet",
            static () =>
            {
                // The boxes are filled on the server first, because the loop below claims until
                // the game itself reports the maximum.
                Act("FillBoxes");
                Ask<RankerListResponse>(new RankerListRequest());
                // A claim that the server refuses can't make this loop endless: `Ask` asserts
                // success each time, so the test fails at the first refusal.
                while (!Player.IsMatchRewardGetMax())
                    Ask<MatchRewardGetResponse>(new MatchRewardGetRequest());
                // The reset follows the loop, so it is sent only once the game counts all claims
                // as made.
                Ask<MatchRewardResetResponse>(new MatchRewardResetRequest());
            }
        ),
        ("rankpointrewardget", static () => Ask<RankPointRewardGetResponse>(new RankPointRewardRequest())),
        ("titleRewardGet", static () => Ask<TitleRewardGetResponse>(new TitleRewardGetRequest())),
        (
            "messageRead",
            static () =>
            {
                // The letter with the ticket is created on the server, then the refresh is sent,
                // and only then is the letter looked up by its reward type. `First` throws if the
                // game has no such letter by that time.
                Act("SendTicket");
                Ask<RefreshResponse>(new RefreshRequest());
                Ask<MessageReadResponse>(
                    new MessageReadRequest(
                        Player.m_messageDic.Values.First(static letter => letter.rewardType == REWARD_TYPE.SELECT_TICKET).sn,
                        selectionType: 2,
                        selectionId: 2108,
                        selectionAmount: 3
                    )
                );
            }
        ),
        (
            "messagereadmultiple",
            static () => Ask<MessagereadmultipleResponse>(new MessagereadmultipleRequest([.. Player.m_messageDic.Keys]))
        ),
        ("questrewardget", static () => Ask<QuestRewardGetResponse>(new QuestRewardGetRequest(1))),
        ("questreset", static () => Ask<QuestResetResponse>(new QuestResetRequest(2))),
        ("questrefresh", static () => Ask<QuestRefreshResponse>(new QuestRefreshRequest())),
        ("lumenpassbuypass", static () => Ask<LumenPassBuyPassResponse>(new LumenPassBuyPassRequest())),
        (
            "lumenpassbuypoint",
            static () =>
                Ask<LumenPassBuyPointResponse>(
                    new LumenPassBuyPointRequest(
                        ShopManager.Instance.GetShopPackageList(Player.CurrentLumenPass.point_shop_id)!.rewardCount
                    )
                )
        ),
        ("lumenpassreward", static () => Ask<LumenPassRewardResponse>(new LumenPassRewardRequest(1))),
        ("lumenpassrewardall", static () => Ask<LumenPassRewardAllResponse>(new LumenPassRewardAllRequest(true))),
        ("lumenpassseasonrefresh", static () => Ask<LumenPassSeasonRefreshResponse>(new LumenPassSeasonRefreshRequest())),
        ("rankerList", static () => Ask<RankerListResponse>(new RankerListRequest())),
        ("rankerRank", static () => Ask<RankerRankResponse>(new RankerRankRequest())),
        ("shopDailyRefresh", static () => Ask<ShopDailyRefreshResponse>(new ShopDailyRefreshRequest())),
        (
            "shopDailyBuy",
            static () =>
            {
                // Only a card that is still unsold will do. `First` throws if the daily shop has
                // none, so this action must come before anything that would buy up the cards.
                ShopDaily place = ShopManager.Instance.ShopDailys.First(static place =>
                    !place.isPurchased && place.rewardType == REWARD_TYPE.CARD
                );
                // The price comes from the package with the id `dailyShopId`, not from the slot
                // itself. The request repeats slot, reward and price as the game knows them.
                ShopPackageList price = ShopManager.Instance.GetShopPackageList(place.dailyShopId)!;
                Ask<ShopDailyBuyResponse>(
                    new ShopDailyBuyRequest(
                        place.slotNo,
                        (int)place.rewardType,
                        place.rewardId,
                        price.priceItemTableItemCode,
                        price.priceValue
                    )
                );
            }
        ),
        ("shopDailyReset", static () => Ask<ShopDailyResetResponse>(new ShopDailyResetRequest())),
        (
            "shopPackageBuy, a Herald",
            static () =>
                Buy(
                    ShopManager
                        .Instance.GetShopDataList(K.Shop.CATEGORY_TYPE.HR)
                        .First(static offer => offer.GetSaleStatus() == K.Shop.Shop_SaleButtonStatus.SELL)
                        .id
                )
        ),
        ("shopPackageBuy, the offer for a rank", static () => Buy(ShopManager.Instance.Offers.First().id)),
        ("shopPackageBuy, a link of a chain", static () => Buy(2101711)),
        ("shopPackageList", static () => Ask<ShopPackageListResponse>(new ShopPackageListRequest())),
        ("gamepvpend", static () => Fight<PvpEndResponse>(new PvpEndRequest(), "Win")),
        ("gameaiend", static () => Fight<AIEndResponse>(new AIEndRequest(), "Lose")),
        (
            "follow",
            static () =>
            {
                // The wait is for the friend to appear in the game's table, not just for quiet,
                // since the next line takes its key from there. The count must be exactly 1, so
                // the player may not have friends before this action.
                ServerActions.Do("Befriend", Player.userId);
                Until(static () => Player.friendTable.Count == 1);
                Ask<FollowAddResponse>(new FollowAddRequest(Player.friendTable.Keys.First()));
            }
        ),
        ("friendList", static () => Ask<FriendListResponse>(new FriendListRequest())),
        ("followList", static () => Ask<FollowingListResponse>(new FollowingListRequest())),
        (
            "unfriended",
            static () =>
            {
                // Ends the friendship that `follow` began, and waits until the game has noticed.
                // The later `followDelete` still needs an entry in the follow table, which is a
                // separate one.
                ServerActions.Do("Unfriend", Player.userId);
                Until(static () => Player.friendTable.Count == 0);
            }
        ),
        (
            "teamCreate",
            static () =>
                Ask<TeamCreateResponse>(
                    new TeamCreateRequest("Saucers", isPublic: true, country: "DE", rankLimit: 0, sticker: 1, lang: 0, useGem: false)
                )
        ),
        ("teamNotice", static () => Ask<TeamNoticeResponse>(new TeamNoticeRequest(Player.PlayerTeamTag, "Bring cake"))),
        ("teamSetting", static () => Ask<TeamSettingReponse>(new TeamSettingRequest(sticker: 3, isPublic: false, rankLimit: 2))),
        ("teamNameChange", static () => Ask<TeamNameChangeResponse>(new TeamNameChangeRequest("Cups"))),
        ("somebody asks to be let in", static () => ServerActions.Do("AskToBeLetIn", Player.userId)),
        (
            "teamJoinRequestAccept",
            static () =>
            {
                // Relies on the action before it, in which somebody asks to be let in. With no
                // request waiting, the index 0 below would fail.
                TeamJoinRequestListResponse list = Ask<TeamJoinRequestListResponse>(new TeamJoinRequestListRequest());
                Ask<TeamJoinRequestAcceptResponse>(new TeamJoinRequestAcceptRequest(list.list![0].uid, true));
            }
        ),
        (
            "teamKick",
            static () =>
                Ask<TeamKickResponse>(
                    new TeamKickRequest(
                        Player.PlayerTeamTag,
                        Player.PlayerTeam!.members.Find(static member => member.uid != Player.userId)!.uid
                    )
                )
        ),
        ("teamDestroy", static () => Ask<TeamDestroyResponse>(new TeamDestroyRequest())),
        (
            "friendAdd",
            static () =>
            {
                // The sequence ends with a friendship, because `friendRemove` comes next and takes
                // the first friend from the table. As `Act` waits each time, the game gets the
                // news of one step before the next step begins.
                Act("Befriend");
                Act("Unfriend");
                Act("Befriend");
            }
        ),
        (
            "friendRemove",
            static () =>
            {
                // The id is read once, before the request, and then serves both the server and the
                // game's own table.
                long friend = Player.friendTable.Keys.First();
                Ask<FriendRemoveResponse>(new FriendRemoveRequest(friend));
                // `Ask` does no more with the reply than check and return it, so the game's table
                // is changed by this call, and only after the server has agreed.
                Player.RemoveFriend(friend);
            }
        ),
        (
            "followDelete",
            static () =>
            {
                // Same order as for a friend: read the id, let the server agree, then remove the
                // entry from the game's table.
                long followed = Player.followTable.Keys.First();
                Ask<FollowRemoveResponse>(new FollowRemoveRequest(followed));
                Player.RemoveFollow(followed);
            }
        ),
        (
            "rankerReward",
            static () =>
            {
                // The season must be over on the server before the list is requested, and the
                // reward is claimed last.
                Act("EndSeason");
                Ask<RankerListResponse>(new RankerListRequest());
                Ask<RankerRewardResponse>(new RankerRewardRequest());
            }
        ),
        (
            "BillingVerifyPU",
            static () =>
            {
                // Picks a product that is marked as `isIAP` and has a `purchaseMaxCount` of 0.
                // `First` throws if the shop has none.
                ShopPackageList product = ShopManager.Instance.Packages.First(static product =>
                    product is { isIAP: true, purchaseMaxCount: 0 }
                );
                // Opening the purchase yields `vlresponse`, which the verification below must hand
                // back, so the two requests can't be swapped or sent alone.
                BillingInitializeResponse opened = Ask<BillingInitializeResponse>(
                    new BillingInitializeRequest(product.itemID, product.id, 0)
                );
                Ask<BillingVerifyPUResponse>(new BillingVerifyPURequest(opened.vlresponse));
            }
        ),
        ("cardtrainingend", static () => Ask<TrainingSaveResponse>(new TrainingSaveRequest(Player.trainingCards[0].cardBaseId, 1))),
        ("friendProfile", static () => Ask<UserInfoResponse>(new UserInfoRequest(Player.userId))),
        ("friendInvite", static () => Ask<FriendInviteResponse>(new FriendInviteRequest())),
        ("rankerHrList", static () => Ask<RankerHrListResponse>(new RankerHrListRequest(0, 0, 1101))),
        ("rankerteamlist", static () => Ask<RankerTeamListResponse>(new RankerTeamListRequest())),
        ("houseCode", static () => Ask<HouseCodeResponse>(new HouseCodeRequest())),
        ("refresh", static () => Ask<RefreshResponse>(new RefreshRequest())),
        ("gameStart", static () => Ask<GameStartResponse>(new GameStartRequest())),
        ("gameFriendlyEnd", static () => Ask<FriendlyMatchEndResponse>(new FriendlyMatchEndRequest())),
        (
            "modeJoin",
            static () =>
                Ask<ModeJoinResponse>(
                    new ModeJoinRequest(
                        Player
                            .arenaModeDatas.Find(static mode => mode.m_Table!.MODE_ID == (int)K.NetworkPackets.GAME_TYPE.Arena_standard)!
                            .m_Info!.seasonId
                    )
                )
        ),
        ("gameModeEnd", static () => Fight<GameModeEndResponse>(new GameModeEndRequest(), "WinArena")),
        ("modeWinReward", static () => Ask<ModeWinRewardResponse>(new ModeWinRewardRequest())),
        (
            "modeReward",
            static () =>
            {
                // The arena is ended on the server, then the game reports the end and asks for the
                // reward. This goes through `Ask` and not `Fight`, so no battle result is prepared
                // here.
                Act("EndArena");
                Ask<GameModeEndResponse>(new GameModeEndRequest());
                Ask<ModeRewardResponse>(new ModeReward());
            }
        ),
        ("BillingVerifyRM", static () => Ask<BillingVerifyRMResponse>(new BillingVerifyRMRequest())),
        ("tutorialSave", static () => Ask<TutorialSaveResponse>(new TutorialSaveRequest(DB.Instance.tutorialTable.Keys.First()))),
        (
            "modeDeckSave",
            static () =>
            {
                // Joining the sealed arena comes first because the deck below is built from
                // `modeDeckPool`, which is read only after the reply.
                Ask<ModeJoinResponse>(
                    new ModeJoinRequest(
                        Player
                            .arenaModeDatas.Find(static mode => mode.m_Table!.MODE_ID == (int)K.NetworkPackets.GAME_TYPE.Arena_sealed)!
                            .m_Info!.seasonId
                    )
                );
                // The pool is copied to plain card ids, which are then split by `IsHRCard`: the
                // first HR card leads the deck, and the first seven others fill the slots. From 2
                // HR cards and 30 others, for example, 1 and 7 are used. A pool without an HR card
                // makes `First` throw, while fewer than seven others just give a shorter deck.
                int[] pool = [.. Player.modeDeckPool!.Select(static card => card.cardBaseId)];
                Ask<SaveModeDeckResponse>(
                    new SaveModeDeckRequest(
                        deckNo: 0,
                        pool.First(UserData.IsHRCard),
                        [
                            .. pool.Where(static card => !UserData.IsHRCard(card))
                                .Take(7)
                                .Select(static card => new K.NetworkPackets.DeckSlot { cardBaseId = card }),
                        ]
                    )
                );
            }
        ),
        ("somebody founds a team", static () => Act("Found")),
        (
            "teamJoinRequest",
            static () =>
            {
                // Needs the team from the action before. `Close` runs before the player's request,
                // and the next action then lets the player in.
                Act("Close");
                // The first hit of the search is used for both requests below: its tag for the
                // team's info, its id for the request to join.
                TeamSearchResponse found = Ask<TeamSearchResponse>(new TeamSearchRequest("Kilns"));
                Ask<TeamInfoResponse>(new TeamInfoRequest(found.teams![0].tag));
                Ask<TeamJoinRequestResponse>(new TeamJoinRequestRequest(found.teams[0].id));
            }
        ),
        ("the player is accepted into the team", static () => Act("LetIn")),
        ("a new member", static () => Act("Join")),
        ("the team has another name", static () => Act("Rename")),
        ("the team has a new notice", static () => Act("WriteNotice")),
        ("a member asks for a card", static () => Act("RequestCard")),
        (
            "cardExchangeAccept",
            static () =>
            {
                // The list of card exchanges is requested first, since the next line takes entry 0
                // of what the game holds. That entry comes from the member who asked for a card in
                // the action before.
                Ask<TeamCardExchangeInfoResponse>(new TeamCardExchangeInfoRequest());
                Ask<TeamCardExchangeAcceptReseponse>(new TeamCardExchangeAcceptRequest(Player.cardExchanges[0].uid));
            }
        ),
        ("cardExchangeRequest", static () => Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(FirstCard))),
        ("the player gets the card that he has asked for", static () => Act("GiveCard")),
        ("cardExchangeComplete", static () => Ask<TeamCardExchangeCompleteResponse>(new TeamCardExchangeCompleteRequest())),
        ("a member buys the pass", static () => Act("BuyPass")),
        (
            "teamBuyPassReward",
            static () =>
                Ask<TeamBuyPassRewardResponse>(
                    new TeamBuyPassRewardRequest(Player.PlayerTeam!.members.Find(static member => member.nick == "Di")!.uid)
                )
        ),
        (
            "teamCardShopTrade",
            static () =>
            {
                // Slot and id are taken from a fresh reply, so the trade names an offer that the
                // server has just listed.
                TeamCardShopCard offer = Ask<TeamCardShopListResponse>(new TeamCardShopListRequest()).teamCardShop!.list![0];
                Ask<TeamCardShopTradeResponse>(new TeamCardShopTradeRequest(offer.slotNo, offer.id));
            }
        ),
        ("teamList", static () => Ask<TeamListResponse>(new TeamListRequest())),
        ("teamMissionRewardCheck", static () => Ask<TeamMissionRewardCheckResponse>(new TeamMissionRewardCheckRequest())),
        (
            "teamMissionRewardGet",
            static () =>
            {
                // The mission is ended on the server first, so that there is a reward to claim.
                Act("EndMission");
                Ask<TeamMissionRewardGetResponse>(new TeamMissionRewardGetRequest());
            }
        ),
        ("the player becomes master of the team", static () => Act("Promote")),
        (
            "teamPromote",
            static () =>
                Ask<TeamPromoteResponse>(
                    new TeamPromoteRequest(
                        Player.PlayerTeamTag,
                        Player.PlayerTeam!.members.Find(static member => member.nick == "Bo")!.uid,
                        TeamHelper.TEAM_CLEARANCE_MASTER
                    )
                )
        ),
        ("a member leaves", static () => Act("Leave")),
        (
            "the player leaves before he has taken the card that he has asked for",
            static () =>
            {
                // No `TeamCardExchangeCompleteRequest` follows the gift, so the card is still
                // waiting when the next action removes the player from the team. Keep the two
                // actions next to each other.
                Act("Join");
                Act("AllowCardRequest");
                Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(FirstCard));
                Act("GiveCard");
            }
        ),
        ("the player is removed from the team", static () => Act("Kick")),
    ];

    /// <summary>
    /// Data that may differ after a new sign-in, with the reason. A key is the beginning of a path. If the key contains a space, the path
    /// must also contain the text after it.
    /// </summary>
    private static readonly Dictionary<string, string> Different = new()
    {
        ["player.sid"] = "each sign-in has its own",
        ["player.PreviousLoginTime"] = "the time of the former sign-in",
        ["player.toldMail"] = "each sign-in announces new mail again",
        // The window with the result of a battle counts up from former values.
        ["player.m_PvpInfo_Bef"] = "the results start to count there",
        ["player.modes_Bef"] = "the results start to count there",
        ["player.goldItem_Bef"] = "logs contain the former amount",
        ["player.gemItem_Bef"] = "logs contain the former amount",
        ["player.freeGemItem_Bef"] = "logs contain the former amount",
        ["player.paidGemItem_Bef"] = "logs contain the former amount",
        ["player.lumenPassPointItem_Bef"] = "the results start to count there",
        ["player.cachedLumenPassDailyPoint"] = "the results start to count there",
        ["player.prevQuestTable"] = "the lobby shows the progress of the last battle",
        ["player.m_LastHr"] = "the Herald of the last battle",
        ["player.m_LastModeInfo"] = "the arena counts up from there",
        ["player.matchRewardDirectList"] = "an opened box is shown only once",
        ["player.RankChangeNoticeFlag"] = "the lobby resets these flags",
        ["player.lumenPass.current.battle_daily_point_limit"] = "sent at the end of a battle",
        ["player.user.nick"] = "windows read the player's own name",
        ["player.user.iconId"] = "windows read the player's own picture",
        ["player.user.deckNo"] = "windows read the number of the deck in use",
        ["player.isChangedFriendList"] = "the list is requested once more than necessary",
        ["player.curModeData.serverTime"] = "time of the request",
        ["player.curModeData.recvTime"] = "time of the request",
        ["player.arenaModeDatas .recvTime"] = "time of the request",
        // The game requests the next four only when it needs them, so they can be out of date.
        ["player.cardExchanges"] = "requested by the page for card exchange, and for the player's own request after a lost connection",
        ["player.m_PlayerTeam.notice"] = "the chat tells of a new notice, and the page that shows it requests it",
        ["player.m_PlayerTeam.members"] = "a member's game tells the others when he buys the pass",
        ["mission"] = "requested by the team's window",
        ["TcpUserInfoManager"] = "comes with the connection to the chat, not with the sign-in",
        ["TeamChatManager"] = "comes with the connection to the chat, not with the sign-in",
        ["lobby /unlock/"] = "the animation of an opened lock plays only once",
        ["lobby /stand/"] = "Heralds that were shown there before are only hidden",
    };

    /// <summary>Commands that the test doesn't send itself, with the reason.</summary>
    private static readonly HashSet<string> Elsewhere =
    [
        // sent before there is a session
        "channelaccountinfo",
        "loginpre",
        "login",
        "firstLogin",
        // changes only which computers can use the account
        "houseCodeUse",
        "houseCodeEnd",
        // changes no data that the reply to a sign-in contains
        "teamInvite",
        "teamInviteLink",
        "teamInviteMass",
        "teamJoinMyRequestList",
        "teamJoinRequestCancel",
        "teamMyClearance",
        "gameObserveStart",
        "gameObserveEnd",
        "replayEnd",
        // changes the same data as an action in `Deeds`
        "friendAdd",
        "teamJoin",
        "teamQuit",
        "cardExchangeCancel",
        // sent by the game itself
        "progressSave",
        "modeList",
        // needs a recorded battle, and this test has none
        "replaylist",
        "replaySearch",
        "replaydownload",
        "replayShare",
        "replayLike",
    ];

    /// <summary>
    /// Found anew at each use, so it follows the cards the player has at that moment. HR cards are
    /// skipped, and `First` throws if no other card is owned.
    /// </summary>
    private static int FirstCard =>
        Player.cards!.First(static card => card.state == (int)CardDataState.Own && !UserData.IsHRCard(card.cardBaseId)).cardBaseId;

    /// <summary>
    /// Differences are collected in `wrong` and asserted at the end, so that one run lists them
    /// all. A refused command, in contrast, ends the test at once in `Ask`.
    /// </summary>
    [Fact]
    public void After_every_action_the_game_knows_the_same_as_after_a_new_sign_in()
    {
        ArriveRich();
        List<string> wrong = [];
        // `Chunk` keeps the order, and its last batch may be shorter: 90 actions give five batches
        // of 16 and one of 10, so six new sign-ins. Later batches build on what earlier ones
        // stored. A friend made by `friendAdd`, the 48th, must outlive the sign-in to be removed
        // by the 49th. Adding an action shifts these borders.
        foreach ((string Name, Action Do)[] some in Deeds.Chunk(DeedsAtOnce))
        {
            foreach ((_, Action deed) in some)
            {
                // Replies and news from the former action must have arrived, because many actions
                // read ids from the game's data when they run.
                Wait();
                deed();
            }
            // The wait in the loop comes before each action, so the last one of the batch needs
            // its own.
            Wait();
            BurnTickets();
            // Open a window and return to the lobby, so that it shows its state anew.
            SceneLobby.ShowEventListUI();
            Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupEventList>);
            BackToLobby();
            // This snapshot must be complete, lobby included, before the game is begun anew, since
            // both parts are read from the running game.
            SortedDictionary<string, string> held = Everything.Known();
            Look(held);
            Store.Save();
            BeginAnew();
            // `Arrive` returns the data as it was before the lobby opened, and `Look` adds the
            // lobby's widgets once it is there.
            SortedDictionary<string, string> told = Arrive();
            BackToLobby();
            Look(told);
            // The union of both key sets also finds a path that only one side has. Its missing
            // value is reported as "none": a path with the value 3 before and no entry later reads
            // "is 3, and none after a new sign-in". The message names the first and last action of
            // the batch, as the comparison can't tell which one in between is to blame.
            foreach (string path in held.Keys.Union(told.Keys))
            {
                string before = held.GetValueOrDefault(path, "none");
                string after = told.GetValueOrDefault(path, "none");
                if (before != after && !MayDiffer(path))
                    wrong.Add($"{some[0].Name} … {some[^1].Name}: {path} is {before}, and {after} after a new sign-in");
            }
        }
        // Guards completeness: a command that the server knows must have been sent through `Ask`
        // or be listed in `Elsewhere`. The names in `Deeds` don't count, only the `_command` of
        // requests sent. Strings are compared exactly, so upper and lower case matter in
        // `Elsewhere`.
        wrong.AddRange(
            home::RuneClash
                .HomeServer.GameApi.Known.Except(asked)
                .Except(Elsewhere)
                .Select(static command => $"{command} was not tried: add it to Deeds or Elsewhere")
        );
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));

        static bool MayDiffer(string path) => Different.Keys.Select(static key => key.Split(' ')).Any(parts => Fits(path, parts));

        // The key `player.arenaModeDatas .recvTime` becomes two parts, so a path must start with
        // the first and contain the second. A key without a space has one part, which is then both
        // first and last, and the second check holds whenever the first does. The prefix is plain
        // text and need not end at a dot, so a short key excuses more paths than a long one.
        static bool Fits(string path, string[] parts) =>
            path.StartsWith(parts[0], StringComparison.Ordinal) && path.Contains(parts[^1], StringComparison.Ordinal);
    }

    /// <summary>The server's clock is ten days wrong and then corrected, without a new sign-in.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(-10)]
    public void Countdowns_are_right_after_the_servers_clock_was_corrected(int days)
    {
        // Seconds by which the times may be off, as real time passes between setting the clock and
        // reading the values.
        const int Tolerance = 60;
        // The clock starts at 16 March. With `days` at 10 it then jumps forward to 26 March (12 -
        // 10 = 2 days before the Friday), and with -10 back to 6 March (22 days before).
        SetClock(Friday - TimeSpan.FromDays(12));
        Begin();
        GoToLobby();
        SetClock(Friday - TimeSpan.FromDays(12 - days));
        // This request is the only one the test sends after the jump, so its reply has to be
        // enough for the game to correct its time.
        Ask<RefreshResponse>(new RefreshRequest());
        Steps(1);
        long now = (Friday - TimeSpan.FromDays(12 - days)).ToUnixTimeSeconds();
        Assert.InRange(KServerTime.GetTime() - now, -Tolerance, Tolerance);
        // Remaining time plus the current time is the moment the season ends, which must be
        // `nextSeasonKey`. If 3600 seconds remain, for example, the key must lie about 3600 after
        // `now`.
        Assert.InRange(Player.GetCurSeasonRemainTime() + now - Player.rankSeasonSchedule!.nextSeasonKey, -Tolerance, Tolerance);
    }

    /// <summary>
    /// The server gets the distance in seconds from the real time, not a date: a time one hour
    /// ahead gives 3600, one in the past a negative number.
    /// </summary>
    private static void SetClock(DateTimeOffset time) =>
        ServerWorld.SetClock(time.ToUnixTimeSeconds() - DateTimeOffset.UtcNow.ToUnixTimeSeconds());

    /// <summary>Signs in a player who has goods and rewards of many kinds.</summary>
    private void ArriveRich()
    {
        // The clock is set before the first sign-in, so that the game starts on that Friday.
        SetClock(Friday);
        Begin();
        GoToLobby();
        ServerActions.Do("Enrich", Player.userId);
        // The goods were added on the server behind the game's back, so the game signs in a second
        // time to load them. The snapshot that `Arrive` returns isn't needed here.
        BeginAnew();
        Arrive();
    }

    /// <summary>Another player founds a team, and lets the player in.</summary>
    private void ArriveInTeam()
    {
        ArriveRich();
        // The order counts: the team must exist before it is closed, and the player must have
        // asked before he is let in. "Ask" is the name of a server action here and has nothing to
        // do with the method `Ask`.
        Array.ForEach(["Found", "Close", "Ask", "LetIn"], Act);
    }

    /// <returns>What the game knows after the sign-in, before the lobby changes anything.</returns>
    private static SortedDictionary<string, string> Arrive()
    {
        // The title scene must be ready and no change of scene under way, or the cast and click in
        // the next line would meet the wrong scene.
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
        // Catches the short time in which the player's data is loaded but the lobby is still on
        // its way. A snapshot taken later would contain what the lobby itself has changed.
        Until(static () => Player.IsLoaded && MainSystem.SceneChanging);
        SortedDictionary<string, string> told = Everything.Known();
        // Comes after the snapshot, so that the removal in the game can't distort it, but before
        // the wait for the lobby, which tickets would block.
        BurnTickets();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        return told;
    }

    /// <summary>Removes tickets. The lobby would otherwise be blocked until the player has chosen a reward.</summary>
    private static void BurnTickets()
    {
        // The server finds its action by the name of this method, so renaming the method here also
        // means renaming the action there. The loop below then removes the same letters from the
        // game's own data.
        ServerActions.Do(nameof(BurnTickets), Player.userId);
        // The matching letters are copied to an array first, because the body removes entries from
        // the dictionary that the query reads.
        foreach (
            Messages ticket in Player.m_messageDic.Values.Where(static letter => letter.rewardType == REWARD_TYPE.SELECT_TICKET).ToArray()
        )
            Player.RemoveMessageSn(ticket.sn);
    }

    /// <summary>Adds what the lobby shows.</summary>
    private static void Look(SortedDictionary<string, string> known)
    {
        List<UIWidget> lobby = MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>()!.Obj.All<UIWidget>();
        List<UIWidget> goodsBar = MainSystem.GetTopbar()!.topbarObj!.All<UIWidget>();
        // A label counts with its text and a sprite with the name of its picture. Of other widgets
        // only their presence is compared. Two widgets with the same path share one entry, and the
        // later one wins. The prefix "lobby " keeps these paths apart from the data and is what
        // the keys in `Different` refer to.
        foreach (UIWidget widget in lobby.Concat(goodsBar))
            known[$"lobby {widget.Obj.Path}"] = widget switch
            {
                UILabel label => label.text,
                UISprite sprite => sprite.spriteName,
                _ => "there",
            };
    }

    /// <summary>
    /// Waits until all requests are answered and the chat is connected, and then some more frames, so that news about other players can
    /// arrive.
    /// </summary>
    private static void Wait()
    {
        const int QuietFrames = 12;
        int quiet = 0;
        // The quiet checks must follow each other without a break: if a request is found at the
        // ninth check, the count falls back to 0 and twelve more are needed.
        Until(() =>
        {
            bool isAsking = Array.Exists(Enum.GetValues<enumCmd>(), MainSystem.HttpClient!.HasRequestInQueue);
            // A lost chat connection counts like an open request, since news about other players
            // would not arrive without it.
            quiet = isAsking || !TalkSystem.Instance.IsConnected() ? 0 : quiet + 1;
            return quiet == QuietFrames;
        });
    }

    /// <summary>
    /// Lets the server carry out a deed of others or a change of state that concerns this player,
    /// and returns only when the game has settled. Call `ServerActions.Do` directly where a more
    /// exact condition is awaited instead.
    /// </summary>
    private static void Act(string deed)
    {
        ServerActions.Do(deed, Player.userId);
        Wait();
    }

    /// <summary>
    /// Sends a request as the game would and blocks until it is answered or refused. The result is
    /// never null, because a refusal or an error code fails the test first.
    /// </summary>
    private static T Ask<T>(Request request)
        where T : Response, new()
    {
        // Noted for the check at the end of the big test that each known command was tried.
        asked.Add(request._command);
        T? reply = null;
        string refused = "";
        MainSystem.HttpClient!.send<T>(
            request,
            told =>
            {
                reply = told;
                return true;
            },
            _ => refused = request._command,
            canCancelWhenFail: true,
            showIndicator: false
        );
        // One of the two callbacks ends the wait: the first sets `reply`, the other puts the
        // command's name into `refused`.
        Until(() => reply != null || refused.Length > 0);
        // Both kinds of failure are compared at once, so the message shows which one it was. A
        // refused command gives its name and 0, as there is no reply; a reply with the error 7
        // gives an empty name and 7.
        Assert.Equal(("", 0), (refused, reply?._error ?? 0));
        return reply!;
    }

    /// <summary>
    /// The hash is read at the moment of purchase, so it belongs to the packages the game holds
    /// then, even if an earlier action has changed the shop.
    /// </summary>
    private static void Buy(int product) =>
        Ask<ShopPackageBuyResponse>(new ShopPackageBuyRequest(product, ShopManager.Instance.GetShopPackageHash(false)));

    /// <summary>
    /// Reports the end of a battle that was never played: the game is told to prepare for new
    /// battle data, the server then records the outcome, and only after that is the request sent.
    /// If the request went first, the server would have no outcome to answer with.
    /// </summary>
    private static void Fight<T>(Request request, string outcome)
        where T : Response, new()
    {
        Player.StartInGameUserDataRefresh();
        ServerActions.Do(outcome, Player.userId);
        Ask<T>(request);
    }
}
