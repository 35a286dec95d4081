using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Gantry.Device;
using Raylib_cs;

namespace Gantry;

/// <summary>The sound card. Without one the game runs silently: whether something plays is worked out from the clock anyway.</summary>
public static unsafe class SoundOutput
{
    /// <summary>About 5 dB, which brings the game to the level of other programs.</summary>
    private const float Gain = 1.8f;

    /// <summary>From here on loud moments are pressed together instead of cut off.</summary>
    private const float Knee = 0.7f;

    /// <summary>Milliseconds of sound that are kept ready while the processor also draws: it may come late then.</summary>
    private const string PatientLatency = "60";

    private static AudioStream stream;

    /// <param name="isBusy">The processor draws as well.</param>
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

    /// <summary>Without a sound card the system's library would fill the console; one line of our own will do.</summary>
    private static void Hush()
    {
        try
        {
            _ = SetErrorHandler(&Ignore);
        }
        catch (DllNotFoundException)
        {
            // Then nobody complains.
        }
    }

    /// <summary>The sound system asks for it in the environment of the process, of which .NET changes only a copy.</summary>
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
            // An exception may not leave for the native side: it would end the process.
            into.Clear();
            Engine.Post(() => Log.Exception(error, "mixing sound"));
        }
    }
}
