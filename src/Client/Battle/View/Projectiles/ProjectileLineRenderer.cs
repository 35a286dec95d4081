namespace RuneClash.Battle;

/// <summary>
/// A line from the start of a shot to the shot's current position. The line disappears when its lifetime is over, not when the shot ends.
/// </summary>
public sealed class ProjectileLineRenderer : Component, IProjectileLineRenderer
{
    private const int PositionCount = 2;

    public List<UVAnimation?> uvAnimation = [];

    private LineStrip? line;
    private float lifeTime;

    public void Init(float lifeTime)
    {
        line = line.OrNone() ?? Obj.Below<LineStrip>(true);
        if (line != null)
            line.Count = PositionCount;
        this.lifeTime = lifeTime;
        MainSystem.GameMain.ProjectileManager_?.AddProjectileLineRenderer(this);
    }

    public void SetStartPos(Vec3 point) => Set(0, point);

    public void SetEndPos(Vec3 point) => Set(1, point);

    public void OnUpdate(float deltaTime)
    {
        foreach (UVAnimation? animation in uvAnimation)
            animation.OrNone()?.UpdateUV(deltaTime);
        lifeTime -= deltaTime;
        if (lifeTime >= 0)
            return;
        lifeTime = 0;
        MainSystem.GameMain.ProjectileManager_?.RemoveProjectileLineRenderer(this);
        GameObjectPool.Return(Obj);
    }

    private void Set(int index, Vec3 point)
    {
        if (line.IsAlive())
            line[index] = point;
    }
}
