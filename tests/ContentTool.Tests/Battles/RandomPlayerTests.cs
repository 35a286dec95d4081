/*
 * Plays twelve battles between players who act at random. It expects no logged error, a replay
 * without any difference, and that each playable card is used at least once. Player builds a deck,
 * and Act, called for both sides every 20 frames, pushes at most one command into the queue of the
 * match. The commands that the match has collected then drive its replay. Errors and played cards
 * are gathered over all seeds and checked only at the end.
 */
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.ContentTool.Tests.Battles;

/// <summary>Players without a plan find faults that no tester thinks of: they play any card at any place.</summary>
public class RandomPlayerTests
{
    private const int FramesBetweenCards = 20;

    [Fact]
    public void Battles_with_random_cards_end_without_errors_and_can_be_replayed()
    {
        // Other tests write to the same log, from their own threads.
        List<string> errors = new();
        int thread = Environment.CurrentManagedThreadId;
        RealContent.Host.Log.Written += line =>
        {
            if (line.Level == LogicLogLevel.ERROR && Environment.CurrentManagedThreadId == thread)
                errors.Add(line.Text);
        };
        HashSet<int> played = new();
        // The seeds give the deck numbers 2 to 25, each a window of seven cards, so 24 * 7 = 168
        // consecutive places of the card list are dealt. With more playable cards than that, some
        // would be in no deck and the last check would fail.
        for (int seed = 1; seed <= 12; seed++)
        {
            // Both players draw from this one generator, in the order of the calls. One more draw
            // anywhere changes their later choices in this battle, and so perhaps which cards are
            // played.
            System.Random random = new(seed);
            HeadlessMatchSetup setup = new()
            {
                Players = [Player(random, enumTeam.Blue, seed * 2), Player(random, enumTeam.Red, (seed * 2) + 1)],
                Seed = seed,
            };
            using HeadlessMatch match = new(setup);
            MatchRecording live = new(false);
            while (!match.IsOver)
            {
                if (match.Frame % FramesBetweenCards == 0)
                {
                    foreach (GameCardDataManager? cards in match.Main.GetGameCardDataMgrs())
                        Act(random, match.Main, cards!, played);
                }
                match.Step();
                // Recorded after the step, so the commands pushed before it can already show their
                // effect.
                live.Add(match.Main);
            }

            // The replay is seen by the other player. The battle must not depend on whose screen it is.
            MatchRecording again = new(false);
            using HeadlessMatch replay = new(
                new HeadlessMatchSetup
                {
                    Players = [setup.Players[1], setup.Players[0]],
                    Seed = seed,
                    Commands = match.Commands,
                    PlayMode = enumPlayMode.Replay,
                }
            );
            replay.Run(again);
            Assert.True(MatchComparer.FindFirstDifference(live, again) == null, $"The replay of seed {seed} is another battle.");
        }

        Assert.Empty(errors);
        // Lists the playable cards that nobody used, so a failure names them.
        Assert.Empty(PlayableCards().Select(card => card.CARD_ID).Except(played));
    }

    /// <summary>
    /// The alternatives all belong to the pattern after "is", so USE_ABLE is required for each of
    /// the four types. Decks are cut from this sequence by position, so its order decides which
    /// cards meet in a deck.
    /// </summary>
    private static IEnumerable<CardProperty> PlayableCards() =>
        DB.Instance.CardTable.Values.Where(card =>
            card.USE_ABLE
            && card.CARD_TYPE is enumCardType.CREATURE or enumCardType.BUILDING or enumCardType.SPELL or enumCardType.SPELL_SUMMON
        );

    /// <summary>
    /// The deck takes seven neighbouring cards, starting at seven times its number: deck 3 gets the
    /// places 21 to 27. The modulo wraps round at the end of the list, so with 100 cards place 105
    /// is card 5. The Herald is drawn at random.
    /// </summary>
    private static PlayerList.Player Player(System.Random random, enumTeam team, int deck)
    {
        CardProperty[] cards = PlayableCards().ToArray();
        CardProperty herald = DB.Instance.FindAllHRBaseCardList().OrderBy(_ => random.Next()).First();
        return new PlayerList.Player
        {
            uid = (int)team,
            team = (int)team,
            rank = 1,
            deck = new CardDeck
            {
                hr = new Card(herald.CARD_ID, 1),
                cards = [.. Enumerable.Range(deck * 7, 7).Select(i => new Card(cards[i % cards.Length].CARD_ID, 1))],
                mapColor = (int)enumCardColor.WHITE,
            },
        };
    }

    private static void Act(System.Random random, GameMain match, GameCardDataManager cards, HashSet<int> played)
    {
        GameUser user = cards.user!;
        // The upper bound of Next is exclusive, so x runs from -10 to 10 and z from -20 to 20.
        // Whether a card may be played there is not checked.
        int x = random.Next(-10, 11);
        int z = random.Next(-20, 21);
        GamePacket? command = null;
        // The numbers are 0 to 5. 0 stands for the Herald and 1 for his skill, but if the
        // condition behind "when" fails, the default branch runs and a card is tried instead.
        switch (random.Next(6))
        {
            case 0 when !user.IsHrActive && user.HrUnit == null && user.HasRoyaltyCostForUseHr:
                command = GameUserAction.CreateHrUnit(x, z, user.UserId, 1, user.Team);
                break;
            case 1 when user.HasSkillPointForUseHrSkill:
                command = GameUserAction.CreateHrSkillReserve(user.UserId, true, x, z);
                break;
            default:
                // Use the places of the hand in turn, and wait for enough mana. Otherwise the most expensive cards would hardly ever be
                // played.
                int turn = match.BallanceStati_.FindUserData(user.UserId)!.Card_Count;
                // An extra card comes first. Otherwise the count picks the place: with four
                // places, a count of 6 leads to place 2.
                UnitCardData? card = cards.extraCard ?? cards.handCardArray[turn % cards.handCardArray.Length];
                if (card == null)
                    return;
                // The cast drops the fraction. With 4.9 mana a card that costs 5 has to wait,
                // while a card with variable mana is played for 4; it needs at least 1.
                int mana = (int)user.CostGauge;
                if (card.isCanXMana ? mana < 1 : card.ActuallyCost > mana)
                    return;
                const int level = 1;
                const bool isKicker = false;
                Func<float, float, int, long, int, int, enumTeam, bool, GamePacket> create =
                    card == cards.extraCard
                        ? (Func<float, float, int, long, int, int, enumTeam, bool, GamePacket>)GameUserAction.CreateExtraUnit
                        : GameUserAction.CreateUnit;
                command = create(x, z, card.slotUniqueId, user.UserId, card.isCanXMana ? mana : 0, level, user.Team, isKicker);
                // Counted when the command is created, not when the battle carries it out.
                played.Add(card.CardId);
                break;
        }
        if (command == null)
            return;
        // The frame must be set before the command enters the queue.
        command.eventTimeMs = GameUserAction.GetEventFrameForAI(match);
        match.InputQueue_.Push(command);
    }
}
