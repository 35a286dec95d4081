using System.Globalization;
using K.Logic.BT;

namespace RuneClash.ContentTool.Previews;

/// <summary>
/// The steps of a preview, for example which card is played when and where. Each script is one line of <c>content/trees/previews.txt</c>.
/// </summary>
internal sealed class PreviewScript
{
    /// <summary>
    /// A step: its time, its kind such as "own" or "phase", and the words after that. For "own" and "enemy" these are the card, x and z,
    /// for "skill" x and z. The card "it" is the one that the preview shows.
    /// </summary>
    private sealed record Step(int AtMs, string What, string[] Words);

    /// <summary>Stands for the card that the preview shows.</summary>
    private const string It = "it";

    private readonly List<Step> steps = [];

    /// <summary>The line of the script in its file, counted from 1.</summary>
    public int Line { get; private init; }

    /// <summary>The ids of the cards that are played, without "it".</summary>
    public IEnumerable<int> Cards =>
        steps
            .Where(static step => step.What is "own" or "enemy" && step.Words[0] != It)
            .Select(static step => int.Parse(step.Words[0], CultureInfo.InvariantCulture));

    /// <summary>The phases, each with the time at which it ends.</summary>
    public List<(string Name, int EndMs)> Phases { get; } = [];

    /// <returns>
    /// The scripts. A key is the id or the type of a card, or the PREVIEW_NAME of a board, because boards have previews, too.
    /// </returns>
    public static Dictionary<string, PreviewScript> Read(string file, string[] lines)
    {
        Dictionary<string, PreviewScript> scripts = new(StringComparer.Ordinal);
        for (int i = 0; i < lines.Length; i++)
        {
            if (lines[i].Trim() is "" or ['#', ..])
                continue;
            string[] parts = lines[i].Split(':', 2);
            if (parts.Length < 2)
                throw new ContentFault(file, i + 1, "a line must be \"card or kind: steps\"");
            if (!scripts.TryAdd(parts[0].Trim(), Parse(file, i + 1, parts[1])))
                throw new ContentFault(file, i + 1, $"{parts[0].Trim()} has a script already");
        }
        return scripts;
    }

    /// <summary>
    /// Builds the behaviour tree of the preview. Each step is the child of the step before, with a node that waits between them if they are
    /// not at the same time. Nodes that only report something to the window never end, so they have no children.
    /// </summary>
    public object ToTree(int card, string text)
    {
        // the start can have only one child, so the tree begins with a node that waits for no time
        int last = 2;
        int count = 2;
        int now = 0;
        bool isFirstPhase = true;
        List<object> waits = [new { nodeId = last, parentIds = new[] { 1 } }];
        List<object> plays = [];
        List<object> windowActions = [];
        List<object> ends = [];
        int[] parents = [last];
        void TellWindow(BT_ActionUITypes what, string text) =>
            windowActions.Add(
                new
                {
                    nodeId = ++count,
                    parentIds = parents,
                    action = (int)what,
                    objectName = text,
                }
            );
        int Next()
        {
            last = ++count;
            return last;
        }

        TellWindow(BT_ActionUITypes.ActiveMSG, text);
        foreach (Step step in steps)
        {
            if (step.AtMs > now)
            {
                waits.Add(
                    new
                    {
                        nodeId = Next(),
                        parentIds = parents,
                        waitTimeMs = step.AtMs - now,
                    }
                );
                now = step.AtMs;
                parents = [last];
            }
            switch (step.What)
            {
                case "phase":
                    if (!isFirstPhase)
                        TellWindow(BT_ActionUITypes.PreviewToNextPhase, "");
                    isFirstPhase = false;
                    continue;
                case "end":
                    ends.Add(new { nodeId = Next(), parentIds = parents });
                    break;
                case "skill":
                    plays.Add(
                        new
                        {
                            nodeId = Next(),
                            parentIds = parents,
                            action = (int)BT_ActionTypes.HrSkillReserve,
                            // the Herald's unit id
                            intParam1 = card * 100 + 1,
                            floatParam1 = Number(step.Words[0]),
                            floatParam2 = Number(step.Words[1]),
                        }
                    );
                    break;
                default:
                    BT_ActionTypes side = step.What == "own" ? BT_ActionTypes.UseCardByMe : BT_ActionTypes.UseCardByEnemy;
                    int played = step.Words[0] == It ? card : int.Parse(step.Words[0], CultureInfo.InvariantCulture);
                    plays.Add(
                        new
                        {
                            nodeId = Next(),
                            parentIds = parents,
                            action = (int)side,
                            intParam1 = played,
                            intParam2 = (int)Number(step.Words[1]),
                            intParam4 = (int)Number(step.Words[2]),
                        }
                    );
                    break;
            }
            parents = [last];
        }
        return new
        {
            action = plays,
            wait = waits,
            forceFinish = ends,
            actionUI = windowActions,
            data = new[]
            {
                new
                {
                    nodeId = 1,
                    parentIds = Array.Empty<int>(),
                    nodeType = (int)BT_NodeType.Start,
                },
            },
        };
    }

    private static PreviewScript Parse(string file, int line, string text)
    {
        PreviewScript script = new() { Line = line };
        string phase = "";
        foreach (string part in text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            string[] words = part.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            int? expected = words.ElementAtOrDefault(1) switch
            {
                "own" or "enemy" => 3,
                "skill" => 2,
                "phase" => 1,
                "end" => 0,
                _ => null,
            };
            bool isComplete = expected == words.Length - 2;
            if (!isComplete || !float.TryParse(words[0], CultureInfo.InvariantCulture, out float seconds))
                throw new ContentFault(file, line, $"\"{part}\" is no step");
            if (words[1] == "skill" && !words[2..].All(static word => float.TryParse(word, CultureInfo.InvariantCulture, out _)))
                throw new ContentFault(file, line, $"\"{part}\" is no step");
            if (words[1] is "own" or "enemy" && !words[(words[2] == It ? 3 : 2)..].All(IsWhole))
                throw new ContentFault(file, line, $"\"{part}\" needs whole numbers for the card, x and z");
            int time = (int)(seconds * 1000);
            if (script.steps.Count > 0 && time < script.steps[^1].AtMs)
                throw new ContentFault(file, line, $"\"{part}\" must not be earlier than the step before");
            if (words[1] is "phase" or "end")
            {
                if (phase != "")
                    script.Phases.Add((phase, time));
                phase = words[1] == "phase" ? words[2] : "";
            }
            script.steps.Add(new(time, words[1], words[2..]));
        }
        if (script.steps.Count == 0 || script.steps[^1].What != "end")
            throw new ContentFault(file, line, "the last step must be \"end\"");
        if (script.Phases.Count > PreviewContent.MostPhases)
            throw new ContentFault(
                file,
                line,
                $"there are {script.Phases.Count} phases, but only {PreviewContent.MostPhases} can be shown"
            );
        return script;
    }

    private static bool IsWhole(string word) => int.TryParse(word, CultureInfo.InvariantCulture, out _);

    private static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);
}
