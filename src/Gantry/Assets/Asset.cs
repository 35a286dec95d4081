namespace Gantry;

/// <summary>
/// Base class of textures, sounds, templates and other data that objects share. Most assets are loaded from the content folder, some are
/// made while the game runs.
/// </summary>
public abstract class Asset : EngineObject
{
    public string Name { get; set; } = "";

    /// <summary>Frees what the asset holds outside of managed memory, for example when it is destroyed.</summary>
    internal virtual void Released() { }
}

/// <summary>
/// A template, which is a tree of objects that is never active itself. <c>Engine.Copy</c> puts copies of it
/// into the world.
/// </summary>
public sealed class Blueprint : Asset
{
    /// <summary>Creates an empty template. Add its objects below <see cref="Root"/> as usual.</summary>
    public Blueprint(string name)
        : this(new SceneObject(name, new ObjectHome(null, asleep: true))) => Root.Transform.Hang(null);

    internal Blueprint(SceneObject root)
    {
        Root = root;
        root.Home.Template = this;
    }

    public SceneObject Root { get; }
}

/// <summary>The content of any file, as bytes or as text.</summary>
public sealed class TextAsset : Asset
{
    private string? text;

    internal TextAsset(byte[] bytes) => Bytes = bytes;

    public byte[] Bytes { get; }

    /// <summary>The bytes as UTF-8, without a byte order mark.</summary>
    public string Text => text ??= System.Text.Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');
}

/// <summary>
/// A data record that is loaded from a JSON document. Its values are the public fields of the subclass and its properties with <see
/// cref="AuthoredAttribute"/>.
/// </summary>
public abstract class DataAsset : Asset;
