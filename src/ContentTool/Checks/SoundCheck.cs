using System.IO;
using System.Text;
using System.Text.RegularExpressions;
using Gantry;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Sounds;
using RuneClash.ContentTool.Tables;
using RuneClash.ContentTool.Views;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks the descriptions of sounds in <c>content/sounds/</c>, and that the clips exist which tables, signals, the recipes of figures and
/// the game's code name. <see cref="LayoutCheck"/> checks the clips of layouts.
/// </summary>
internal sealed partial class SoundCheck(ContentCheck check, string contentFolder)
{
    private const string VoiceFolder = "sound/Voice/";
    private const string LessonFolder = "sound/Voice/Tutorial/";
    private const string BattleFolder = "sound/SFX/";

    /// <summary>The names of all clips that <c>content/sounds/</c> describes.</summary>
    private HashSet<string> clips = [];

    public void Run()
    {
        SoundBook book = new(Path.Combine(contentFolder, "sounds"));
        foreach (Finding finding in book.Findings)
            check.Add(finding);
        foreach (string file in check.FilesOf("sounds", "*.json"))
            check.ReadDocument(file);
        check.KnowsSounds = book.IsWhole;
        if (!book.IsWhole)
            return;
        clips = book.Sounds.Select(sound => "sound/" + sound.Name).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (
            string file in (string[])
                [.. check.FilesOf("sounds", "*.csv"), .. check.FilesOf("signals", "*.json"), .. check.FilesOf("tables", "tier.csv")]
        )
        {
            string[] lines = check.ReadOrNull(file)!.Split('\n');
            for (int i = 0; i < lines.Length; i++)
                foreach (string clip in ClipPath().Matches(lines[i]).Select(match => match.Value).Where(clip => !clips.Contains(clip)))
                    check.Add(file, i + 1, "", clip, "there is no such sound" + Nearest.Hint(clip, clips));
        }
        foreach ((string table, string folder) in ((string, string)[])[("emoticon", VoiceFolder), ("tutorial_script", LessonFolder)])
        foreach (Sheet.Row row in check.Tables[table].Rows.Where(row => row["VOICE"].Length > 0 && !clips.Contains(folder + row["VOICE"])))
            check.AddCell(table, row, "VOICE", "there is no such sound" + Hint(folder, row["VOICE"]));
        foreach (string recipe in check.FilesOf("models/recipes", "*.json"))
        foreach ((string action, DocNode own) in check.ReadDocument(recipe)?["sounds"]?.Members ?? [])
            if (!clips.Contains(BattleFolder + own.Text))
                check.Add(recipe, own.Line, $"sounds, {action}", own.Text, "there is no such sound" + Hint(BattleFolder, own.Text));

        string Hint(string folder, string name) =>
            Nearest.Hint(
                name,
                clips.Where(clip => clip.StartsWith(folder, StringComparison.Ordinal)).Select(clip => clip[folder.Length..])
            );
    }

    /// <summary>
    /// Checks the clips that only the game's code and the generated signals name. Call this only if all other checks found no fault,
    /// because signals can't be generated from some faulty files.
    /// </summary>
    public void CheckMade()
    {
        // All string literals of the game that consist only of a clip's path, with or without ".ogg".
        string game = string.Join(
            '\n',
            WindowList
                .ReadWords(typeof(SignalTableForGantry).Assembly)
                .Where(word => ClipPath().Match(word).Length == word.Replace(".ogg", "", StringComparison.Ordinal).Length)
        );
        IEnumerable<string> made = new ViewTemplates()
            .Products(contentFolder)
            .Where(static product => product.Target.StartsWith("logics/unit/", StringComparison.Ordinal))
            .Select(static signals =>
            {
                using MemoryStream text = new();
                signals.Make(text);
                return Encoding.UTF8.GetString(text.ToArray());
            });
        foreach (
            string clip in made.Prepend(game)
                .SelectMany(text => ClipPath().Matches(text))
                .Select(match => match.Value)
                .Distinct()
                .Where(clip => !clips.Contains(clip))
        )
            check.Add("sounds", 0, "", clip, "there is no such sound" + Nearest.Hint(clip, clips));
    }

    [GeneratedRegex(@"\bsound/\w+/[\w-]+", RegexOptions.IgnoreCase)]
    private static partial Regex ClipPath();
}
