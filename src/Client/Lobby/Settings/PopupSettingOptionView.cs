/*
 * Shows the stored options as toggles and writes each change back at once, to UserData, MainSystem
 * or AudioManager. HookEnabled copies the stored values into the toggles, and the handlers do the
 * reverse. Quality differs: it asks first, and a refusal calls Refresh_Quality to put the toggles
 * back to the stored value.
 */
namespace RuneClash.Lobby;

/// <summary>Settings for graphics, sound and battles.</summary>
public sealed class PopupSettingOptionView : Component
{
    /// <summary>Buttons of the graphics qualities, the best first.</summary>
    public Toggle[] toggle_Quality = [];

    /// <summary>Buttons of the frame rates, the highest first.</summary>
    public Toggle[] toggle_FrameRate = [];
    public Toggle? toggle_Preview;
    public Toggle? toggle__SummonAlert;
    public Toggle? toggle_SoundBg;
    public Toggle? toggle_SoundSfx;

    [TrellisEventHandler]
    public void OnToggleChanged_Quality()
    {
        // The index of the toggle is also the number of the quality, so the order of the array
        // must match enumQuality. FindIndex gives -1 if no toggle is on. With 0 stored, pressing
        // toggle 2 asks, while pressing toggle 0 stops here.
        int chosen = Array.FindIndex(toggle_Quality, static one => one.value);
        if (chosen < 0 || chosen == UserData.Option_Quality)
            return;
        MainSystem.GUIMgr.ShowPopupOkCancel(
            StringTable.Get("TXT_CHANGE_GRAPHIC_QUALITY"),
            () =>
            {
                MainSystem.SetQuality((enumQuality)chosen);
                // A restart is needed just when a SceneGame exists. Elsewhere the new quality is
                // set without one.
                if (SceneGame.Instance != null)
                    MainSystem.Restart();
            },
            Refresh_Quality
        );
    }

    [TrellisEventHandler]
    public void OnToggleChanged_FrameRate()
    {
        int chosen = Array.FindIndex(toggle_FrameRate, static one => one.value);
        if (chosen < 0 || chosen == UserData.Option_FrameRate)
            return;
        MainSystem.SetFrameRate((enumQuality)chosen);
        // The touch on this button may have started a routine that lowers the frame rate later. It would use the former frame rate, so
        // start it again.
        MainSystem.StartDropFrameRate();
    }

    /// <summary>
    /// Stored as a number, 1 for on and 0 for off. A missing toggle counts as off.
    /// </summary>
    [TrellisEventHandler]
    public void OnToggleChanged_Preview() => UserData.Option_Preview = toggle_Preview is { value: true } ? 1 : 0;

    [TrellisEventHandler]
    public void OnToggleChanged_SummonAlert() => UserData.Option_SummonAlert = toggle__SummonAlert is { value: true } ? 1 : 0;

    [TrellisEventHandler]
    public void OnToggleChanged_BgSound()
    {
        // On restores the usual volume, not 1 as for the effects below. Off is volume 0, which is
        // also how HookEnabled recognises it.
        AudioManager.BgmVolume = toggle_SoundBg is { value: true } ? AudioManager.UsualBgmVolume : 0;
        // Asks the current scene for its music after the volume is set. Switching the music off
        // skips this.
        if (AudioManager.BgmVolume > 0)
            MainSystem.SceneBase_?.PlayBgAudio();
    }

    [TrellisEventHandler]
    public void OnToggleChanged_SfxSound() => AudioManager.SfxVolume = toggle_SoundSfx is { value: true } ? 1 : 0;

    protected override void HookEnabled()
    {
        Refresh_Quality();
        for (int i = 0; i < toggle_FrameRate.Length; i++)
            toggle_FrameRate[i].Set(i == UserData.Option_FrameRate, false);
        toggle_Preview.OrNone()?.Set(UserData.Option_Preview == 1, false);
        toggle__SummonAlert.OrNone()?.Set(UserData.Option_SummonAlert == 1, false);
        toggle_SoundBg.OrNone()?.Set(AudioManager.BgmVolume > 0, false);
        toggle_SoundSfx.OrNone()?.Set(AudioManager.SfxVolume > 0, false);
    }

    /// <summary>
    /// Also the answer to a refused change: the touched toggle has moved already, but the stored
    /// option has not.
    /// </summary>
    private void Refresh_Quality()
    {
        for (int i = 0; i < toggle_Quality.Length; i++)
            toggle_Quality[i].Set(i == UserData.Option_Quality, false);
    }
}
