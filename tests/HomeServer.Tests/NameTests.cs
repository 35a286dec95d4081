/*
 * Checks how the server compares, refuses and masks text that players type. Most tests sign in
 * scripted clients, set up their accounts with Give, and then judge the error code or content of
 * the server's answers. The last test needs no client: it puts large word lists straight through
 * the banned words, to catch rules that are too strict. A change to those words therefore has to
 * satisfy both sides, the rude samples and the harmless texts.
 */
using System.IO;
using System.Threading.Tasks;
using K.ChatPackets;
using K.HTTP;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>Names of players and teams, and rude words in names and in the chat.</summary>
public sealed class NameTests : ServerTest
{
    private static BannedWords Words => ServerTables.Words;

    /// <summary>
    /// The samples also cover disguises: full-width letters, mixed case, and a rude word inside a
    /// longer one, as in "xXfuckerXx".
    /// </summary>
    [Theory]
    [InlineData("Shithead")]
    [InlineData("xXfuckerXx")]
    [InlineData("Ｓｈｉｔhead")]
    [InlineData("Dumb Bitch 7")]
    [InlineData("Hurensohn")]
    [InlineData("ENCULÉ")]
    [InlineData("la puta")]
    [InlineData("Vaffanculo")]
    [InlineData("Caralho")]
    [InlineData("ПИЗДЕЦ")]
    [InlineData("Orospu")]
    [InlineData("Bangsat99")]
    [InlineData("ไอ้เหี้ย")]
    [InlineData("개새끼")]
    [InlineData("くたばれ")]
    [InlineData("大傻逼")]
    [InlineData("幹你娘")]
    public void Rude_names_are_refused_in_every_language(string name)
    {
        using ScriptedClient player = SignIn("player");
        Assert.Equal((int)Result.NAME_REFUSED, player.Ask<NickChangeResponse>(new NickChangeRequest { nick = name })._error);
        // The rank is raised so that the name is what the refusal is about. No gold is given,
        // unlike in the tests that do create a team.
        Give(player, static account => account.pvp.topRank = 20);
        Assert.Equal(
            (int)Result.NAME_REFUSED,
            player.Ask<TeamCreateResponse>(new TeamCreateRequest(name, true, "DE", 0, 1, 0, false))._error
        );
    }

    [Fact]
    public void A_team_name_is_unique_and_found_by_searches_however_it_is_typed()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        Give(host, static account => account.ItemOf(Prize.Gold).count = 100_000);
        Team team = host.Ask<TeamCreateResponse>(new TeamCreateRequest { name = "Red Café", country = "GB" }).team!;
        // These differ from the stored name only in case, a no-break space, full-width letters, or
        // an accent written as a separate combining character.
        Assert.All(
            ["red café", "Red\u00A0Café", "Ｒｅｄ Café", "Red Cafe\u0301"],
            name =>
                Assert.Equal(
                    (int)Result.TEAM_NAME_TAKEN,
                    guest.Ask<TeamCreateResponse>(new TeamCreateRequest { name = name, country = "GB" })._error
                )
        );
        // A search is looser than the full name: one word is enough, "cafe" matches without its
        // accent, and the tag is found behind a full-width number sign.
        Assert.All(
            ["cafe", "CAFÉ", "ｒｅｄ", $"＃{team.tag}"],
            words => Assert.Single(guest.Ask<TeamSearchResponse>(new TeamSearchRequest(words, 1, "", 0, 0)).teams!)
        );
        // A team's own name doesn't count as taken, so its case can be changed, and the new
        // spelling is kept as typed.
        Assert.Equal("Red CAFÉ", host.Ask<TeamNameChangeResponse>(new TeamNameChangeRequest("Red CAFÉ", 0, 0)).team?.name);
    }

    /// <summary>The server masks rude words of all languages, whatever language the player's game uses.</summary>
    [Fact]
    public async Task Rude_words_are_masked_for_the_team_and_in_the_history_of_its_chat()
    {
        using ScriptedClient player = SignIn("player");
        Give(
            player,
            static account =>
            {
                account.pvp.topRank = 20;
                account.ItemOf(Prize.Gold).count = 100_000;
            }
        );
        Assert.Equal(0, player.Ask<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false))._error);
        using (ScriptedLine chat = player.Chat())
        {
            // "Scunthorpe" has a rude word inside it and must stay, while the Korean word is
            // masked although the team's country is "DE".
            chat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", "cmd=151&name=player&msg=You 개새끼, Scunthorpe!"));
            Assert.Equal("cmd=151&name=player&msg=You ***, Scunthorpe!", (await chat.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content);
        }
        using ScriptedLine later = player.Chat();
        // The history comes over a new connection, so this proves that the stored message is
        // masked too, not just the one sent out live.
        Assert.Equal(
            "cmd=151&name=player&msg=You ***, Scunthorpe!",
            Assert.Single((await later.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY)).history!).content
        );
    }

    /// <summary>Tries common names and all texts of the game.</summary>
    [Fact]
    public void Nothing_harmless_is_refused_or_masked()
    {
        string[] names =
        [
            .. File.ReadLines(Repository.Find("tests/HomeServer.Tests/FirstNames.txt")!).SelectMany(static line => line.Split(' ').Skip(1)),
        ];
        // Keeps what follows the first comma, including later commas. A line without a comma is
        // kept whole, since IndexOf gives -1 and the slice starts at 0.
        string[] texts =
        [
            .. Directory
                .GetFiles(Repository.Find("packed/string")!, "??.csv")
                .SelectMany(File.ReadLines)
                .Select(static line => line[(line.IndexOf(',') + 1)..]),
        ];
        // Without this, empty or shortened lists would let the test pass with little or nothing
        // checked.
        Assert.True(names.Length >= 500 && texts.Length > 14 * 1000, $"{names.Length} names, {texts.Length} texts");
        // Comparing with an empty list makes a failure show the offending texts.
        Assert.Equal([], names.Concat(texts).Where(static text => Words.IsBadName(text) || Words.MaskAnywhere(text) != text));
    }
}
