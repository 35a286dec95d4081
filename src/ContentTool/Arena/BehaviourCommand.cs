/*
 * Runs the chosen behaviour scenes and prints the oddities found in them. Fight builds the scene
 * list from the kinds, the seed and the cards, then either traces a single scene or watches all of
 * them in parallel and sums up the results. Without a trace, the result is true only if scenes
 * were run and none showed an oddity.
 */
using System.ComponentModel;
using System.Threading;
using System.Threading.Tasks;
using RuneClash.ContentTool.Arena.Behaviour;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Plays each card in thousands of small scenes and lists units that behave oddly, for example because they are stuck.")]
public sealed class BehaviourCommand : ArenaCommand<BehaviourCommand.Settings>
{
    public sealed class Settings : ArenaSettings
    {
        [CommandOption("--card <ID>"), Description("Only scenes with this card; may be given several times.")]
        public int[] Cards { get; init; } = [];

        [
            CommandOption("--scenes <KIND>"),
            Description(
                "Only this kind: fights, heralds, spells, effects, walls, towers, crowds, mirror or duels; may be given several times."
            )
        ]
        public SceneKind[] Kinds { get; init; } = [];

        [CommandOption("--trace <SCENE>"), Description("Shows one scene frame by frame. The list of oddities names the scenes.")]
        public string? Trace { get; init; }

        [CommandOption("--unit <NUMBER>"), Description("Shows only this unit in the trace.")]
        public int? Unit { get; init; }
    }

    /// <summary>
    /// Limiting the kinds alone doesn't make a run short; only a card or a trace does.
    /// </summary>
    protected override bool IsLong(Settings settings) => settings.Trace == null && settings.Cards.Length == 0;

    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        SceneKind[] kinds = settings.Kinds.Length > 0 ? settings.Kinds : Enum.GetValues<SceneKind>();
        // One matching card is enough: with --card 5 --card 7, a scene with cards 7 and 9 stays.
        Scene[] scenes =
        [
            .. kinds
                .SelectMany(kind => SceneList.Of(kind, settings.Seed))
                .Where(scene => settings.Cards.Length == 0 || scene.Cards.Intersect(settings.Cards).Any()),
        ];
        if (settings.Trace != null)
            return Trace(scenes, settings);

        if (scenes.Length == 0)
        {
            AnsiConsole.WriteLine("There are no such scenes.");
            return false;
        }

        OddityList list = new();
        // Scenes finish in any order and on several threads, so Add has to cope with simultaneous
        // calls. Cancelling throws here, before any result is printed.
        Parallel.ForEach(scenes, new ParallelOptions { CancellationToken = cancellation }, scene => list.Add(scene, scene.Watch()));
        // The seed helps to build the scenes, so a seed other than 1 is added to the line for
        // repeating it.
        foreach (string line in list.Lines())
            AnsiConsole.WriteLine(settings.Seed == 1 ? line : $"{line} --seed {settings.Seed}");
        AnsiConsole.WriteLine($"{scenes.Length} scenes, {list.Count} kinds of oddities");
        return list.Count == 0;
    }

    private static bool Trace(Scene[] scenes, Settings settings)
    {
        // Only the filtered scenes are searched, by exact name, so other --card, --scenes or
        // --seed options can hide the wanted one.
        if (Array.Find(scenes, scene => scene.Name == settings.Trace) is not { } scene)
        {
            AnsiConsole.WriteLine($"There is no scene {settings.Trace}.");
            return false;
        }
        foreach (Oddity oddity in scene.Watch(stage => SceneTrace.Print(stage, settings.Unit)))
            AnsiConsole.WriteLine(OddityList.Describe(oddity));
        // A trace succeeds even if it shows oddities.
        return true;
    }
}
