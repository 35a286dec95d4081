using Gantry;
using Trellis;

namespace RuneClash.Ui;

/// <summary>What windows are heard with, whoever opens or closes them.</summary>
internal static class WindowSounds
{
    public static void Back() => Play("touch_back");

    public static void Toast() => Play("top_toast_open");

    private static void Play(string name) => UiSound.PlaySound(Assets.Load<SoundClip>("sound/UI/" + name, true), enumSoundChannel.Etc);
}
