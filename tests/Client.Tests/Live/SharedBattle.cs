/*
 * Fills a running server with a finished battle that a team can open from its chat. Seat first
 * creates the team and its accounts, then seats the players, and then stores the battle, its title
 * and the chat message. These records are tied by two fixed ids: the battle is kept under 42, and
 * its title, the first player's replay list and the message use 420. ServerWorld calls Seat inside
 * the server's Do.
 */
extern alias home;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Net;
using Account = home::RuneClash.HomeServer.Account;
using GameApi = home::RuneClash.HomeServer.GameApi;
using MatchMaker = home::RuneClash.HomeServer.MatchMaker;
using StartingAccount = home::RuneClash.HomeServer.StartingAccount;
using TalkRoom = home::RuneClash.HomeServer.TalkRoom;
using TeamState = home::RuneClash.HomeServer.TeamState;

namespace RuneClash.Tests.Live;

/// <summary>Creates a team of two players whose chat shows a battle of theirs.</summary>
internal static class SharedBattle
{
    /// <summary>Id of the battle in the first player's list of replays.</summary>
    public const long ReplayId = GameId * 10;

    /// <summary>Id of the battle.</summary>
    private const long GameId = 42;
    private const int Master = 3;
    private const int Member = 1;
    /// <summary>
    /// In seconds, 2,592,000, because it is added to the server's clock to get the time when the
    /// share expires.
    /// </summary>
    private const int Month = 30 * 24 * 3600;

    /// <param name="players">The first one shares the battle.</param>
    public static void Seat(GameApi api, params string[] players)
    {
        TeamState team = new()
        {
            team =
            {
                id = api.Accounts.Teams.NextId,
                name = "Lanterns",
                country = "DE",
                isPublic = true,
            },
        };
        // Set after the initializer because it is made from the id of the finished team object.
        team.team.tag = $"{team.id}";
        api.Accounts.Teams.Add(team.id, team);
        // ConvertAll creates the accounts at once and keeps them in an array. A lazy Select would
        // create them again on each pass, and the code below goes through them twice.
        Account[] accounts = Array.ConvertAll(players, api.Accounts.Create);
        foreach ((Account account, string player) in accounts.Zip(players))
        {
            StartingAccount.Fill(account, api.Now);
            StartingAccount.KnowEverything(account);
            (account.user.nick, account.teamId) = (player, team.id);
            account.pvp.lastRankPointReward = account.pvp.seasonPoint = account.pvp.topPoint = account.pvp.seasonTopPoint = 120;
            (account.pvp.seasonRank, account.pvp.topRank, account.pvp.seasonTopRank) = (2, 2, 2);
            // The first name gets the master's clearance and other names the member's. The test
            // compares names, not positions, so the names must differ.
            team.team.members.Add(
                new()
                {
                    uid = account.user.uid,
                    clearance = player == players[0] ? Master : Member,
                    joinTimestamp = (int)api.Now,
                }
            );
        }
        MatchMaker maker = new(api.Accounts, () => api.Now);
        // Seats are made after the loop, when the accounts are filled and belong to the team. The
        // first player is Blue and the others are Red. The array is built once, and the battle and
        // its title both use it.
        PlayerList.Player[] seats =
        [
            .. accounts.Select((account, i) => maker.PlayerOf(account.user.uid, GAME_TYPE.pvp, i == 0 ? enumTeam.Blue : enumTeam.Red)!),
        ];
        // Needs at least one player, since an empty list has no first seat.
        long host = seats[0].uid;
        long sn = ReplayId;
        api.Accounts.Replays.Add(
            GameId,
            new()
            {
                randomseed = 7,
                modeId = (int)GAME_TYPE.pvp,
                gameRule = MatchMaker.RuleOf(GAME_TYPE.pvp),
                players = seats,
                inputQueue = [],
                emoticonQueue = [],
            }
        );
        // The title leads from the replay's id, 420, to the battle's id, 42. It gives a length of
        // 180,000 ms, or three minutes, although the stored battle has no inputs.
        api.Accounts.ReplayTitles.Add(
            sn,
            new()
            {
                header = new()
                {
                    sn = sn,
                    gameId = GameId,
                    owner = host,
                    modeId = (int)GAME_TYPE.pvp,
                    playLengthMs = 180_000,
                    players = seats,
                    createTimestamp = (int)api.Now,
                    shareExpireTimestamp = (int)api.Now + Month,
                    version = new() { logicVer = K.Logic.Version.GetVersion(), resRev = ContentVersion.Of(ScreenTest.PackedContent) },
                },
            }
        );
        accounts[0].replays.Add(sn);
        api.Accounts.Talks.Add(
            team.id,
            TalkRoom.Replays,
            new()
            {
                uid = host,
                // command 214 shows the message as a shared replay
                content = $"cmd=214&uId={host}&Sn={sn}&ExpireTimestamp={api.Now + Month}",
                timestamp = api.Now,
            }
        );
    }
}
