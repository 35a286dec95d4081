using K.NetworkPackets;
using AIInfo = K.MatchPackets.AIInfo;

namespace RuneClash.HomeServer;

/// <summary>The players, mode and rules of a battle.</summary>
public sealed record BattleSetup(GAME_TYPE Mode, enumGameMode Rule, Seat[] Seats, int RandomSeed)
{
    public bool IsFriendly { get; init; }

    /// <summary>What the client is told of the AI opponent in the mode `Arena_sealed_trial`; null in other modes.</summary>
    public AIInfo? Ai { get; init; }

    /// <summary>How the server plays the AI player; null = there is none.</summary>
    public HeadlessAi? Computer { get; init; }

    public PlayerList.Player[] Players
    {
        get
        {
            PlayerList.Player[] players = [.. Seats.Select(static seat => seat.Player)];
            Array.ForEach(players, static player => player.PostProcess());
            return players;
        }
    }

    /// <summary>Converts an AI opponent to a player. Clients do that, too, and both have to calculate the same battle.</summary>
    internal static PlayerList.Player PlayerOf(AIInfo ai) =>
        new()
        {
            uid = ai.uid,
            nick = ai.name,
            team = (int)enumTeam.Red,
            rank = ai.rank,
            rankReal = ai.rank,
            point = ai.point,
            topPoint = ai.point,
            iconId = ai.iconId,
            teamName = ai.teamName,
            deck = new CardDeck
            {
                hr = new Card(ai.deck!.hrId, DB.Instance.FindTierRankProperty(ai.rank)?.HR_LEVEL ?? 1) { skinId = ai.deck.hrSkinId },
                cards = [.. ai.deck.slots.Select(static slot => new Card(slot.cardBaseId, slot.level))],
                mapColor = (int)ai.deck.mapColor,
            },
        };
}
