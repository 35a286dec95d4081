extern alias home;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading.Tasks;
using K.Logic;
using RuneClash.ContentTool.Host;
using Account = home::RuneClash.HomeServer.Account;
using Bag = home::RuneClash.HomeServer.Bag;
using HomeSettings = home::RuneClash.HomeServer.HomeSettings;
using StartingAccount = home::RuneClash.HomeServer.StartingAccount;

namespace RuneClash.Tests.Live;

/// <summary>Somebody who has played for months walks through the whole game.</summary>
[Collection("engine")]
public sealed class WholeGameTests
{
    private const int Haste = 10, Patience = 900, Rank = 9, Points = 1450;

    private static readonly string[] Languages = Environment.GetEnvironmentVariable("WALK_LANGUAGES")?.Split(',') ?? ["en"];

    /// <summary>A folder for what was touched, and what came of it.</summary>
    private static readonly string? Report = Environment.GetEnvironmentVariable("WALK_REPORT");

    public static IEnumerable<object[]> Walks => Languages.Select(static language => new object[] { language });

    [PatientTheory]
    [MemberData(nameof(Walks))]
    public async Task Everything_that_can_be_touched_answers_and_every_window_is_left_again(string language)
    {
        string folder = Directory.CreateTempSubdirectory("walk-").FullName, packed = Repository.Find("packed")!;
        HomeSettings settings = HomeSettings.Load(folder);
        (settings.httpPort, settings.tcpPort, settings.opponentWait, settings.lessons) = (FreePort(), FreePort(), 1, false);
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), JsonFields.ToJson(settings));
        Environment.SetEnvironmentVariable("RUNECLASH_HOME", folder);
        await using home::RuneClash.HomeServer.HomeServer server = new(settings, folder, packed, static () => Environment.TickCount64 * Haste);
        await server.Start();
        server.Api.Do(() => Settle(server.Api.Accounts.Create("walker"), DateTimeOffset.UtcNow.ToUnixTimeSeconds()));
        List<string> faults = [];
        await Task.Factory.StartNew(() => OwnWorld.Run(typeof(CuriousGame), nameof(CuriousGame.Run), "walker", packed, language, Patience, (Action<string>)Tell, faults), TaskCreationOptions.LongRunning);
        faults.ForEach(Tell);
        Assert.Empty(faults);

        void Tell(string line)
        {
            if (Report != null)
                File.AppendAllText(Path.Combine(Report, $"walk-{language}.txt"), line + "\n");
        }
    }

    /// <summary>What others need months for.</summary>
    private static void Settle(Account account, long now)
    {
        StartingAccount.Fill(account, now);
        StartingAccount.KnowEverything(account);
        account.user.nick = "Otto";
        (account.pvp.seasonRank, account.pvp.seasonPoint, account.pvp.topRank, account.pvp.topPoint, account.pvp.titleReward) = (Rank, Points, Rank, Points, Points);
        (account.pvp.seasonTopRank, account.pvp.seasonTopPoint) = (Rank, Points);
        (account.pvp.totalPlayCount, account.pvp.totalWinCount, account.playCount) = (200, 110, 200);
        Bag bag = new(account, now);
        bag.Add(REWARD_TYPE.ITEM, 1100000, 90_000);
        bag.Add(REWARD_TYPE.ITEM, 1100100, 9_000);
        foreach (CardProperty card in DB.Instance.CardTable.Values.Where(static card => card.USE_ABLE && card.CARD_ID == card.CARD_BASE_ID))
            bag.Add(REWARD_TYPE.CARD, card.CARD_ID, 40);
    }

    private static int FreePort()
    {
        using TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
