using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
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

    private static AudioStream stream;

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
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Warning($"There is no sound card that can be used: the game is silent. ({GameWindow.TakeComplaints()})");
            return;
        }
        stream = Raylib.LoadAudioStream(SoundMixer.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        SoundMixer.IsOpen = true;
        Raylib.PlayAudioStream(stream);
    }

    public static void Close()
    {
        if (!SoundMixer.IsOpen)
            return;
        SoundMixer.IsOpen = false;
        Raylib.UnloadAudioStream(stream);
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

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(sbyte* file, int line, sbyte* function, int error, sbyte* text) { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        Span<float> into = new(buffer, (int)frames * 2);
        try
        {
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
