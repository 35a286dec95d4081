namespace Gantry;

/// <summary>Something loaded from the content folder or made like it.</summary>
public abstract class Asset : EngineObject
{
    public string Name { get; set; } = "";

    /// <summary>Destroyed: lets go of what it holds outside of managed memory.</summary>
    internal virtual void Released() { }
}

/// <summary>A template: a tree that never lives itself and is copied into the world.</summary>
public sealed class Blueprint : Asset
{
    /// <summary>An empty template; make its objects below <see cref="Root"/> as usual.</summary>
    public Blueprint(string name)
        : this(new SceneObject(name, new ObjectHome(null, asleep: true))) => Root.Transform.Hang(null);

    internal Blueprint(SceneObject root)
    {
        Root = root;
        root.Home.Template = this;
    }

    public SceneObject Root { get; }
}

public sealed class TextAsset : Asset
{
    private string? text;

    internal TextAsset(byte[] bytes) => Bytes = bytes;

    public byte[] Bytes { get; }

    /// <summary>The bytes as UTF-8, without a mark at the start.</summary>
    public string Text => text ??= System.Text.Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');
}

/// <summary>A record with colours, curves, lists and assets, written as a document. Subclasses declare authored members.</summary>
public abstract class DataAsset : Asset;
