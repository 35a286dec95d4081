using System.Collections.Generic;

namespace K.Logic;

/// <summary>Finds out whether the match is over and who has won, and what to show of the defeat.</summary>
public sealed partial class GameRule
{
    public bool IsWin(enumTeam _team) =>
        (gameResult == enumGameResult.BlueWin && _team == enumTeam.Blue) || (gameResult == enumGameResult.RedWin && _team == enumTeam.Red);

    public bool IsDraw() => gameResult == enumGameResult.Draw;

    public bool IsWinBottomTeam() => IsWin(gameMain_.UserManager_.BottomTeam);

    /// <summary>Ends the match from outside, without showing the defeat. Tutorials and trainings use it.</summary>
    public void ForceSetGameOver(enumGameResult result) => gameResult = result;

    public int GetTeamUnitHp(enumTeam team)
    {
        int sum = 0;
        List<Unit>? units = gameMain_.UnitManager_.GetUserHPUnit(team);
        if (units == null)
            return 0;
        for (int i = 0; i < units.Count; i++)
        {
            if (!units[i].IsDead)
                sum += units[i].Status.Hp;
        }
        return sum;
    }

    public void CheckDefeatWhenDestroyUnitHp()
    {
        GameUserManager users = gameMain_.UserManager_;
        users.BottomUser?.SetCurHPUnit(GetTeamUnitHp(users.BottomUser.Team));
        users.TopUser?.SetCurHPUnit(GetTeamUnitHp(users.TopUser.Team));
    }

    public enumTeam GetAdvantageTeam()
    {
        GameUser? bottom = gameMain_.UserManager_.BottomUser;
        GameUser? top = gameMain_.UserManager_.TopUser;
        if (bottom == null || top == null || bottom.HpRatio == top.HpRatio)
            return enumTeam.Unknown;
        return bottom.HpRatio > top.HpRatio ? bottom.Team : top.Team;
    }

    public bool GetNextFrameWillGameOver() =>
        !IsGameOver && CheckGameOver_LostScore(isConstantly, isTimeEvent(enumGameTimeEvent.ExtraTime)) != enumGameResult.None;

    public void CheckGameOver(bool _Constantly)
    {
        switch (gameMode)
        {
            case enumGameMode.SCORE:
                gameResult = CheckGameOver_LostScore(_Constantly, isTimeEvent(enumGameTimeEvent.ExtraTime));
                break;
            case enumGameMode.LIFE:
                gameResult = CheckGameOver_DestroyNexus(_Constantly);
                break;
            default:
                return;
        }
        if (IsGameOver)
            SetDisplayDefeat(_Constantly);
    }

    /// <summary>
    /// A score match ends when a main tower falls. At the end of the basic time, the player who has lost fewer towers wins. If both have
    /// lost as many, there is extra time, in which the next tower that falls decides. If none falls, the match is a draw.
    /// </summary>
    /// <param name="_Constantly">The value of <see cref="isConstantly"/>. It is false when the basic time has just ended.</param>
    public enumGameResult CheckGameOver_LostScore(bool _Constantly, bool _ExtraTime)
    {
        CheckDefeatWhenDestroyUnitHp();
        // Check the main towers first, because their fall also counts in the frame in which the time is over.
        enumGameResult result = CheckMainTowers();
        if (result != enumGameResult.None)
            return result;
        if (IsTimeOver)
            return ScoreCheck(true);
        return !_Constantly || _ExtraTime ? ScoreCheck(false) : enumGameResult.None;
    }

    /// <summary>
    /// A life match ends when a main tower falls. When the time is over, the player whose towers have the higher share of hit points left
    /// wins. If the shares are equal in whole percent, the match is a draw.
    /// </summary>
    public enumGameResult CheckGameOver_DestroyNexus(bool _Constantly)
    {
        CheckDefeatWhenDestroyUnitHp();
        enumGameResult result = CheckMainTowers();
        if (result != enumGameResult.None)
            return result;
        GameUser? bottom = gameMain_.UserManager_.BottomUser;
        GameUser? top = gameMain_.UserManager_.TopUser;
        if (IsTimeOver)
            return TimeOver(bottom, top);
        // While there is time left, `_Constantly` is always true in a life match. So `HP_CONDITION_RATIO` has no effect.
        return _Constantly ? enumGameResult.None : CheckHPRatio(bottom, top, (int)(Config.HP_CONDITION_RATIO * 100));
    }

    public enumGameResult ScoreCheck(bool canDraw)
    {
        // A team's score is minus one for each tower that it has lost, so the higher score wins.
        int blue = gameMain_.UnitManager_.GetLostScoreWhenDestroy(enumTeam.Blue);
        int red = gameMain_.UnitManager_.GetLostScoreWhenDestroy(enumTeam.Red);
        if (blue != red)
            return blue < red ? enumGameResult.RedWin : enumGameResult.BlueWin;
        return canDraw ? enumGameResult.Draw : enumGameResult.None;
    }

    public void SetDisplayDefeat(bool _isConstantly)
    {
        PauseAllUnitAnimation();
        GetDefeatInfo(!_isConstantly || IsTimeOver, out DefeatType type, out List<Unit>? units, out Unit? lastDestroyed);
        gameMain_.BallanceStati_.OnGameOver(gameMain_);
        SetDefaultUnit_HPZero(type, units, lastDestroyed);
        Watchers.Tell(onGameOver, gameResult, type, units, lastDestroyed);
    }

    public void GetDefeatInfo(bool isTimeUp, out DefeatType type, out List<Unit>? units, out Unit? lastDestroyed)
    {
        type = DefeatType.None;
        units = null;
        lastDestroyed = null;
        UnitManager manager = gameMain_.UnitManager_;
        switch (gameResult)
        {
            case enumGameResult.BlueWin:
            case enumGameResult.RedWin:
                enumTeam loser = gameResult == enumGameResult.BlueWin ? enumTeam.Red : enumTeam.Blue;
                units = manager.GetExistUnitList(loser);
                lastDestroyed = isTimeUp ? null : manager.GetLastDestroyedGuardian(loser);
                type = manager.CheckNexusIsDestroy(loser) ? DefeatType.MainGuardian : DefeatType.SubGuardian;
                break;
            case enumGameResult.Draw:
                if (manager.CheckNexusIsDestroy(enumTeam.Red) && manager.CheckNexusIsDestroy(enumTeam.Blue))
                    type = DefeatType.MainGuardian;
                units = [.. manager.GetUserHPUnit(enumTeam.Red) ?? [], .. manager.GetUserHPUnit(enumTeam.Blue) ?? []];
                break;
            default:
                LogicMain.DebugLog_.LogErrorFormat("[E] SetDisplayDefeat : gameResult({0})", [gameResult.ToString()]);
                break;
        }
    }

    public void SetDefaultUnit_HPZero(DefeatType type, List<Unit>? units, Unit? lastDestroyed)
    {
        if (type == DefeatType.SubGuardian)
        {
            if (lastDestroyed != null)
                lastDestroyed.Status.SetHp(0);
        }
        else if (type == DefeatType.MainGuardian && units != null)
        {
            foreach (Unit unit in units)
                unit.Status.SetHp(0);
        }
    }

    public void PauseAllUnitAnimation()
    {
        List<Unit> units = gameMain_.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
        {
            if (units[i].AniCtrl != null && units[i].UnitProp != null)
                units[i].AniCtrl.SetAnimationPause(true);
        }
    }

    private static enumGameResult GetResult(GameUser winner) =>
        winner.Team switch
        {
            enumTeam.Blue => enumGameResult.BlueWin,
            enumTeam.Red => enumGameResult.RedWin,
            _ => enumGameResult.None,
        };

    private static enumGameResult TimeOver(GameUser? bottom, GameUser? top)
    {
        int bottomRatio = bottom?.HpRatio ?? 0;
        int topRatio = top?.HpRatio ?? 0;
        if (bottomRatio == topRatio)
            return enumGameResult.Draw;
        return GetResult(bottomRatio > topRatio ? bottom! : top!);
    }

    private static enumGameResult CheckHPRatio(GameUser? bottom, GameUser? top, int threshold)
    {
        if (bottom == null || top == null)
            return enumGameResult.None;
        bool isBottomLow = bottom.HpRatio < threshold;
        bool isTopLow = top.HpRatio < threshold;
        if (isBottomLow == isTopLow)
            return enumGameResult.None;
        return GetResult(isBottomLow ? top : bottom);
    }

    private enumGameResult CheckMainTowers()
    {
        bool blue = gameMain_.UnitManager_.HasAliveUnitDefeatWhenDestroy(enumTeam.Blue);
        bool red = gameMain_.UnitManager_.HasAliveUnitDefeatWhenDestroy(enumTeam.Red);
        if (blue && red)
            return enumGameResult.None;
        if (blue == red)
            return enumGameResult.Draw;
        return blue ? enumGameResult.BlueWin : enumGameResult.RedWin;
    }
}
