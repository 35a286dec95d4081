using K.MatchPackets;
using K.NetworkPackets;

namespace RuneClash.Accounts;

// Battles that the player fights or watches.
public sealed partial class UserData
{
    /// <summary>There everybody comes with the same cards and levels, and ranks don't count.</summary>
    public static bool IsArena(GAME_TYPE mode) =>
        mode is GAME_TYPE.Arena_draft or GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_standard or GAME_TYPE.Arena_sealed_trial;

    public class BaseRoomInfo
    {
        private const int NoRoom = -1;

        /// <summary>-1 when there is no room.</summary>
        public long gameId = NoRoom;

        /// <summary>As the server last told it.</summary>
        public long nowPlayTimeMs;

        /// <summary>Where a battle that was left goes on.</summary>
        public long resumePlayTimeMs;
        public bool isFriendlyMatch;
        public GAME_TYPE gameType;

        /// <summary>None against a person.</summary>
        public AIInfo? aidata;
        public bool isLumenTV;
        public ResumeAI resumedata_ai = new();

        /// <summary>How far an AI player's recorded moves have been played.</summary>
        public sealed class ResumeAI
        {
            public long lastplaytimeMs;

            public void SetUserAISkipTimeMs(ResumeDataWithAI data) => lastplaytimeMs = data.lastplaytime;

            public void SetUserAISkipTimeMs(ObserveDataWithAI data) => lastplaytimeMs = data.lastplaytime;

            public void SetUserAISkipTimeMs(long time) => lastplaytimeMs = time;

            public long GetSincePlayTimeMs() => lastplaytimeMs;
        }

        public bool IsExistRoom => gameId != NoRoom;

        public bool IsReconnectPlay => resumePlayTimeMs > 0;

        public bool IsArenaMode => IsArena(gameType);

        /// <summary>The AI player plays on the server.</summary>
        public bool useServerAI => aidata is { useServerAI: true };

        public bool IsPlayWithAI(long gameId) => aidata != null && gameId == this.gameId;

        public virtual void Clear()
        {
            gameId = NoRoom;
            nowPlayTimeMs = resumePlayTimeMs = 0;
            isFriendlyMatch = isLumenTV = false;
            gameType = GAME_TYPE.pvp;
            aidata = null;
        }
    }

    public sealed class GameRoomInfo : BaseRoomInfo
    {
        /// <summary>The battle still runs and waits for the player.</summary>
        public bool isReconnect;
        public int pvpServerId;
        public string gameKey = "";

        public override void Clear()
        {
            base.Clear();
            isReconnect = false;
            pvpServerId = -1;
            gameKey = "";
        }
    }

    public sealed class ObserveRoomInfo : BaseRoomInfo
    {
        public long observeTargetUserId;
        public long observeTargetEnmeyUserId;
        public int observeServerId;

        // only of battles that the channel proposed
        public int expandPriorityID;
        public int p1Ranking;
        public int p2Ranking;
        public int p1Rank;
        public int p2Rank;

        public override void Clear()
        {
            base.Clear();
            observeTargetUserId = observeTargetEnmeyUserId = 0;
            observeServerId = -1;
            expandPriorityID = p1Ranking = p2Ranking = p1Rank = p2Rank = 0;
        }
    }
}
