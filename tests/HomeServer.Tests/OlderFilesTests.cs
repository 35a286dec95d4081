using System.IO;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using Microsoft.Data.Sqlite;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>
/// Opens accounts that older versions of the game have stored, from the files `Older/{day}.sql`. The tests fail if a change of the stored
/// data would make players lose something.
/// </summary>
public sealed class OlderFilesTests : ServerTest
{
    [Theory]
    [InlineData("2026-12-23")]
    [InlineData("2026-12-28")]
    public async Task A_player_of_an_older_version_keeps_everything_that_he_had(string day)
    {
        JsonNode before = null!;
        await Restart(() => before = PutBack(day));
        using ScriptedClient player = SignIn("ada");
        Assert.Empty(Lost("", before, JsonNode.Parse(JsonFields.ToJson(Own(player)))));
        Assert.Contains(
            "good evening",
            Assert.Single(Server.Api.Accounts.Talks.Of(player.Login!.team!.id).Last(TalkRoom.Chat, 2)).content,
            StringComparison.Ordinal
        );
        // stores the team in its current form, because each test ends with a comparison of the records in memory and in the file
        Server.Api.Do(() =>
        {
            Server.Api.Accounts.Teams.Change(player.Login.team.id);
        });
    }

    /// <summary>When the player comes back, the season is over, and so is the arena that he had joined.</summary>
    [Theory]
    [InlineData("2026-12-23")]
    [InlineData("2026-12-28")]
    public async Task A_player_who_comes_back_to_a_newer_version_after_weeks_gets_his_open_rewards(string day)
    {
        JsonNode before = null!;
        await Restart(() => before = PutBack(day));
        Passed += TimeSpan.FromDays(40);
        using ScriptedClient player = SignIn("ada");
        Messages[] letters = player.Login!.messages!;
        // the prizes for four victories in the arena: a box, 10 gems for the second victory and 20 for the fourth
        Assert.Equal(
            [1, 10, 20],
            letters
                .Where(letter => letter.sn > (long)before["lastLetter"]! && letter.mailId == Mailbox.Battle)
                .Select(static letter => letter.rewardQty)
        );
        // these tickets were already in his mail, and have not expired as other letters do
        Assert.Equal(2, letters.Count(static letter => letter.rewardType == REWARD_TYPE.SELECT_TICKET));
        Assert.Equal(1, player.Login.lumenPass!.prevBuyPass);
        Assert.InRange(player.Login.lumenPass.prevPassPoint, 700, int.MaxValue);
    }

    /// <summary>The first versions of the server did not lock their file, and one of them may still run.</summary>
    [Fact]
    public async Task Accounts_that_an_older_server_has_open_are_not_opened() =>
        await Restart(() =>
        {
            PutBack("2026-12-23");
            string path = Path.Combine(Folder, "accounts.db");
            using (SqliteConnection older = new($"Data Source={path};Pooling=False"))
            {
                older.Open();
                using SqliteCommand look = older.CreateCommand();
                look.CommandText = "PRAGMA journal_mode = WAL; SELECT COUNT(*) FROM player";
                look.ExecuteScalar();
                Assert.Equal(AccountsTrouble.Held, Assert.Throws<AccountsUnusable>(() => new AccountStore(path)).Trouble);
            }
            using (AccountStore alone = new(path))
                Assert.Equal("ADAx", alone.Find("ada")?.user.nick);
            Clear();
        });

    /// <summary>Restores the accounts from the file of that day, and sets the calendar to the player's last sign-in.</summary>
    /// <returns>The stored account.</returns>
    private JsonNode PutBack(string day)
    {
        Clear();
        Write(File.ReadAllText(Repository.Find($"tests/HomeServer.Tests/Older/{day}.sql")!));
        using SqliteConnection stored = new($"Data Source={Path.Combine(Folder, "accounts.db")};Pooling=False");
        stored.Open();
        using SqliteCommand one = stored.CreateCommand();
        one.CommandText = "SELECT state FROM player";
        JsonNode account = JsonNode.Parse((string)one.ExecuteScalar()!)!;
        Passed += TimeSpan.FromSeconds((long)account["user"]!["lastLoginTimestamp"]! - Server.Api.Now);
        return account;
    }

    private void Clear() => Array.ForEach(Directory.GetFiles(Folder, "accounts*"), File.Delete);

    /// <summary>Lists what was lost. Numbers may grow, as times and season keys do, and lists may get longer.</summary>
    private static IEnumerable<string> Lost(string path, JsonNode? before, JsonNode? now) =>
        before switch
        {
            JsonObject record => record.SelectMany(field => Lost($"{path}/{field.Key}", field.Value, now?[field.Key])),
            JsonArray list => list.SelectMany(
                (one, index) => Lost($"{path}/{index}", one, now is JsonArray other && index < other.Count ? other[index] : null)
            ),
            JsonValue value when value.TryGetValue(out double number) => number <= (now == null ? 0 : (double)now)
                ? []
                : [$"{path}: {before} has become {now}"],
            // a flag that wasn't set can't get lost
            JsonValue value when value.TryGetValue(out bool isSet) && !isSet => [],
            _ => (before?.ToString() ?? "") == (now?.ToString() ?? "") ? [] : [$"{path}: {before} has become {now}"],
        };
}
