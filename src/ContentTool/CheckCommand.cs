using System;
using System.Collections.Generic;
using System.ComponentModel;
using System.Diagnostics;
using System.IO;
using System.Threading;
using RuneClash.ContentTool.Checks;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

[Description("Reads all of content/ and tells every fault with file, line, the wrong value and what would be right.")]
public sealed class CheckCommand : Command<CheckCommand.Settings>
{
    public sealed class Settings : CommandSettings
    {
        [CommandOption("--content <FOLDER>"), Description("Where the texts lie; by default content/ of this checkout.")]
        public string? Content { get; init; }
    }

    public override int Execute(CommandContext context, Settings settings, CancellationToken cancellation)
    {
        string? content = settings.Content ?? Repository.Find("content");
        if (content == null || !Directory.Exists(content))
        {
            AnsiConsole.MarkupLine("[red]No content folder here; name one with --content.[/]");
            return 2;
        }
        Stopwatch watch = Stopwatch.StartNew();
        IReadOnlyList<Finding> findings = ContentCheck.Run(content);
        foreach (Finding finding in findings)
            Console.WriteLine(finding);
        AnsiConsole.WriteLine($"{findings.Count} {(findings.Count == 1 ? "fault" : "faults")}, {watch.Elapsed.TotalSeconds:0.0} s");
        return findings.Count == 0 ? 0 : 1;
    }
}
