using System.Globalization;
using System.IO;
using System.Reflection;
using System.Text.RegularExpressions;
using RuneClash.Net;
using RuneClash.Tests.Player;

namespace RuneClash.Tests.Moments;

/// <summary>The computers of two players can differ in language, clock and time zone.</summary>
public sealed partial class TwoMachinesTests : PlayerTest
{
    /// <summary>
    /// Files that use the computer's clock instead of the server's time, with the reason why a wrong clock does no harm there.
    /// </summary>
    private static readonly Dictionary<string, string> OwnClock = new()
    {
        ["Debug.cs Profiler.cs Profiler.Capture.cs HomeLog.cs HomeCrashes.cs SceneTitle.cs SceneGame.Loading.cs"] =
            "logs stay on this computer",
        ["LocalPush.cs VelmoraSDK.Push.cs HomePush.cs"] = "this computer shows a reminder after some seconds",
        ["TimeUtil.cs"] = "shows when something ends, in the time of the player's clock",
        ["SceneTitle.Content.cs HomePages.cs"] = "this computer shows a message once a day",
        ["SceneTitle.Login.cs UserData.Login.cs"] = "tells the server the player's local time",
        ["PingTester.cs"] = "seed of random numbers",
        ["EmailAuth.cs"] = "a token of the platform on this computer",
    };

    [Fact]
    public void Only_listed_files_use_the_computers_clock()
    {
        Dictionary<string, string> files = Directory
            .EnumerateFiles(Repository.Find("src/Client")!, "*.cs", SearchOption.AllDirectories)
            .Select(static file => (Name: Path.GetFileName(file), Text: File.ReadAllText(file)))
            .Where(static file => MachineTime().IsMatch(file.Text))
            .ToDictionary(static file => file.Name, static file => file.Text);
        Assert.Equal(
            OwnClock.Keys.SelectMany(static names => names.Split(' ')).Order(StringComparer.Ordinal),
            files.Keys.Order(StringComparer.Ordinal)
        );
        // Don't add a duration to the local time, because summer time may begin or end meanwhile.
        Assert.DoesNotContain(files, static file => LocalSum().IsMatch(file.Value));
    }

    /// <summary>These cultures have another minus sign, or an i without a dot.</summary>
    [Theory]
    [InlineData("sv-SE")]
    [InlineData("fa-IR")]
    [InlineData("tr-TR")]
    public void Messages_between_players_are_the_same_in_every_culture(string culture)
    {
        CultureInfo own = CultureInfo.CurrentCulture;
        try
        {
            CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
            (string Text, string Read)[] here = [.. Texts()];
            CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(culture);
            Assert.Equal(here, Texts());
            Assert.InRange(here.Length, 12, 99);
        }
        finally
        {
            CultureInfo.CurrentCulture = own;
        }

        // Calls each method that writes a message, with values that cultures could write differently. Returns each message, and what the
        // game reads from it.
        static IEnumerable<(string Text, string Read)> Texts()
        {
            foreach (
                MethodInfo write in typeof(ChatMsgCommander)
                    .GetMethods()
                    .Where(static method => method.Name.StartsWith("Msg", StringComparison.Ordinal))
            )
            {
                object?[] values = [.. write.GetParameters().Select(static (one, i) => ValueFor(one, i))];
                string text = (string)write.Invoke(null, values)!;
                yield return (text, K.Logic.JsonFields.ToJson(ChatMsgCommander.Parse(text)));
            }
        }

        // A text with Turkish letters, or a number. Every second parameter gets a large negative number, the others get their index.
        static object? ValueFor(ParameterInfo parameter, int index)
        {
            if (parameter.ParameterType == typeof(string))
                return "Iğdır";
            int number = -1234567 * (index % 2) + index;
            return System.Convert.ChangeType(number, parameter.ParameterType, CultureInfo.InvariantCulture);
        }
    }

    [GeneratedRegex(@"\bDateTime(Offset)?\.(Now|UtcNow|Today)\b")]
    private static partial Regex MachineTime();

    [GeneratedRegex(@"DateTime\.Now\.Add|ToLocalTime\(\)\.Add|LocalDateTime\.Add")]
    private static partial Regex LocalSum();
}
