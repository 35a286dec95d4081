extern alias home;
using System.Globalization;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Tests.Live;

namespace RuneClash.Tests.TestBridge;

/// <summary>
/// Several players of one server, each with a window on the same display and with real mouse and keys. Two players take a minute. With
/// WHOLE_RUNS=1 there are four players, who also fight, watch battles and finish a mission, which takes much longer. PICTURES=team.jpg
/// saves screenshots.
/// </summary>
[Collection("engine")]
public sealed class HouseEveningTests : IAsyncLifetime
{
    private const int Card = 2101;
    private const int Copies = 20;

    /// <summary>Number of cards that the team has to play for the mission.</summary>
    private const int Goal = 1500;

    /// <summary>Speed of battles, as a factor.</summary>
    private const int Haste = 2;
    private const string CardName = "Thimble Watch";
    private const string Team = "lanterns";

    private static readonly string[] Names = Patience.IsGiven ? ["maud", "otto", "wren", "tess"] : ["maud", "otto"];

    private readonly VirtualDisplay display = new(2 * Seat.Width, 2 * Seat.Height);
    private readonly TestHouse house = new(GAME_TYPE.pvp, Haste, opponentWait: 600);
    private readonly List<Seat> seats = [];
    private readonly Album album;
    private home::RuneClash.HomeServer.HomeServer server = null!;

    public HouseEveningTests() => album = new(display, new(0, 0, 2 * Seat.Width, 2 * Seat.Height), columns: 2, width: 960);

    public async Task InitializeAsync()
    {
        house.Hold(Team, true);
        server = await house.Open();
        // The mission changes from week to week. Here it counts played cards in every week.
        TeamMissionProperty[] missions = home::RuneClash.HomeServer.ServerTables.Rewards.TeamMissions;
        Array.Fill(missions, missions[0]);
        server.Api.Do(() => Array.ForEach(Names, Settle));
    }

    public async Task DisposeAsync()
    {
        seats.ForEach(static seat => seat.Dispose());
        await house.DisposeAsync();
        display.Dispose();
    }

    [Fact]
    public void Friends_by_a_link_share_a_team_until_one_is_removed()
    {
        Sit(Names);
        Seat maud = seats[0];
        Seat otto = seats[1];

        Befriend(maud, otto);
        Join();
        Talk();
        Swap(maud, otto);
        if (Patience.IsGiven)
        {
            Fight(seats[2], seats[3]);
            FinishMission();
        }
        ShowTheDoor(maud, otto);
        seats.ForEach(static seat => seat.CheckSaid());
    }

    [PatientFact]
    public void Friends_by_a_link_fight_and_watch_the_replay_at_each_speed()
    {
        Sit(Names.Take(2));
        Befriend(seats[0], seats[1]);
        Join();
        string end = Fight(seats[0], seats[1]);
        Parallel.ForEach(seats, seat => SeeAgain(seat, end));
        seats.ForEach(static seat => seat.CheckSaid());
    }

    private void Sit(IEnumerable<string> names)
    {
        foreach (string name in names)
            seats.Add(new(display, new DirectoryInfo(house.Folder), name, seats.Count));
        Parallel.ForEach(seats, static seat => seat.Arrive());
    }

    /// <summary>The invitation is copied to the clipboard. The guest is asked about it as soon as he clicks on his game.</summary>
    private void Befriend(Seat host, Seat guest)
    {
        host.Touch("friends", () => host.Texts.Contains("Invite a friend"));
        host.Touch("invite", () => host.Front == "GUIWindow_PopupOk");
        host.Touch("ok", () => host.Front != "GUIWindow_PopupOk");
        guest.Click(0.5, 0.6);
        guest.Until("the question", () => guest.Texts.Any(static text => text.Contains("maud#", StringComparison.Ordinal)));
        Photograph();
        guest.Touch("ok", () => guest.Front != "GUIWindow_PopupOkCancel");
        host.Until("the new friend", () => host.Texts.Contains(guest.Player));
        host.Arrive();
    }

    private void Join()
    {
        Seat host = seats[0];
        host.Touch("team", () => host.Texts.Contains("Find a team"));
        host.Touch("found", () => host.Front == "GUIWindow_TeamCreate");
        host.Write(0.62, 0.32, Team);
        host.Touch("found", () => host.Texts.Contains("Members"));
        foreach (Seat guest in seats.Skip(1))
        {
            guest.Touch("team", () => guest.Texts.Contains(Team));
            guest.Touch("look", () => guest.Front == "GUIWindow_TeamInfo");
            guest.Touch("join", () => guest.Texts.Contains("Members"));
            host.Until("the newcomer", () => host.Texts.Contains($"{guest.Player} has joined the team."));
        }
    }

    private void Talk()
    {
        string[] lines = ["good evening", "tea is ready", "who plays", "the loser washes up"];
        foreach ((Seat seat, string line) in seats.Zip(lines))
        {
            seat.Write(0.2, 0.94, line);
            seat.Touch("send", () => seat.Texts.Contains(line));
        }
        foreach (Seat seat in seats)
            seat.Until("all that was said", () => seat.Texts.Where(lines.Contains).SequenceEqual(lines.Take(seats.Count)));
        Photograph();
    }

    private void Swap(Seat asker, Seat giver)
    {
        // welcome gifts may have contained this card
        (int had, int gave) = (CopiesOf(asker), CopiesOf(giver));
        asker.TouchText("Card swap", () => asker.Texts.Contains("They ask for"));
        asker.Touch("ask", () => asker.Front == "GUIWindow_CardBook");
        asker.TouchText(CardName, () => asker.Front == "GUIWindow_Cardinfo_Detail", above: 0.15);
        asker.Touch("ask", () => asker.Texts.Contains("You asked for"));
        giver.TouchText("Card swap", () => giver.Texts.Contains($"{Copies} × {CardName}"));
        giver.Touch("give", () => giver.Front == "GUIWindow_PopupOkCancel");
        giver.Touch("ok", () => giver.Front == "GUIWindow_PopupRewardOne");
        asker.Until("the cards", () => asker.Front == "GUIWindow_PopupRewardOne");
        Photograph();
        Assert.Equal((had + Copies, gave - Copies), (CopiesOf(asker), CopiesOf(giver)));
        foreach (Seat seat in (Seat[])[asker, giver])
            seat.Touch("ok", () => seat.Front == "GUIWindow_Team");
    }

    /// <summary>Two players fight and the others watch.</summary>
    /// <returns>The result, which all players have seen.</returns>
    private string Fight(Seat host, Seat guest)
    {
        Seat[] others = [.. seats.Except([host, guest])];
        foreach (Seat other in others)
            other.Arrive();
        host.TouchText("Matches", () => host.Texts.Contains("Your deck"));
        host.Touch("request", () => host.Texts.Contains("Take it back"));
        guest.TouchText("Matches", () => guest.Texts.Contains("Sit down"));
        guest.Touch("enter", () => guest.IsInBattle);
        host.Until("the battle", () => host.IsInBattle);
        Task watching = Task.Run(() =>
        {
            foreach (Seat other in others)
            {
                other.Touch("more", () => other.Front == "GUIWindow_MainUIPopupMenu");
                other.Touch("watch", () => other.Texts.Contains("Watch battles"));
                other.TouchText("Watch", () => other.IsInBattle);
            }
            Thread.Sleep(TimeSpan.FromSeconds(15));
            Photograph();
        });
        PlayOut(host, guest);
        watching.Wait();
        foreach (Seat other in others)
            other.Until("the end", () => other.Texts.Contains("Go on"));
        string end = Assert.Single(seats.Select(TowersLeft).Distinct());
        Photograph();
        foreach (Seat seat in seats)
            seat.Touch("next", () => !seat.IsInBattle);
        return end;
    }

    /// <summary>Watches some seconds of the replay at each speed, and pauses each time. Then plays the rest at the highest speed.</summary>
    private static void SeeAgain(Seat seat, string end)
    {
        const float seconds = 5;
        seat.Arrive();
        seat.Touch("more", () => seat.Front == "GUIWindow_MainUIPopupMenu");
        seat.Touch("replay", () => seat.Front == "GUIWindow_Replay");
        seat.Touch("play", () => seat.IsInBattle);
        foreach (
            (string button, string speed) in ((string, string)[])
                [("slower", "0.5"), ("slower", "0.25"), ("faster", "0.5"), ("faster", "1"), ("faster", "2"), ("faster", "4")]
        )
        {
            seat.Steer(button, () => seat.Reads($"x{speed}"));
            Thread.Sleep(TimeSpan.FromSeconds(seconds / float.Parse(speed, CultureInfo.InvariantCulture)));
            seat.Steer("stop", () => seat.Sees("play"));
            seat.Steer("play", () => seat.Sees("stop"));
        }
        seat.Until("the same end", () => seat.Texts.Contains("Go on"));
        Assert.Equal(end, TowersLeft(seat));
        seat.Touch("next", () => !seat.IsInBattle);
    }

    /// <summary>
    /// All players fight for rank until the team has played enough cards for the mission of the week. To save time, the mission begins with
    /// all but about 100 of them.
    /// </summary>
    private void FinishMission()
    {
        server.Api.Do(() => server.Api.Accounts.Teams.Change(server.Api.Accounts.Teams.Ids.Single())!.mission.white = Goal - 100);
        while (CardsCounted() < Goal)
        {
            foreach (Seat seat in seats)
                seat.Arrive();
            foreach (Seat seat in seats)
                seat.Touch("battle", () => seat.Texts.Contains("Cancel") || seat.IsInBattle);
            foreach (Seat seat in seats)
                seat.Until("the battle", () => seat.IsInBattle);
            PlayOut([.. seats]);
            foreach (Seat seat in seats)
            {
                seat.Until(
                    "the lobby",
                    () =>
                    {
                        if (seat.Texts.Contains("Go on"))
                            seat.Click(0.5, 0.94);
                        return !seat.IsInBattle;
                    }
                );
            }
            Console.WriteLine($"{CardsCounted()} of {Goal} cards are played.");
        }
        foreach (Seat seat in seats)
        {
            seat.Arrive();
            seat.Touch("team", () => seat.Texts.Contains("100%"));
        }
        Photograph();
    }

    private int CardsCounted()
    {
        home::K.HTTP.TeamMission mission = server.Api.Accounts.Teams.Find(server.Api.Accounts.Teams.Ids.Single())!.mission;
        return mission.white + mission.blue + mission.black + mission.red + mission.green;
    }

    private void ShowTheDoor(Seat master, Seat member)
    {
        master.TouchText("Members", () => master.Texts.Contains("Who sits at this table"));
        master.TouchText(member.Player, () => master.Front == "GUIWindow_TeamMemberPopup");
        master.Touch("withdraw", () => master.Front == "GUIWindow_PopupOkCancel");
        Photograph();
        master.Touch("ok", () => !master.Texts.Contains(member.Player));
        member.Until("the door", () => member.Texts.Contains("Find a team"));
    }

    /// <summary>Plays cards until all fighters see the result. Battles run faster than real time until the first fighter sees it.</summary>
    private void PlayOut(params Seat[] fighters)
    {
        List<Seat> left = [.. fighters];
        house.Hold(Team, false);
        while (left.Count > 0)
        {
            left.ForEach(static seat => seat.PlayCard());
            // the first player plays twice as many cards, so that he wins
            left[0].PlayCard();
            if (left.RemoveAll(static seat => seat.Texts.Contains("Go on")) > 0)
                house.Hold(Team, true);
        }
    }

    /// <summary>
    /// The numbers on the result screen that have two or more digits, such as the hit points of the towers. Sorted, because each player
    /// sees his own towers first.
    /// </summary>
    private static string TowersLeft(Seat seat) =>
        string.Join(' ', seat.Texts.Where(static text => text.Length > 1 && text.All(char.IsAsciiDigit)).Order());

    /// <summary>
    /// Adds a screenshot to the page of this test. Only the test with all players saves one, because both tests would write to the same
    /// file.
    /// </summary>
    private void Photograph()
    {
        if (seats.Count == Names.Length)
            album.Photograph();
    }

    /// <summary>Creates an account whose rank is high enough for a team.</summary>
    private void Settle(string name)
    {
        home::RuneClash.HomeServer.Account account = server.Api.Accounts.Create(name);
        home::RuneClash.HomeServer.StartingAccount.Fill(account, server.Api.Now);
        home::RuneClash.HomeServer.StartingAccount.KnowEverything(account);
        (account.user.nick, account.pvp.lastRankPointReward) = (name, 120);
        account.pvp.seasonPoint = account.pvp.topPoint = account.pvp.seasonTopPoint = 120;
        account.pvp.seasonRank = account.pvp.topRank = account.pvp.seasonTopRank = 2;
        account.cards.Find(static own => own.cardBaseId == Card)!.count = name == "otto" ? Copies : 0;
    }

    private int CopiesOf(Seat seat) => server.Api.Accounts.Find(seat.Player)!.cards.Find(static own => own.cardBaseId == Card)!.count;
}
