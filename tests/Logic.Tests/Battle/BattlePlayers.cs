/*
 * Builds the two players for test battles, blue first, with new objects on each call so that a
 * test may change them.
 */
using System.Linq;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.Battle;

internal static class BattlePlayers
{
    /// <summary>
    /// Both sides of `BothAi` share this one instance.
    /// </summary>
    public static readonly HeadlessAi Ai = new(enumDifficulty.NORMAL);

    public static PlayerList.Player[] Both(int cards = 7) =>
        [Player(TestBattle.BlueId, enumTeam.Blue, cards), Player(TestBattle.RedId, enumTeam.Red, cards)];

    public static HeadlessMatchSetup BothAi(int seed, enumGameMode mode = enumGameMode.SCORE) =>
        new()
        {
            Players = Both(),
            Seed = seed,
            Mode = mode,
            BlueAi = Ai,
            RedAi = Ai,
        };

    private static PlayerList.Player Player(long id, enumTeam team, int cards)
    {
        // The value is thrown away; the access itself makes sure that the host exists before the
        // cards are created.
        _ = TestContent.Host;
        return new PlayerList.Player
        {
            uid = id,
            nick = team.ToString(),
            team = (int)team,
            rank = 1,
            deck = new CardDeck
            {
                hr = new Card(1001, 1),
                cards = [.. Enumerable.Range(2001, cards).Select(card => new Card(card, 1))],
                mapColor = 1,
            },
        };
    }
}
