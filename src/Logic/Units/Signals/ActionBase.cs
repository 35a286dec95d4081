/*
 * Describes an action for SignalController, which ends its track at GetTotalFrameOnGame and then
 * loops or stops, depending on repeatMode.
 */
using System;

namespace K.Logic;

/// <summary>An action of a unit model with its length, its speed and what happens at its end.</summary>
public sealed class ActionBase : ICloneable
{
    public enum RepeatMode
    {
        Once = 1,
        Loop = 2,
        StopWhenEndedTimeline = 3,
        StopWhenChangeAni = 4,
        LoopAndStopWhenChangeAni = 5,
    }

    public string actionName = "";
    public int totalFrame;
    public int repeatStartFrame;
    public RepeatMode repeatMode = RepeatMode.Once;
    public float speed = 1f;
    public string aniName = "";

    public string GetAniName() => string.IsNullOrEmpty(aniName) ? actionName : aniName;

    /// <summary>
    /// The cast drops fractions: 5 frames at a rate of 0.5 give 2. With a length of 0,
    /// SignalController would miss the end, because NextUpdate returns early at frame 0.
    /// </summary>
    public int GetTotalFrameOnGame() => Math.Max(1, (int)(totalFrame * GameConfig.Instance.AniFrameRateOnGame));

    public static float FrameToTime(int frame) => frame / GameConfig.Instance.AnimationFramePerSec;

    public float GetTotalTimeLength() => FrameToTime(totalFrame);

    public object Clone() => MemberwiseClone();
}
