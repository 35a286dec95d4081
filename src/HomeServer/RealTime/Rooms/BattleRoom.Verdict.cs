using System.Collections.Concurrent;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>
/// The result of a battle. The server plays the battle itself to find it out. Clients only report that they have seen the end.
/// </summary>
public sealed partial class BattleRoom
{
    /// <summary>
    /// Milliseconds for which the room waits at most after the end of a battle for slower clients and spectators, who see the end later.
    /// </summary>
    private const int LongestLinger = 300_000;

    private readonly ConcurrentQueue<(GamePacket Packet, int Seen)> coming = new();
    private Referee? referee;

    /// <summary>Milliseconds for which storing a result is tried again, for example while the disk is full.</summary>
    private const int KeptFor = 600_000;

    /// <summary>The result is stored in the players' accounts.</summary>
    private bool isStored;

    /// <summary>Clients may be told the result.</summary>
    private bool isTold;

    /// <summary>
    /// Somebody may be waiting for the server's own copy of the battle: a player for the AI opponent's cards or for the result, or a
    /// spectator for the replay. He gets it only if he is still connected when the server has the result.
    /// </summary>
    public bool IsAwaited =>
        phase == Phase.Playing && (setup.Computer != null || watchers.Count > 0 || Array.Exists(seats, static seat => seat.Report != null));

    /// <summary>The server still has to calculate the battle, or to store its result.</summary>
    public bool IsOpen => phase == Phase.Playing || (phase == Phase.Over && !isStored);

    /// <summary>The battle has no result yet, or the result is just being stored for the first time.</summary>
    public bool IsUndecided => phase < Phase.Over || (phase == Phase.Over && !isTold);

    /// <summary>When <see cref="Follow"/> last ended, by the clock of <see cref="Battles"/>.</summary>
    internal long FollowedAt { get; set; }

    /// <summary>A thread runs <see cref="Follow"/> or will do so soon.</summary>
    internal volatile bool IsFollowed;

    /// <summary>null until there is a result; <see cref="enumTeam.Neutral"/> = a draw.</summary>
    public enumTeam? Winner { get; private set; }

    public int Length { get; private set; }

    public Deeds? DeedsOf(long uid) => referee?.DeedsOf(uid);

    /// <summary>
    /// Continues the server's own copy of the battle up to now, or tries again to store its result. It is called on background threads, one
    /// call at a time.
    /// </summary>
    public void Follow()
    {
        if (phase == Phase.Over && !isStored)
            Store();
        if (phase != Phase.Playing)
            return;
        referee ??= new Referee(
            new HeadlessMatchSetup
            {
                Players = setup.Players,
                Seed = setup.RandomSeed,
                Mode = setup.Rule,
                RedAi = setup.Computer,
            },
            seats.Count(static seat => !seat.IsComputer),
            PlayForComputer
        )
        {
            TowerFell = PlanTowerEmoticon,
        };
        // Read the time first and the commands afterwards. `Relay` runs inside the same lock, so a command that is not in `coming` yet
        // takes effect only after this time.
        int horizon;
        lock (seats)
            horizon = PlayTime;
        while (coming.TryDequeue(out (GamePacket Packet, int Seen) command))
            referee.Hear(command.Packet, command.Seen);
        referee.Advance(horizon);
        if (referee.IsOver)
            Decide(referee.Winner, referee.PlayTime);
    }

    /// <summary>Ends the battle as a draw, which harms neither player, because the server could not calculate it.</summary>
    public void Abandon() => Decide(enumTeam.Neutral, PlayTime);

    private void PlayForComputer(GamePacket packet)
    {
        lock (seats)
        {
            if (phase == Phase.Playing)
                Relay(packet);
        }
    }

    private void Decide(enumTeam winner, int length)
    {
        lock (seats)
        {
            if (phase != Phase.Playing)
                return;
            (Winner, Length) = (winner, length);
            Enter(Phase.Over);
        }
        Store();
    }

    private void Store()
    {
        // Store the result before the clients are told, because they may ask for the rewards at once. If storing fails, they are told
        // anyway, and `Follow` tries to store it again. Only the first failure is logged.
        try
        {
            Ended?.Invoke(this);
            isStored = true;
            if (isTold)
                Console.Error.WriteLine($"Battle {GameId}: the result is stored now.");
        }
        catch (Exception e)
        {
            if (!isTold)
                Console.Error.WriteLine($"Battle {GameId} has ended, but its result could not be stored: {e}");
        }
        lock (seats)
        {
            isTold = true;
            Array.ForEach(seats, Answer);
        }
    }

    private void HearReport(Seat seat, GameOver report)
    {
        // also accept a report after the room was closed, because a slow client may reach the end that late and still waits for the answer
        if (phase < Phase.Playing)
            return;
        seat.Report = report;
        Answer(seat);
    }

    /// <summary>Sends the client's own report back, with the result that counts.</summary>
    private void Answer(Seat seat)
    {
        if (!isTold || seat.Report is not { } report || Winner is not { } winner)
            return;
        int result = (int)(
            winner switch
            {
                enumTeam.Blue => enumGameResult.BlueWin,
                enumTeam.Red => enumGameResult.RedWin,
                _ => enumGameResult.Draw,
            }
        );
        if (seat.HasSeenEnd && report.result != result)
            Console.Error.WriteLine(
                $"Battle {GameId}: player {seat.Player.uid} reports the result {report.result}, but the server's result is {result}."
            );
        report.result = result;
        report.friendly = IsFriendly ? 1 : 0;
        seat.Line?.Send(report);
    }

    /// <summary>
    /// Whether the room has to stay open for spectators. They see the battle later than the players, and leave by themselves when they have
    /// seen the end.
    /// </summary>
    private bool IsStillWatched(long now) => watchers.Count > 0 && now - phaseBegan < LongestLinger;

    private void Close()
    {
        if (phase == Phase.Over && !isStored)
            Console.Error.WriteLine($"Battle {GameId}: the result could not be stored in time and is lost.");
        Enter(Phase.Closed);
        referee?.Dispose();
        referee = null;
        foreach ((Line line, _, _, _) in watchers)
            line.Close();
    }
}
