namespace RuneClash.Ui;

/// <summary>What groups of authored tweens do to each of theirs: it keeps its ends, so it can be played again and again.</summary>
internal static class TweenerSteps
{
    /// <summary>From where it plays from.</summary>
    public static void Restart(this Tweener tween, bool forward = true)
    {
        Aim(tween, forward);
        tween.ResetToBeginning();
    }

    /// <summary>Stands still where it would begin.</summary>
    public static void Rewind(this Tweener tween, bool forward = true)
    {
        tween.Restart(forward);
        tween.Enabled = false;
    }

    /// <summary>Stands still where it would arrive.</summary>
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
