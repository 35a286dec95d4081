/*
 * Signs in a player before each test and gives the derived classes the means to do it again. The
 * constructor loads the tables, fixes the server's time at `Now` and runs the reply from `Reply`
 * through `Login`. `Player` is the static user data of the game, so tests that use it must not run
 * at the same time, and the shared collection sees to that. Expected numbers in the derived tests,
 * such as 120 points or 300 gold, come from `Reply`, so a change there changes their results.
 */
using System.Collections;
using Gantry;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using Card = K.HTTP.Card;
using Emoticon = K.HTTP.Emoticon;

namespace RuneClash.Tests.Player;

/// <summary>A player who has just signed in, with the real tables of the game.</summary>
[Collection("engine")]
public abstract class PlayerTest : ScreenTest
{
    /// <summary>
    /// The times in `Reply` are offsets from this moment, so the tests do not depend on the real
    /// date.
    /// </summary>
    protected const long Now = 1_700_000_000;

    /// <summary>
    /// Cards by their state: the player's Herald, a card that he owns, one that he can win, and one that needs a higher rank.
    /// </summary>
    protected const int Herald = 1101;
    /// <summary>
    /// Also fills the only slot given for each deck in `Reply`.
    /// </summary>
    protected const int Owned = 2101;
    /// <summary>
    /// Left out of the cards in `Reply`, so that a test can hand it out as a new one.
    /// </summary>
    protected const int Open = 2107;
    /// <summary>
    /// Also missing from `Reply`. Tests use it for what must not work with a card that is not
    /// owned.
    /// </summary>
    protected const int Locked = 2108;

    protected PlayerTest()
    {
        // The tables come first, because the sign-in below is read with their help.
        MainSystem.Load_LogicMain();
        // Set before the sign-in, so that seasons and charges in the reply are judged at `Now` and
        // not at the time of the computer.
        KServerTime.SetServerTime(Now);
        Steps(1);
        // True only during this first sign-in. A test that calls `Login` itself runs with false.
        GameConfigForGantry.isFristLoginMainUI = true;
        Player.PreProcessLogin();
        Login(Player, Reply());
        GameConfigForGantry.isFristLoginMainUI = false;
    }

    /// <summary>
    /// Reads the static field at each use, so it follows along if the game replaces its user data.
    /// </summary>
    protected static UserData Player => MainSystem.userData;

    /// <summary>
    /// Runs the whole sign-in before it returns. The steps do nothing until they are moved forward,
    /// and the values that they yield are ignored, so nothing is waited for.
    /// </summary>
    protected static void Login(UserData player, LoginResponse reply)
    {
        IEnumerator steps = player.ProcessLoginAsync(reply, null);
        while (steps.MoveNext()) { }
    }

    /// <summary>
    /// Builds a new object at each call, so a test may change its copy before it signs in. The uid
    /// 7 appears again among the members of the team, which is how the player finds himself there.
    /// The next season key is `Now` + 500, which gives the reminder of the ranked season its 500
    /// seconds.
    /// </summary>
    protected static LoginResponse Reply() =>
        new()
        {
            _now = Now,
            // the id of the session, followed by its key
            sid = "0123456789abcdef" + System.Convert.ToBase64String(new byte[16]),
            user = new User
            {
                uid = 7,
                nick = "Ottoline",
                deckSlots = 7,
                tutorials = [new K.HTTP.Tutorial { id = 1 }],
            },
            pvp = new PvpInfo
            {
                seasonRank = 2,
                topRank = 2,
                seasonTier = 1,
                seasonPoint = 120,
                rewardWins = 2,
                rewardOpens = 1,
                totalWinCount = 2,
                titleReward = 100,
            },
            config = new Config
            {
                pass_daily_interval = 86400,
                pass_get_daily_point_limit = 100,
                mode_reward_provide_restriction = 3,
                spectate_delay_draft = 30,
            },
            items =
            [
                new Item { itemId = UserData.GoldItemId, count = 300 },
                new Item { itemId = UserData.GemItemId, count = 100 },
                new Item { itemId = UserData.PassPointItemId, count = 40 },
            ],
            cards =
            [
                new Card { cardBaseId = Herald, level = 1 },
                new Card
                {
                    cardBaseId = Owned,
                    level = 2,
                    count = 4,
                },
            ],
            decks =
            [
                .. new[] { 2, 0, 1 }.Select(static no => new SimpleDeck
                {
                    deckNo = no,
                    hrId = Herald,
                    mapColor = enumCardColor.RED,
                    slots = [new SimpleDeckSlot(Owned)],
                }),
            ],
            chargedItems =
            [
                new ChargedItems
                {
                    // The charge began 1000 seconds before `Now`, so it is already under way at
                    // the sign-in.
                    chargerId = UserData.ResetCoinId,
                    count = 1,
                    chargeTimestamp = Now - 1000,
                },
            ],
            accumulateItems = [new AccumulateItems { id = 1500001, count = 5 }],
            matchRewardList =
            [
                new MatchRewardData { id = 1, point = 1 },
                new MatchRewardData { id = 2, point = 3 },
                new MatchRewardData { id = 3, point = 5 },
            ],
            quests =
            [
                new Quest
                {
                    // Progress is measured from this count of 2, so a test that expects an
                    // announcement must send more.
                    slotNo = 3,
                    id = 1,
                    count = 2,
                    timestamp = Now - 5,
                },
            ],
            friends =
            [
                new Friend
                {
                    // The second friend has more points than the first, so an order by points
                    // differs from the order of this list.
                    uid = 11,
                    nick = "Ada",
                    point = 10,
                },
                new Friend
                {
                    uid = 12,
                    nick = "Bo",
                    point = 30,
                },
            ],
            followees = [new Friend { uid = 21, nick = "Cy" }],
            emoticons = [new Emoticon { emoticonId = 1 }, new Emoticon { emoticonId = 2 }],
            emoticonSlot = [new Emoticon { emoticonId = 1, index = 1 }],
            icons = [new PlayerIcon { id = 1 }, new PlayerIcon { id = 2 }],
            iconId = 1,
            skins = [],
            shopDailys = [new ShopDaily { slotNo = 1, rewardId = 5 }],
            shopPackages = [new ShopPackages { id = 4, buyCount = 1 }],
            cardTraining = [],
            messages =
            [
                new Messages
                {
                    sn = 5,
                    keepTimestamp = Now + 100,
                    rewardType = REWARD_TYPE.ITEM,
                    rewardId = UserData.GoldItemId,
                },
            ],
            modes = [new Modes { id = 201, win = 1 }],
            seasonSchedule = new RankSeasonSchedule
            {
                prevSeasonKey = 1,
                curSeasonKey = 2,
                nextSeasonKey = (int)Now + 500,
            },
            lumenPassSeasonSchedule =
            [
                new LumenPassSchedule
                {
                    // `Now` lies in the middle of this season, so it is the current one. Its end,
                    // 100,000 seconds ahead, is the base for the reminder of the pass.
                    id = 1,
                    rewardGroupId = 1,
                    startTimestamp = Now - 100_000,
                    endTimestamp = Now + 100_000,
                },
            ],
            lumenPass = new LumenPass
            {
                joinSeasonId = 1,
                dailyPassPoint = 20,
                dailyPassPointTimestamp = Now - 10,
            },
            attendance = new Attendance
            {
                attendanceId = 1,
                rewardDay = 3,
                canReceive = true,
            },
            team = new Team
            {
                tag = "T1",
                name = "Lanterns",
                members = [new TeamMember { uid = 7, clearance = 1 }, new TeamMember { uid = 30 }],
            },
        };
}
