/*
 * Turns the time that passes on the match's clock into play time, and play time into a frame
 * number. UpdatePlayTime adds the time since its last call, scaled by the game speed. In networked
 * and observed matches it also catches up with the server's time and refuses to pass a cap.
 * IsSkipFrame then tells whether that play time has reached a new frame. Initialize has to come
 * before Ready or Reset, because the clock reads 0 without a match and the first step would be
 * measured from there.
 */
using System;

namespace K.Logic;

/// <summary>
/// The play clock. It determines up to which frame the battle should run. In a networked match it is at most
/// <see cref="GameConfig.Tcp_pingCycleTimeMs"/> ahead of the server's play time.
/// </summary>
public sealed class GameFrameController
{
    public long realPlayTimeMs_;
    public long startedPlayTime_;
    public int curPlayFrameCount_;
    public long beforeFramePlayTime;
    public long serverPlayTime;
    public long delayGameTime;
    public GameMain? gameMain_;
    public int skippedCount;
    public int moveSkippedCount;
    public float gameSpeed_ = 1;
    public Action<float>? OnChangedGameSpeed;

    /// <summary>Milliseconds of a clock that is not affected when the system time is changed.</summary>
    public long CurTimeMs => gameMain_?.ClockMs() ?? 0;

    public long RealPlayTimeMs => realPlayTimeMs_;
    public int CurPlayFrameCount => curPlayFrameCount_;
    public long DelayGameTime => delayGameTime;

    public float GameSpeed
    {
        get => gameSpeed_;
        set
        {
            gameSpeed_ = value;
            if (gameMain_ != null && gameMain_.IsCanTimePause)
                SetBeforeFrameTimeToCurrentTime();
            OnChangedGameSpeed?.Invoke(value);
        }
    }

    /// <summary>
    /// Observers follow the server's time with a delay, and their cap is lowered by the same
    /// amount.
    /// </summary>
    public long ServerPlayTime => gameMain_ != null && gameMain_.IsObserve ? serverPlayTime - ObserveDelayMs : serverPlayTime;
    public long MaxPlayTime => serverPlayTime + GameConfig.Instance.Tcp_pingCycleTimeMs;
    public long ObserveMaxPlayTime => MaxPlayTime - ObserveDelayMs;

    private static int ObserveDelayMs => DB.Instance.ConfigData.GetObserveDelayMS();

    /// <summary>
    /// The fraction is cut off, so a frame counts only once its time is fully reached. If a frame
    /// lasted 50 ms, 149 ms would give frame 2.
    /// </summary>
    public static int ConvertTimeMsToFrameCount(int timeMs) => (int)(timeMs / (double)GameConfig.Instance.DeltaTimeMsPerOneFrame_HighFrame);

    public static float ConvertToTimeSec(int frameCount) => frameCount / GameConfig.Instance.FramePerSec_HighFrame;

    public static int ConvertToTimeMs(int frameCount) => (int)(ConvertToTimeSec(frameCount) * 1000f);

    public void Initialize(GameMain gameMain) => gameMain_ = gameMain;

    public void Clear()
    {
        gameMain_ = null;
        OnChangedGameSpeed = null;
    }

    public void Ready() => Reset();

    public void Reset()
    {
        realPlayTimeMs_ = 0;
        startedPlayTime_ = CurTimeMs;
        beforeFramePlayTime = startedPlayTime_;
        curPlayFrameCount_ = 0;
        // Goes through the setter, so a registered listener is told about speed 1.
        GameSpeed = 1;
        skippedCount = 0;
        moveSkippedCount = 0;
        serverPlayTime = 0;
        delayGameTime = 0;
    }

    /// <summary>
    /// There is one listener. A new callback replaces the previous one, and null removes it.
    /// </summary>
    public void RegistCallback_ChangeGameSpeed(Action<float>? callback) => OnChangedGameSpeed = callback;

    public void SetServerPlayTime(long playTimeMs) => serverPlayTime = playTimeMs;

    public bool IsLimitMaxPlayTime(long _compartTImeMx, bool _contain_equal)
    {
        long cap = gameMain_ != null && gameMain_.IsObserve ? ObserveMaxPlayTime : MaxPlayTime;
        return _contain_equal ? _compartTImeMx >= cap : _compartTImeMx > cap;
    }

    public bool IsRealTimeLimitedMaxPlayTime() => IsLimitMaxPlayTime(realPlayTimeMs_, true);

    public void UpdatePlayTime()
    {
        long now = CurTimeMs;
        // At speed 2, 100 ms on the clock become 200 ms of play time.
        int delta = (int)(gameSpeed_ * (float)(now - beforeFramePlayTime));
        long candidate = realPlayTimeMs_ + delta;
        // Set even if the step is refused below. Otherwise the refused time would be added again
        // by the next call.
        beforeFramePlayTime = now;

        if (gameMain_ != null && (gameMain_.IsMulti || gameMain_.IsObserve))
        {
            // A client that has fallen behind jumps to the server's time.
            candidate = Math.Max(candidate, ServerPlayTime);
            // A time equal to the cap is still accepted. Beyond it the play clock stands still,
            // and delayGameTime sums up the refused steps until one is accepted.
            if (IsLimitMaxPlayTime(candidate, false))
            {
                delayGameTime += delta;
                return;
            }
        }

        realPlayTimeMs_ = candidate;
        delayGameTime = 0;
    }

    /// <summary>
    /// Returns true if the play clock has not reached a new frame since the last call. Otherwise sets <see cref="CurPlayFrameCount"/> to
    /// that frame.
    /// </summary>
    public bool IsSkipFrame()
    {
        int frame = ConvertTimeMsToFrameCount((int)realPlayTimeMs_);
        // The frame number can jump. If it goes from 10 to 13, false is returned once with 13, and
        // the caller has to work through the frames between.
        if (curPlayFrameCount_ < frame)
        {
            curPlayFrameCount_ = frame;
            return false;
        }
        skippedCount++;
        return true;
    }

    /// <summary>
    /// Leaves the frame count alone, so after a jump forward the next IsSkipFrame reports a new
    /// frame. SetRealGamePlayTimeMs moves both, and no frame is due after it.
    /// </summary>
    public void SetCurrentPlayingTime(long playTimeMs) => realPlayTimeMs_ = playTimeMs;

    public void SetRealGamePlayTimeMs(long playTimeMs)
    {
        realPlayTimeMs_ = playTimeMs;
        curPlayFrameCount_ = ConvertTimeMsToFrameCount((int)playTimeMs);
    }

    public void SetBeforeFrameTimeToCurrentTime() => beforeFramePlayTime = CurTimeMs;
}
