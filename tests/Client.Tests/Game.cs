using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Threading;
using SkiaSharp;

namespace RuneClash.Tests;

/// <summary>The game as a process of its own.</summary>
internal sealed class Game : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    private readonly Process _process;
    private readonly List<string> _lines = [];

    /// <param name="display">None = as on a machine without a screen.</param>
    public Game(string? display, params string[] words)
    {
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "RuneClash.Client.dll"), .. words]) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment.Remove("WAYLAND_DISPLAY");
        start.Environment.Remove("DISPLAY");
        if (display != null) start.Environment["DISPLAY"] = display;
        _process = Process.Start(start)!;
        DataReceivedEventHandler hear = (_, said) =>
        {
            if (said.Data == null) return;
            lock (_lines)
            {
                _lines.Add(said.Data);
                Monitor.PulseAll(_lines);
            }
        };
        _process.OutputDataReceived += hear;
        _process.ErrorDataReceived += hear;
        _process.BeginOutputReadLine();
        _process.BeginErrorReadLine();
    }

    /// <summary>Runs the game for one picture.</summary>
    public static SKBitmap Shoot(VirtualDisplay display, params string[] words)
    {
        string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName() + ".png");
        try
        {
            using var game = new Game(display.Name, [.. words, "--shot", file]);
            var (code, said) = game.WaitForEnd();
            Assert.True(code == 0 && File.Exists(file), $"ended with {code} and no picture: {said}");
            return SKBitmap.Decode(file);
        }
        finally
        {
            File.Delete(file);
        }
    }

    public (int Code, string Said) WaitForEnd()
    {
        Assert.True(_process.WaitForExit(Patience), "the game does not end: " + Said());
        _process.WaitForExit();
        return (_process.ExitCode, Said());
    }

    /// <summary>Waits until the game has said a line with that text.</summary>
    public string WaitFor(string text)
    {
        var watch = Stopwatch.StartNew();
        lock (_lines)
        {
            while (true)
            {
                if (_lines.Find(l => l.Contains(text, StringComparison.Ordinal)) is { } line) return line;
                if (watch.Elapsed > Patience || _process.HasExited || !Monitor.Wait(_lines, Patience)) Assert.Fail($"the game never said '{text}' but: {string.Join('\n', _lines)}");
            }
        }
    }

    private string Said()
    {
        lock (_lines) return string.Join('\n', _lines);
    }

    public void Dispose()
    {
        if (!_process.HasExited) _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
    }
}
