namespace RuneClash.Battle;

/// <summary>Shows for a while whether the player has passed a step of a tutorial.</summary>
public sealed class GuideSuccess : Component
{
    public SceneObject? successObj;
    public SceneObject? failObj;

    private float tickTime;

    public void OnInit(bool success, float lifeTime)
    {
        tickTime = lifeTime;
        OffObject();
        (success ? successObj : failObj).Show(true);
    }

    public void OffObject()
    {
        successObj.Show(false);
        failObj.Show(false);
    }

    protected override void HookFrame()
    {
        if (tickTime <= 0)
            return;
        tickTime -= Clock.Delta;
        if (tickTime <= 0)
            OffObject();
    }
}
