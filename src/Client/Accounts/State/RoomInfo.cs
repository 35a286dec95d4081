using K.MatchPackets;
using K.NetworkPackets;

namespace RuneClash.Accounts;

// Battles that the player fights or watches.
public sealed partial class UserData
{
    public static bool IsArena(GAME_TYPE mode) =>
        mode is GAME_TYPE.Arena_draft or GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_standard or GAME_TYPE.Arena_sealed_trial;

    public class BaseRoomInfo
    {
        private const int NoRoom = -1;

        /// <summary>-1 without a room.</summary>
        public long gameId = NoRoom;

        /// <summary>Play time as the server last reported it.</summary>
        public long nowPlayTimeMs;

        /// <summary>Play time at which the player came back to the battle or began to watch it. 0 if he was there from the start.</summary>
        public long resumePlayTimeMs;

        public bool isFriendlyMatch;
        public GAME_TYPE gameType;

        /// <summary>
        /// The AI player in a battle of the arena's trial mode. null in other online battles, because clients are not told there that an
        /// opponent is an AI player.
        /// </summary>
        public AIInfo? aidata;

        public bool isLumenTV;
        public ResumeAI resumedata_ai = new();

        /// <summary>
        /// Play time from which the AI player acts after the player has come back to a battle or begun to watch it. The server has recorded
        /// the commands before that. Only used if a client controls the AI player, not the server.
        /// </summary>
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

        /// <summary>Whether the server controls the AI player in <see cref="aidata"/>.</summary>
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
        /// <summary>The battle was already running when the player signed in, so he returns to it.</summary>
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

        // only set for battles that Lumen TV has selected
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
