namespace RuneClash.Ui;

/// <summary>
/// Keeps materials by name, so that all users of a name share one material. After <see cref="Clear"/>, a material still exists as long as
/// an object uses it.
/// </summary>
public class MaterialManager
{
    public delegate Material? CreateMaterialDelege();

    private readonly Dictionary<string, Material> materialList = [];

    /// <param name="create">Creates the material if there is none with this name yet.</param>
    public Material? Find_Material(string? name, CreateMaterialDelege create)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (!materialList.TryGetValue(name, out Material? material) && create() is { } made)
            materialList.Add(name, material = made);
        return material;
    }

    public Material? Find_UiMaterial(string? name) =>
        Find_Material(
            name,
            () =>
            {
                string path = "ui/material/" + name;
                Material? loaded = Assets.Load<Material>(path, true);
                if (loaded == null)
                    Log.Error($"[E] MaterialManager.Find_UiMaterial({path}). but Not material Exist");
                return loaded;
            }
        );

    public void Clear() => materialList.Clear();
}
