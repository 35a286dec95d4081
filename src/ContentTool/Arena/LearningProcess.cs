using System.Diagnostics;
using System.IO;
using System.Runtime.InteropServices;
using System.Threading;

namespace RuneClash.ContentTool.Arena;

/// <summary>
/// This tool's methods are compiled well at once, which suits all short work. Code that the compiler has watched for a while
/// is a sixth quicker still, but a process can have only the one or the other: so a long run gets a process of its own.
/// </summary>
internal static class LearningProcess
{
    private const string Watch = "DOTNET_TC_QuickJit";
    private const string WatchDelay = "DOTNET_TC_CallCountingDelayMs";

    public static bool IsThis => Environment.GetEnvironmentVariable(Watch) == "1";

    /// <summary>Does there what this process was asked to do, and gives its exit code.</summary>
    public static int Repeat(CancellationToken cancellation)
    {
        string program = Environment.ProcessPath!;
        string[] arguments = Environment.GetCommandLineArgs();
        bool isHosted = Path.GetFileNameWithoutExtension(program) == "dotnet";
        ProcessStartInfo start = new(program, isHosted ? arguments : arguments[1..]);
        start.Environment[Watch] = "1";
        start.Environment[WatchDelay] = "0";

        using Process process = Process.Start(start)!;
        // Whoever ends the one ends the other.
        using PosixSignalRegistration terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, _ => process.Kill());
        using PosixSignalRegistration interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, _ => process.Kill());
        using PosixSignalRegistration hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, _ => process.Kill());
        using CancellationTokenRegistration cancelled = cancellation.Register(process.Kill);
        process.WaitForExit();
        return process.ExitCode;
    }
}
