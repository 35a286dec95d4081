namespace RuneClash.Ui;

/// <summary>
/// Plays chosen tweens together, forward or backward, and runs a callback when all of them have ended. Tweens on inactive objects count as
/// ended.
/// </summary>
public class TweenPlayerSelector : Component
{
    public Tweener?[] tweeners = [];

    private bool[]? tweenFinish;
    private Action? endAction;
    private bool forward = true;
    private bool isPlayed;
    private float delayTime;
    private float delayTick;

    /// <param name="depth">Ignored.</param>
    /// <param name="delayTime">Seconds of game time before the tweens start.</param>
    public void OnPlay(int depth, bool forward, Action? endAction = null, float delayTime = 0)
    {
        OnStop();
        isPlayed = true;
        this.forward = forward;
        StopTweens(false);
        this.endAction = endAction;
        this.delayTime = delayTime;
        delayTick = MathF.Min(delayTime, 0);
        if (delayTime <= 0)
            Play();
    }

    /// <summary>Moves all tweens back to the start of the last movement, and runs the callback if it has not run yet.</summary>
    public void OnStop()
    {
        StopTweens(false);
        OnEndAction();
    }

    /// <summary>Moves all tweens to the end of the last movement, or to their start if there was none. The callback doesn't run.</summary>
    public void OnReset()
    {
        endAction = null;
        StopTweens(isPlayed);
    }

    /// <summary>Moves all tweens to the end of the last movement, and runs the callback if it has not run yet.</summary>
    public void OnEnding()
    {
        StopTweens(true);
        OnEndAction();
    }

    public void OnEndAction()
    {
        Action? callback = endAction;
        endAction = null;
        callback?.Invoke();
    }

    protected override void HookFrame()
    {
        if (delayTick >= delayTime)
            return;
        delayTick += Clock.Delta;
        if (delayTick < delayTime)
            return;
        delayTick = delayTime;
        Play();
    }

    private void Play()
    {
        bool[] finished = tweenFinish = new bool[tweeners.Length];
        for (int i = 0; i < tweeners.Length; i++)
        {
            if (tweeners[i] is not { } tweener || !tweener.IsAlive() || !tweener.Obj.Active)
            {
                finished[i] = true;
                continue;
            }
            int index = i;
            tweener.Restart(forward);
            tweener.onFinished.Set(() => OnEndTweener(index));
        }
        if (Array.TrueForAll(finished, static isFinished => isFinished))
            OnEndAction();
    }

    private void OnEndTweener(int index)
    {
        if (tweenFinish is { } finished)
        {
            finished[index] = true;
            if (Array.Exists(finished, static isFinished => !isFinished))
                return;
        }
        OnEndAction();
    }

    /// <summary>Stops all tweens at their start or end. Call this before the callback, because the callback may start them again.</summary>
    private void StopTweens(bool atEnd)
    {
        delayTick = delayTime = 0;
        tweenFinish = null;
        foreach (Tweener? tweener in tweeners)
        {
            if (!tweener.IsAlive())
                continue;
            if (atEnd)
                tweener.Finish(forward);
            else
                tweener.Rewind(forward);
            tweener.onFinished.Clear();
        }
    }
}
