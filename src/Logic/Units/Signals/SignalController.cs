using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Plays one track, the signals of an action, in simulation time. Each update fires the signals between the previous frame and the current
/// one. A signal can start another action on this same controller, so the frame numbers are read again at each step.
/// </summary>
public sealed class SignalController
{
    public struct CustomFrameCallback
    {
        public int frame;
        public Action? callback;
    }

    private const float MaxActionTimeControl = 3f;

    /// <summary>Pauses the track. Nothing in the game sets it at present.</summary>
    public bool pause;

    private UnitAnimationTrack? currentTrack;
    private UnitAnimationTrackTable? signalTrackTable;
    private SignalListener? signalListener;
    private int currentFrameCount;
    private int animationEndFrame;
    private enumSignalControllerType controllerType = enumSignalControllerType.Unit;
    private ActionBase? actionInfo;
    private List<CustomFrameCallback>? customFrameCallbackInfoList;
    private float currentFrameTime;
    private int beforeFrameCount = -1;
    private float speed = 1f;

    /// <summary>
    /// Each ActionTimeControl signal (ATC) adds its speed factor when it begins, up to <see cref="MaxActionTimeControl"/> in all, and
    /// subtracts it when it ends. While the sum is 0, it has no effect on the speed.
    /// </summary>
    private float signalATCSpeed;

    public UnitAnimationTrack? CurrentTrack => currentTrack;
    public bool HasTrackSignal => currentTrack != null;

    /// <summary>Whether there is no current action. Also true after a request for an action that the model doesn't have.</summary>
    public bool IsOver => actionInfo == null;

    public float CurrentAnimationNormalizedTime => animationEndFrame < 1 ? 0f : currentFrameCount / (float)animationEndFrame;
    public int _BeforeFrameCount => beforeFrameCount;
    public int _CurrentFrameCount => currentFrameCount;
    public int _AnimationEndFrame => animationEndFrame;

    public void Init(UnitAnimationTrackTable? trackTable, SignalListener? listener, enumSignalControllerType type)
    {
        signalTrackTable = trackTable;
        signalListener = listener;
        controllerType = type;
        if (listener == null)
            LogicMain.DebugLog_.LogErrorFormat("[E] SignalController _listener is null. _type = {0}", type);
    }

    public ActionBase? SelectTrack(string aniName)
    {
        if (actionInfo is { repeatMode: ActionBase.RepeatMode.StopWhenChangeAni or ActionBase.RepeatMode.LoopAndStopWhenChangeAni })
            StopImmediatelyAll(actionInfo.actionName, true);

        if (SetActionInfo(aniName))
        {
            ResetCurrentTrack();
            currentTrack = signalTrackTable!.GetTrack(aniName);
        }
        else
        {
            actionInfo = null;
            currentTrack = null;
            ResetCurrentTrack();
        }
        return actionInfo;
    }

    /// <summary>
    /// Sets the current action, but not the track. Without <see cref="signalTrackTable"/> it does nothing and returns false.
    /// </summary>
    public bool SetActionInfo(string aniName)
    {
        if (signalTrackTable == null)
            return false;
        actionInfo = signalTrackTable.GetActionBaseInfo(aniName);
        animationEndFrame = actionInfo?.GetTotalFrameOnGame() ?? (int)(30 * GameConfig.Instance.AniFrameRateOnGame);
        if (animationEndFrame == 0)
            LogicMain.DebugLog_.LogError("[E] animationEndFrame is 0");
        return true;
    }

    public bool isCurrentTrack(string aniName) => signalTrackTable?.GetTrack(aniName) == currentTrack;

    public void OnUpdate(float deltaTime)
    {
        if (pause)
            return;
        NextUpdate();
        currentFrameTime += GetSpeedWithActionSpeed() * deltaTime;
        currentFrameCount = (int)(currentFrameTime * GameConfig.Instance.FramePerSec_HighFrame);
    }

    /// <summary>Fires the signals that are due.</summary>
    public bool NextUpdate()
    {
        if (beforeFrameCount == currentFrameCount)
            return false;

        FireSignals();
        FireFrameCallbacks();
        if (currentFrameCount < 1)
        {
            beforeFrameCount = currentFrameCount;
            return false;
        }

        if (IsCrossed(animationEndFrame - 1))
        {
            signalListener?.OnTrackNextFrameWillEnd(controllerType);
            bool startedAnother = currentTrack != null && currentFrameTime == 0f && beforeFrameCount == -1 && currentFrameCount == 0;
            if (startedAnother)
                return true;
        }

        if (currentFrameCount >= 1 && IsCrossed(animationEndFrame))
            return EndOfTrack();

        beforeFrameCount = currentFrameCount;
        return false;
    }

    private void FireSignals()
    {
        if (currentTrack == null)
            return;
        List<SignalBase> signals = currentTrack.signalList;
        for (int i = 0; i < signals.Count; i++)
        {
            SignalBase signal = signals[i];
            if (IsCrossed(signal.FrameOnGame))
                signalListener?.OnSignal(currentFrameCount, signal, false, controllerType);
            else if (signal.HasEndFrame() && IsCrossed(signal.EndFrameOnGame))
                signalListener?.OnSignal(currentFrameCount, signal, true, controllerType);
        }
    }

    private void FireFrameCallbacks()
    {
        for (int i = 0; customFrameCallbackInfoList != null && i < customFrameCallbackInfoList.Count; i++)
        {
            CustomFrameCallback entry = customFrameCallbackInfoList[i];
            if (IsCrossed(entry.frame))
                entry.callback?.Invoke();
        }
    }

    private bool EndOfTrack()
    {
        if (actionInfo == null)
        {
            StopCurrentTrack();
            signalListener?.OnTrackEnded(controllerType);
            beforeFrameCount = currentFrameCount;
            return false;
        }

        switch (actionInfo.repeatMode)
        {
            case ActionBase.RepeatMode.Loop:
            case ActionBase.RepeatMode.LoopAndStopWhenChangeAni:
                ResetCurrentTrackWithStartFrame(actionInfo.repeatStartFrame);
                break;
            case ActionBase.RepeatMode.StopWhenEndedTimeline:
                StopImmediatelyAll(actionInfo.actionName, true);
                break;
            default:
                StopCurrentTrack();
                break;
        }
        signalListener?.OnTrackEnded(controllerType);
        return true;
    }

    private bool IsCrossed(int frame) => beforeFrameCount < frame && frame <= currentFrameCount;

    public void ResetCurrentTrack()
    {
        ResetFrameTime();
        ClearCustomFrameCallback();
    }

    public void ResetFrameTime()
    {
        currentFrameCount = 0;
        currentFrameTime = 0f;
        beforeFrameCount = -1;
        signalATCSpeed = 0f;
    }

    public void ResetCurrentTrackWithStartFrame(int startFrame)
    {
        ResetCurrentTrack();
        if (startFrame > 0)
            MoveToFrameTime(startFrame);
    }

    public void MoveToFrameTime(int frame)
    {
        currentFrameTime = ActionBase.FrameToTime(frame);
        currentFrameCount = (int)(currentFrameTime * GameConfig.Instance.FramePerSec_HighFrame);
        beforeFrameCount = currentFrameCount - 1;
    }

    public void StopCurrentTrack()
    {
        actionInfo = null;
        currentTrack = null;
        ResetCurrentTrack();
    }

    /// <summary>Fires the start of all signals up to the end of the action at once.</summary>
    public void PlayImmediatelyAll(string trackName)
    {
        if (signalTrackTable == null)
            return;
        SelectTrack(trackName);
        beforeFrameCount = -1;
        currentFrameCount = animationEndFrame;
        NextUpdate();
    }

    /// <summary>
    /// Sends the end of every signal of a track, whether or not the signal had started. With <paramref name="ignoreSoundSignal"/> sounds go
    /// on.
    /// </summary>
    public void StopImmediatelyAll(string trackName, bool ignoreSoundSignal)
    {
        if (signalTrackTable?.GetTrack(trackName) is not { } track)
            return;
        for (int i = 0; i < track.signalList.Count; i++)
        {
            SignalBase signal = track.signalList[i];
            if (!ignoreSoundSignal || signal.SignalType != enumAnimationSignal.Sound)
                signalListener?.OnSignal(0, signal, true, controllerType);
        }
    }

    public void AddCustomFrameCallback(int frame, Action frameCallback)
    {
        if (currentTrack != null && frame < animationEndFrame)
        {
            customFrameCallbackInfoList ??= [];
            customFrameCallbackInfoList.Add(new CustomFrameCallback { frame = frame, callback = frameCallback });
            return;
        }
        LogicMain.DebugLog_.LogErrorFormat(
            "[E] Action {0} ends at frame {2}: nothing can happen at its frame {1}.",
            currentTrack?.AniName ?? "",
            frame,
            animationEndFrame
        );
    }

    public void ClearCustomFrameCallback() => customFrameCallbackInfoList?.Clear();

    public void SetSpeed(float value) => speed = value;

    public float GetSpeed() => signalATCSpeed > 0f ? signalATCSpeed * speed : speed;

    public float GetSpeedWithActionSpeed() => GetSpeed() * (actionInfo?.speed ?? 1f);

    public void AddActionTimeControl(SignalBase signal)
    {
        if (signal is not SignalActionTimeControl control)
            return;
        signalATCSpeed = Math.Min(MaxActionTimeControl, signalATCSpeed + control.timeMultiplication);
        signalListener?.OwnerUnit?.OnATCSpeedChanged();
    }

    public void RemoveActionTimeControl(SignalBase signal)
    {
        if (signal is not SignalActionTimeControl control)
            return;
        signalATCSpeed = Math.Max(0f, signalATCSpeed - control.timeMultiplication);
        signalListener?.OwnerUnit?.OnATCSpeedChanged();
    }

    public ActionBase? GetAction(string aniName) => signalTrackTable?.GetActionBaseInfo(aniName);

    public bool HasAction(string aniName) => GetAction(aniName) != null;

    /// <summary>Length of an action in seconds, or 0 if the model doesn't have it. As a side effect, sets the current action.</summary>
    public float GetAnimationTimeLength(string aniName)
    {
        actionInfo = GetAction(aniName);
        return actionInfo?.GetTotalTimeLength() ?? 0f;
    }

    public ActionBase? GetSeriesRandomAction(GameMain? gameMain, string header) =>
        signalTrackTable?.SignalTable_?.GetSeriesRandomAction(gameMain, header);

    public bool IsInSeriesActionName(string header, string name) =>
        signalTrackTable?.SignalTable_?.IsInSeriesActionName(header, name) ?? false;
}
