/*
 * Reports the end of a battle and shows its result. ReportEnd picks the request for the mode and
 * hands it to Ask, whose callback logs the end where needed and leads to ShowResult, which opens
 * the end window. Replies with rewards pass through SetBaseWebResult, which keeps them in
 * baseWebResult for ShowGameResult; replies to friendly matches, watched battles and replays go to
 * ShowResult directly. The winner comes from AgreedResult, so a result confirmed by the server
 * takes precedence over the local one.
 */
using K.HTTP;
using K.NetworkPackets;
using Orvick;

namespace RuneClash.Battle;

// Most modes report the end of a battle to the home server. The reply contains the rewards, if there are any. Then the result is shown.
public sealed partial class SceneGame
{
    /// <summary>Seconds for which Lumen TV names the winner before it searches for the next battle.</summary>
    private const float ChannelPause = 3.5f;

    /// <summary>
    /// Stays null until a reply with possible rewards arrives. The end of a tutorial stores its
    /// reply here too, and later checks its type to find the goods.
    /// </summary>
    private BaseEndResponse? baseWebResult;

    /// <summary>
    /// Stores the reply even if it carries an error, because ShowGameResult checks that and then
    /// shows the result without rewards.
    /// </summary>
    public bool SetBaseWebResult(BaseEndResponse reply)
    {
        baseWebResult = reply;
        TellEnd(reply);
        if (!isSkipInGameResult)
            ShowGameResult();
        return true;
    }

    public bool SetModeWebResult(GameModeEndResponse reply) => SetBaseWebResult(reply);

    public bool OnWebResult(FriendlyMatchEndResponse reply)
    {
        // Logged before the error check, so a failed reply still counts as an end of battle in the
        // log.
        TellEnd(reply);
        return reply._error == 0 && ShowResult(null, reply.replayHeader);
    }

    public bool OnResponse_ObserveEnd(ObserveEndResponse reply)
    {
        TellEnd(null);
        return reply._error == 0 && ShowResult(null, reply.replayHeader);
    }

    public bool OnResponse_ReplayEnd(ReplayEndResponse reply) => reply._error == 0 && ShowResult(null, User.LastReplay);

    public void ShowGameResult()
    {
        if (baseWebResult is { _error: 0 } reply)
            ShowResult(reply.modifyItems, reply.replayHeader, reply.losePointCorrectionPercent);
        else
            ShowResult(null, null);
    }

    /// <summary>Reports the end of the battle with the request for its mode. Some modes have none.</summary>
    private void ReportEnd()
    {
        GameMain match = GameMain_;
        bool isFriendly = User.gameRoom is { IsExistRoom: true, isFriendlyMatch: true };
        // The order of the cases matters. Watched battles come first, and friendly matches come
        // before the modes with rewards, so a friendly match with an AI player sends only the
        // friendly request. The general IsMulti case must stay below the arena case, or it would
        // take the arena battles as well.
        switch (match.PlayMode_)
        {
            case enumPlayMode.Observe:
                Ask<ObserveEndResponse>(new ObserveEndRequest(), OnResponse_ObserveEnd);
                break;
            case enumPlayMode.LumenTV:
                TellEnd(null);
                // The toast lasts 3.5 seconds, and the scene may be gone by then, so the callback
                // checks it before searching.
                MainSystem.ShowCenterToast(WhoHasWon(), false, ChannelPause, () => this.OrNone()?.SearchNextLumenTv());
                break;
            case var _ when match.IsMulti && isFriendly:
                Ask<FriendlyMatchEndResponse>(new FriendlyMatchEndRequest(), OnWebResult);
                break;
            case enumPlayMode.MultiWithAI:
                Ask<AIEndResponse>(Fill(new AIEndRequest()), SetBaseWebResult);
                break;
            case enumPlayMode.ArenaSealedTrial:
                Ask<GameModeEndResponse>(Fill(new GameModeEndRequest()), SetModeWebResult);
                break;
            case var _
                when match.IsMulti && User.gameRoom.gameType is GAME_TYPE.Arena_draft or GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_standard:
                Ask<GameModeEndResponse>(Fill(new GameModeEndRequest()), SetModeWebResult);
                break;
            case var _ when match.IsMulti:
                Ask<PvpEndResponse>(Fill(new PvpEndRequest()), SetBaseWebResult);
                break;
            case enumPlayMode.Replay:
                Ask<ReplayEndResponse>(new ReplayEndRequest(), OnResponse_ReplayEnd);
                break;
            case enumPlayMode.Tutorial or enumPlayMode.EditorTutorial:
                OnTutorialShown();
                break;
            // Without a Trainer, card training falls through to the default and shows a result
            // without rewards.
            case enumPlayMode.CardTraining when Trainer is { } trainer:
                trainer.OnShown();
                break;
            default:
                ShowResult(null, null);
                break;
        }
    }

    /// <summary>Text that names the winner or reports a draw. Lumen TV needs it because it shows no result window.</summary>
    private string WhoHasWon()
    {
        GameUserManager users = GameMain_.UserManager_;
        enumTeam? winningTeam = AgreedResult switch
        {
            enumGameResult.BlueWin => enumTeam.Blue,
            enumGameResult.RedWin => enumTeam.Red,
            _ => null,
        };
        GameUser? winner = null;
        // Teams are fixed colours, but the player at the bottom can have either. If BottomTeam is
        // Red, RedWin names BottomUser and BlueWin names TopUser. A draw leaves the winner null.
        if (winningTeam != null)
            winner = users.BottomTeam == winningTeam ? users.BottomUser : users.TopUser;
        return winner == null ? StringTable.Get("WATCH_DRAWN") : StringTable.GetFormat("WATCH_WON", winner.NickName);
    }

    /// <summary>
    /// A null reply, as for watched battles, logs mission type 0 and 0 points.
    /// </summary>
    private static void TellEnd(BaseEndResponse? reply)
    {
        if (VelmoraSDK.LogManager.IsGameEndSendLog())
            MainSystem.LogManager.GameEnd(reply?.teamMissionType ?? 0, reply?.teamMissionAddPoint ?? 0);
        else if (VelmoraSDK.LogManager.IsObserveEndSendLog())
            MainSystem.LogManager.SendLog_ObserveEnd();
    }

    private static void Ask<T>(Request request, Func<T, bool> callback)
        where T : Response, new() => MainSystem.HttpClient?.send(request, callback);

    private T Fill<T>(T request)
        where T : BaseEndRequest
    {
        // Returns the same request that it fills, so that calls can be nested inside Ask. The
        // tutorial's request is filled here too.
        request.cardUseCount = [.. GameMain_.GetMyCardUseCount().Values];
        request.replayListStartTimestamp = User.GetOlderReplayHeaderTimeStamp();
        return request;
    }

    /// <summary>
    /// Returns true in every case, so that callbacks can chain it after their error check; a reply
    /// with an error then gives false and opens no window.
    /// </summary>
    private bool ShowResult(List<Item>? changed, ReplayHeader? replay, int benefitRatio = 0)
    {
        if (GameMain_.IsMulti)
            // null hides the button for another battle. A player who can take a new Herald should go to the lobby first.
            BaseInGameEndUI.Again = User.IsHeraldWaiting
                ? null
                : static () => MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.FadeInOutAndSmallIcon, onProcessEnd: MainUI.BattleAgain);
        inGameUI.OrNone()?.OnEndBattle(AgreedResult, changed, replay, benefitRatio);
        return true;
    }
}
