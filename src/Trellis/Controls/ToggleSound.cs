using Gantry;

namespace Trellis;

/// <summary>Answers taps on the toggle before it on this object; what the game switches by itself stays silent.</summary>
public class ToggleSound : Component, IOnClick
{
    public SoundClip? onClip;
    public SoundClip? offClip;

    public void OnClick()
    {
        if (Obj.Get<Toggle>() is { isEnabled: true } toggle)
            UiSound.PlaySound(toggle.value ? onClip : offClip, enumSoundChannel.Button);
    }
}
