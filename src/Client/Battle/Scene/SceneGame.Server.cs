using K.Network;
using K.NetworkPackets;

namespace RuneClash.Battle;

// What a battle with a server adds: the end in agreement, coming back into the middle, and who watches.
public sealed partial class SceneGame
{
    /// <summary>Seconds for which the own rules may lag behind the server's word.</summary>
    private const float RulesMayLag = 5;

    private GameOver? gameOverResponse;

    public GameOver? GameOverResponsePacket => gameOverResponse;

    /// <summary>What the server says counts: against somebody who broke the rules it may be another winner than the towers show.</summary>
    private enumGameResult AgreedResult =>
        gameOverResponse is { result: >= (int)enumGameResult.Draw and <= (int)enumGameResult.RedWin } agreed
            ? (enumGameResult)agreed.result
            : GameMain_.Rule_.GameResult;

    private static UserData User => MainSystem.userData;

    private UserData.BaseRoomInfo Room => User.GetRoom(GameMain_.IsObserve);

    /// <summary>The server agrees on the end. It may know before the own rules have come so far.</summary>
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

    /// <summary>What the team reads when this match is over. Only the host of a friendly match has something to tell.</summary>
    private string? TextForTeam()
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

    /// <summary>The loading indicator stands until the server has answered.</summary>
    private void SendGameOver(enumGameResult result)
    {
        // the battle may have ended while it was caught up with, and the server has to know by what
        SendAiCommandsOfCatchUp();
        if (gameOverResponse != null)
        {
            CancelLater(ShowAgreedEnd);
            ShowAgreedEnd();
            return;
        }
        MainSystem.ShowLoading(true);
        GameUserInput.Instance?.SendGameOver(result);
    }

    private void ShowAgreedEnd()
    {
        if (isEndShown)
            return;
        isEndShown = true;
        UserData.CloseBattle();
        MainSystem.ShowLoading(false);
        ShowEnd(AgreedResult);
    }

    /// <summary>Milliseconds that were played before this client came.</summary>
    private int StartTimeOfRoom()
    {
        UserData.BaseRoomInfo room = Room;
        return GameMain_.IsMulti && room.IsExistRoom ? (int)System.Math.Max(room.resumePlayTimeMs, room.nowPlayTimeMs) : 0;
    }

    /// <summary>Up to here the AI has acted before: until then only the recorded commands count.</summary>
    private int StartTimeOfAi() =>
        GameMain_.IsMulti && (GameMain_.IsWithAiOfClient || GameMain_.IsObserve) && Room is { aidata: not null, useServerAI: false } room
            ? (int)room.resumedata_ai.GetSincePlayTimeMs()
            : 0;

    /// <summary>An AI that this client plays acts through the server too; what it did while the battle was caught up with is told in one go.</summary>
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
