using System.ComponentModel;
using System.Globalization;
using System.Threading;
using RuneClash.ContentTool.Tables;
using RuneClash.Economy;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Economy;

[Description("Lets players who fight twice, ten and thirty times a day, and one who seldom comes, live through a month, and tells what each has won, bought and reached by the end of every week.")]
public sealed class EconomyCommand : Command<EconomyCommand.Settings>
{
    public static readonly PlayStyle Diligent = new("10 a day", [0, 1, 2, 3, 4, 5, 6], 10, 0.53), Idle = new("idle", [2, 5], 4, 0.47);

    private static readonly PlayStyle Hasty = new("2 a day", [0, 1, 2, 3, 4, 5, 6], 2, 0.5), Keen = new("30 a day", [0, 1, 2, 3, 4, 5, 6], 30, 0.5);

    private const int Weeks = 4;

    public sealed class Settings : CommandSettings
    {
        [CommandOption("--seed <NUMBER>"), Description("Another run of luck."), DefaultValue(1)]
        public int Seed { get; init; }
    }

    public override int Execute(CommandContext context, Settings settings, CancellationToken cancellation)
    {
        GameHost.Start();
        RewardTables tables = new();
        Table table = new Table().Border(TableBorder.Simple).AddColumns("Player", "after", "battles", "points", "rank", "boxes", "gold won", "kept", "gems won", "kept", "bought", "cards", "raised", "level", "lamps", "next");
        table.Columns[10].NoWrap();
        bool isAlive = true;
        foreach (PlayStyle style in (PlayStyle[])[Hasty, Diligent, Keen, Idle])
        {
            SimulatedPlayer player = new(tables, style, settings.Seed);
            for (int day = 0, raised = 0; day < Weeks * 7; day++)
            {
                int battles = player.Battles;
                player.Live(day);
                if (battles == 0 && player.Battles > 0)
                    Tell("an evening");
                if (day % 7 != 6)
                    continue;
                Tell($"week {day / 7 + 1}");
                isAlive &= player.Raised > raised && player.Lost == 0;
                raised = player.Raised;
            }
            void Tell(string when) => table.AddRow(
                style.Name, when, Text(player.Battles), Text(player.Points), Text(player.TopRank), Text(player.Boxes), Text(player.GoldEarned), Text(player.Gold), Text(player.GemsEarned), Text(player.Gems),
                $"{(player.HasPass ? "pass, " : "")}{player.CostumesBought} costumes, {player.BoxesBought} boxes",
                Text(player.Cards), Text(player.Raised), player.DeckLevel.ToString("0.0", CultureInfo.InvariantCulture), Text(player.PassStep), player.Next);
        }
        AnsiConsole.Write(table);
        if (!isAlive)
            AnsiConsole.WriteLine("Somebody raised no card in a whole week, or won more than he can hold.");
        return isAlive ? 0 : 1;
    }

    private static string Text(int number) => number.ToString("N0", CultureInfo.InvariantCulture);
}
