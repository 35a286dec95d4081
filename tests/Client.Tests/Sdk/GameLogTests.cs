using System.Diagnostics;
using System.IO;
using System.Reflection;
using K.HTTP;
using K.Logic;
using K.Utils;
using Orvick;
using RuneClash.Tests.Player;
using VelmoraS;

namespace RuneClash.Tests;

/// <summary>Log entries about the player's actions, which the game gives to the publisher's platform.</summary>
public sealed class GameLogTests : PlayerTest, IDisposable
{
    private readonly HomeRun home = new();
    private readonly List<(string Log, Dictionary<string, object?> Columns)> sent = [];
    private readonly VelmoraSDK.LogManager logs = new();

    public GameLogTests() =>
        VelmoraSDK.LogManager.monitorCallBack = (log, detail, columns, count) =>
        {
            Assert.Equal(count, columns.Count);
            sent.Add(($"{log}/{detail}", new(columns)));
        };

    void IDisposable.Dispose()
    {
        VelmoraSDK.LogManager.monitorCallBack = null;
        home.Dispose();
        Dispose();
    }

    /// <summary>No log may fail because there is no battle or draft.</summary>
    [Fact]
    public void Every_log_can_be_sent_at_any_time()
    {
        foreach (
            MethodInfo send in typeof(VelmoraSDK.LogManager)
                .GetMethods()
                .Where(static method => method.Name.StartsWith("SendLog_", StringComparison.Ordinal))
        )
        {
            int before = sent.Count;
            send.Invoke(
                logs,
                [
                    .. send.GetParameters()
                        .Select(static parameter =>
                            parameter.ParameterType == typeof(string) ? "1" : Activator.CreateInstance(parameter.ParameterType)
                        ),
                ]
            );
            // SendLog_MoneyChange sends nothing, because the player's money has not changed.
            Assert.True(sent.Count == before + 1 || send.Name is "SendLog_MoneyChange", send.Name);
        }
        Assert.Equal(sent.Count, sent.DistinctBy(static log => log.Log).Count());
        Assert.Equal(
            ["ChannelType", "MyLadderPoint", "MyLadderGrade", "UserType", "GamePlayCount", "TeamID", "TeamScore", "FQ7"],
            sent.Single(static log => log.Log == "8/4").Columns.Keys
        );
        Assert.Equal(120, sent.Single(static log => log.Log == "1/2").Columns["MyLadderPoint"]);
        Assert.Empty(Complaints);
    }

    /// <summary>The log of an action is followed by those of the changed money and goods. All have the same key.</summary>
    [Fact]
    public void The_log_of_an_action_is_followed_by_its_changes()
    {
        Player.Parse_ResponseItem([new Item { itemId = UserData.GoldItemId, count = 250 }], false);
        logs.CardUpgrade(Owned, 1, 2, 6, 2, 4);

        Assert.Equal(["5/4", "2/100", "2/101"], sent.Select(static log => log.Log));
        Assert.Single(sent.Select(static log => log.Columns["MappingKey"]).Distinct());
        Assert.Equal(
            (300, 250, 0, 50),
            (sent[1].Columns["MyGold_Bef"], sent[1].Columns["MyGold"], sent[1].Columns["GetGold"], sent[1].Columns["UseGold"])
        );
        Assert.Equal(("", "2-2101-2", "0"), (sent[2].Columns["GetItem"], sent[2].Columns["UseItem"], sent[2].Columns["DetailIdx"]));

        sent.Clear();
        logs.GoodsBuy(7);
        Assert.Equal("2/3", Assert.Single(sent).Log);
    }

    /// <summary>
    /// The log contains goods as type, id and count: "6-3-1" is one emoticon with the id 3. Goods that the player could not take are listed
    /// as used. In the log of a purchase, such cards always have the count 0.
    /// </summary>
    [Fact]
    public void Goods_that_the_player_could_not_take_count_as_used()
    {
        logs.GoodsBuy(
            market: "G",
            payAmount: "0",
            payCountry: "",
            shopItemIdx: 1,
            tid: "",
            marketTid: "",
            promotedIap: "N",
            package: new ShopPackageBuyResponse
            {
                goods = new Goods
                {
                    reward = new Reward
                    {
                        type = REWARD_TYPE.CARD,
                        id = 7001,
                        amount = 3,
                        receive = 1,
                    },
                },
                bonusGoods = new Goods
                {
                    reward = new Reward
                    {
                        type = REWARD_TYPE.SKIN,
                        id = 5001,
                        amount = 1,
                    },
                },
                emoticons = [new Emoticon { emoticonId = 3 }],
            },
            verified: null,
            daily: null
        );
        Assert.Equal(
            ("6-3-1", "2-7001-0,8-5001-1", "1"),
            (sent[^1].Columns["GetItem"], sent[^1].Columns["UseItem"], sent[^1].Columns["DetailIdx"])
        );
        Assert.Equal("3,[-1]", VLLog.GetString([3, -1]));
    }

    /// <summary>
    /// The logged minimum ignores latencies that are not positive, but the average includes them. The logged median is the value in the
    /// middle of the unsorted list, or 0 if there is only one value.
    /// </summary>
    [Fact]
    public void Latency_is_measured_for_each_battle_anew()
    {
        Array.ForEach([0L, 80, 40, 120, -5], logs.backUpLatencyMs);
        logs.SendLog_ObserveEnd();
        Assert.Equal(
            [40, 120, 47, 40],
            new[] { "LatencyMin", "LatencyMax", "LatencyAverage", "LatencyMedian" }.Select(key => sent[^1].Columns[key])
        );
        logs.resetLatencyMs();
        logs.backUpLatencyMs(70);
        logs.SendLog_ObserveEnd();
        Assert.Equal(
            [70, 70, 70, 0],
            new[] { "LatencyMin", "LatencyMax", "LatencyAverage", "LatencyMedian" }.Select(key => sent[^1].Columns[key])
        );
    }

    /// <summary>The game log is off until <c>UsesLog</c> is set. Writing it must not slow down the frame.</summary>
    [Fact]
    public void Writing_the_game_log_does_not_slow_down_a_frame()
    {
        VelmoraSDK.LogManager.monitorCallBack = null;
        logs.SendLog_Login();
        home.Platform.UsesLog = true;
        logs.SendLog_GameStart(101, 7);
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < 100; i++)
            logs.SendLog_GameStart(101, 7);
        double each = Stopwatch.GetElapsedTime(start).TotalMilliseconds / 100;

        home.Platform.GameLog.Finish();
        string[] lines = File.ReadAllLines(Sdk.HomeLog.FileName);
        Assert.Equal(101, lines.Length);
        Assert.All(
            lines,
            static line => Assert.Equal("7", ((IDictionary<string, object?>)JsonTree.ParseObject(line)!["data"]!)["EnemyUsn"])
        );
        Assert.InRange(each, 0, 2);
        Console.WriteLine($"{each:0.000} ms for the longest log");
    }
}
