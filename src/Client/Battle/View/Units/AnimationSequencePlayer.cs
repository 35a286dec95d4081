/*
 * Steps a ClipPlayer through a list of clip names. HookFirstRun finds the player and starts the
 * first clip; HookFrame then waits for the current clip to end and asks GetNextAniName for
 * another. A null currentAnimationState means that nothing is left to follow.
 */
using System.Collections;

namespace RuneClash.Battle;

/// <summary>Plays the clips in <see cref="sequenceAnimations"/> one after another.</summary>
public sealed class AnimationSequencePlayer : Component
{
    public List<string> sequenceAnimations = [];
    public bool loop = true;
    public ClipPlayer? ani;

    private int aniIndex;
    private ClipState? currentAnimationState;

    /// <summary>Moves on to the next clip and returns its name. Returns "" after the last one, unless <see cref="loop"/> is set.</summary>
    public string GetNextAniName()
    {
        if (aniIndex >= sequenceAnimations.Count)
            return "";
        string next = sequenceAnimations[aniIndex++];
        // With three clips, the index goes 1, 2, 3 and wraps to 0 here. Without loop it stays at
        // 3, and the next call returns "".
        if (loop && aniIndex == sequenceAnimations.Count)
            aniIndex = 0;
        return next;
    }

    public void PlayAni(string name)
    {
        // An unknown name keeps the finished state, so HookFrame tries the following name one
        // frame later.
        if (name == "" || ani.OrNone()?[name] is not { } state)
            return;
        currentAnimationState = state;
        state.Time = 0;
        ani!.Play(name);
    }

    protected override IEnumerator? HookFirstRun()
    {
        ani = ani.OrNone() ?? Obj.Below<ClipPlayer>(true);
        if (ani != null && sequenceAnimations.Count > 0 && ani[sequenceAnimations[0]] is { } first)
        {
            ani.Default = first.Name;
            first.Time = 0;
            ani.Sample();
        }
        PlayAni(GetNextAniName());
        return null;
    }

    protected override void HookFrame()
    {
        if (currentAnimationState is not { } state || (ani!.Playing() && state.Share < 1))
            return;
        if (GetNextAniName() is { Length: > 0 } next)
            PlayAni(next);
        else
            currentAnimationState = null;
    }
}
