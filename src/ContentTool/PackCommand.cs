/*
 * Runs the packer over all kinds of content and reports the outcome on the console. Execute gives
 * Packer the folders, the kinds and a content check, and follows its progress with a bar in an
 * interactive console or with plain lines elsewhere. Afterwards it prints faults, a summary and,
 * if files were made, the texts that lack a translation. The exit code depends on the faults
 * alone.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.IO;
using System.Threading;
using RuneClash.ContentTool.Art;
using RuneClash.ContentTool.Checks;
using RuneClash.ContentTool.Figurines;
using RuneClash.ContentTool.Films;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Previews;
using RuneClash.ContentTool.Sounds;
using RuneClash.ContentTool.Tables;
using RuneClash.ContentTool.Views;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

[Description("Packs content/ into the asset folder. Packs only what changed since the last time.")]
public sealed class PackCommand : Command<PackCommand.Settings>
{
    /// <summary>All kinds of content. Add a new kind in <see cref="KindsOf"/>.</summary>
    public static IContentKind[] Kinds { get; } = KindsOf(small: false);

    /// <summary>Without a progress bar, runs that are shorter than this don't report their progress.</summary>
    private static readonly TimeSpan ShortRun = TimeSpan.FromSeconds(3);

    public sealed class Settings : ContentSettings
    {
        [CommandOption("--out <FOLDER>"), Description("The asset folder; by default packed/ beside content/.")]
        public string? Out { get; init; }

        [
            CommandOption("--small"),
            Description("For a copy of the game that is given away: less than half of the size, but packing takes longer.")
        ]
        public bool Small { get; init; }
    }

    public override int Execute(CommandContext context, Settings settings, CancellationToken cancellation)
    {
        string content = settings.Folder;
        Stopwatch watch = Stopwatch.StartNew();
        // The check runs on another thread, and only if something must be made or removed. If it
        // finds anything, the asset folder stays as it was. By default, /game/content is packed
        // into /game/packed.
        Packer packer = new(
            content,
            settings.Out ?? Path.Combine(Path.GetDirectoryName(Path.GetFullPath(content))!, "packed"),
            settings.Small ? KindsOf(small: true) : Kinds,
            () => ContentCheck.Run(content).Select(finding => finding.ToString())
        );
        // Set inside the callback below. Start returns only when that has finished, so the result
        // is there when it is read.
        PackResult? result = null;
        if (AnsiConsole.Profile.Capabilities.Interactive)
        {
            AnsiConsole
                .Progress()
                .AutoClear(true)
                .Start(bars =>
                {
                    ProgressTask bar = bars.AddTask("Packing the content");
                    result = packer.Run(
                        (done, all) =>
                        {
                            // The total effort is known only once the packer has found what is out
                            // of date, so it arrives with the progress.
                            bar.MaxValue = all;
                            bar.Value = done;
                        }
                    );
                });
        }
        else
        {
            int lastShare = 0;
            Lock progressLock = new();
            result = packer.Run(
                (done, all) =>
                {
                    // Packer calls this from several threads. Comparing and storing lastShare must
                    // be one step, or a share could be printed twice or out of order.
                    lock (progressLock)
                    {
                        // Rounds down to whole tens: 37 of 80 gives 4 and so 40 %. The long keeps
                        // the product from overflowing.
                        int share = (int)(10L * done / all) * 10;
                        // A thread that comes late with a smaller share is ignored. Shares reached
                        // during the first seconds are not stored, so the first line can start at,
                        // say, 40 %.
                        if (share <= lastShare || watch.Elapsed < ShortRun)
                            return;
                        lastShare = share;
                        AnsiConsole.WriteLine($"Packing the content: {share} %");
                    }
                }
            );
        }

        foreach (string fault in result!.Faults)
            AnsiConsole.MarkupLineInterpolated($"[red]{fault}[/]");
        // A run that found everything unchanged prints nothing.
        if (result.Made + result.Removed + result.Faults.Count > 0)
            AnsiConsole.WriteLine(
                $"Content: {result.Made} packed, {result.Kept} unchanged, {result.Removed} removed, {result.Faults.Count} "
                    + $"faults, {watch.Elapsed.TotalSeconds:0.0} s"
            );
        if (result.Made > 0)
            ListUntranslated(content);
        return result.Faults.Count == 0 ? 0 : 1;
    }

    /// <summary>
    /// Packer asks the kinds in this order. If two of them give the same target, the first keeps it
    /// and the second causes a fault.
    /// </summary>
    private static IContentKind[] KindsOf(bool small) =>
        [
            new SoundContent(small),
            new FigurineContent(small),
            new GameTables(),
            new GameTexts(),
            new PreviewContent(),
            new ViewTemplates(),
            new PlaneTemplates(),
            new InterfaceContent(),
            new FilmContent(),
            new ArtContent(small),
        ];

    /// <summary>
    /// Only informs: gaps in the translation don't change the exit code. With 11 missing keys, a
    /// line names 8 and ends with "and 3 more".
    /// </summary>
    private static void ListUntranslated(string content)
    {
        const int mostNamed = 8;
        foreach ((string language, string[] keys) in Translation.Gaps(content))
        {
            // The entry "all" is no language of its own, so the message gets other words for it.
            string languages = language == "all" ? "any other language" : language;
            string more = keys.Length > mostNamed ? $" and {keys.Length - mostNamed} more" : "";
            AnsiConsole.WriteLine($"Not translated into {languages}: {string.Join(", ", keys.Take(mostNamed))}{more}");
        }
    }
}
