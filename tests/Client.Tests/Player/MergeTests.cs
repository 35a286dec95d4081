using System;
using System.Collections.Generic;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using Xunit.Abstractions;
using Card = K.HTTP.Card;
using Emoticon = K.HTTP.Emoticon;

namespace RuneClash.Tests.Player;

/// <summary>For each command what its reply changes, and that it changes nothing else.</summary>
public sealed class MergeTests(ITestOutputHelper output) : PlayerTest
{
    private static readonly (string Command, Action<UserData> Merge, string Changes)[] Replies =
    [
        ("cardupgrade", static p =>
        {
            p.Parse_ResponseCard([Cards(Owned, 3, 0)]);
            p.Parse_ResponseItem(Gold(200), true);
        },
            "card 2101: 2+4 -> 3+0; deck 0: 1101 with 2101:2 0:1 0:1 0:1 0:1 0:1 0:1 -> 1101 with 2101:3 0:1 0:1 0:1 0:1 0:1 0:1; deck 1: 1101 with 2101:2 0:1 0:1 0:1 0:1 0:1 0:1 -> 1101 with 2101:3 0:1 0:1 0:1 0:1 0:1 0:1; deck 2: 1101 with 2101:2 0:1 0:1 0:1 0:1 0:1 0:1 -> 1101 with 2101:3 0:1 0:1 0:1 0:1 0:1 0:1; gold: 300 -> 200"),
        ("matchRewardGet", static p =>
        {
            p.Parse_ResponseCardWithReturn([Cards(Open, 1, 2)]);
            p.Parse_ResponseItemWithReturn(Gold(330), true);
            p.Parse_ResponsePvpInfo(Pvp(opens: 3, wins: 3));
        },
            "box 2: Playing -> Get; box 3: NoPlay -> Playing; card 2107: Unlock -> 1+2; gold: 300 -> 330"),
        ("matchRewardReset", static p =>
        {
            p.Parse_ResponsePvpInfo(Pvp(opens: 0, wins: 0));
            p.Parse_ResponseChargedItem([new ChargedItems { chargerId = UserData.ResetCoinId, chargeTimestamp = Now }], Now, false);
            p.Parse_ResponseMatchReward([new MatchRewardData { id = 1, point = 2 }]);
        },
            "box 1: Get -> Playing; box 2: Playing -> none; box 3: NoPlay -> none; charged 1400001: 1 -> 0"),
        ("gamepvpend", static p =>
        {
            p.Parse_ResponseRanking(90, 80);
            p.Parse_ResponsePvpInfo(Pvp(wins: 3, rank: 3, point: 205));
            p.Parse_ResponseItem([new Item { itemId = UserData.PassPointItemId, count = 52 }], false);
            p.Parse_ResponseQuestAndPrevSave([Quests(3, 1, 3)], Now);
        },
            "box 2: Playing -> Complete; box 3: NoPlay -> Playing; card 1101: 2+0 in 1101 -> 3+0 in 1101; card 2207: Lock -> Unlock; card 2405: Lock -> Unlock; quest in 3: 1 at 2 -> 1 at 3; rank: 2, best 2, 120 points, title 100 -> 3, best 3, 205 points, title 100; ranking: 0 to 0 -> 90 to 80; sparks: 40 -> 52"),
        ("gameModeEnd", static p => p.SetMode(new Modes { id = 201, win = 2 }), "mode 201: 1:0 -> 2:0"),
        ("modeJoin", static p =>
        {
            p.SetMode(new Modes { id = 202 });
            p.MergeModeDecks([new ModeDeck { modeId = 202, hrId = Herald }]);
            p.Parse_ResponseItem(Gold(0), true);
        }, "gold: 300 -> 0; mode 202: none -> 0:0; mode deck 202: none -> 1101"),
        ("decksave", static p => p.SetDeckByDeckNo(1, new SimpleDeck { deckNo = 1, hrId = 1201, slots = [new SimpleDeckSlot(Owned, 2)] }), "deck 1: 1101 with 2101:2 0:1 0:1 0:1 0:1 0:1 0:1 -> 1201 with 2101:2"),
        ("hrskinchange", static p => p.Parse_HeraldSkin(new Card { cardBaseId = Herald, skinId = 9 }), "card 1101: 2+0 in 1101 -> 2+0 in 9"),
        ("emoticonchange", static p =>
        {
            p.SetEmoticon([new Emoticon { emoticonId = 1 }, new Emoticon { emoticonId = 2 }]);
            p.SetEquipedEmoticon([new Emoticon { emoticonId = 2, index = 1 }]);
        }, "emoticon 1: 2 at 1 -> 1 at 0; emoticon 2: 1 at 0 -> 2 at 1"),
        ("ChangeIcon", static p => p.Parse_PlayerIcon(2), "icon 1: 2 -> 1; icon 2: 1 -> 2"),
        ("shopPackageBuy", static p =>
        {
            p.SetEmoticon([new Emoticon { emoticonId = 6 }]);
            p.SetPlayerIcon([new PlayerIcon { id = 11 }]);
            p.Parse_ResponseItemWithReturn([new Item { itemId = UserData.GemItemId, count = 20 }], true);
        }, "emoticon 6: 0 at 0 -> 1 at 0; gems: 100 -> 20; icon 11: 0 -> 1"),
        ("questrewardget", static p => p.Parse_ResponseQuest([new Quest { slotNo = 3, id = 1, count = 3, received = true }], Now, false), "quest in 3: 1 at 2 -> 1 at 3 done"),
        ("questreset", static p => p.Parse_ResponseQuest([Quests(3, 4, 0)], Now, false), "quest in 3: 1 at 2 -> 4 at 0"),
        ("lumenpassreward", static p => p.SetLumenPass(new LumenPass { joinSeasonId = 1, freeReward = 120, dailyPassPoint = 20 }, 0, 0, Now), "pass: 1, taken 0, today 20 -> 1, taken 120, today 20"),
        ("lumenpassbuypass", static p => p.SetLumenPass(new LumenPass { joinSeasonId = 1, buyPassSeasonId = 1, dailyPassPoint = 20 }, 0, 0, Now), "pass: 1, taken 0, today 20 -> 1 bought, taken 0, today 20"),
        ("AttendanceRefresh", static p => p.Parse_ResponseAttendanceRefresh(new AttendanceRefreshResponse { _now = Now, attendance = new Attendance { rewardDay = 4 } }), "attendance: day 3 waits -> day 4"),
        ("messageRead", static p => p.RemoveMessageSn(5), "mail 5: ITEM -> none"),
        ("BillingVerifyRM", static p => p.Parse_ResponseMessage([new Messages { sn = 6, rewardType = REWARD_TYPE.CARD }]), "mail 6: none -> CARD"),
        ("rankerList", static p => p.SetRankSeasonSchedule(new RankSeasonSchedule { curSeasonKey = 3, nextSeasonKey = (int)Now + 900 }, Now), "season: 2 -> 3"),
        ("titleRewardGet", static p => p.Parse_ResponsePvpInfo(Pvp(title: 350)), "rank: 2, best 2, 120 points, title 100 -> 2, best 2, 120 points, title 350"),
        ("friendAdd", static p => p.AddFriend(new Friend { uid = 13, nick = "Di", point = 20 }), "friends: Bo Ada -> Bo Di Ada"),
        ("friendRemove", static p => p.RemoveFriend(12), "friends: Bo Ada -> Ada"),
        ("friendList", static p => p.SetFriends([new Friend { uid = 14, nick = "Ed" }, new Friend { uid = 14, nick = "Eddie" }]), "friends: Bo Ada -> Eddie"),
        ("follow", static p => p.AddFollow(new Friend { uid = 22, nick = "Flo" }), "follows: Cy -> Cy Flo"),
        ("followDelete", static p => p.RemoveFollow(21), "follows: Cy -> "),
        ("followList", static p => p.SetFollows(null), "follows: Cy -> "),
        ("teamInfo", static p => p.UpdateTeam(new Team { tag = "T1", name = "Lanterns", members = [] }), "team: Lanterns (2) -> Lanterns (0)"),
        ("teamQuit", static p =>
        {
            p.ClearTeamInfo();
            p.UpdateTeamCoin([new AccumulateItems { id = 1500001 }]);
        }, "team: Lanterns (2) -> none; token 1500001: 5 -> 0"),
        ("cardExchangeRequest", static p => p.Parse_ResponseCardExchange(new CardExchange { uid = 7, receiveCardId = Owned, state = CardExchangeState.PROCEED_EXCHANGE }), "wish of 7: none -> 2101 PROCEED_EXCHANGE"),
        ("replayLike", static p => p.UpdateReplayLike(new ReplayLike { sn = 1, expireTimestamp = Now + 50 }), "replays: 0 own, 0 shared, 0 liked -> 0 own, 0 shared, 1 liked"),
        ("replaylist", static p => p.UpdateSharedReplayHeaders([new ReplayHeader { sn = 1, shareExpireTimestamp = (int)Now + 50 }]), "replays: 0 own, 0 shared, 0 liked -> 0 own, 1 shared, 0 liked"),
        ("tutorialSave", static p => p.Parse_ResponseUser(new User { deckSlots = 7, tutorials = [new K.HTTP.Tutorial { id = 2, isSkip = true }] }), "tutorials: 1 -> 1 2"),
        ("questrefresh", static p => p.SetEventList(true, [new K.HTTP.Event { eventType = 502, endTimestamp = Now + 9 }]), "events:  -> SPARK_LIMIT_BONUS"),

        ("what nobody asked for: unknown ids, holes and missing lists", static p =>
        {
            p.Parse_ResponseItem([null!, new Item { itemId = 5, count = 9 }], true);
            p.Parse_ResponseItem(null, true);
            p.Parse_ResponseCard([null!, Cards(999, 9, 9)]);
            p.Parse_ResponseCardWithReturn(null);
            p.Parse_ResponseChargedItem([null!], Now, true);
            p.Parse_ResponseQuest([null!], Now, false);
            p.Parse_ResponsePvpInfo(null);
            p.Parse_ResponseUser(null);
            p.SetFriends(null);
            p.AddFriend(null);
            p.SetEmoticon([null!, new Emoticon { emoticonId = 999 }]);
            p.SetPlayerIcon([null!, new PlayerIcon { id = 999 }]);
            p.Parse_Skins([null!, new Skin { skinId = 999 }]);
            p.SetDeckByDeckNo(0, null);
            p.SetMode(null);
            p.SetLumenPass(null, 0, 0, Now);
            p.UpdateTeamCoin([null!]);
            p.SetRankSeasonSchedule(null, Now);
            p.SetEventList(false, null);
            p.UpdateReplayHeader(new ReplayHeader { sn = 9 });
        }, "nothing"),
    ];

    [Fact]
    public void Every_reply_changes_what_it_names_and_nothing_else()
    {
        List<string> wrong = [];
        foreach ((string command, Action<UserData> merge, string expected) in Replies)
        {
            // each starts from the same player
            GameConfigForGantry.isFristLoginMainUI = true;
            Fresh();
            GameConfigForGantry.isFristLoginMainUI = false;
            Dictionary<string, string> before = PlayerPicture.Of(Player);
            merge(Player);
            string changes = PlayerPicture.Changes(before, PlayerPicture.Of(Player));
            output.WriteLine($"{command,-22} {changes}");
            if (changes != expected)
                wrong.Add($"{command}\n  is      {changes}\n  must be {expected}");
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    private static void Fresh()
    {
        Player.OnRestart();
        Player.questTable.Clear();
        Player.chargedItemTable.Clear();
        Player.AccumulateItems.Clear();
        Player.cardExchanges.Clear();
        Player.modeDecks = null;
        Player.rankSeasonSchedule = null;
        Player.Parse_ResponseRanking(0, 0);
        Player.PreProcessLogin();
        Login(Player, Reply());
    }

    private static Item[] Gold(int count) => [new Item { itemId = UserData.GoldItemId, count = count }];

    private static Card Cards(int id, int level, int count) => new() { cardBaseId = id, level = level, count = count };

    private static Quest Quests(int slot, int id, int count) => new() { slotNo = slot, id = id, count = count };

    private static PvpInfo Pvp(int wins = 2, int opens = 1, int rank = 2, int point = 120, int title = 100) =>
        new() { seasonRank = rank, topRank = rank, seasonTier = 1, seasonPoint = point, rewardWins = wins, rewardOpens = opens, totalWinCount = wins, titleReward = title };
}
