/*
 * Opens a popup that names a season and shows one message, both written in the callback of ShowUI,
 * where the sound is played as well.
 */
namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupLumenPassNotice() : PopupShell("ui/LumenPass/PopupLumenPassNotice");

/// <summary>Tells that a season has begun, or that the player has bought its pass.</summary>
public sealed class PopupLumenPassNotice : GUIWindowBase
{
    public UILabel? seasonLabel;
    public UILabel? messageLabel;

    public static void Open(UserData.LumenPassSeason season, string message, EnumSoundData sound = EnumSoundData.season_start) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupLumenPassNotice>(window =>
        {
            // Without the view no text is written and no sound is played.
            if (window.GetUI<PopupLumenPassNotice>() is not { } view)
                return;
            view.seasonLabel.Say(LumenPassWindow.NameOf(season));
            view.messageLabel.Say(message);
            AudioManager.PlaySFXEtc(sound);
        });
}
