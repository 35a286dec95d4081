using System.ComponentModel;
using System.Threading;
using RuneClash.ContentTool.Tables;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

/// <summary>
/// Base class of the commands that simulate battles. A command fails if <see cref="Fight"/> returns false or if the battle logic has logged
/// an error.
/// </summary>
public abstract class ArenaCommand<T> : Command<T>
    where T : ArenaCommand<T>.ArenaSettings
{
    private const int ErrorsShown = 20;

    private StringTexts texts = null!;

    public abstract class ArenaSettings : ContentSettings
    {
        [
            CommandOption("--seed <NUMBER>"),
            Description("The start of all random numbers. The same seed gives exactly the same result."),
            DefaultValue(1)
        ]
        public int Seed { get; init; }
    }

    public sealed override int Execute(CommandContext context, T settings, CancellationToken cancellation)
    {
        if (IsLong(settings) && !LearningProcess.IsThis)
            return LearningProcess.Repeat(cancellation);

        PlainHost host = GameHost.Start(settings.Folder);
        texts = new StringTexts(host.Folder.ReadText("string/en/cards.csv") ?? "");
        bool isGood = Fight(settings, cancellation);
        string[] errors = host.Log.Errors.Distinct().ToArray();
        foreach (string error in errors.Take(ErrorsShown))
            AnsiConsole.WriteLine("error: " + error);
        return isGood && errors.Length == 0 ? 0 : 1;
    }

    /// <summary>
    /// Whether the command takes so long that it ends earlier in a <see cref="LearningProcess"/>. Such a process is slow at first, but then
    /// becomes faster than this one.
    /// </summary>
    protected virtual bool IsLong(T settings) => false;

    protected abstract bool Fight(T settings, CancellationToken cancellation);

    /// <summary>Whether cards can have this level. If they can't, prints the highest one.</summary>
    protected static bool IsLevel(int level)
    {
        int highest = DB.Instance.ConfigData.MAX_LEVEL;
        if (level >= 1 && level <= highest)
            return true;
        AnsiConsole.WriteLine($"--level must be from 1 to {highest}.");
        return false;
    }

    protected string NameOf(int cardId) => texts.Get(DB.Instance.FindCardProperty(cardId)?.CARD_NAME_ID ?? "");
}
