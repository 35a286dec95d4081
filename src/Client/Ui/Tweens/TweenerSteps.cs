namespace RuneClash.Ui;

/// <summary>Starts and stops tweens that are played several times. They keep their start and end values.</summary>
internal static class TweenerSteps
{
    /// <summary>Plays a tween from its beginning.</summary>
    public static void Restart(this Tweener tween, bool forward = true)
    {
        Aim(tween, forward);
        tween.ResetToBeginning();
    }

    /// <summary>Stops a tween at its beginning.</summary>
    public static void Rewind(this Tweener tween, bool forward = true)
    {
        tween.Restart(forward);
        tween.Enabled = false;
    }

    /// <summary>Stops a tween at its end.</summary>
    public static void Finish(this Tweener tween, bool forward = true)
    {
        Aim(tween, forward);
        tween.ResetToEnd();
        tween.Enabled = false;
    }

    private static void Aim(Tweener tween, bool forward)
    {
        tween.keepToAndFromValue_WhenFinished = true;
        if (forward)
            tween.PlayForward();
        else
            tween.PlayReverse();
    }
}
