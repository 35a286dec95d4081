using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Threading;
using System.Threading.Tasks;
using Gantry.Device;
using Raylib_cs;

namespace Gantry;

/// <summary>
/// Plays the mixed sound on the sound card. Without one the game is silent, but otherwise runs as usual, because <see cref="SoundSource"/>
/// uses the clock to know whether a sound is playing.
/// </summary>
public static unsafe class SoundOutput
{
    /// <summary>Amplifies the sound by about 5 dB, because the sounds are quiet in their files.</summary>
    private const float Gain = 1.8f;

    /// <summary>Level above which loud sounds are compressed, so that they don't distort.</summary>
    private const float Knee = 0.7f;

    /// <summary>
    /// Milliseconds of sound to keep ready on a computer without a graphics chip. The processor also draws there, so the next sound may
    /// come late.
    /// </summary>
    private const string PatientLatency = "60";

    /// <summary>If the sound card asks for no sound during so many seconds, the mixed sound is dropped.</summary>
    private const double Patience = 1;

    /// <summary>Seconds after which a silent sound card is opened again, and between further attempts.</summary>
    private const double Pause = 5;

    /// <summary>Longer frames count as that many seconds, because the sound card stands still, too, while the computer sleeps.</summary>
    private const double LongestFrame = 0.1;

    /// <summary>The signal for a changed terminal size. It has no effect here, apart from ending a wait of the thread that gets it.</summary>
    private const int WakeUp = 28;

    private static readonly TimeSpan UsualClosing = TimeSpan.FromSeconds(0.2);

    /// <summary>How long the end of the game waits for the sound card.</summary>
    private static readonly TimeSpan LongestClosing = TimeSpan.FromSeconds(2);

    private static AudioStream stream;

    /// <summary>
    /// Opens or closes the sound card. Runs in the background, because both can take half a minute while the sound server hangs.
    /// </summary>
    private static Task work = Task.CompletedTask;

    /// <summary>The system's number for the thread of the sound card. Only set on Linux.</summary>
    private static volatile int threadId;

    /// <summary>Whether the sound card has asked for sound since the last frame.</summary>
    private static volatile bool hasAsked;

    /// <summary>Seconds since the sound card has last asked for sound.</summary>
    private static double silence;

    /// <summary>The value of <see cref="silence"/> at which the sound card is opened again.</summary>
    private static double reopenAt = Pause;

    internal static bool IsWorking => !work.IsCompleted;

    /// <param name="isBusy">There is no graphics chip, so the processor also draws.</param>
    public static void Open(bool isBusy = false)
    {
        if (SoundMixer.IsOpen)
            return;
        if (OperatingSystem.IsLinux())
        {
            Hush();
            if (isBusy)
                _ = SetNative("PULSE_LATENCY_MSEC", PatientLatency, 0);
        }
        SoundMixer.IsOpen = true;
        // sounds that begin before the sound card is open pass unheard, so that none is heard late
        silence = Patience;
        work = work.ContinueWith(static _ => OpenFirst(), TaskScheduler.Default);
    }

    private static void OpenFirst()
    {
        if (OpenDevice())
            return;
        SoundMixer.IsOpen = false;
        Log.Warning($"There is no sound card that can be used: the game is silent. ({GameWindow.TakeComplaints()})");
    }

    public static void Close()
    {
        if (!SoundMixer.IsOpen)
            return;
        SoundMixer.IsOpen = false;
        work = work.ContinueWith(static _ => CloseDevice(), TaskScheduler.Default);
        // the end of the process closes the sound card, too
        work.Wait(LongestClosing);
    }

    /// <summary>
    /// Opens the sound card again when it has stopped, for example because the system's sound server was restarted. Call it in each frame.
    /// </summary>
    /// <param name="passed">Seconds since the last call.</param>
    internal static void Keep(double passed)
    {
        if (!SoundMixer.IsOpen)
            return;
        if (hasAsked)
        {
            hasAsked = false;
            (silence, reopenAt) = (0, Pause);
            return;
        }
        passed = Math.Min(passed, LongestFrame);
        silence += passed;
        if (silence < Patience)
            return;
        // Without a sound card that plays them, the sounds would never end. All of them would be heard later, and need memory until then.
        SoundMixer.Mix(new float[(int)(passed * SoundMixer.Rate) * 2]);
        bool isWorking = IsWorking;
        if (silence < reopenAt && !isWorking)
            return;
        reopenAt = silence + Pause;
        if (!isWorking)
            work = Task.Run(Reopen);
    }

    private static void Reopen()
    {
        CloseDevice();
        if (OpenDevice())
            Log.Info("The sound card had stopped and was opened again");
        else
            GameWindow.TakeComplaints(); // they would be logged again after each attempt
    }

    private static bool OpenDevice()
    {
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
            return false;
        stream = Raylib.LoadAudioStream(SoundMixer.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        return true;
    }

    /// <summary>
    /// Closes the sound card, which waits for its thread. On Linux that thread may wait forever for a sound server that has stopped, so it
    /// is woken up.
    /// </summary>
    private static void CloseDevice()
    {
        if (!Raylib.IsAudioDeviceReady())
            return;
        Raylib.UnloadAudioStream(stream);
        // a signal ends the wait of a thread only if the program handles it
        using PosixSignalRegistration? handled = OperatingSystem.IsLinux()
            ? PosixSignalRegistration.Create(PosixSignal.SIGWINCH, static _ => { })
            : null;
        using Timer? alarm = OperatingSystem.IsLinux()
            ? new(static _ => SendSignal(Environment.ProcessId, threadId, WakeUp), null, UsualClosing, UsualClosing)
            : null;
        Raylib.CloseAudioDevice();
    }

    internal static float Raise(float sample)
    {
        float loud = MathF.Abs(sample) * Gain;
        return MathF.CopySign(loud <= Knee ? loud : Knee + (1 - Knee) * MathF.Tanh((loud - Knee) / (1 - Knee)), sample);
    }

    /// <summary>
    /// Turns off the messages of the system's sound library, which would fill the console when there is no sound card. The game logs one
    /// line itself.
    /// </summary>
    private static void Hush()
    {
        try
        {
            _ = SetErrorHandler(&Ignore);
        }
        catch (DllNotFoundException)
        {
            // without the library there are no messages
        }
    }

    /// <summary>Sets an environment variable for the sound system. .NET would change only its own copy of the environment.</summary>
    [DllImport("libc", EntryPoint = "setenv", CharSet = CharSet.Ansi, BestFitMapping = false, ThrowOnUnmappableChar = true)]
    private static extern int SetNative(string name, string value, int replace);

    [DllImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static extern int SetErrorHandler(delegate* unmanaged[Cdecl]<sbyte*, int, sbyte*, int, sbyte*, void> handler);

    [DllImport("libc", EntryPoint = "gettid")]
    private static extern int ThisThread();

    [DllImport("libc", EntryPoint = "tgkill")]
    private static extern int SendSignal(int process, int thread, int signal);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(sbyte* file, int line, sbyte* function, int error, sbyte* text) { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        Span<float> into = new(buffer, (int)frames * 2);
        try
        {
            hasAsked = true;
            if (OperatingSystem.IsLinux())
                threadId = ThisThread();
            SoundMixer.Mix(into);
            foreach (ref float sample in into)
                sample = Raise(sample);
        }
        catch (Exception error)
        {
            // An exception must not reach the native code that calls this method, because that would end the process.
            into.Clear();
            Engine.Post(() => Log.Exception(error, "mixing sound"));
        }
    }
}
