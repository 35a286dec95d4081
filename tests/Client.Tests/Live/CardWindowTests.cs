extern alias home;
using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using System.Threading;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Tests.TestBridge;
using Account = home::RuneClash.HomeServer.Account;
using Server = home::RuneClash.HomeServer.HomeServer;

namespace RuneClash.Tests.Live;

/// <summary>
/// Follows a card through the real game with the mouse. If the environment variable PICTURES names a file, such as card.jpg, screenshots
/// are saved there.
/// </summary>
[Collection("engine")]
public sealed partial class CardWindowTests
{
    /// <summary>Speed of battles, as a factor.</summary>
    private const int Haste = 6;
    private const int GoldItem = 1100000;
    private const int Spell = 2206;

    /// <summary>Aunt Poultice. She is in the second deck, and can be put into the first.</summary>
    private const int Card = 2103;

    private const string Name = "Aunt Poultice";
    private const string Gold = "Gold";
    private const string Box = "GUIWindow_RewardBox";
    private const string Decks = "GUIWindow_DeckEditor";
    private const string Info = "GUIWindow_Cardinfo_Detail";

    /// <summary>
    /// The player wins copies of the card in a battle, upgrades it and puts it into another deck. Its window must show the same health as
    /// the board.
    /// </summary>
    [PatientFact]
    public async Task A_card_from_a_victory_can_be_upgraded_and_is_stronger_in_the_next_battle()
    {
        await using TestHouse house = new(GAME_TYPE.pvp, Haste, 1);
        Server server = await house.Open();
        // Set the rank that unlocks the other cards out of reach, so that all boxes hold this card.
        foreach (CardProperty other in DB.Instance.cardTable.Values.Where(static row => row.CARD_ID != Card))
            other.UNLOCK_RANK = int.MaxValue;
        // Apart from its Herald, the computer gets only spells, so that it doesn't win.
        foreach (AI_INFO_TRAINING row in DB.Instance.TrainingInfoTable.Values.SelectMany(static rows => rows))
        foreach (DeckSlot? held in row.GetDeckSlot())
            held?.cardBaseId = Spell;
        house.Hold("otto", true);
        using OwnWindow window = new(server, house.Folder, "otto", static _ => { });
        Walker walker = window.Walker;
        Gladiator player = new(window.Display, window.Tester, GAME_TYPE.pvp) { IsBusy = isBusy => house.Hold("otto", isBusy) };
        Album album = new(window.Display, new(30, 45, 670, 405), columns: 3, width: 640);

        Arrive();
        OpenDeck(1);
        CloseDecks();
        player.Play(() => HealthOnBoard() > 0);
        int weak = HealthOnBoard();
        album.Photograph();
        Dictionary<string, int> before = Books();

        player.Play(() => walker.Look().Names.Contains(Box));
        Dictionary<string, int> told = Read(
            walker.Press("touch", static screen => Walker.ButtonOf(screen.Windows[^1], "ok") != null).Windows[^1]
        );
        Dictionary<string, int> after = Books();
        Console.WriteLine($"In the box: {Write(told)}. Books before: {Write(before)}. After: {Write(after)}.");
        Assert.Equal(Write(told), Write(after.ToDictionary(static own => own.Key, own => own.Value - before[own.Key])));

        album.Photograph();
        walker.Press("ok", static screen => !screen.Names.Contains(Box));
        Arrive();
        Assert.Equal(
            [$"{server.Api.Accounts.Find("otto")!.pvp.seasonPoint}"],
            Walker.TextsOf(Walker.ButtonOf(walker.Look().Windows[^1], "points")!)
        );
        album.Photograph();
        OpenDeck(0);
        album.Photograph();
        JsonNode card = OnBench();
        string[] copies = Walker.TextsOf(card).Select(Plain).First(static text => text.Contains('/', StringComparison.Ordinal)).Split('/');
        Assert.Equal(after[Name], Number(copies[0]));
        walker.Click(card);
        walker.Until("her window", static screen => screen.Names.Contains(Info));
        Assert.Equal(weak, HealthInWindow());
        album.Photograph();
        int price = Number(Walker.TextsOf(Walker.ButtonOf(walker.Look().Windows[^1], "raise")!)[^1]);
        walker.Press("raise", static screen => Walker.ButtonOf(screen.Windows[^1], "confirm") != null);
        album.Photograph();
        walker.Press("confirm", _ => HealthInWindow() > weak);
        // The health counts up to the new value.
        Thread.Sleep(1500);
        int strong = HealthInWindow();
        album.Photograph();
        walker.Press("close", static screen => !screen.Names.Contains(Info));
        card = OnBench();
        JsonNode place = Walker.ButtonOf(walker.Look().Windows[^1], "place0")!;
        walker.Carry(Walker.Place(card, 0), Walker.Place(card, 1), Walker.Place(place, 0), Walker.Place(place, 1));
        album.Photograph();
        CloseDecks();

        player.Play(() => HealthOnBoard() > 0);
        Console.WriteLine($"{Name} had {weak} health and has {strong}; on the board she has {HealthOnBoard()}.");
        Assert.Equal(strong, HealthOnBoard());
        album.Photograph();
        (after[Name], after[Gold]) = (after[Name] - Number(copies[1]), after[Gold] - price);
        Assert.Equal(Write(after), Write(Books()));
        window.CheckSaid();

        void Arrive() => player.Play(() => player.Way.LastOrDefault() == "lobby" && walker.Look().Names is [Walker.Room]);

        void OpenDeck(int number)
        {
            walker.Press("cards", static screen => screen.Names.Contains(Decks));
            walker.Press($"tab{number}", static _ => true);
        }

        void CloseDecks() => walker.Press("done", static screen => screen.Names is [Walker.Room]);

        JsonNode OnBench() =>
            Walker
                .Below(walker.Look().Windows[^1])
                .First(static part => Walker.NameOf(part) == "deck_row" && Walker.TextsOf(part).Contains(Name));

        int HealthInWindow() =>
            Walker.TextsOf(walker.Look().Windows[^1]).SkipWhile(static text => text != "Health").Skip(1).Select(Number).FirstOrDefault();

        // Her maximum health on the board. 0 if she isn't there.
        int HealthOnBoard()
        {
            string answer = window.Tester.AskComponent("GetCustomObjectListByPosition", "RuneClash.Battle.UnitActor", "Unit");
            // a unit is described by its card, its team and its health, as in "2103 Blue 80/120"
            string? own = JsonNode
                .Parse(answer)!
                .AsArray()
                .SelectMany(static found => found!["properties"]!.AsObject())
                .Select(static part => (string)part.Value!["Unit"]!)
                .FirstOrDefault(static unit => unit.StartsWith($"{Card} {enumTeam.Blue} ", StringComparison.Ordinal));
            return own == null ? 0 : Number(own.Split('/')[1]);
        }

        // How many copies of each card the account has, and how much gold.
        Dictionary<string, int> Books()
        {
            Dictionary<string, int> books = [];
            server.Api.Do(() =>
            {
                Account account = server.Api.Accounts.Find("otto")!;
                books = account.cards.ToDictionary(
                    static own => own.cardBaseId == Card ? Name : $"{own.cardBaseId}",
                    static own => own.count
                );
                books[Gold] = account.ItemOf(GoldItem).count;
            });
            return books;
        }
    }

    /// <summary>Prizes that the box has shown, by name.</summary>
    private static Dictionary<string, int> Read(JsonNode box)
    {
        return Walker
            .Below(box)
            .Where(IsPrize)
            .GroupBy(static prize => Walker.TextsOf(prize)[^1], CountOf)
            .ToDictionary(static prizes => prizes.Key, static prizes => prizes.Sum());

        static bool IsPrize(JsonNode part) => part["children"]!.AsArray().Any(static child => Walker.NameOf(child!) == "turn");

        static int CountOf(JsonNode prize)
        {
            JsonNode? count = Walker.Below(prize).SingleOrDefault(static part => Walker.NameOf(part) == "count");
            return count == null ? 1 : Number($"{count["text"]}{string.Concat(Walker.TextsOf(count))}");
        }
    }

    private static string Write(Dictionary<string, int> goods) =>
        string.Join(
            ", ",
            goods
                .Where(static own => own.Value != 0)
                .OrderBy(static own => own.Key, StringComparer.Ordinal)
                .Select(static own => $"{own.Value} {own.Key}")
        );

    private static string Plain(string text) => Marks().Replace(text, "");

    private static int Number(string text)
    {
        string digits = Digits().Match(Plain(text).Replace(",", "", StringComparison.Ordinal)).Value;
        return int.TryParse(digits, CultureInfo.InvariantCulture, out int number) ? number : 0;
    }

    [GeneratedRegex(@"\[[^\]]*\]")]
    private static partial Regex Marks();

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();
}
