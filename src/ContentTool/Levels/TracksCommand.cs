/*
 * Simulates walkers of one unit type on three maps and saves their tracks as one PNG picture.
 * Execute starts the host, picks the unit's row from the tables, and then fills and runs one
 * LaneWalk for each card colour. TrackPicture draws all the walks together, so they are kept in a
 * list and disposed only after the picture is saved.
 */
using System.ComponentModel;
using System.IO;
using System.Threading;
using SkiaSharp;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Levels;

[Description("Lets walkers cross every map and draws where they went.")]
public sealed class TracksCommand : Command<TracksCommand.Settings>
{
    public sealed class Settings : ContentSettings
    {
        [CommandArgument(0, "<PICTURE>"), Description("The PNG file to write.")]
        public string Picture { get; init; } = "";

        [
            CommandOption("--unit <ID>"),
            Description("The unit whose speed and size the walkers have; by default the first walking creature.")
        ]
        public int Unit { get; init; }

        [CommandOption("--walkers <COUNT>"), Description("Walkers on each side.")]
        public int Walkers { get; init; } = 20;

        [CommandOption("--seconds <SECONDS>"), Description("How long they walk.")]
        public float Seconds { get; init; } = 60f;
    }

    public override int Execute(CommandContext context, Settings settings, CancellationToken cancellation)
    {
        PlainHost.Start(settings.Folder);
        // 0 means that the option was not given. Then the first movable land creature of the table
        // is taken, and row is null if there is none.
        UnitProperty? row =
            settings.Unit != 0
                ? DB.Instance.FindUnitProperty(settings.Unit)
                : DB.Instance.UnitTable.Values.FirstOrDefault(unit =>
                    unit is { UNIT_TYPE: enumUnitType.CREATURE, CanMove: true, IsMoveLand: true }
                );
        if (row == null)
        {
            AnsiConsole.MarkupLine("[red]There is no such unit.[/]");
            return 2;
        }

        List<LaneWalk> walks = new();
        // The order here is the order of the panels in the picture, from left to right.
        foreach (enumCardColor colour in new[] { enumCardColor.WHITE, enumCardColor.BLUE, enumCardColor.BLACK })
        {
            LaneWalk walk = new(colour, row);
            for (int i = 0; i < settings.Walkers; i++)
            {
                // Walkers start in rows 1, 5 and 14 in turn.
                int column = i * 7 % walk.Main.NodeContainor_.width;
                // In a grid 18 wide, walkers 0 to 3 get columns 0, 7, 14 and 3 in rows 1, 5, 14
                // and 1; walker 18 starts where walker 0 did.
                int line = i % 3 == 2 ? 14 : 1 + i % 3 * 4;
                // A start on a blocked node is left out and not replaced, so there can be fewer
                // walkers than were asked for.
                if (!walk.Main.NodeContainor_.IsWalkableNode(column, line))
                    continue;
                walk.Place(enumTeam.Blue, column, line);
                walk.Place(enumTeam.Red, column, line);
            }
            walk.Walk(settings.Seconds);
            walks.Add(walk);
        }
        using SKBitmap picture = TrackPicture.Draw(walks);
        using SKData data = picture.Encode(SKEncodedImageFormat.Png, 100);
        using FileStream file = File.Create(settings.Picture);
        data.SaveTo(file);
        walks.ForEach(walk => walk.Dispose());
        return 0;
    }
}
