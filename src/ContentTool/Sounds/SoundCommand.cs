/*
 * Makes the sounds whose names match a given beginning, writes each variant as a 16-bit wave file
 * and prints a table of measurements. Execute passes each recording from Studio.Record to
 * SoundVerdict.On for the numbers and to Save for the file. Faults in a verdict appear only in the
 * table and leave the exit code at 0, while 1 means findings in the sound book and 2 means that no
 * name matched.
 */
using System.ComponentModel;
using System.IO;
using System.Text;
using System.Threading;
using Gantry;
using RuneClash.ContentTool.Checks;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Sounds;

[Description("Writes single sounds as wave files to listen to, and lists their faults.")]
public sealed class SoundCommand : Command<SoundCommand.Settings>
{
    public sealed class Settings : ContentSettings
    {
        [CommandArgument(0, "<NAME>"), Description("The beginning of a name: press, SFX/blow_red, UI/.")]
        public string Name { get; init; } = "";

        [
            CommandOption("--out <FOLDER>"),
            Description("The folder for the wave files; by default one below the folder for temporary files.")
        ]
        public string Out { get; init; } = Path.Combine(Path.GetTempPath(), "rune-clash-sounds");
    }

    public override int Execute(CommandContext context, Settings settings, CancellationToken cancellation)
    {
        SoundBook book = new(Path.Combine(settings.Folder, "sounds"));
        foreach (Finding finding in book.Findings)
            Console.WriteLine(finding);
        // This comes before the choice by name, so a finding anywhere in the book stops the
        // command, whichever sounds were asked for.
        if (book.Findings.Count > 0)
            return 1;
        Sound[] wanted = [.. book.Sounds.Where(sound => IsMeant(sound.Name, settings.Name))];
        if (wanted.Length == 0)
        {
            Console.WriteLine(
                $"No sound begins with '{settings.Name}'"
                    + Nearest.Hint(settings.Name, book.Sounds.SelectMany(sound => (string[])[sound.Name, Path.GetFileName(sound.Name)]))
            );
            return 2;
        }
        Table table = new Table().AddColumns("sound", "s", "loud dB", "peak dB", "low %", "shrill %", "faults");
        foreach (Sound sound in wanted)
        {
            foreach ((string name, int variant) in sound.Files)
            {
                float[][] sides = Studio.Record(sound, variant);
                SoundVerdict verdict = SoundVerdict.On(sound, sides);
                Save(Path.Combine(settings.Out, name + ".wav"), sides);
                table.AddRow(
                    name,
                    verdict.Seconds.ToString("0.00"),
                    verdict.Loud.ToString("0.0"),
                    verdict.Peak.ToString("0.0"),
                    (100 * verdict.Low).ToString("0"),
                    (100 * verdict.Shrill).ToString("0"),
                    string.Join("; ", verdict.Faults)
                );
            }
        }
        AnsiConsole.Write(table);
        Console.WriteLine(Path.GetFullPath(settings.Out));
        return 0;
    }

    /// <summary>
    /// The beginning may match the whole name or only the part after the last slash: "sfx/bl" and
    /// "blow" both find SFX/blow_red, but "red" doesn't.
    /// </summary>
    private static bool IsMeant(string name, string start) =>
        name.StartsWith(start, StringComparison.OrdinalIgnoreCase)
        || Path.GetFileName(name).StartsWith(start, StringComparison.OrdinalIgnoreCase);

    private static void Save(string path, float[][] sides)
    {
        // A name can contain a folder, as in SFX/blow_red, so the folder is made for each file.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using BinaryWriter to = new(File.Create(path), Encoding.ASCII);
        // Bytes for one sample on all channels: 4 for stereo. The size below uses the length of
        // the first side, so all sides must be equally long.
        int frame = 2 * sides.Length;
        int size = frame * sides[0].Length;
        // The header of a wave file. After the names "RIFF", "fmt " and "data" comes the number of bytes that follow. The part "fmt "
        // contains the format (1 = PCM), channels, rate, bytes per second, bytes per frame and bits per sample.
        to.Write("RIFF"u8);
        // 36 bytes of header follow this number: 4 for "WAVE", 8 + 16 for the format part and 8
        // for the name and length of the data.
        to.Write(36 + size);
        to.Write("WAVEfmt "u8);
        to.Write(16);
        to.Write((short)1);
        to.Write((short)sides.Length);
        to.Write(Strip.Rate);
        to.Write(Strip.Rate * frame);
        to.Write((short)frame);
        to.Write((short)16);
        to.Write("data"u8);
        to.Write(size);
        // The channels take turns, sample by sample. A value of 1 becomes 32767.
        for (int i = 0; i < sides[0].Length; i++)
            foreach (float[] side in sides)
                to.Write((short)MathF.Round(side[i] * short.MaxValue));
    }
}
