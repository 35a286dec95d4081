namespace RuneClash.Accounts;

/// <summary>Wins and losses in a mode as the player has last seen them, so that a screen can show the change.</summary>
public sealed class ModeWinLoseInfo
{
    public int ModeId;
    public int OldWinCount;
    public int OldLoseCount;

    /// <summary>
    /// Set when the player leaves the page of the mode, so that the change is not animated again. <see cref="SetCount"/> resets it.
    /// </summary>
    public bool IsShowReward;

    public void Reset() => ModeId = OldWinCount = OldLoseCount = 0;

    public int GetModeId() => ModeId;

    public int GetOldWinCount(int modeId) => modeId == ModeId ? OldWinCount : 0;

    public int GetOldLoseCount(int modeId) => modeId == ModeId ? OldLoseCount : 0;

    public bool GetIsShowReward() => IsShowReward;

    public void SetIsShowReward(bool value) => IsShowReward = value;

    public void SetCount(int modeId, int winCount, int loseCount)
    {
        ModeId = modeId;
        OldWinCount = winCount;
        OldLoseCount = loseCount;
        IsShowReward = false;
    }
}
