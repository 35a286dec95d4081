using Gantry;

namespace Trellis;

/// <summary>
/// Plays a sound when the player clicks the toggle on this object, but not when code switches it. Must come after the toggle in the list of
/// components, so that the toggle has already changed.
/// </summary>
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
