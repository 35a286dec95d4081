namespace RuneClash.Ui;

/// <summary>Plays chosen tweens together, there or back, and tells once when all have arrived. Those that can't be seen count as arrived.</summary>
public class TweenPlayerSelector : Component
{
    public Tweener?[] tweeners = [];

    private bool[]? tweenFinish;
    private Action? endAction;
    private bool forward = true;
    private bool isPlayed;
    private float delayTime;
    private float delayTick;

    /// <param name="depth">Not used.</param>
    /// <param name="delayTime">Seconds of game time.</param>
    public void OnPlay(int depth, bool forward, Action? endAction = null, float delayTime = 0)
    {
        OnStop();
        isPlayed = true;
        this.forward = forward;
        Rest(false);
        this.endAction = endAction;
        this.delayTime = delayTime;
        delayTick = MathF.Min(delayTime, 0);
        if (delayTime <= 0)
            Play();
    }

    /// <summary>Whoever still waits for the end is told now.</summary>
    public void OnStop()
    {
        Rest(false);
        OnEndAction();
    }

    /// <summary>Where the last play has led; nobody is told.</summary>
    public void OnReset()
    {
        endAction = null;
        Rest(isPlayed);
    }

    /// <summary>To the end at once.</summary>
    public void OnEnding()
    {
        Rest(true);
        OnEndAction();
    }

    public void OnEndAction()
    {
        Action? told = endAction;
        endAction = null;
        told?.Invoke();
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

    /// <summary>Nothing moves any more. Only then may anybody be told, for he may play the tweens anew.</summary>
    private void Rest(bool atEnd)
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
