namespace RuneClash.Battle;

/// <summary>Gives projectiles a <see cref="ProjectileActorForGantry"/>, and updates the lines that projectiles can draw.</summary>
public sealed class ProjectileManagerForGantry : ProjectileManager
{
    private readonly List<IProjectileLineRenderer?> listProjectileLineRenderer = [];
    private bool bProjectileLineRendererListDirty;

    public override void AddProjectileLineRenderer(IProjectileLineRenderer lineRenderer) => listProjectileLineRenderer.Add(lineRenderer);

    /// <summary>
    /// Lines remove themselves while <see cref="OnUpdate"/> loops over the list. So this only clears the entry, which is removed after the
    /// loop.
    /// </summary>
    public override void RemoveProjectileLineRenderer(IProjectileLineRenderer lineRenderer)
    {
        int index = listProjectileLineRenderer.IndexOf(lineRenderer);
        if (index < 0)
            return;
        listProjectileLineRenderer[index] = null;
        bProjectileLineRendererListDirty = true;
    }

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        int count = listProjectileLineRenderer.Count;
        for (int i = 0; i < count; i++)
            listProjectileLineRenderer[i]?.OnUpdate(deltaTime);
        if (!bProjectileLineRendererListDirty)
            return;
        bProjectileLineRendererListDirty = false;
        listProjectileLineRenderer.RemoveAll(static line => line == null);
    }

    public override void LoadAliveActors()
    {
        for (int i = 0; i < listProjectile.Count; i++)
            if (listProjectile[i].Actor == null)
                LoadProjectileActor(listProjectile[i]);
    }

    public override void LoadProjectileActor(Projectile projectile) => projectile.LoadActor<ProjectileActorForGantry>();
}
