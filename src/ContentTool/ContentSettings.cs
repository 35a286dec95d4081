using System.ComponentModel;
using System.IO;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

/// <summary>The option of the commands that can read another content folder than that of this checkout.</summary>
public class ContentSettings : CommandSettings
{
    [CommandOption("--content <FOLDER>"), Description("The folder to read; by default content/ of this checkout.")]
    public string? Content { get; init; }

    /// <summary>The content folder. It exists if the settings are valid.</summary>
    public string Folder => Content ?? Repository.Find("content") ?? "";

    public override ValidationResult Validate() =>
        Directory.Exists(Folder)
            ? ValidationResult.Success()
            : ValidationResult.Error(
                Content == null ? "There is no content folder here. Name one with --content." : $"There is no folder {Content}."
            );
}
