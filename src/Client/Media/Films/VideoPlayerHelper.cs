namespace RuneClash.Media;

/// <summary>Plays a film with its captions. Whoever waits hears once that it is over, whether it was seen or could not be.</summary>
public sealed class VideoPlayerHelper : Component
{
    public VideoScreen? videoPlayer;

    /// <summary>Where captions appear.</summary>
    public UILabel? subtitleLabel;

    private Action? onPlayEnd;
    private SamiParser? captions;
    private Texture? page;
    private bool isPlaying;

    public bool isPaused { get; private set; }

    /// <summary>Also while it is paused.</summary>
    public bool IsPlaying() => isPlaying;

    /// <summary>So high a film covers a screen of any shape: what does not fit is cut.</summary>
    public static int HeightOver(float screenWidth, float screenHeight, float aspect) =>
        (int)MathF.Ceiling(MathF.Max(screenWidth / screenHeight / aspect, 1) * screenHeight);

    /// <summary>The film is shown there, over the whole screen, and heard in place of the music.</summary>
    public void SetTarget(UITexture? shown, UIWidget? screen, int width, int height)
    {
        if (!videoPlayer.IsAlive())
            return;
        Engine.DestroyNow(page);
        (videoPlayer.Target, videoPlayer.Sound) = (page = Texture.NewPage("film", width, height), AudioManager.BgmAudioSource);
        if (!shown.IsAlive() || !screen.IsAlive())
            return;
        float aspect = (float)width / height;
        int high = HeightOver(screen.width, screen.height, aspect);
        shown.mainTexture = page;
        shown.Resize((int)MathF.Ceiling(high * aspect), high);
    }

    /// <param name="film">Its path below the content folder.</param>
    /// <param name="subtitles">The file with its captions; none = it has no words.</param>
    public void Play(string film, string? subtitles, Action? end)
    {
        Stop();
        (isPlaying, onPlayEnd) = (true, end);
        subtitleLabel.Write("");
        if (!string.IsNullOrEmpty(subtitles) && K.ResourceManager.Load<TextAsset>(subtitles) is { } file)
        {
            captions = new();
            captions.Parse(file.Text, StringTable.Language_, StringTable.enumLanguage.en);
        }
        if (!videoPlayer.IsAlive())
        {
            Finish();
            return;
        }
        AudioManager.StopBGM(true);
        AudioManager.BgmAudioSource.Volume = AudioManager.BgmVolume;
        (videoPlayer.Address, videoPlayer.Track) = (
            film,
            Assets.Load<SoundClip>($"sound/{System.IO.Path.ChangeExtension(film, null)}", mayMiss: true)
        );
        videoPlayer.Play();
    }

    public void Pause()
    {
        isPaused = true;
        videoPlayer.OrNone()?.Pause();
    }

    public void Resume()
    {
        isPaused = false;
        if (isPlaying)
            videoPlayer.OrNone()?.Play();
    }

    /// <summary>Without a word to whoever waits.</summary>
    public void Stop()
    {
        (isPlaying, isPaused, onPlayEnd, captions) = (false, false, null, null);
        videoPlayer.OrNone()?.Stop();
    }

    protected override void HookCreated()
    {
        if (!videoPlayer.IsAlive())
            return;
        videoPlayer.Ended += _ => Finish();
        videoPlayer.Failed += (_, why) =>
        {
            Debug.LogWarning(why);
            Finish();
        };
    }

    protected override void HookFrame()
    {
        if (isPlaying && captions != null && videoPlayer is { IsPrepared: true } && subtitleLabel.IsAlive())
            subtitleLabel.text = captions.Seek(videoPlayer.Time);
    }

    protected override void HookDestroyed()
    {
        Stop();
        Engine.DestroyNow(page);
    }

    private void Finish()
    {
        Action? then = onPlayEnd;
        (isPlaying, onPlayEnd) = (false, null);
        then?.Invoke();
    }
}
