/*
 * Plays a draft match over real connections with two scripted clients and checks what a returning
 * player hears. Both clients join the open draft arena and search for a match, and each search
 * line yields the game id and key for its own player. The first player sits down, drops his line,
 * signs in again and sits down with the key from that new sign-in, all before the second player
 * has sat down.
 */
using System.Threading.Tasks;
using K.HTTP;
using K.MatchPackets;
using K.NetworkPackets;
using RuneClash.HomeServer.Scripted;
using Command = K.NetworkPackets.Command;

namespace RuneClash.HomeServer.Tests;

/// <summary>The draft: two players choose Heralds and cards before their battle begins.</summary>
public sealed class DraftTableTests : ServerTest
{
    /// <summary>There are no decks yet, so the server must not send the player into the battle.</summary>
    [Fact]
    public async Task A_player_who_reconnects_before_his_opponent_has_joined_takes_part_in_the_draft()
    {
        using ScriptedClient early = SignIn("early");
        using ScriptedClient late = SignIn("late");
        using ScriptedLine earlySearch = Search(early);
        using ScriptedLine lateSearch = Search(late);
        // Each client waits on its own line, because the ids and keys are taken from the record
        // that its own player received.
        MatchMade own = await earlySearch.Until<MatchMade>((int)MatchCmdNo.Made);
        MatchMade other = await lateSearch.Until<MatchMade>((int)MatchCmdNo.Made);
        // The ping shows that the server has answered this line. Without the wait, the line could
        // close before the player had sat down, and his return would be a first arrival.
        using (ScriptedLine lost = SitDown(early, own.gameId, own.gameKey))
            await lost.Until<GamePing>((int)CmdNo.gamePing);
        early.SignIn();
        using ScriptedLine back = SitDown(early, own.gameId, early.Login!.temp!.gameKey);
        // Both calls of `Hear` add to this list, so it covers the returning line from its start to
        // the list of Heralds.
        List<CmdNo> heard = [];
        await Hear(CmdNo.gamePing);
        using ScriptedLine guest = SitDown(late, other.gameId, other.gameKey);
        await Hear(CmdNo.draftHrList);
        Assert.Contains(CmdNo.playerlist, heard);
        // This holds for the whole time up to the list of Heralds, because the reading stopped
        // there.
        Assert.DoesNotContain(CmdNo.resumedata, heard);

        Task Hear(CmdNo last) =>
            back.Until<Command>(command =>
            {
                // The record is added before the comparison, so the awaited one is in the list
                // too.
                heard.Add((CmdNo)command);
                return (CmdNo)command == last;
            });
    }

    private ScriptedLine Search(ScriptedClient player)
    {
        // The window includes its opening second and excludes its closing second. `First` throws
        // if no draft arena is open at the server's time.
        ModeInfo opening = player
            .Ask<ModeListResponse>(new ModeListRequest())
            .modeList!.First(opening =>
                opening.eventId == (int)GAME_TYPE.Arena_draft && opening.open <= Server.Api.Now && opening.close > Server.Api.Now
            );
        player.Ask<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId));
        return Say(player, new MatchRequest { modeId = (int)GAME_TYPE.Arena_draft });
    }

    private ScriptedLine SitDown(ScriptedClient player, long gameId, string gameKey) =>
        Say(
            player,
            new K.NetworkPackets.Join
            {
                _cmdno = (int)CmdNo.join,
                gameId = gameId,
                gameKey = gameKey,
                modeId = GAME_TYPE.Arena_draft,
            }
        );

    private ScriptedLine Say(ScriptedClient player, Command record)
    {
        // The line is returned open, and the caller must dispose it.
        ScriptedLine line = new(Server.RealTimePort, player.Uid, player.Key!);
        line.Send(player.Sign(record));
        return line;
    }
}
