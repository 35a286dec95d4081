using K.Network;
using K.NetworkPackets;

namespace RuneClash.Battle;

// Battles with a server: the server confirms the end, players can reconnect, and others can watch.
public sealed partial class SceneGame
{
    /// <summary>
    /// The server may confirm the end of the battle before this client has calculated it. Then the client shows the end after this number
    /// of seconds at the latest. The home server does this only after <see cref="AskForEnd"/>.
    /// </summary>
    private const float RulesMayLag = 2;

    /// <summary>Seconds to wait for the server's answer before the player is told why it takes longer.</summary>
    private const float ShortWait = 2;

    /// <summary>
    /// Seconds to wait before the player can go to the lobby. The result then reaches him after his next battle or with the next login.
    /// </summary>
    private const float LongWait = 10;

    /// <summary>Seconds in which the explanation fades in and out.</summary>
    private const float WaitFade = 0.3f;

    private const int WaitPopupStack = 4;

    private GameOver? gameOverResponse;

    public GameOver? GameOverResponsePacket => gameOverResponse;

    /// <summary>
    /// The server has another version of the game, and its battle has ended differently from the one that the player has seen.
    /// </summary>
    public bool IsOverruled { get; private set; }

    /// <summary>
    /// The result that the server has confirmed, or the result of this client if there is none. They can differ if a player has cheated, or
    /// if the server has another version of the game.
    /// </summary>
    private enumGameResult AgreedResult =>
        gameOverResponse is { result: >= (int)enumGameResult.Draw and <= (int)enumGameResult.RedWin } agreed
            ? (enumGameResult)agreed.result
            : GameMain_.Rule_.GameResult;

    private static UserData User => MainSystem.userData;

    private UserData.BaseRoomInfo Room => User.GetRoom(GameMain_.IsObserve);

    /// <summary>
    /// The server has confirmed the end of the battle. The home server does this only after this client has reported the end, or after
    /// <see cref="AskForEnd"/>.
    /// </summary>
    public void OnRecvGameOver(bool isObserve, GameOver message)
    {
        if (isObserve || gameOverResponse != null)
            return;
        gameOverResponse = message;
        if (GameMain_.IsGameOver)
            ShowAgreedEnd();
        else
            CallLater(ShowAgreedEnd, RulesMayLag);
    }

    public void RefreshObserveUserCount() => SetObserveUserCount(User.GetObserverCount());

    public void SetObserveUserCount(int count)
    {
        MainSystem.LogManager.MaxObserveCount = int.Max(MainSystem.LogManager.MaxObserveCount, count);
        if (observeUI.OrNone()?.RefreshObserveCount(count) == true)
            topleftTable.OrNone()?.Reposition();
    }

    public void RefreshObserve(bool bShow) => observeUI.OrNone()?.RefreshActive(bShow);

    /// <summary>
    /// Returns the message that the server posts to the team chat after a friendly match. null for other battles, and if this player isn't
    /// the host. He counts as the host only until this call, so that the message is posted only once.
    /// </summary>
    private string? TakeTextForTeam()
    {
        if (User.gameRoom is not { IsExistRoom: true, isFriendlyMatch: true } || !FriendlyMatchManager.IsMaster)
            return null;
        FriendlyMatchManager.IsMaster = FriendlyMatchManager.IsProcess = false;
        GameUserManager users = GameMain_.UserManager_;
        if (users.BottomUser is not { NickName.Length: > 0 } own || users.TopUser is not { NickName.Length: > 0 } other || !own.isMine())
            return null;
        return ChatMsgCommander.MsgTeamFriendlyGameOverChat(
            ChatMsgCommander.QueryStringFormat("TXT_FRIENDLY_MATCH_END", own.NickName, other.NickName)
        );
    }

    /// <summary>
    /// Reports the end to the server, and shows the loading indicator until it answers. If the server has already confirmed the end, shows
    /// it at once.
    /// </summary>
    private void SendGameOver(enumGameResult result)
    {
        // After a reconnect, the client first calculates the battle up to the present, and may already reach its end there. If the AI
        // player runs on this client, send its commands from that time first.
        SendAiCommandsOfCatchUp();
        if (gameOverResponse != null)
        {
            CancelLater(ShowAgreedEnd);
            ShowAgreedEnd();
            return;
        }
        MainSystem.ShowLoading(true);
        GameUserInput.Instance?.SendGameOver(result);
        if (!MainSystem.Manifest_.IsServerDifferent())
            return;
        ingameGuide.OrNone()?.Dispose();
        CallLater(TellWhyToWait, ShortWait);
        CallLater(OfferToLeave, LongWait);
    }

    /// <summary>
    /// The battle of a server with another version of the game can end earlier than the one that the player sees. The server then ignores
    /// his cards. A report without a result makes it confirm the end at once.
    /// </summary>
    private void AskForEnd()
    {
        if (GameMain_ is { IsMulti: true, IsObserve: false, IsGameOver: false } && MainSystem.Manifest_.IsServerDifferent())
            TcpClients.Instance.OnSendGameOver(false, new GameOver());
    }

    private static void TellWhyToWait() =>
        MainSystem.ShowCenterTouchToast(StringTable.Get("TXT_BATTLE_TAKES_LONGER"), _duration: WaitFade, touch: false);

    private void OfferToLeave()
    {
        MainSystem.CloseCenterTouchToast(false);
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOk>(
            window =>
            {
                (window.m_IsBackHighPriority, window.IsOutSideClose) = (true, false);
                window
                    .GetUI<PopupOk>()
                    ?.Show(StringTable.Get("TXT_BATTLE_TAKES_LONGER"), EndToExit, StringTable.Get("TEMPORARY_PAUSE_POPUP_LEAVE_BTN"));
            },
            WaitPopupStack
        );
    }

    public void StopWaiting()
    {
        CancelLater(TellWhyToWait);
        CancelLater(OfferToLeave);
        MainSystem.CloseCenterTouchToast(false);
        MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>(WaitPopupStack));
    }

    private void ShowAgreedEnd()
    {
        if (isEndShown)
            return;
        isEndShown = true;
        StopWaiting();
        UserData.CloseBattle();
        MainSystem.ShowLoading(false);
        if (AgreedResult != GameMain_.Rule_.GameResult && MainSystem.Manifest_.IsServerDifferent())
            EndLikeServer();
        ShowEnd(AgreedResult);
    }

    /// <summary>Gives the battle that the player sees the result of the server's. It may still be running.</summary>
    private void EndLikeServer()
    {
        IsOverruled = true;
        GameMain_.Rule_.ForceSetGameOver(AgreedResult);
        GameMain_.Rule_.SetDisplayDefeat(false);
    }

    /// <summary>Milliseconds that the server's battle has already run. 0 in battles without a server.</summary>
    private int StartTimeOfRoom()
    {
        UserData.BaseRoomInfo room = Room;
        return GameMain_.IsMulti && room.IsExistRoom ? (int)System.Math.Max(room.resumePlayTimeMs, room.nowPlayTimeMs) : 0;
    }

    /// <summary>
    /// The server has recorded the commands of the AI player up to this time of the battle, in milliseconds. The AI player itself becomes
    /// active only after that. 0 unless a client runs the AI player.
    /// </summary>
    private int StartTimeOfAi() =>
        GameMain_.IsMulti && (GameMain_.IsWithAiOfClient || GameMain_.IsObserve) && Room is { aidata: not null, useServerAI: false } room
            ? (int)room.resumedata_ai.GetSincePlayTimeMs()
            : 0;

    /// <summary>
    /// Sends a command of an AI player that runs on this client. The home server doesn't need this, because it runs AI players itself.
    /// After a reconnect, the client first calculates the battle up to the present. Commands from that time are collected, and
    /// <see cref="SendAiCommandsOfCatchUp"/> sends them together.
    /// </summary>
    private static void SendAiCommand(GameMain match, GamePacket command)
    {
        if (match.Simulator_.DoingSkipAhead)
        {
            match.UserAiMgr_!.NotSendedPacketList.Add(command);
            match.InputQueue_.Push(command);
        }
        else
        {
            TcpClients.Instance.game.SendGamePacket(command);
        }
    }

    private void SendAiCommandsOfCatchUp()
    {
        if (GameMain_.UserAiMgr_ is not { NotSendedPacketList: { Count: > 0 } late })
            return;
        TcpClients.Instance.game.SendGamePacketArray([.. late]);
        late.Clear();
    }
}
