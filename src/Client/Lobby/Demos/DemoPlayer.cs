/*
 * Builds the player that the demos run with, and replies that a server would otherwise send.
 * SignIn feeds a LoginResponse from Reply into the game's own login routine, so the data in
 * MainSystem.userData take the same path as in a real login. SetChallenges, Calendar and Profile
 * read or change that user data or the DB tables, so they come after SignIn. Reply and Profile
 * share the friends' names and the first friend's id, which keeps the friend list and the profiles
 * consistent.
 */
using System.Collections;
using K.HTTP;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.Lobby;

/// <summary>Signs in a player with cards, decks and friends, so that demos need no server.</summary>
internal static class DemoPlayer
{
    /// <summary>
    /// The uid of the friend at index 0. The others follow in order, so the three friends have 11,
    /// 12 and 13, apart from the player's own uid, 1.
    /// </summary>
    public const long FirstFriend = 11;

    /// <summary>
    /// The index in this array is the friend's identity: Reply derives uid, rank, icon, last Herald
    /// and points from it, and Profile takes it as its argument. A further name also needs a
    /// further default deck, because Profile gives friend i the deck at i + 1.
    /// </summary>
    private static readonly string[] Friends = ["Madame Brasier", "Quillon Reef", "Old Ashpan"];

    /// <summary>Signs the player in under that name. A name with a "#" means that he has not chosen one yet.</summary>
    public static void SignIn(string nick = "Tinderbel")
    {
        MainSystem.Load_LogicMain();
        // there is no server that could answer
        Engine.Destroy(MainSystem.HttpClient);
        OutGameConfigration.Init();
        // Notices are global, so those left by an earlier sign-in are removed before the new login
        // can add its own.
        NoticeManager.Instance.RemoveAll();
        UserData player = MainSystem.userData;
        player.PreProcessLogin();
        GameConfigForGantry.isFristLoginMainUI = true;
        // The flag may still be true from an earlier sign-in. Without this reset the loop below
        // would not take a single step, and the new reply would not be loaded.
        player.IsLoaded = false;
        // The routine is stepped by hand and the values it yields are ignored, so there is no
        // waiting between steps and the player is ready when SignIn returns. The loop looks only
        // at IsLoaded, so the routine must set it at some point.
        IEnumerator steps = player.ProcessLoginAsync(Reply(nick), null);
        // stop as soon as the data are loaded, because the later steps ask the server
        while (!player.IsLoaded)
            steps.MoveNext();
    }

    /// <summary>
    /// Gives each Herald a challenge, which is a training battle with a goal. One of them is done already, and one needs a higher rank.
    /// </summary>
    public static void SetChallenges()
    {
        // Changes the rows of the DB table itself, so the challenges stay there for whatever runs
        // later in the same process.
        foreach (CardProperty herald in DB.Instance.FindAllHRBaseCardList())
        {
            herald.TRAINING_ABLE = 1;
            // The player signs in with rank 3. Herald 1501 asks for rank 7 and is therefore out of
            // reach, while the others ask for 1.
            herald.TRAINING_RANK_CONDITION = herald.CARD_ID == 1501 ? 7 : 1;
            // Replaces whatever steps the Herald had with a single one, so finishing step 1
            // finishes the whole challenge. The texts come from the Herald's own description and
            // flavor text, so no new strings are needed.
            DB.Instance.cardTrainingCacheTable[herald.CARD_ID] =
            [
                new()
                {
                    CARD_ID = herald.CARD_ID,
                    STEP = 1,
                    TRAINING_GOAL_DESC = herald.CARD_DESC,
                    TRAINING_FAIL_DESC = herald.CARD_FLAVOR_TEXT,
                    REWARD_TYPE = REWARD_TYPE.ITEM,
                    REWARD_VALUE = UserData.GoldItemId,
                    REWARD_COUNT = 50,
                },
            ];
        }
        // Comes after the loop so that the cached card data can't date from before the changes to
        // the rows.
        MainSystem.userData.CacheCardDatas();
        CardTrainingManager.Instance.SetTrainingClearInfo([
            new()
            {
                // Marks the step that the loop made for Herald 1201 as done, with its reward
                // taken. Id and step must match an entry from above.
                cardBaseId = 1201,
                step = 1,
                isReward = true,
            },
        ]);
    }

    /// <summary>A calendar from which the player has taken two rewards. He can't take another one today.</summary>
    public static Attendance Calendar(int type, int days)
    {
        (REWARD_TYPE Type, int Id, int Count)[] gifts =
        [
            (REWARD_TYPE.ITEM, UserData.GoldItemId, 50),
            (REWARD_TYPE.RANDOM_BOX, 2000001, 1),
            (REWARD_TYPE.ITEM, UserData.GemItemId, 10),
            (REWARD_TYPE.CARD, 2403, 4),
        ];
        // Writes the list of rewards into the user data as a side effect, while the result holds
        // only the progress. The four gifts repeat, and each seventh day gets the effect: index 6
        // becomes day 7 with gifts[6 % 4], which is 10 gems. With 0 days the list is empty.
        MainSystem.userData.attendanceRewardList =
        [
            .. Enumerable
                .Range(0, days)
                .Select(day => new AttendanceRewardList
                {
                    attendanceDay = day + 1,
                    rewardEffectUse = day % 7 == 6 ? 1 : 0,
                    rewardType = (int)gifts[day % 4].Type,
                    rewardValue = gifts[day % 4].Id,
                    rewardCount = gifts[day % 4].Count,
                }),
        ];
        // The type serves as the id too, and a rewardDay of 2 stands for the two rewards already
        // taken.
        return new()
        {
            attendanceId = type,
            attendanceType = type,
            rewardDay = 2,
        };
    }

    /// <summary>The server's reply to a request for the profile of the player, or of a friend with the same cards.</summary>
    /// <param name="friend">Index of the friend, or -1 for the player himself.</param>
    public static UserInfoResponse Profile(int friend = -1)
    {
        UserData player = MainSystem.userData;
        // The shift by one gives the player deck 0 and the friends decks 1 to 3, so -1 needs no
        // special case here. The deck must exist and have at least one slot, because its first
        // card is later named as the best card.
        SimpleDeck deck = player.decks![friend + 1]!;
        // The pattern also drops null entries, so the code below can use each card without a
        // check. Cards in other states, locked ones included, stay in and are reported as owned.
        Card[] cards = [.. player.cards!.Where(static card => card is { state: not (int)CardDataState.Unlock })];
        // Decides between the player's uid and name and those of a friend. The tag and icon need
        // no choice: -1 gives "0001" and icon 1, the same icon as at sign-in, and friend 0 gives
        // "0002" and icon 2. Only the friend at index 1 has a team, so both kinds of profile can
        // be shown. Wins and mastery follow the card's position: card 10 has 10 % 9 = 1 win and 12
        // points.
        bool isOwn = friend < 0;
        UserInfoResponse reply = new()
        {
            fuser = new User
            {
                uid = isOwn ? player.userId : FirstFriend + friend,
                nick = isOwn ? player.nick : Friends[friend],
                nickTag = $"000{friend + 2}",
                iconId = friend + 2,
                deckSlots = 7,
                hrCount = 5,
                cardCount = 27,
                winByDesTower = 31,
                winFromArena = 4,
            },
            fpvp = new PvpInfo
            {
                seasonRank = 3,
                topRank = 4,
                seasonPoint = 234,
                topPoint = 412,
                totalWinCount = 58,
            },
            fteam =
                friend == 1
                    ? new Team
                    {
                        tag = "1",
                        name = "Saucer Society",
                        sticker = 3,
                    }
                    : null,
            fdeck = new SimpleDeckForUserInfo
            {
                hrId = deck.hrId,
                hrLevel = 1,
                mapColor = deck.mapColor,
                slots = deck.slots,
            },
            fcards =
            [
                .. cards.Select(
                    static (card, i) =>
                        new Card
                        {
                            cardBaseId = card!.cardBaseId,
                            level = card.level,
                            state = (int)CardDataState.Own,
                            skinId = card.skinId,
                            winCount = i % 9,
                            masteryPoint = 12 * (i % 9),
                        }
                ),
            ],
            fbestCardId = deck.slots![0]!.cardBaseId,
            totalHrCount = 5,
            totalCardCount = 40,
        };
        // Runs on the complete reply, so fields have to be set above this call.
        reply.process("");
        return reply;
    }

    /// <summary>
    /// Makes the login reply from the default decks and other tables, so its ids exist in the DB.
    /// Cards are collected from the decks and their Heralds, and Distinct keeps one entry for a
    /// card that several decks use. SLOT_ID counts from 1 but deckNo from 0, so slot 1 becomes deck
    /// 0, the one the user has selected. The match rewards pair 1, 3, 5, 8 and 12 points with the
    /// boxes 2000001 to 2000005.
    /// </summary>
    private static LoginResponse Reply(string nick)
    {
        DeckDefaultProperty[] decks = [.. DB.Instance.DeckDefaultTable.Values];
        // Read once, so that the season and the events below are placed around the same moment
        // that the reply reports as its own time.
        long now = KServerTime.GetTime();
        return new()
        {
            _now = now,
            // the id of the session, followed by its key
            sid = "0123456789abcdef" + System.Convert.ToBase64String(new byte[16]),
            user = new User
            {
                uid = 1,
                nick = nick,
                deckSlots = 7,
                deckNo = 0,
                gemFree = 320,
                tutorials = [],
            },
            pvp = new PvpInfo
            {
                seasonRank = 3,
                topRank = 3,
                seasonTier = 1,
                seasonTopRank = 3,
                seasonPoint = 234,
                topPoint = 234,
                titleReward = 234,
                rewardWins = 6,
                rewardOpens = 5,
                lastRankPointReward = 200,
                totalWinCount = 12,
            },
            config = new Config
            {
                friends_count_max = 30,
                pass_daily_interval = 86400,
                pass_get_daily_point_limit = 100,
            },
            lumenPassSeasonSchedule =
            [
                new LumenPassSchedule
                {
                    // The season started before now and ends after it, so it is running at
                    // sign-in. Its id must equal joinSeasonId below, or the player would have
                    // joined a different season.
                    id = 1,
                    rewardGroupId = 1,
                    startTimestamp = now - 100_000,
                    endTimestamp = now + 1_000_000,
                },
            ],
            lumenPass = new LumenPass { joinSeasonId = 1 },
            items =
            [
                new Item { itemId = UserData.GoldItemId, count = 12480 },
                new Item { itemId = UserData.GemItemId, count = 320 },
                new Item { itemId = UserData.PassPointItemId },
            ],
            cards =
            [
                .. decks
                    .SelectMany(static deck => deck.CARD_ID_LIST.Append(deck.HR_ID))
                    .Distinct()
                    .Select(static id => new Card
                    {
                        cardBaseId = id,
                        level = 1,
                        state = (int)CardDataState.Own,
                    }),
            ],
            decks =
            [
                .. decks.Select(static deck => new SimpleDeck
                {
                    deckNo = deck.SLOT_ID - 1,
                    hrId = deck.HR_ID,
                    mapColor = (enumCardColor)deck.MAP_COLOR,
                    slots = [.. deck.CARD_ID_LIST.Select(static id => new SimpleDeckSlot(id))],
                }),
            ],
            hrSchedulerTable = [.. Schedule()],
            emoticons =
            [
                .. DB
                    .Instance.FindEmoticonPropertyToList()
                    .Take(5)
                    .Select(static row => new Emoticon { emoticonId = row.GetKey(), state = (int)EmoticonDataState.Own }),
            ],
            icons = [.. Enumerable.Range(1, 5).Select(static id => new PlayerIcon { id = id, state = (int)PlayerIconDataState.Own })],
            iconId = 1,
            matchRewardList =
            [
                .. new[] { 1, 3, 5, 8, 12 }.Select(
                    static (point, i) =>
                        new MatchRewardData
                        {
                            id = i + 1,
                            point = point,
                            boxGroupId = 2000001 + i,
                        }
                ),
            ],
            friends =
            [
                .. Friends.Select(
                    static (name, i) =>
                        new Friend
                        {
                            uid = FirstFriend + i,
                            nick = name,
                            rank = 2 + i,
                            iconId = 2 + i,
                            lastHrId = 1201 + 100 * i,
                            point = 180 + 90 * i,
                        }
                ),
            ],
            skins = [],
            // Values of `ContentPrefsKey`: the player already knows the season pass, the team, the arenas and the rewards for rank points.
            progressData = [.. Enumerable.Range(1, 6).Select(static mark => new ContentProduce { id = mark, result = 1 })],
            eventList =
            [
                new Event
                {
                    // Both events have begun already but end at different times, 90,000 and 5,000
                    // after now, so the demos have a long and a short countdown. Each needs its
                    // own sn.
                    sn = 1,
                    eventType = (int)UserData.EventEnum.SPARK_BONUS_RATE_GAMEEND,
                    eventValue = 100,
                    startTimestamp = now - 100,
                    endTimestamp = now + 90_000,
                },
                new Event
                {
                    sn = 2,
                    eventType = (int)UserData.EventEnum.SPARK_BONUS_RATE_QUEST,
                    eventValue = 100,
                    startTimestamp = now - 100,
                    endTimestamp = now + 5_000,
                },
            ],
            attendance = new Attendance
            {
                attendanceId = 1,
                attendanceType = (int)UserData.EventEnum.ATTENDANCE_28,
                rewardDay = 3,
            },
            attendanceRewardList = [new AttendanceRewardList { attendanceDay = 1 }],
        };
    }

    /// <summary>
    /// Gives each base Herald a row with USEABLE set to 1, so the schedule keeps none of them out.
    /// The query is lazy and runs when Reply spreads it into its table.
    /// </summary>
    private static IEnumerable<HrSchedulerProperty> Schedule() =>
        DB.Instance.FindAllHRBaseCardList().Select(static herald => new HrSchedulerProperty { HR_CARD_ID = herald.CARD_ID, USEABLE = 1 });
}
