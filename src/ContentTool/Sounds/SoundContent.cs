using System.IO;
using Gantry;
using RuneClash.ContentTool.Checks;
using RuneClash.ContentTool.Packing;

namespace RuneClash.ContentTool.Sounds;

/// <summary>The sounds, which are made from the texts below <c>content/sounds/</c>.</summary>
public sealed class SoundContent(bool small = false) : IContentKind
{
    /// <summary>The list of the sounds that the game plays by number.</summary>
    private const string ListName = "sound_list.csv";

    /// <summary>The <see cref="Product.Effort"/> for each second of music.</summary>
    private const int EffortASecond = 30;

    /// <summary>
    /// Hash of the source files that make sounds, set by the build. Other changes of the tool don't change it, because it takes long to
    /// make all sounds again.
    /// </summary>
    public string Rules { get; } = IContentKind.MarkOf("SoundRules", small);

    public IEnumerable<Product> Products(string contentFolder)
    {
        string folder = Path.Combine(contentFolder, "sounds");
        string list = Path.Combine(folder, ListName);
        if (File.Exists(list))
            yield return Product.CopyOf(list, "string/" + ListName);
        SoundBook book = new(folder);
        Finding? fault = book.Findings.FirstOrDefault();
        foreach (Sound sound in book.Sounds)
        {
            foreach ((string name, int variant) in sound.Files)
            {
                yield return new Product(
                    $"sound/{name}.{(sound is Tune ? "music" : "qoa")}",
                    [folder],
                    to =>
                    {
                        if (fault is not null)
                            throw new ContentFault(fault);
                        float[][] sides = Studio.Record(sound, variant);
                        // The files of MusicWriter have a quarter of the size, but packing takes longer.
                        if (small && sound is Tune)
                            MusicWriter.Write(to, sides, Strip.Rate, sound.IsLoop);
                        else
                            QoaWriter.Write(to, sides, Strip.Rate);
                    }
                )
                {
                    Digest = sound.Digest,
                    Effort = sound is Tune tune ? (int)(tune.Length * tune.SecondsPerBeat * EffortASecond) : 8,
                };
            }
        }
    }
}
