/*
 * Picks what to measure from the command line. Each pattern fits only an exact number of
 * arguments, and the first that fits runs its measurement and makes that result the exit code.
 * What is left is either rejected with exit code 2 or handed to BenchmarkDotNet as options.
 */
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Diagnosers;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;

// Files of the measured games go to a temporary folder. Otherwise they would lie in the checkout and could be committed.
Gantry.Folders.Data = System.IO.Directory.CreateTempSubdirectory("benchmarks-").FullName;

if (args is ["drawing"])
    return RuneClash.Benchmarks.DrawingTimes.Run();
if (args is ["passes", "battle" or "lobby" or "box" or "mail"])
    return RuneClash.Benchmarks.PassTimes.Run(args[1]);
if (args is ["films"])
    return RuneClash.Benchmarks.FilmTimes.Run();
if (args is ["hud"])
    return RuneClash.Benchmarks.HudTimes.Run();
if (args is ["replay"])
    return RuneClash.Benchmarks.ReplayTimes.Run();
if (args is ["windows"])
    return RuneClash.Benchmarks.WindowTimes.Run();
if (args is ["lobby"])
    return RuneClash.Benchmarks.LobbyTimes.Run();
if (args is ["rewards"])
    return RuneClash.Benchmarks.RewardTimes.Run();
if (args is ["live"])
    return RuneClash.Benchmarks.LiveTimes.Run();
// Both words share one measurement; "arena" passes true and "battle" passes false.
if (args is ["arena" or "battle"])
    return RuneClash.Benchmarks.SearchTimes.Run(args[0] == "arena");
if (args is ["waiting"])
    return RuneClash.Benchmarks.WaitingTimes.Run();
if (args is ["platform"])
    return RuneClash.Benchmarks.PlatformTimes.Run();
if (args is ["login"])
    return RuneClash.Benchmarks.LoginTimes.Run();

// Restlessness.Run starts this program again with these five arguments for each game, so their
// order must match the call there. The count keeps this form apart from the one with hours alone.
if (args is ["restless", var folder, var player, var seed, var seconds])
    return RuneClash.Benchmarks.Restlessness.Play(folder, player, int.Parse(seed), int.Parse(seconds));
// The invariant culture reads "0.5" as half an hour whatever the system's language.
if (args is ["restless", var hours])
    return RuneClash.Benchmarks.Restlessness.Run(double.Parse(hours, System.Globalization.CultureInfo.InvariantCulture));

// Needs at least one argument, so an empty command line passes on to the benchmarks, as does
// "--filter". A mistyped name or "passes" without its second word ends here.
if (args is [not ['-', ..], ..])
{
    Console.Error.WriteLine(
        $"There is no measurement '{string.Join(' ', args)}'. Choose one of these: drawing, passes battle|lobby|box|mail, films, hud, "
            + "replay, windows, lobby, rewards, live, arena, battle, waiting, platform, login, restless HOURS. "
            + "Options like --filter choose among the small benchmarks, which need no name."
    );
    return 2;
}

// Short runs in this process. They are exact enough to notice that something became slower.
ManualConfig config = ManualConfig
    .Create(DefaultConfig.Instance)
    .AddJob(Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance))
    .AddDiagnoser(MemoryDiagnoser.Default);
// Without arguments the switcher would ask which benchmarks to run, so a filter that fits them all
// is given instead.
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args.Length == 0 ? ["--filter", "*"] : args, config);
return 0;
