using System.ComponentModel;
using System.IO;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

/// <summary>What every command takes that reads the content.</summary>
public class ContentSettings : CommandSettings
{
    [CommandOption("--content <FOLDER>"), Description("Where the texts lie; by default content/ of this checkout.")]
    public string? Content { get; init; }

    /// <summary>There once the settings are valid.</summary>
    public string Folder => Content ?? Repository.Find("content") ?? "";

    public override ValidationResult Validate() =>
        Directory.Exists(Folder)
            ? ValidationResult.Success()
            : ValidationResult.Error(
                Content == null ? "No content folder here; name one with --content." : $"There is no folder {Content}."
            );
}
