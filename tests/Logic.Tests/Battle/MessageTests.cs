/*
 * Checks the JSON messages between client and server: the exact text of a command, the round trip
 * of a match request and a chat message, and the Herald levels that `PostProcess` sets in resume
 * data.
 */
using K.ChatPackets;
using K.Logic;
using K.MatchPackets;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.Battle;

public class MessageTests
{
    [Fact]
    public void A_command_travels_with_exactly_its_own_fields()
    {
        Move move = new() { gamePacket = GameUserAction.CreateUnit(1.5f, -2, 3, 4, 0, 1, enumTeam.Red, true) };

        string text = JsonFields.ToJson(move);

        // The whole text is compared, so a renamed, added, reordered or missing field fails the
        // test. Fields with the value 0 have to be written too.
        Assert.Equal(
            """{"_cmdno":5,"_retcode":0,"_now":0,"gamePacket":"""
                + """{"userid":4,"eventFrame":0,"type":1,"int1":3,"int2":2,"int3":0,"int4":1"""
                + ""","float1":1.5,"float2":-2,"float3":0,"eventTimeMs":0,"cachedActuallyCost":0}"""
                + ""","playtime_msec":0}""",
            text
        );
        Assert.Equal(1.5f, JsonFields.FromJson<Move>(text)!.gamePacket!.float1);
    }

    [Fact]
    public void What_a_client_sends_can_be_read_by_a_server()
    {
        MatchRequest request = JsonFields.FromJson<MatchRequest>(
            JsonFields.ToJson(new MatchRequest(7, "s", 101, true, 8, false, 3, true, "p"))
        )!;
        Assert.Equal((202, 7L, 8L, "p"), (request._cmdno, request.uid, request.fuid, request.password));

        TeamChat chat = new(K.ChatPackets.CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, "n", "c");
        // The five values are packed into the one string `matchingServerId`, in the form of a
        // query string.
        chat.SetMatchingServerInfo(9000, "h", "n", "r", 3);
        chat = JsonFields.FromJson<TeamChat>(JsonFields.ToJson(chat))!;
        Assert.Equal((125, "port=9000&host=h&name=n&region=r&serverId=3"), (chat._cmdno, chat.matchingServerId));
    }

    /// <summary>There is no rank 999. A Herald then has level 1.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(999, 1)]
    public void A_Heralds_level_follows_the_rank(int rank, int level)
    {
        _ = TestContent.Host;
        ResumeDataWithAI resume = new()
        {
            players =
            [
                new PlayerList.Player
                {
                    rank = rank,
                    deck = new CardDeck { hr = new Card(1001, 9) },
                },
                new PlayerList.Player(),
            ],
            matchai = new AIInfo
            {
                rank = rank,
                deck = new Deck { hrLevel = 9 },
            },
        };

        // Both Heralds start at level 9, so a 1 afterwards shows that `PostProcess` has
        // overwritten it, for the player and for the AI. The second player is left at its defaults
        // and must not stop this.
        resume.PostProcess();

        Assert.Equal((level, level), (resume.players[0].deck!.hr!.level, resume.matchai.deck!.hrLevel));
    }
}
