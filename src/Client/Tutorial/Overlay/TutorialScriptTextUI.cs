namespace RuneClash.Tutorial;

/// <summary>
/// Shows one row of the table `tutorial_script`: its text at the height given there, with its voice. Outside battles, it can also have a
/// black background.
/// </summary>
public class TutorialScriptTextUI : Component
{
    public UILabel? lb_msg;

    /// <summary>Parent of the text. It is moved to the height that the row contains.</summary>
    public Transform? offsetTM;

    /// <summary>The background that the black one replaces.</summary>
    private OutGameBg.BGType lastBgType = OutGameBg.BGType.None;

    public void Show(TutorialScriptProperty data)
    {
        if (data.TEXT != "")
        {
            lb_msg.Say(data.TEXT);
            if (offsetTM.IsAlive())
                offsetTM.LocalPosition = new(0, data.TXT_POSITION_Y, 0);
            Obj.SetActive(true);
        }
        if (data.HasVoice() && AudioClipCache.GetAudioClip(data.GetVoiceFile(), AudioClipCache.Type.Ui) is { } voice)
            AudioManager.PlaySFX2D(voice, AudioManager.GetChannelIdx(enumSoundChannel.Sfx), 0, 1, false);
        if (!data.IsHideBg())
        {
            LastBgShow();
            return;
        }
        if (OutGameBg.Instance is not { } room)
            return;
        if (lastBgType == OutGameBg.BGType.None)
            lastBgType = OutGameBg.lastBgType;
        room.ShowBackgroundImage(OutGameBg.BGType.BlackBg);
    }

    public void Hide()
    {
        LastBgShow();
        Obj.SetActive(false);
    }

    private void LastBgShow()
    {
        if (OutGameBg.Instance is not { } room)
            return;
        if (lastBgType == OutGameBg.BGType.None)
            room.SetLastBackgroundImage();
        else
            room.ShowBackgroundImage(lastBgType);
        lastBgType = OutGameBg.BGType.None;
    }
}
