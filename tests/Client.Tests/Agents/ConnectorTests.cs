using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using HalyardAI;
using HalyardAI.Feature;
using HalyardAI.Network;
using K.Logic;
using K.Logic.AI_ML;
using NetMQ;
using NetMQ.Sockets;
using RuneClash.ContentTool.Arena;
using RuneClash.ContentTool.Tables;
using Xunit;

namespace RuneClash.Client.Tests.Agents;

// Other tests of this collection use the same tables of the battle logic, so they must not run at the same time.
[Collection("engine")]
public sealed class ConnectorTests
{
    static ConnectorTests() => GameHost.Start();

    /// <summary>A small agent that answers each question of the connector.</summary>
    private sealed class Agent : IDisposable
    {
        private readonly ResponseSocket socket = new();
        private readonly CancellationTokenSource end = new();
        private readonly Task work;

        public Agent(Func<JsonElement, string> answer)
        {
            Address = "127.0.0.1:" + socket.BindRandomPort("tcp://127.0.0.1");
            work = Task.Run(() =>
            {
                while (!end.IsCancellationRequested)
                {
                    if (socket.TryReceiveFrameString(TimeSpan.FromMilliseconds(20), out string? question))
                        socket.SendFrame(answer(JsonDocument.Parse(question!).RootElement));
                }
            });
        }

        public string Address { get; }

        public void Dispose()
        {
            end.Cancel();
            work.Wait();
            socket.Dispose();
        }
    }

    private static HeadlessMatch Start(string address, bool isAsync = false)
    {
        Contender side = Contender.FromTraining(1101, enumDifficulty.EASY);
        HeadlessMatch match = new(
            new HeadlessMatchSetup { Players = [side.ToPlayer(enumTeam.Blue), side.ToPlayer(enumTeam.Red)], Seed = 3 }
        );
        match.Main.InitializeUserAI();
        GameUserManager users = match.Main.UserManager_;
        match.Main.UserAiMgr_!.Attach_WithIAI(
            users.GetUserWithTeam(enumTeam.Blue),
            users.GetUserWithTeam(enumTeam.Red),
            new Halyard(address, minTimeoutMs: 2000, useAutomaticTimeoutAdjustment: false, isAsync, applyHeuristicSkillFilter: false)
        );
        return match;
    }

    [Fact]
    public void An_agent_plays_a_card()
    {
        using Agent agent = new(question =>
        {
            // type 1 is a normal card. A position is the index of a cell: 44 * x + z.
            JsonElement status = question.GetProperty("status")[0];
            Assert.Equal("Blue", status.GetProperty("team_color").GetString());
            JsonElement card = status
                .GetProperty("valid_blue")
                .GetProperty("actions")
                .EnumerateArray()
                .FirstOrDefault(action => action.GetProperty("type").GetInt32() == 1);
            return card.ValueKind == JsonValueKind.Undefined
                ? "{}"
                : $$"""{"type":1,"slotId":{{card.GetProperty("slotid")}},"position":{{(10 * 44) + 12}}}""";
        });
        using HeadlessMatch match = Start(agent.Address);
        match.Run(null, 150);
        Assert.Contains(match.Commands, command => command.userid == (long)enumTeam.Blue);
        Assert.Contains(match.Main.UnitManager_.UnitList, unit => unit.Team == enumTeam.Blue && !unit.IsStructureType);
    }

    [Theory]
    [InlineData("nonsense")]
    [InlineData("{}")]
    [InlineData("""{"type":9999,"slotId":-4,"position":2147483647}""")]
    [InlineData("""{"type":"x","slotId":[1],"position":{}}""")]
    [InlineData("too much")]
    public void Bad_answers_leave_the_battle_going_and_the_player_idle(string answer)
    {
        using Agent agent = new(_ => answer == "too much" ? new string('x', 300_000) : answer);
        using HeadlessMatch match = Start(agent.Address);
        match.Run(null, 70);
        Assert.Equal(70, match.Frame);
        Assert.Empty(match.Commands);
    }

    [Fact]
    public void A_missing_agent_does_not_stop_the_battle()
    {
        using HeadlessMatch match = Start("127.0.0.1:1", isAsync: true);
        match.Run(null, 100);
        Assert.Equal(100, match.Frame);
    }

    [Fact]
    public void Agents_on_other_machines_need_a_setting()
    {
        Assert.Throws<ArgumentException>(() => new TetherConnector("192.0.2.1:5555", 0));
        Assert.Equal("192.0.2.1:5555", new TetherConnector("192.0.2.1:5555", 0, allowRemote: true).Address);
    }

    /// <summary>
    /// Each side has 7 lists of cells, and the board has 22 × 44 = 968 cells. The result goes through all cells of the board for each list,
    /// first for Blue and then for Red. It counts in turns how many cells in a row are in the list, and how many are not.
    /// </summary>
    [Theory]
    [InlineData("0 1 2 967", true, "3 964 1 12584")]
    [InlineData("0 1 2 967", false, "0 6776 3 964 1 5808")]
    [InlineData("", true, "0 13552")]
    [InlineData("5", true, "0 5 1 13546")]
    public void Cells_are_sent_as_run_lengths(string cells, bool blue, string expected)
    {
        CombinedStatus status = new();
        (blue ? status.DragablePositionsBlue : status.DragablePositionsRed).pos[0] = cells
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(int.Parse)
            .ToList();
        Assert.Equal(expected, string.Join(' ', FilterRLE.MakeFilter([status])));
    }

    /// <summary>The result contains the indices of the cells: 44 * x + z, counted from the corner with the lowest x and z.</summary>
    [Theory]
    [InlineData(-10.5f, -21.5f, 0f, "0")]
    [InlineData(-10.5f, -21.5f, 1f, "0 1 44")]
    [InlineData(10.5f, 21.5f, 1f, "923 966 967")]
    public void A_skill_reaches_a_disc_of_cells(float x, float z, float radius, string expected)
    {
        AvailableAction action = new();
        action.SetHrSkill(x, z, radius);
        List<int> cells = Feature.ProcessHrSkillPos(action);
        Assert.Equal(expected, string.Join(' ', cells));
    }

    /// <summary>The ids are those of cards for which `HeuristicFilter` has a rule. The present tables don't contain these cards.</summary>
    [Theory]
    [InlineData(140100, true)]
    [InlineData(540300, false)]
    public void A_card_for_own_units_is_offered_beside_the_Herald_unless_it_is_only_for_creatures(int card, bool isKept)
    {
        Feature feature = new("", applyHeuristicSkillFilter: true);
        Observations seen = new();
        int herald = DB.Instance.UnitTable.Values.First(static row => row.UNIT_TYPE == enumUnitType.HERALD).UNIT_ID;
        seen.units.Add(
            new Observations.Unit
            {
                unitid = herald,
                team = (int)enumTeam.Blue,
                hp = 1,
                positionIndex = 500,
            }
        );
        AvailableActions offered = new();
        offered.actions.Add(
            new AvailableAction
            {
                type = 1,
                cardid = card,
                dragablePositions = [100, 500],
            }
        );
        Assert.Equal(isKept ? "500" : "", string.Join(' ', feature.ProcessInfos(seen, offered).DragablePositionsBlue.pos[0]));
    }
}
