namespace Gantry;

/// <summary>Finds assets by their path below the content folder, whatever the case of its letters, with or without extension.</summary>
public static class Assets
{
    /// <summary>
    /// A <see cref="Blueprint"/>, <see cref="TextAsset"/>, <see cref="Texture"/>, <see cref="Material"/>, <see cref="SoundClip"/>,
    /// <see cref="DataAsset"/> or a component class, which stands for the template that has it.
    /// A miss gives none and one line in the log, unless it is allowed.
    /// </summary>
    public static T? Load<T>(string path, bool mayMiss = false) where T : EngineObject => null;

    public static AssetRequest<T> Request<T>(string path, bool mayMiss = false) where T : EngineObject => new();

    public static bool Exists(string path) => false;

    /// <summary>Lets go of what nobody uses any more.</summary>
    public static Operation ReleaseUnused() => new();

    internal static void TakeEffect() { }
    internal static void Reset() { }
}

public sealed class AssetRequest<T> : Operation where T : EngineObject
{
    internal AssetRequest() { }

    public T? Asset { get; internal set; }
}
