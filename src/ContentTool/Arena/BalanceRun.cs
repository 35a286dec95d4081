using System.Threading;
using System.Threading.Tasks;
using K.NetworkPackets;

namespace RuneClash.ContentTool.Arena;

/// <summary>
/// How a battle was decided: by the fall of a main tower, by the lost towers when the normal time ended, in the extra time, or not at all.
/// </summary>
public enum MatchEnd
{
    MainTower,
    Score,
    ExtraTime,
    Draw,
}

/// <summary>The result of one battle, for the statistics.</summary>
/// <param name="Comeback">Whether the winner was far behind after 90 seconds.</param>
/// <param name="BluePlays">How often the blue side played each card of its deck, by card id.</param>
/// <param name="LastFrame">Hash of the state in the last frame. Two battles with different hashes were not the same.</param>
public sealed record MatchReport(
    Contender Blue,
    Contender Red,
    enumTeam Winner,
    MatchEnd End,
    float Seconds,
    bool Comeback,
    Dictionary<int, int> BluePlays,
    Dictionary<int, int> RedPlays,
    ulong LastFrame
)
{
    /// <summary>1 for a win, 0.5 for a draw, and 0 for a defeat.</summary>
    internal double PointsOf(enumTeam side)
    {
        if (Winner == enumTeam.Unknown)
            return 0.5;
        return Winner == side ? 1 : 0;
    }
}

/// <summary>
/// Plays every Herald against every Herald, including himself, on both sides, with random legal decks. Each battle has new decks, because
/// that says more about the cards than a second battle with the same decks. The seed of a battle follows from its number, so the result
/// doesn't depend on the order in which the CPU cores play them.
/// </summary>
public sealed class BalanceRun(int seed, int matchesPerPair, int level = 1)
{
    /// <summary>
    /// A victory is a comeback if the winner's towers had at least <see cref="ComebackTowerHp"/> hit points less than the opponent's in
    /// this frame.
    /// </summary>
    private const int ComebackFrame = 90 * GameConfig.FramesPerSecond;

    /// <summary>
    /// Battles should be over before this frame. After it, AI players still play cards, but the simple players of type <see cref="IHand"/>
    /// don't.
    /// </summary>
    private const int LastFrame = 600 * GameConfig.FramesPerSecond;

    private const int ComebackTowerHp = 300;

    /// <summary>
    /// A <see cref="LearningProcess"/> first plays this number of battles, taken from the whole run, on one core. During them the JIT
    /// compiler collects its statistics about the code. If all cores collected them at once, they would slow each other down.
    /// </summary>
    private const int BattlesToLearnFrom = 60;

    private readonly int[] heralds = Contender.HeraldIds();

    public int Count => heralds.Length * heralds.Length * matchesPerPair;

    public MatchReport[] Play(Action? onMatch, CancellationToken cancellation)
    {
        MatchReport[] reports = new MatchReport[Count];
        int alone = LearningProcess.IsThis ? Math.Min(Count, BattlesToLearnFrom) : 0;
        for (int i = 0; i < alone && !cancellation.IsCancellationRequested; i++)
            PlayOnce(i * (Count / alone));
        Parallel.For(0, Count, new ParallelOptions { CancellationToken = cancellation }, PlayOnce);
        return reports;

        void PlayOnce(int i)
        {
            if (reports[i] != null)
                return;
            reports[i] = Play(i);
            onMatch?.Invoke();
        }
    }

    private MatchReport Play(int number)
    {
        int pair = number / matchesPerPair;
        int game = number % matchesPerPair;
        int blue = pair / heralds.Length;
        int red = pair % heralds.Length;
        System.Random random = new(HashCode(seed, blue, red, game));
        return Play(
            Contender.Random(heralds[blue], random, level: level),
            Contender.Random(heralds[red], random, level: level),
            random.Next()
        );
    }

    /// <summary>Like FNV-1a, but over whole numbers instead of bytes. The results of <c>System.HashCode</c> differ in each run.</summary>
    private static int HashCode(params ReadOnlySpan<int> values)
    {
        uint hash = 2166136261;
        foreach (int value in values)
            hash = (hash ^ (uint)value) * 16777619;
        return (int)(hash & int.MaxValue);
    }

    public static MatchReport Play(Contender blue, Contender red, int seed)
    {
        using HeadlessMatch match = Duel.Start(blue, red, seed);
        IHand[] hands =
        [
            .. new[] { blue.Hand?.Invoke(match.Main, enumTeam.Blue), red.Hand?.Invoke(match.Main, enumTeam.Red) }.OfType<IHand>(),
        ];
        Run(match, hands, ComebackFrame);
        int blueLead = match.Main.Rule_.GetTeamUnitHp(enumTeam.Blue) - match.Main.Rule_.GetTeamUnitHp(enumTeam.Red);
        Run(match, hands, LastFrame);
        if (!match.IsOver)
            match.Run();

        enumTeam winner = match.Result switch
        {
            enumGameResult.BlueWin => enumTeam.Blue,
            enumGameResult.RedWin => enumTeam.Red,
            _ => enumTeam.Unknown,
        };
        bool comeback =
            (winner == enumTeam.Blue && blueLead <= -ComebackTowerHp) || (winner == enumTeam.Red && blueLead >= ComebackTowerHp);
        return new MatchReport(
            blue,
            red,
            winner,
            EndOf(match, winner),
            match.Frame / (float)GameConfig.FramesPerSecond,
            comeback,
            CountPlays(match, enumTeam.Blue, blue.Deck),
            CountPlays(match, enumTeam.Red, red.Deck),
            HashOf(match)
        );
    }

    private static ulong HashOf(HeadlessMatch match)
    {
        List<MatchValue> values = [];
        MatchState.Read(match.Main, values);
        return MatchState.Hash(values);
    }

    private static void Run(HeadlessMatch match, IHand[] hands, int untilFrame)
    {
        while (!match.IsOver && match.Frame < untilFrame)
        {
            foreach (IHand hand in hands)
                hand.Act();
            match.Step();
        }
    }

    private static MatchEnd EndOf(HeadlessMatch match, enumTeam winner)
    {
        if (winner == enumTeam.Unknown)
            return MatchEnd.Draw;
        match.Main.UnitManager_.GetTowerCount(winner.EnemyTeam(), out int main, out _);
        if (main == 0)
            return MatchEnd.MainTower;
        // The rules compare the scores right after the basic time, which is within the next second.
        return match.Frame <= (DB.Instance.ConfigData.BASIC_TIME + 1) * GameConfig.FramesPerSecond ? MatchEnd.Score : MatchEnd.ExtraTime;
    }

    /// <summary>
    /// How often each card of the deck was played from the hand. Commands name a card by its number in the shuffled deck.
    /// </summary>
    private static Dictionary<int, int> CountPlays(HeadlessMatch match, enumTeam team, CardDeck deck)
    {
        Dictionary<int, int> plays = deck.cards.ToDictionary(card => card.cardBaseId, _ => 0);
        foreach (GamePacket command in match.Commands)
        {
            if (command.userid != (long)team || command.Type_ != GamePacket.Type.Summon)
                continue;
            int card = match.Main.UserManager_.GetUserWithTeam(team)!.Deck.GetCardWithUniqueId(command.int1)?.CardBaseId ?? 0;
            if (plays.TryGetValue(card, out int count))
                plays[card] = count + 1;
        }
        return plays;
    }
}
