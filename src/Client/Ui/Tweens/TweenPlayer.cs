namespace RuneClash.Ui;

/// <summary>Plays all tweens on and below its object together.</summary>
public class TweenPlayer : Component
{
    /// <summary>Whether to play when the component is enabled.</summary>
    public bool isAuto = true;

    private Tweener[]? tweeners;

    public void OnPlay()
    {
        foreach (Tweener tweener in tweeners ?? [])
            if (tweener.IsAlive())
                tweener.Restart();
    }

    /// <summary>Stops all tweens and sets them back to their start.</summary>
    public void OnStop()
    {
        foreach (Tweener tweener in tweeners ?? [])
            if (tweener.IsAlive())
                tweener.Rewind();
    }

    protected override void HookEnabled()
    {
        tweeners ??= [.. Obj.All<Tweener>(true)];
        if (isAuto)
            OnPlay();
        else
            OnStop();
    }

    protected override void HookDisabled() => OnStop();
}
