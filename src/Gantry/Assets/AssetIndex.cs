using System.IO;

namespace Gantry;

/// <summary>
/// All files below the content folder by their path without extension. Lookups ignore case and don't ask the file system.
/// </summary>
internal sealed class AssetIndex
{
    private readonly Dictionary<string, List<string>> files = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, IFilePack> packed = [];
    private readonly string root;

    /// <param name="packs">Their files replace those of the same name in the folder.</param>
    public AssetIndex(string root, IEnumerable<IFilePack> packs)
    {
        this.root = root;
        if (!Directory.Exists(root))
        {
            Log.Warning($"There is no content folder {root}.");
            return;
        }
        string[] found = Directory.GetFiles(root, "*", SearchOption.AllDirectories);
        Array.Sort(found, StringComparer.Ordinal);
        foreach (string file in found)
            Add(file);
        foreach (IFilePack pack in packs)
        {
            foreach (string name in pack.Names)
            {
                // as if the file lay in the folder
                string file = Path.Combine(root, name);
                if (packed.TryAdd(file, pack) && !File.Exists(file))
                    Add(file);
            }
        }
    }

    public IEnumerable<string> Names => files.Keys;

    /// <summary>
    /// All files with that path, whatever their extension. If <paramref name="path"/> has an extension itself, a file with it comes first.
    /// The list may contain that file twice.
    /// </summary>
    public IReadOnlyList<string> Find(string path)
    {
        if (!files.TryGetValue(Bare(path), out List<string>? same))
            return [];
        string extension = Path.GetExtension(path);
        int wanted = extension == "" ? -1 : same.FindIndex(file => file.EndsWith(extension, StringComparison.OrdinalIgnoreCase));
        return wanted <= 0 ? same : [same[wanted], .. same];
    }

    public bool IsPacked(string file) => packed.ContainsKey(file);

    /// <summary>Reads a file. Throws when it can't be read.</summary>
    public byte[] Read(string file) =>
        packed.TryGetValue(file, out IFilePack? pack)
            ? pack.Read(Path.GetRelativePath(root, file).Replace('\\', '/')) ?? throw new FileNotFoundException(file)
            : File.ReadAllBytes(file);

    public string NameOf(string file) => Bare(Path.GetRelativePath(root, file));

    private void Add(string file)
    {
        string name = NameOf(file);
        if (!files.TryGetValue(name, out List<string>? same))
        {
            same = [];
            files.Add(name, same);
        }
        same.Add(file);
    }

    /// <summary>The path without its extension, with forward slashes. "name~2" is a variant of "name" and has the same path.</summary>
    private static string Bare(string path)
    {
        int dot = path.LastIndexOf('.');
        string name = (dot < 0 ? path : path[..dot]).Replace('\\', '/');
        int mark = name.LastIndexOf('~');
        return mark > 0 && int.TryParse(name.AsSpan(mark + 1), out _) ? name[..mark] : name;
    }
}
