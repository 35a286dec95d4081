using K.NetworkPackets;

namespace K.Logic
{
    /// <summary>A whole battle as it can be played again: seed, rules, players and every command.</summary>
    public class ReplayBase
    {
        public int randomseed;
        public enumGameMode gameRule;
        public GamePacket[]? inputQueue;
        public PlayerList.Player[]? players;

        public virtual void PostProcess() => PlayerList.PostProcess(players);
    }

    public class ReplayWithResult : ReplayBase
    {
        public int gameResult;
        public int playLengthMs;
    }
}

namespace K.Logic.Tester
{
    /// <summary>A replay with a description. Only <c>HitsSource</c> contains one, and nothing uses that class at present.</summary>
    public sealed class ReplayData : ReplayWithResult
    {
        public string tag = "";
        public int companyCode;
        public string version = "";
        public string date = "";
        public long timeStamp;
        public string info = "";
    }
}
