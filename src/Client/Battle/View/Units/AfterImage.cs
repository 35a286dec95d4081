namespace RuneClash.Battle;

/// <summary>Shows after-images of a fast figure while this component is enabled, for about ten seconds at most.</summary>
public sealed class AfterImage : Component
{
    private const float Duration = 10;

    /// <summary>Has no effect, see <see cref="Component_AfterImage.Play"/>.</summary>
    private const float Interval = 1;

    public float MeshLifeTime = 0.3f;

    protected override void HookEnabled() => Obj.Get<Component_AfterImage>()?.Play(Duration, Interval, MeshLifeTime);

    protected override void HookDisabled() => Obj.Get<Component_AfterImage>()?.Stop();
}
