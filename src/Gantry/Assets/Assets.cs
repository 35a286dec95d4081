using System.Diagnostics;
using System.IO;

namespace Gantry;

/// <summary>
/// Loads assets by their path below <see cref="Folders.Assets"/>, the folder of the packed content. Case doesn't matter, and the extension
/// may be left out.
/// </summary>
public static class Assets
{
    /// <summary>
    /// Seconds that loading requested assets may take in a frame of the running game. At least one request is served in each frame.
    /// </summary>
    private const double RequestBudget = 0.006;

    private static readonly Dictionary<(string Extension, Type Kind), Func<string, byte[], Asset?>> Readers = [];
    private static readonly Dictionary<Type, Func<Asset>> StandIns = [];
    private static readonly Dictionary<(string File, Type Kind), Asset> Loaded = [];
    private static readonly Queue<Action> Requests = new();
    private static readonly Queue<Operation> Releases = new();
    private static readonly HashSet<string> Touched = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Missing and damaged assets that were reported, so that each is reported only once.</summary>
    private static readonly HashSet<(string Path, Type Kind)> Missed = [];
    private static readonly List<IFilePack> Packs = [];
    private static AssetIndex? index;
    private static FileSystemWatcher? watcher;

    static Assets()
    {
        DrawnAssets.Register();
        AddReader(".qoa", static (_, bytes) => new SoundClip(Samples.From(bytes)));
        AddReader(".music", static (_, bytes) => new SoundClip(Samples.From(bytes)));
        AddReader(".wav", static (_, bytes) => new SoundClip(Samples.From(bytes)));
        AddReader(".json", Document.ReadTemplate);
        AddReader(".json", static (_, bytes) => DocValues.Curve(DocNode.Parse(bytes)));
        AddReader(".json", static (_, bytes) => ClipReader.Read(DocNode.Parse(bytes)));
    }

    /// <summary>
    /// Raised when files in <see cref="Folders.Assets"/> have changed, if <see cref="Watch"/> was called. Gets their names without
    /// extension.
    /// </summary>
    public static event Action<IReadOnlyCollection<string>>? Changed;

    /// <summary>Number of times that a file was read to make an asset of it. Tests compare it.</summary>
    public static int Reads { get; private set; }

    /// <summary>
    /// <see cref="ReleaseUnused"/> lets the runtime decide whether a garbage collection is worthwhile, instead of forcing one. For tests
    /// that run many short games; it has no effect with a window.
    /// </summary>
    public static bool SweepsSeldom { get; set; }

    private static AssetIndex Index => index ??= new(Folders.Assets, Packs);

    /// <summary>Names of all assets, without extension.</summary>
    public static IEnumerable<string> Names => Index.Names;

    /// <summary>
    /// Registers a function that reads files with that extension as assets of type <typeparamref name="T"/>. An extension can have readers
    /// for several types.
    /// </summary>
    /// <param name="read">Gets the asset's name and the file's bytes.</param>
    public static void AddReader<T>(string extension, Func<string, byte[], T?> read)
        where T : Asset => Readers[(extension, typeof(T))] = read;

    /// <summary>
    /// Sets the function that creates the stand-in for assets of that type, which is shown in place of a missing or damaged one.
    /// </summary>
    public static void SetStandIn<T>(Func<T> make)
        where T : Asset => StandIns[typeof(T)] = make;

    /// <summary>
    /// Returns an asset, such as a <see cref="Blueprint"/>, a <see cref="Texture"/> or a <see cref="SoundClip"/>, and loads it if
    /// necessary. If <typeparamref name="T"/> is the class of a component, returns the first component of that class in the template.
    /// Returns null when the asset is missing, and logs that once unless <paramref name="mayMiss"/> is true. Damaged files are always
    /// logged once. For them it returns the stand-in of their type, or null for .json files and types without a stand-in.
    /// </summary>
    public static T? Load<T>(string path, bool mayMiss = false)
        where T : EngineObject => (T?)Load(typeof(T), path, mayMiss);

    /// <summary>Like <see cref="Load{T}"/>, but returns the stand-in of that type instead of null, if the type has one.</summary>
    public static T? LoadOrStandIn<T>(string path)
        where T : Asset => Load<T>(path) ?? (T?)StandInFor(typeof(T));

    /// <summary>
    /// Loads an asset like <see cref="Load{T}"/>, but at the start of a later frame, so that many requests don't delay a single frame.
    /// </summary>
    public static AssetRequest<T> Request<T>(string path, bool mayMiss = false)
        where T : EngineObject
    {
        AssetRequest<T> request = new();
        Requests.Enqueue(() =>
        {
            request.Asset = Load<T>(path, mayMiss);
            request.Finish();
        });
        return request;
    }

    public static bool Exists(string path) => Index.Find(path).Count > 0;

    /// <summary>
    /// Makes the files in these packs available as if they lay in <see cref="Folders.Assets"/>. Replaces the packs of an earlier call.
    /// Assets that were loaded before stay as they are.
    /// </summary>
    public static void Mount(IEnumerable<IFilePack> packs)
    {
        Packs.Clear();
        Packs.AddRange(packs);
        index = null;
        Missed.Clear();
    }

    /// <summary>
    /// Path of the file on the disk, for files that are too large to be loaded as a whole. null when there is none, or when it lies in a
    /// pack.
    /// </summary>
    public static string? FileOf(string path) => Index.Find(path) is [var file, ..] && !Index.IsPacked(file) ? file : null;

    /// <summary>In the next frame, frees all assets that are no longer used.</summary>
    public static Operation ReleaseUnused()
    {
        Operation operation = new();
        Releases.Enqueue(operation);
        return operation;
    }

    /// <summary>For developers: files that are saved while the game runs are loaded again when they are next used.</summary>
    public static void Watch()
    {
        if (watcher is not null)
            return;
        try
        {
            watcher = new(Folders.Assets) { IncludeSubdirectories = true };
            FileSystemEventHandler changed = static (_, change) => Engine.Post(() => Touched.Add(Index.NameOf(change.FullPath)));
            watcher.Changed += changed;
            watcher.Created += changed;
            watcher.Deleted += changed;
            watcher.Renamed += static (_, change) => Engine.Post(() => Touched.Add(Index.NameOf(change.FullPath)));
            watcher.EnableRaisingEvents = true;
        }
        catch (Exception error) when (error is IOException or ArgumentException)
        {
            Log.Warning($"{Folders.Assets} can't be watched for changes: {error.Message}");
        }
    }

    internal static EngineObject? Load(Type type, string path, bool mayMiss)
    {
        if (type == typeof(SceneObject))
            return (Load(typeof(Blueprint), path, mayMiss) as Blueprint)?.Root;
        if (type.IsSubclassOf(typeof(Component)))
        {
            if (Load(typeof(Blueprint), path, mayMiss) is not Blueprint template)
                return null;
            foreach (Component component in template.Root.All<Component>(true))
                if (type.IsInstanceOfType(component))
                    return component;
            Log.Error($"The template \"{path}\" has no {type.Name}.");
            return null;
        }

        foreach (string file in Index.Find(path))
        {
            if (Loaded.TryGetValue((file, type), out Asset? known) && known.IsAlive())
                return known;
            if (ReaderFor(type, Path.GetExtension(file).ToLowerInvariant()) is not { } read)
                continue;
            if (Read(path, file, type, read) is not { } asset)
                return null;
            Loaded[(file, type)] = asset;
            return asset;
        }
        if (!mayMiss && Missed.Add((path, type)))
            Log.Error($"There is no {type.Name} \"{path}\"{Document.HintAsset(path)}");
        return null;
    }

    internal static Asset? StandInFor(Type type) => StandIns.TryGetValue(type, out Func<Asset>? make) ? make() : null;

    internal static void TakeEffect()
    {
        long start = Stopwatch.GetTimestamp();
        for (int count = Requests.Count; count > 0; count--)
        {
            Requests.Dequeue()();
            if (Clock.IsLive && Stopwatch.GetElapsedTime(start).TotalSeconds > RequestBudget)
                break;
        }
        if (Releases.Count > 0)
            ForgetUnused();
        while (Releases.TryDequeue(out Operation? operation))
            operation.Finish();
        if (Touched.Count > 0)
            Renew();
    }

    internal static void Reset()
    {
        watcher?.Dispose();
        watcher = null;
        index = null;
        Packs.Clear();
        Loaded.Clear();
        Requests.Clear();
        Releases.Clear();
        Touched.Clear();
        Missed.Clear();
        Changed = null;
    }

    private static Asset? Read(string path, string file, Type type, Func<string, byte[], Asset?> read)
    {
        Reads++;
        try
        {
            Asset? asset = read(Index.NameOf(file), Index.Read(file));
            string name = Index.NameOf(file);
            if (asset is { Name: "" })
                asset.Name = name[(name.LastIndexOf('/') + 1)..];
            // A sound can have variants. The index finds "step.qoa" and "step~2.qoa" under the same name.
            if (asset is SoundClip clip)
                foreach (string variant in Index.Find(name))
                    if (variant != file && Path.GetExtension(variant) == Path.GetExtension(file))
                        clip.Add(Samples.From(Index.Read(variant)));
            return asset;
        }
        catch (Exception error)
        {
            if (Missed.Add((path, type)))
                Log.Error($"{file}: {error.Message}");
            // A damaged document counts as missing. It may be a window, and the stand-in for templates, a pink post, would be no use there.
            return file.EndsWith(".json", StringComparison.OrdinalIgnoreCase) ? null : StandInFor(type);
        }
    }

    private static Func<string, byte[], Asset?>? ReaderFor(Type type, string extension)
    {
        if (type == typeof(TextAsset))
            return static (_, bytes) => new TextAsset(bytes);
        if (type.IsAssignableTo(typeof(DataAsset)) && extension == ".json")
            return (name, bytes) => Document.ReadData(type, name, bytes);
        return Readers.GetValueOrDefault((extension, type));
    }

    /// <summary>
    /// Finds out which assets are still used. All are held only by weak references during a garbage collection, and those that survive it
    /// are kept.
    /// </summary>
    private static void ForgetUnused()
    {
        ((string, Type) Key, WeakReference<Asset> Asset)[] held =
        [
            .. Loaded.Select(static pair => (pair.Key, new WeakReference<Asset>(pair.Value))),
        ];
        Loaded.Clear();
        // When the game is played, give as much memory as possible back to the system. Without a window the memory is soon needed again.
        bool isPlayed = Engine.Renderer != null;
        GCCollectionMode mode =
            isPlayed ? GCCollectionMode.Aggressive
            : SweepsSeldom ? GCCollectionMode.Optimized
            : GCCollectionMode.Forced;
        GC.Collect(GC.MaxGeneration, mode, blocking: true, compacting: isPlayed);
        foreach (((string, Type) key, WeakReference<Asset> weak) in held)
            if (weak.TryGetTarget(out Asset? asset))
                Loaded[key] = asset;
    }

    private static void Renew()
    {
        string[] names = [.. Touched];
        Touched.Clear();
        Missed.Clear();
        index = null;
        // Templates may use the changed files, so all templates are loaded again.
        foreach ((string File, Type Kind) key in Loaded.Keys.ToArray())
            if (key.Kind == typeof(Blueprint) || names.Contains(Index.NameOf(key.File), StringComparer.OrdinalIgnoreCase))
                Loaded.Remove(key);
        if (Changed is { } changed)
            Guard.Run(() => changed(names), "changed assets");
    }
}

/// <summary>A request for an asset that is loaded in a later frame.</summary>
public sealed class AssetRequest<T> : Operation
    where T : EngineObject
{
    internal AssetRequest() { }

    /// <summary>null until the request is done, and when the asset is missing.</summary>
    public T? Asset { get; internal set; }
}
