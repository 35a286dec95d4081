using System.IO;
using System.Text.RegularExpressions;
using Gantry;
using RuneClash.ContentTool.Sounds;

namespace RuneClash.ContentTool.Checks;

/// <summary>Sound texts are right, and whoever names a clip finds it. Layouts are judged with all else that they name.</summary>
internal sealed partial class SoundCheck(ContentCheck check, string contentFolder)
{
    public void Run()
    {
        SoundBook book = new(Path.Combine(contentFolder, "sounds"));
        foreach (Finding finding in book.Findings)
            check.Add(finding);
        check.KnowsSounds = book.IsWhole;
        if (!book.IsWhole)
            return;
        HashSet<string> clips = book.Sounds.Select(sound => "sound/" + sound.Name).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (string file in check.FilesOf("sounds", "*.csv").Concat(check.FilesOf("signals", "*.json")))
        {
            string[] lines = check.ReadOrNull(file)!.Split('\n');
            for (int i = 0; i < lines.Length; i++)
                foreach (string clip in ClipPath().Matches(lines[i]).Select(match => match.Value).Where(clip => !clips.Contains(clip)))
                    check.Add(file, i + 1, "", clip, "there is no such sound" + Nearest.Hint(clip, clips));
        }
    }

    [GeneratedRegex(@"\bsound/\w+/\w+")]
    private static partial Regex ClipPath();
}
