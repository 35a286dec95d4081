using System.IO;
using K.HTTP;
using RuneClash.ContentTool.Host;
using RuneClash.HomeServer.Scripted;
using RuneClash.Media;

namespace RuneClash.HomeServer.Tests;

/// <summary>Words that no one should read, and the harmless ones that only look like them.</summary>
public sealed class NameTests : ServerTest
{
    private static BanWordData Words => ServerTables.Words;

    [Theory]
    [InlineData("Shithead")]
    [InlineData("xXfuckerXx")]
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
        Give(player, static account => account.pvp.topRank = 20);
        Assert.Equal((int)Result.NAME_REFUSED, player.Ask<TeamCreateResponse>(new TeamCreateRequest(name, true, "DE", 0, 1, 0, false))._error);
    }

    /// <summary>What bears a name of the game, says something there, or is called so at home.</summary>
    [Fact]
    public void Nothing_harmless_is_refused_or_masked()
    {
        string[] names = [.. File.ReadLines(Repository.Find("tests/HomeServer.Tests/FirstNames.txt")!).SelectMany(static line => line.Split(' ').Skip(1))];
        string[] texts = [.. Directory.GetFiles(Repository.Find("packed/string")!, "??.csv").SelectMany(File.ReadLines).Select(static line => line[(line.IndexOf(',') + 1)..])];
        Assert.True(names.Length >= 500 && texts.Length > 14 * 1000, $"{names.Length} names, {texts.Length} texts");
        Assert.Equal([], names.Concat(texts).Where(static text => Words.IsBadName(text) || Words.MaskAnywhere(text) != text));
    }
}
