using System.Diagnostics;
using System.Net.Http;
using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.HomeServer.Scripted;

/// <summary>A server that is killed at random moments while players live their days on it.</summary>
internal sealed class KilledServer(string folder, int seed) : IDisposable
{
    private const int Players = 4;

    /// <summary>Each so-manieth player also fights a battle, in seconds rather than minutes.</summary>
    private const int Fighters = 4, Speed = 40;

    /// <summary>Some servers die about when they write down what a battle has brought: so many milliseconds after its end, at most.</summary>
    private const int LongestEnd = 250;

    /// <summary>Some servers die before they serve, after so many milliseconds at most.</summary>
    private const int LongestStart = 1000;

    /// <summary>The others die at one of so many requests, while it is on its way.</summary>
    private const int MostRequests = 120;

    /// <summary>Some servers start with a wrong clock, and their players just look in: hours by which it is wrong, ahead or behind.</summary>
    private static readonly int[] WrongHours = [1, 24, 31 * 24, 365 * 24];

    private readonly System.Random chance = new(seed);
    private readonly ServerProcess server = new(folder, Speed);
    private readonly List<PlayerDay> days = [];
    private int left;

    /// <summary>This server may live.</summary>
    private bool isLast;

    public int Days => days.Count;

    public int Battles => days.Sum(static day => day.Battles);

    public int WrongClocks { get; private set; }

    /// <summary>What the server had done when it was killed before it could say so.</summary>
    public int KeptDeeds { get; private set; }

    /// <summary>What it had not done yet.</summary>
    public int UndoneDeeds { get; private set; }

    /// <summary>Throws when an account is not as its player left it, or when a deed was done in part or twice.</summary>
    public void Live(int kills)
    {
        PlayerDay[] today = [.. Enumerable.Range(0, Players).Select(_ => NewDay())];
        for (int i = 0; i < kills; i++)
        {
            if (chance.Next(3) == 0)
            {
                LookIn(today, WrongHours[chance.Next(WrongHours.Length)] * 3600 * (chance.Next(2) == 0 ? 1 : -1));
                continue;
            }
            Task killing = Task.CompletedTask;
            left = chance.Next(1, MostRequests);
            server.Start(process => killing = chance.Next(8) == 0 ? KillLater(process, chance.Next(LongestStart)) : killing);
            Parallel.For(0, Players, player => today[player] = PlayUntilItIsGone(today[player]));
            server.Kill();
            killing.Wait();
        }
        (left, isLast) = (int.MaxValue, true);
        server.Start();
        Array.ForEach(today, static day => day.GoOn());
        foreach (PlayerDay past in days)
        {
            past.LookBack();
            (KeptDeeds, UndoneDeeds) = (KeptDeeds + past.Kept, UndoneDeeds + past.Undone);
        }
    }

    public void Dispose()
    {
        days.ForEach(static day => day.Dispose());
        server.Dispose();
    }

    private void LookIn(PlayerDay[] today, int wrong)
    {
        Task killing = Task.CompletedTask;
        server.Start(wrong: wrong);
        if (chance.Next(2) == 0)
            killing = KillLater(server.Process!, chance.Next(LongestEnd));
        Parallel.ForEach(today, static day => day.LookIn());
        server.Kill();
        killing.Wait();
        WrongClocks++;
    }

    private static async Task KillLater(Process process, int milliseconds)
    {
        await Task.Delay(milliseconds);
        process.Kill();
        await process.WaitForExitAsync();
    }

    private PlayerDay PlayUntilItIsGone(PlayerDay day)
    {
        try
        {
            while (true)
            {
                day.GoOn();
                day = NewDay();
            }
        }
        catch (HttpRequestException)
        {
            // the day goes on with the next server
            return day;
        }
    }

    private byte[] Ask(byte[] frame)
    {
        if (Interlocked.Decrement(ref left) == 0)
            _ = Task.Run(() => server.Process!.Kill());
        return server.Door.Ask(frame);
    }

    private void EndBattle()
    {
        lock (days)
        {
            if (!isLast && chance.Next(2) == 0)
                _ = KillLater(server.Process!, chance.Next(LongestEnd));
        }
    }

    private PlayerDay NewDay()
    {
        lock (days)
        {
            days.Add(new PlayerDay(new ServerDoor(Ask, server.Settings.tcpPort), $"{seed}-{days.Count}", days.Count % Fighters == 0, EndBattle));
            return days[^1];
        }
    }
}
