/*
 * Creates one entry for each requested atlas name and keeps it until Clear. The other getters go
 * through GetAtlasObject, so they share its entries and its handling of missing atlases.
 */
using K.Utils;

namespace RuneClash.Media;

/// <summary>
/// Finds atlases by name, each with a material that draws its sprites in grey. A missing atlas is logged only once until
/// <see cref="Clear"/>.
/// </summary>
public sealed class AtlasManager
{
    public sealed class AtlasObject
    {
        public Atlas? atlas;
        public Material? grayMat;
    }

    private readonly Dictionary<string, AtlasObject> atlasList = [];

    public AtlasObject? GetAtlasObject(string name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (atlasList.TryGetValue(name, out AtlasObject? known))
            return known;
        string path = K.Resources.GetAtlasPath(name);
        AtlasObject made = new() { atlas = K.ResourceManager.Load<Atlas>(path, allowNotFound: true) };
        if (made.atlas == null)
            Debug.LogErrorFormat("[E] Can not find AtlasObject : name({0}) path({1})", name, path);
        // Stored even if the atlas is null, so later requests return this entry without another
        // load.
        atlasList.Add(name, made);
        return made;
    }

    public Atlas? GetAtlas(string name) => GetAtlasObject(name)?.atlas;

    public Material? GetNormalMaterial(string name) => GetAtlas(name)?.spriteMaterial;

    public Material? GetGrayMaterial(string name)
    {
        if (GetAtlasObject(name) is not { atlas: { } atlas } entry)
            return null;
        // Built at the first request and then reused. The grey shader is set on a new material, so
        // the atlas's own keeps its shader.
        return entry.grayMat ??= new Material(atlas.spriteMaterial) { Shader = TextureUtil.ui_shader_ExteneduiGray };
    }

    public void Clear()
    {
        // The grey materials were created here, so they are destroyed before their entries are
        // dropped.
        foreach (AtlasObject entry in atlasList.Values)
            Engine.DestroyNow(entry.grayMat);
        atlasList.Clear();
    }
}
