extern alias home;
using System.IO;
using System.Threading.Tasks;
using home::RuneClash.HomeServer;
using K.Logic;
using PvpInfo = home::K.HTTP.PvpInfo;

namespace RuneClash.Tests.Live;

/// <summary>
/// Walks through the whole game: a simulated player opens its windows and touches their buttons. His account is that of an experienced
/// player.
/// </summary>
[Collection("engine")]
public sealed class WholeGameTests
{
    /// <summary>
    /// Speed of the server's clocks, as a factor. Must be the same as the speed of the game, <see cref="Visitor.Speed"/>.
    /// </summary>
    private const int Haste = 10;

    /// <summary>Longest duration of a walk in seconds of real time.</summary>
    private const int Patience = 900;

    /// <summary>
    /// The server's setting for the seconds until an AI player takes the place of an opponent. While no other player is online, an eighth
    /// of this time is enough.
    /// </summary>
    private const int OpponentWait = 10;

    /// <summary>Rank of the player. He has just enough <see cref="Points"/> for it, so that a defeat costs him this rank.</summary>
    private const int Rank = 9;
    private const int Points = 2000;

    /// <summary>One point less than the next grade of mastery needs.</summary>
    private const int Mastery = 149;

    // ids of items
    private const int Gold = 1_100_000;
    private const int Gems = 1_100_100;

    /// <summary>On this day only the arena with sealed decks is open.</summary>
    private static readonly long Today = new DateTimeOffset(2031, 3, 19, 12, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds();

    private static readonly string[] Friends = ["Wren", "Tess", "Bram"];

    private static readonly string[] Languages = Environment.GetEnvironmentVariable("WALK_LANGUAGES")?.Split(',') ?? ["en"];

    /// <summary>Folder for a log of touches and their effects. null if none is wanted.</summary>
    private static readonly string? Report = Environment.GetEnvironmentVariable("WALK_REPORT");

    public static IEnumerable<object[]> Walks => Languages.Select(static language => new object[] { language });

    [PatientTheory]
    [MemberData(nameof(Walks))]
    public async Task Everything_that_can_be_touched_works_and_every_window_can_be_left(string language)
    {
        string folder = HomeRun.MakeServerFolder(OpponentWait);
        string packed = Repository.Find("packed")!;
        long begun = Environment.TickCount64;
        await using home::RuneClash.HomeServer.HomeServer server = new(
            HomeSettings.Load(folder),
            folder,
            packed,
            static () => Environment.TickCount64 * Haste,
            () => Today + ((Environment.TickCount64 - begun) * Haste / 1000)
        );
        await server.Start();
        GameApi api = server.Api;
        api.Do(() => Settle(api.Accounts));
        List<string> faults = [];
        bool isVisited = false;
        object[] arguments = ["walker", packed, language, Patience, (Action<string>)Tell, faults];
        await Task.Factory.StartNew(
            () => OwnWorld.Run(typeof(CuriousGame), nameof(CuriousGame.Run), arguments),
            TaskCreationOptions.LongRunning
        );
        faults.ForEach(Tell);
        Assert.Empty(faults);

        void Tell(string line)
        {
            // The player has founded his team when he first touches something on its page. His friends join it then.
            if (!isVisited && line.Contains(" Team/main/", StringComparison.Ordinal))
            {
                isVisited = true;
                api.Do(() => Visit(api));
            }
            if (Report != null)
                File.AppendAllText(Path.Combine(Report, $"walk-{language}.txt"), line + "\n");
        }
    }

    /// <summary>
    /// Gives the player what takes months to get. His account is in the state of four weeks ago, so that the end of the last season comes
    /// with the first sign-in.
    /// </summary>
    private static void Settle(AccountStore accounts)
    {
        long now = Today - (28 * 24 * 3600);
        Account account = accounts.Create("walker");
        StartingAccount.Fill(account, now);
        StartingAccount.KnowEverything(account);
        TimeGoesBy.Update(account, now);
        PvpInfo pvp = account.pvp;
        pvp.seasonRank = pvp.topRank = pvp.seasonTopRank = Rank;
        pvp.seasonPoint = pvp.topPoint = pvp.seasonTopPoint = Points;
        pvp.totalPlayCount = account.playCount = 200;
        pvp.totalWinCount = 110;
        pvp.seasonPlayCount = 60;
        pvp.seasonWinCount = 33;
        Bag bag = new(account, now);
        bag.Add(REWARD_TYPE.ITEM, Gold, 90_000);
        bag.Add(REWARD_TYPE.ITEM, Gems, 9_000);
        foreach (CardProperty card in DB.Instance.CardTable.Values.Where(static card => card.USE_ABLE && card.CARD_ID == card.CARD_BASE_ID))
            bag.Add(REWARD_TYPE.CARD, card.CARD_ID, 40);
        // The walk may fight with any Herald, so all cards get mastery points. Cards that are no Heralds don't use them.
        account.cards.ForEach(static card => card.masteryPoint = Mastery);
        account.mail.Clear();
        Mailbox.Post(account, Today, Mailbox.Ticket, REWARD_TYPE.PACKAGE, 2100211, 1);
        Mailbox.Post(account, Today, Mailbox.Ticket, REWARD_TYPE.SELECT_TICKET, 3, 1);
        foreach (string name in Friends)
        {
            Account friend = accounts.Create(name);
            StartingAccount.Fill(friend, now);
            friend.user.nick = name;
            friend.friends.Add(account.user.uid);
            account.friends.Add(friend.user.uid);
            account.follows.Add(friend.user.uid);
        }
    }

    /// <summary>Two friends of the player join the team that he has founded, and the third asks to be let in.</summary>
    private static void Visit(GameApi api)
    {
        Account host = api.Accounts.Find("walker")!;
        TeamState team = api.Accounts.Teams.Change(host.teamId)!;
        foreach (Account friend in host.friends.Select(api.Accounts.Change).OfType<Account>())
        {
            long uid = friend.user.uid;
            if (team.team.members.Count > 2)
            {
                team.requests.Add(
                    new()
                    {
                        uid = uid,
                        nick = friend.user.nick,
                        iconId = friend.user.iconId,
                        seasonRank = 1,
                        t = (int)api.Now,
                    }
                );
                continue;
            }
            friend.teamId = team.id;
            team.team.members.Add(
                new()
                {
                    uid = uid,
                    clearance = 1,
                    joinTimestamp = (int)api.Now,
                }
            );
            api.Accounts.Talks.Add(
                team.id,
                TalkRoom.Chat,
                new()
                {
                    uid = uid,
                    // 151 = an ordinary message in the team chat
                    content = $"cmd=151&name={friend.user.nick}&rankId=1&iconId={friend.user.iconId}&msg=Good evening!",
                    timestamp = api.Now,
                }
            );
        }
        api.Chat.Joined(team, host.user.uid);
    }
}
