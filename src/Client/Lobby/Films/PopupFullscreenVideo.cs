namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupFullscreenVideo : PopupShell
{
    public GUIWindow_PopupFullscreenVideo()
        : base("ui/popup/PopupFullscreenVideo") => m_OutsideClose = false;
}

/// <summary>
/// Plays a film on the whole screen, with its own sound instead of the music. The window closes at the end of the film, or when the player
/// skips it.
/// </summary>
public sealed class PopupFullscreenVideo : GUIWindowBase
{
    public UIWidget? screenWidget;
    public VideoPlayerHelper? videoPlayer;
    public UITexture? videoTexture;
    public VideoProperty[] videoPropList = [];

    private VideoProperty? videoProp;

    public enum VideoEnum
    {
        None = 0,

        /// <summary>The opening film, for players who want to see it again.</summary>
        Worldview = 1,

        /// <summary>The opening film before the first lesson.</summary>
        Worldview_Tutorial = 2,
    }

    [Authored]
    public sealed class VideoProperty
    {
        public VideoEnum videoType;

        /// <summary>The path below the content folder.</summary>
        public string videoPath = "";

        public int videoWidth;
        public int videoHeight;
        public string subtitlePath = "";
    }

    public void Refresh(VideoEnum videoType, Action? onClose)
    {
        if (TryGetVideoProperty(videoType, out VideoProperty? found))
            Refresh(found!, onClose);
        else
            CloseWindow(true);
    }

    public bool TryGetVideoProperty(VideoEnum videoType, out VideoProperty? found) =>
        (found = Array.Find(videoPropList, known => known.videoType == videoType)) != null;

    public void Refresh(VideoProperty film, Action? onClose)
    {
        (videoProp, closeFunc) = (film, onClose);
        MainSystem.AddFrameDropFlag(MainSystem.enumFrameDropFlag.FullscreenVideo, true);
        videoPlayer?.SetTarget(videoTexture, screenWidget, film.videoWidth, film.videoHeight);
        videoPlayer?.Play(film.videoPath, film.subtitlePath, () => CloseWindow(true));
    }

    /// <summary>Skips the film. Before the first lesson, the player is asked for confirmation.</summary>
    public bool Skip()
    {
        if (videoProp is not { videoType: VideoEnum.Worldview_Tutorial } || videoPlayer is not { isPaused: false })
        {
            CloseWindow(true);
            return true;
        }
        videoPlayer.Pause();
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
            window
                .GetUI<PopupOkCancel>()
                ?.Show(
                    StringTable.Get("TXT_NOTICE"),
                    StringTable.Get("TXT_WORLDVIEW"),
                    () => CloseWindow(true),
                    videoPlayer.Resume,
                    StringTable.Get("TXT_TUTORIAL_SKIP_POPUP_YES"),
                    StringTable.Get("BTN_GO_ON")
                )
        );
        return true;
    }

    [TrellisEventHandler]
    public void OnSkipClick() => Skip();

    public override bool onBack() => !Skip();

    public override void onClose()
    {
        videoPlayer.OrNone()?.Stop();
        videoProp = null;
        MainSystem.RemoveFrameDropFlag(MainSystem.enumFrameDropFlag.FullscreenVideo);
        MainSystem.SceneBase_?.PlayBgAudio();
        Action? then = closeFunc;
        closeFunc = null;
        then?.Invoke();
    }
}
