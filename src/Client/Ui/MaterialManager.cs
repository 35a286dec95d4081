namespace RuneClash.Ui;

/// <summary>Materials by name, so that all who ask for one share it. Emptied with every scene; the materials live on as long as somebody shows them.</summary>
public class MaterialManager
{
    public delegate Material? CreateMaterialDelege();

    private readonly Dictionary<string, Material> materialList = [];

    /// <param name="create">Makes it when it is asked for first.</param>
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
