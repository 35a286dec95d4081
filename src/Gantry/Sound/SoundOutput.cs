using System;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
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
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Warning("There is no sound card that can be used: the game is silent.");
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
