/*
 * Plays one battle between two AI players, whose Heralds come from the options or else from the
 * seed. With a file to record or compare, Fight hands the battle to BattleRecord and returns
 * whether the runs agree. Otherwise it plays the battle twice with the same seed, first to warm up
 * and then to measure the speed, and returns true. The verbose output belongs only to this second
 * way: RunVerbosely prints during the battle, and Print lists the commands after it.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.IO;
using System.Threading;
using K.NetworkPackets;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Plays one battle of two AI players without a window.")]
public sealed class BattleCommand : ArenaCommand<BattleCommand.Settings>
{
    /// <summary>
    /// Status lines appear when the frame number is a multiple of this, so a battle that ends in
    /// frame 700 prints them at 300 and 600.
    /// </summary>
    private const int FramesBetweenLines = 300;

    public sealed class Settings : ArenaSettings
    {
        [CommandOption("--blue <HERALD>"), Description("Herald card of the blue side, e.g. 1101. Without it the seed chooses.")]
        public int? Blue { get; init; }

        [CommandOption("--red <HERALD>"), Description("Herald card of the red side.")]
        public int? Red { get; init; }

        [
            CommandOption("--difficulty <NAME>"),
            Description("beginner, easy, normal or hard, for both sides."),
            DefaultValue(enumDifficulty.NORMAL)
        ]
        public enumDifficulty Difficulty { get; init; }

        [CommandOption("--verbose"), Description("Also prints time events, mana and hands as the battle goes on, and the commands played.")]
        public bool Verbose { get; init; }

        [CommandOption("--record <FILE>"), Description("Records the state of every frame, so that another run can be compared with it.")]
        public string? Record { get; init; }

        [
            CommandOption("--compare <FILE>"),
            Description(
                "Names the first frame and value in which this run differs from a recorded one, for example from another "
                    + "machine or from before a change of the code."
            )
        ]
        public string? Compare { get; init; }

        /// <summary>
        /// Compares full paths, so that "a.bin" and "./a.bin" count as the same file. Both options
        /// may be used together with different files: the run is then compared and recorded at
        /// once.
        /// </summary>
        public override ValidationResult Validate() =>
            Record != null && Compare != null && Path.GetFullPath(Record) == Path.GetFullPath(Compare)
                ? ValidationResult.Error("--record would overwrite the file of --compare. Name another file.")
                : base.Validate();
    }

    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        (int blueHerald, int redHerald) = AiDuel.HeraldsOf(settings.Seed);
        // Each side falls back to the seed on its own, so giving only one Herald leaves the other
        // as the seed chose it.
        Contender blue = Contender.FromTraining(settings.Blue ?? blueHerald, settings.Difficulty);
        Contender red = Contender.FromTraining(settings.Red ?? redHerald, settings.Difficulty);

        if (settings.Record != null || settings.Compare != null)
        {
            using HeadlessMatch watched = Duel.Start(blue, red, settings.Seed);
            // False means that a difference was found. Neither the speed nor the verbose output is
            // printed in this case.
            return BattleRecord.WriteOrCompare(watched, settings.Record, settings.Compare);
        }

        // Play the battle once before its time is measured, because the first run also has to compile the code.
        using (HeadlessMatch warmUp = Duel.Start(blue, red, settings.Seed))
            warmUp.Run();
        using HeadlessMatch match = Duel.Start(blue, red, settings.Seed);
        // Starts after the battle has been set up, so only the playing is measured. With verbose
        // output, the time for writing to the console is included.
        Stopwatch watch = Stopwatch.StartNew();
        if (settings.Verbose)
            RunVerbosely(match);
        else
            match.Run();
        // Must be read before Print, or the table of commands would count as playing time.
        double seconds = watch.Elapsed.TotalSeconds;

        if (settings.Verbose)
            Print(match);
        // The speed is battle time divided by real time: a battle of 180 s played in 0.5 s gives
        // 360x.
        AnsiConsole.WriteLine(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{AiDuel.LineOf(match.Main)} speed={match.Frame / (float)GameConfig.FramesPerSecond / seconds:0}x"
            )
        );
        return true;
    }

    /// <summary>
    /// Does the stepping itself, instead of calling Run on the match, to be able to print between
    /// frames.
    /// </summary>
    private void RunVerbosely(HeadlessMatch match)
    {
        // Subscribes before the first step, so that no event of the stepped frames is missed. The
        // clock is read when the event arrives.
        match.Main.Rule_.onGameTimeEvent += timeEvent => AnsiConsole.WriteLine($"{Clock(match)} {timeEvent}");
        while (!match.IsOver)
        {
            match.Step();
            // Checked after the step, so the state before the first step is not printed.
            if (match.Frame % FramesBetweenLines != 0)
                continue;
            foreach (GameCardDataManager? cards in match.Main.GetGameCardDataMgrs())
            {
                GameUser user = cards!.user!;
                // An empty slot shows as a dash instead of being left out, so the position in the
                // line stays the slot of the hand.
                string hand = string.Join(", ", cards.handCardArray.Select(card => card == null ? "–" : NameOf(card.CardId)));
                // Formatted as one invariant string, so that decimals have a point on every
                // machine. If there is no next card, NameOf gets the id 0.
                AnsiConsole.WriteLine(
                    string.Create(
                        CultureInfo.InvariantCulture,
                        $"{Clock(match)} {user.Team, -4} mana {user.CostGauge, 4:0.0} royalty {user.Royalty} towers "
                            + $"{user.HpRatio, 3} %: {hand}; next {NameOf(cards.nextCardSlot?.cardData?.CardId ?? 0)}"
                    )
                );
            }
        }
    }

    /// <summary>
    /// Battle time in seconds, padded to five characters so that the lines align up to 999.9.
    /// </summary>
    private static string Clock(HeadlessMatch match) =>
        (match.Frame / (float)GameConfig.FramesPerSecond).ToString("0.0", CultureInfo.InvariantCulture).PadLeft(5);

    /// <summary>
    /// Needs the finished match before it is disposed, because it reads the commands and looks up
    /// the cards in the users' decks.
    /// </summary>
    private void Print(HeadlessMatch match)
    {
        Table table = new Table().Border(TableBorder.Simple).AddColumns("time", "side", "command", "card", "x", "z");
        foreach (GamePacket command in match.Commands)
        {
            // Commands name a card by its number in the shuffled deck.
            int card = match.Main.UserManager_.FindUser(command.userid)!.Deck.GetCardWithUniqueId(command.int1)?.CardBaseId ?? 0;
            // The user id of a command is the number of its team, hence the cast. The card is
            // named only for Summon and left blank for other commands, while both coordinates are
            // printed for all types.
            table.AddRow(
                (command.eventTimeMs / 1000f).ToString("0.0", CultureInfo.InvariantCulture),
                ((enumTeam)command.userid).ToString(),
                command.Type_.ToString(),
                command.Type_ == GamePacket.Type.Summon ? NameOf(card) : "",
                command.float1.ToString("0.0", CultureInfo.InvariantCulture),
                command.float2.ToString("0.0", CultureInfo.InvariantCulture)
            );
        }
        AnsiConsole.Write(table);
    }
}
