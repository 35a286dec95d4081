using System;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Holds a battle that may be held, and lets it go on.</summary>
public sealed class GameApplicationPause
{
    private float gameSpeed = 1;

    public void OnPause(bool pause, Action? pauseAction, Action? resumeAction)
    {
        GameMainForGantry match = MainSystem.GameMain;
        if (!MainSystem.IsGame || !match.IsCanTimePause)
            return;
        if (pause && match.Simulator_.GameSpeed > 0)
            (gameSpeed, match.Simulator_.GameSpeed) = (match.Simulator_.GameSpeed, 0);
        else if (!pause)
            match.Simulator_.GameSpeed = gameSpeed;
        (pause ? pauseAction : resumeAction)?.Invoke();
    }
}
