using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Gantry.Device;
using Raylib_cs;

namespace Gantry;

/// <summary>The sound card. Without one the game runs silently: whether something plays is worked out from the clock anyway.</summary>
public static unsafe class SoundOutput
{
    private static AudioStream stream;

    public static void Open()
    {
        if (SoundMixer.IsOpen)
            return;
        if (OperatingSystem.IsLinux())
            Hush();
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

    [DllImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static extern int SetErrorHandler(delegate* unmanaged[Cdecl]<sbyte*, int, sbyte*, int, sbyte*, void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(sbyte* file, int line, sbyte* function, int error, sbyte* text)
    {
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        Span<float> into = new(buffer, (int)frames * 2);
        try
        {
            SoundMixer.Mix(into);
        }
        catch (Exception error)
        {
            // An exception may not leave for the native side: it would end the process.
            into.Clear();
            Engine.Post(() => Log.Exception(error, "mixing sound"));
        }
    }
}
