using System.Collections.Concurrent;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>Who has won is what the server's own battle shows; clients only say that they have seen the end.</summary>
public sealed partial class BattleRoom
{
    /// <summary>So long a slow client may take to come to the end after the first, whether it fights or watches.</summary>
    private const int LongestLinger = 300_000;

    private readonly ConcurrentQueue<(GamePacket Packet, int Seen)> coming = new();
    private Referee? referee;

    /// <summary>A result that can't be stored, as on a full disk, is tried again for so long.</summary>
    private const int KeptFor = 600_000;

    /// <summary>The result is stored with the players.</summary>
    private bool isStored;

    /// <summary>Clients may hear of the end.</summary>
    private bool isTold;

    /// <summary>Somebody waits for the end, or for what the computer does. Who looks on hangs up as soon as he has seen it.</summary>
    public bool IsAwaited => setup.Computer != null || watchers.Count > 0 || Array.Exists(seats, static seat => seat.Report != null);

    /// <summary>The server has something to do here.</summary>
    public bool IsOpen => phase == Phase.Playing || (phase == Phase.Over && !isStored);

    internal long FollowedAt { get; set; }

    /// <summary>A thread is at it, or will be soon.</summary>
    internal volatile bool IsFollowed;

    /// <summary>None until there is a result; <see cref="enumTeam.Neutral"/> for a draw.</summary>
    public enumTeam? Winner { get; private set; }

    public int Length { get; private set; }

    public Deeds? DeedsOf(long uid) => referee?.DeedsOf(uid);

    /// <summary>Plays along up to now. Called from a thread that has time, one call at a time.</summary>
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
            TowerFell = ThinkOfTower,
        };
        // first how far, then what: a command that comes in between takes effect only after that. One that is just being passed on has its time already, and is waited for
        int horizon;
        lock (seats)
            horizon = PlayTime;
        while (coming.TryDequeue(out (GamePacket Packet, int Seen) command))
            referee.Hear(command.Packet, command.Seen);
        referee.Advance(horizon);
        if (referee.IsOver)
            Decide(referee.Winner, referee.PlayTime);
    }

    /// <summary>The server's own battle broke. A draw harms nobody.</summary>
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
        // first, for whoever hears of the end may ask at once what it brought him
        try
        {
            Ended?.Invoke(this);
            isStored = true;
        }
        finally
        {
            lock (seats)
            {
                isTold = true;
                Array.ForEach(seats, Answer);
            }
        }
    }

    private void HearReport(Seat seat, GameOver report)
    {
        // a slow game may come to the end when the room is closed already, and still waits for the answer
        if (phase < Phase.Playing)
            return;
        seat.Report = report;
        Answer(seat);
    }

    /// <summary>His own record back, with the result that counts.</summary>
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
        if (report.result != result)
            Console.Error.WriteLine($"Battle {GameId}: player {seat.Player.uid} saw result {report.result}, the server {result}.");
        (report.result, report.friendly) = (result, IsFriendly ? 1 : 0);
        seat.Line?.Send(report);
    }

    /// <summary>Spectators see everything later than the players, and leave by themselves when they have seen the end.</summary>
    private bool IsStillWatched(long now) => watchers.Count > 0 && now - phaseBegan < LongestLinger;

    private void Close()
    {
        Enter(Phase.Closed);
        referee?.Dispose();
        referee = null;
        foreach ((Line line, _, _, _) in watchers)
            line.Close();
    }
}
