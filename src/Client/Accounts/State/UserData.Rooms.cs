using System.Globalization;
using K.HTTP;
using K.MatchPackets;
using K.NetworkPackets;
using Orvick;
using Card = K.HTTP.Card;
using Deck = K.HTTP.Deck;

namespace RuneClash.Accounts;

// The battle that the player enters, as a player or as a spectator.
public sealed partial class UserData
{
    /// <summary>The window from which the player started to watch a battle.</summary>
    public enum enumPrevUIType
    {
        none = 0,
        teamInfo = 1,
        teamChat = 2,
        userInfoFriend = 3,
        observeList = 4,
        lumenTV = 5,
    }

    /// <summary>Number of characters of the session id. In the text `sid` from the server, the encryption key follows the id.</summary>
    private const int SessionLength = 16;

    public GameRoomInfo gameRoom = new();
    public ObserveRoomInfo observeRoom = new();
    public ObserverList? observerList;
    public int observeMaxCount;
    public enumPrevUIType observePrevUI;

    public BaseRoomInfo GetRoom(bool isObserve) => isObserve ? observeRoom : gameRoom;

    public void ClearGameRoomInfo() => gameRoom.Clear();

    public void ClearObserveRoomInfo() => observeRoom.Clear();

    public void ClearObserveList()
    {
        observerList = null;
        observeMaxCount = 0;
    }

    public void SetGameRoomInfo(MatchMade msg)
    {
        gameRoom.gameId = msg.gameId;
        gameRoom.gameKey = msg.gameKey;
        gameRoom.isReconnect = false;
        // a new battle starts at 0
        gameRoom.resumePlayTimeMs = gameRoom.nowPlayTimeMs = 0;
        (ResumeDraftData, ResumeDraftCardList) = (null, null);
        gameRoom.isFriendlyMatch = msg.friendly;
        gameRoom.gameType = msg.modeId;
        gameRoom.aidata = null;
    }

    public void SetGameRoomInfoWithAI(MatchMadeAI msg)
    {
        SetGameRoomInfo(msg);
        gameRoom.aidata = msg.aiinfo;
    }

    /// <summary>
    /// Stores the battle to which the player can return after the login. If there is none, clears <see cref="gameRoom"/>.
    /// </summary>
    public void SetGameRoomInfoWithLoginResponse(LoginResponse data)
    {
        if (data.temp is not { pvpResumeGame: true } running)
        {
            ClearGameRoomInfo();
            ClearObserveList();
            FindBrokenBattle(data.replayHeaders);
            return;
        }
        gameRoom.gameId = running.gameId;
        gameRoom.gameKey = running.gameKey;
        gameRoom.isReconnect = true;
        gameRoom.resumePlayTimeMs = 0;
        gameRoom.isFriendlyMatch = running.friendly;
        gameRoom.gameType = (GAME_TYPE)running.modeId;
        gameRoom.pvpServerId = running.pvpServerId;
        gameRoom.isLumenTV = false;
    }

    public void SetObserverRoomInfo(
        long targetUserId,
        long targetEnemyUserId,
        int observeId,
        long gameId,
        bool isFriendlyMatch,
        long resumePlayTimeMs,
        GAME_TYPE gameType,
        bool isLumenTv = false,
        int expandPriorityID = 0,
        int p1Ranking = 0,
        int p2Ranking = 0,
        int p1Rank = 0,
        int p2Rank = 0
    )
    {
        observeRoom.observeTargetUserId = targetUserId;
        observeRoom.observeTargetEnmeyUserId = targetEnemyUserId;
        observeRoom.observeServerId = observeId;
        observeRoom.gameId = gameId;
        observeRoom.isFriendlyMatch = isFriendlyMatch;
        observeRoom.resumePlayTimeMs = resumePlayTimeMs;
        // the time of an earlier battle says nothing about this one
        observeRoom.nowPlayTimeMs = 0;
        observeRoom.gameType = gameType;
        observeRoom.isLumenTV = isLumenTv;
        observeRoom.expandPriorityID = expandPriorityID;
        observeRoom.p1Ranking = p1Ranking;
        observeRoom.p2Ranking = p2Ranking;
        observeRoom.p1Rank = p1Rank;
        observeRoom.p2Rank = p2Rank;
    }

    public void SetObserverList(ObserverList? list)
    {
        observerList = list;
        observeMaxCount = Math.Max(observeMaxCount, list?.count ?? 0);
    }

    public int GetObserverCount() => observerList?.count ?? 0;

    public int GetObserverMaxCount() => observeMaxCount;

    /// <summary>Whether the player's current deck is complete. If cards are missing, a message leads him to the deck editor.</summary>
    public bool CanEnterBattle()
    {
        if (GetSimpleDeckByDeckNo(CurrentDeckIndex) is not { } deck)
            return false;
        if ((deck.slots ?? []).Count(static slot => slot is { cardBaseId: not 0 }) >= deckSlotCount)
            return true;
        MainSystem.ShowPopupOk(
            StringTable.Get("TXT_DECK_EDIT_FAIL_POPUP_LABEL"),
            News.TellDeckWanted,
            StringTable.Get("TXT_DECK_EDIT_POPUP_TITLE")
        );
        return false;
    }

    /// <returns>False if the reply has no user or no valid session. Nothing has changed then.</returns>
    public bool SetUserData(long now, User? data, string? sid)
    {
        if (data == null)
        {
            Debug.LogError("### Error UserData is null");
            return false;
        }
        byte[] key = new byte[sid?.Length ?? 0];
        if (sid is not { Length: > SessionLength } || !Convert.TryFromBase64String(sid[SessionLength..], key, out int length))
        {
            Debug.LogError("### Error the login brought no session");
            return false;
        }
        KServerTime.SetServerTime(now);
        VelmoraSDK.Instance.SetCharacterId(data.uid.ToString(CultureInfo.InvariantCulture));
        user = data;
        userId = data.uid;
        nick = data.nick;
        this.sid = sid[..SessionLength];
        MainSystem.EncryptionPassword = key[..length];
        return true;
    }

    /// <summary>Level and skin of a deck's Herald for a battle against an AI player.</summary>
    public void FindHrInfo(Deck deck, out int hrLevel, out int hrSkin)
    {
        Card? herald = GetCard(deck.hrId);
        hrLevel = herald == null ? 1 : HeraldLevel;
        hrSkin = herald?.skinId ?? 0;
    }
}
