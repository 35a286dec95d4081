namespace RuneClash.Battle;

/// <summary>Gives parts of a map other materials for augmented reality (AR). The game has no such mode, so only a demo uses this.</summary>
public sealed class MaterialChanger : Component
{
    public enum MaterialENV
    {
        NORMAL = 0,
        AR = 1,
    }

    public List<MaterialAssigner> materialAssigners = [];

    /// <summary>Hidden in augmented reality.</summary>
    public List<Drawable?> ARRendererOffs = [];

    public void SetMaterialENV(MaterialENV environment)
    {
        foreach (MaterialAssigner assigner in materialAssigners)
            assigner.Set(environment);
        SetRenderer(environment);
    }

    public void SetRenderer(MaterialENV environment)
    {
        foreach (Drawable? renderer in ARRendererOffs)
            if (renderer.IsAlive())
                renderer.Enabled = environment == MaterialENV.NORMAL;
    }

    [Authored]
    public sealed class MaterialSet
    {
        public MaterialENV materialENV;
        public List<Material>? materials;
    }

    [Authored]
    public sealed class MaterialAssigner
    {
        public Drawable? renderer;
        public List<MaterialSet> materialSets = [];

        public void Set(MaterialENV environment)
        {
            foreach (MaterialSet set in materialSets)
                if (set.materialENV == environment && set.materials is { } materials && renderer.IsAlive())
                    renderer.SharedMaterials = materials;
        }
    }
}
