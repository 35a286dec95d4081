using K.Logic;

namespace K.NetworkPackets;

/// <summary>Sent when all players have joined a match. Contains the random seed, the rules and both players.</summary>
public class PlayerList : Command
{
    public int randomseed;
    public enumGameMode gameRule;
    public Player[]? players;
    public long gameid;
    public int modeId;

    public class Player
    {
        public long uid = -1;
        public string nick = "";
        public int team;
        public CardDeck? deck;
        public int tier;
        public int rank;
        public int rankReal;
        public int point;
        public int topPoint;
        public string guildteam = "";
        public int ranking;
        public int iconId;
        public string teamName = "";
        public int modeElo;

        /// <summary>Sets the Herald's level by the player's rank. The level in the deck is ignored.</summary>
        public void PostProcess()
        {
            if (deck?.hr != null)
                deck.hr.level = HeraldLevelOfRank(rank);
        }
    }

    public void PostProcess() => PostProcess(players);

    internal static void PostProcess(Player[]? players)
    {
        if (players == null)
            return;
        foreach (Player player in players)
            player?.PostProcess();
    }

    public static int HeraldLevelOfRank(int rank) => DB.Instance.FindTierRankProperty(rank)?.HR_LEVEL ?? 1;
}
