namespace Gantry;

/// <summary>Something loaded from the content folder or made like it.</summary>
public abstract class Asset : EngineObject
{
    public string Name { get; set; } = "";
}

/// <summary>A template: a tree that never lives itself and is copied into the world.</summary>
public sealed class Blueprint : Asset
{
    internal Blueprint(SceneObject root) => Root = root;

    public SceneObject Root { get; }
}

public sealed class TextAsset : Asset
{
    internal TextAsset(byte[] bytes) => Bytes = bytes;

    public byte[] Bytes { get; }
    public string Text => System.Text.Encoding.UTF8.GetString(Bytes);
}

/// <summary>A record with colours, curves, lists and assets, written as a document. Subclasses declare authored members.</summary>
public abstract class DataAsset : Asset;
