namespace K.Utils;

/// <summary>Controls the default clip of an animation. Nothing happens if <c>player</c> is null.</summary>
public static class AnimationExtension
{
    public static void PlayAnimation(this ClipPlayer? player) => player.OrNone()?.Play();

    /// <summary>Shows the first frame and stops.</summary>
    public static void RewindAnimation(this ClipPlayer? player) => StandAt(player, isEnd: false);

    /// <summary>Shows the last frame and stops.</summary>
    public static void ForwardAnimation(this ClipPlayer? player) => StandAt(player, isEnd: true);

    public static void PlayLastFrame(this ClipPlayer? player)
    {
        if (StateOf(player) is not { } state)
            return;
        state.Time = state.Length;
        player!.Sample();
    }

    /// <summary>Length in seconds.</summary>
    public static float GetCurrentClipLength(this ClipPlayer? player) => StateOf(player)?.Length ?? 0;

    private static void StandAt(ClipPlayer? player, bool isEnd)
    {
        if (StateOf(player) is not { } state)
            return;
        player!.Play();
        state.Time = isEnd ? state.Length : 0;
        player.Sample();
        player.Stop();
    }

    private static ClipState? StateOf(ClipPlayer? player) => player.OrNone() is { } live ? live[live.Default] : null;
}
