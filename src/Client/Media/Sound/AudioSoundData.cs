using System.Globalization;
using K;

namespace RuneClash.Media;

/// <summary>The list that maps the numbers of sounds to paths of clips. If a number occurs twice, its first row counts.</summary>
public sealed class AudioSoundData
{
    private const string Path = "string/sound_list.csv";

    private readonly Dictionary<int, string> files = [];

    public AudioSoundData()
    {
        string[] lines = ResourceManager.LoadTextAsset(Path).Split('\n');
        string[] columns = Array.ConvertAll(lines[0].Split(','), static name => name.Trim());
        int id = Array.IndexOf(columns, "ID");
        int file = Array.IndexOf(columns, "SOUND_FILE");
        if (id < 0 || file < 0)
            return;
        foreach (string line in lines.AsSpan(1))
        {
            string[] cells = line.TrimEnd('\r').Split(',');
            if (cells.Length > Math.Max(id, file) && int.TryParse(cells[id], CultureInfo.InvariantCulture, out int number))
                files.TryAdd(number, cells[file]);
        }
    }

    public string? GetFilePath(int number) => files.GetValueOrDefault(number);
}
