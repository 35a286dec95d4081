/*
 * Runs ContentCheck over the content folder, prints its findings and then the notes from
 * WindowList, and turns the number of findings into the exit code.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Threading;
using RuneClash.ContentTool.Checks;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

[Description("Checks all of content/ and lists every fault with its file, its line, the wrong value and what would be right.")]
public sealed class CheckCommand : Command<ContentSettings>
{
    public override int Execute(CommandContext context, ContentSettings settings, CancellationToken cancellation)
    {
        Stopwatch watch = Stopwatch.StartNew();
        // ContentCheck adds equal findings only once, so the count below is of distinct faults.
        IReadOnlyList<Finding> findings = ContentCheck.Run(settings.Folder);
        foreach (Finding finding in findings)
            Console.WriteLine(finding);
        // These notes are not findings: they don't raise the count, and with notes alone the exit
        // code stays 0.
        foreach (string note in WindowList.Tell(settings.Folder))
            Console.WriteLine(note);
        AnsiConsole.WriteLine($"{findings.Count} {(findings.Count == 1 ? "fault" : "faults")}, {watch.Elapsed.TotalSeconds:0.0} s");
        return findings.Count == 0 ? 0 : 1;
    }
}
