namespace RuneClash.Media;

/// <summary>Plays a film with its captions. The callback runs once when the film has ended or can't be played.</summary>
public sealed class VideoPlayerHelper : Component
{
    public VideoScreen? videoPlayer;

    /// <summary>Shows the captions.</summary>
    public UILabel? subtitleLabel;

    private Action? onPlayEnd;
    private SamiParser? captions;
    private Texture? page;
    private UITexture? shown;
    private UIWidget? screen;
    private float aspect;
    private bool isPlaying;

    public bool isPaused { get; private set; }

    /// <summary>Whether a film has begun and not ended. Also true while it is paused.</summary>
    public bool IsPlaying() => isPlaying;

    /// <summary>The height at which a film covers the whole screen, whatever the shape of the screen is. The rest is cut off.</summary>
    public static int HeightOver(float screenWidth, float screenHeight, float aspect) =>
        (int)MathF.Ceiling(MathF.Max(screenWidth / screenHeight / aspect, 1) * screenHeight);

    /// <summary>
    /// Makes <paramref name="shown"/> show the film, so large that it covers <paramref name="screen"/>. The film's sound plays instead of
    /// the music. <paramref name="width"/> and <paramref name="height"/> are the size of the film in pixels.
    /// </summary>
    public void SetTarget(UITexture? shown, UIWidget? screen, int width, int height)
    {
        if (!videoPlayer.IsAlive())
            return;
        Engine.DestroyNow(page);
        page = Texture.NewPage("film", width, height);
        videoPlayer.Target = page;
        videoPlayer.Sound = AudioManager.BgmAudioSource;
        (this.shown, this.screen, aspect) = (shown, screen, (float)width / height);
        if (shown.IsAlive())
            shown.mainTexture = page;
        Cover();
    }

    /// <param name="film">Path of the film, for example <c>films/opening.webp</c>.</param>
    /// <param name="subtitles">File with the captions. null or empty if there are none.</param>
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
        videoPlayer.Address = film;
        videoPlayer.Track = Assets.Load<SoundClip>($"sound/{System.IO.Path.ChangeExtension(film, null)}", mayMiss: true);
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

    /// <summary>Stops the film without running the callback.</summary>
    public void Stop()
    {
        isPlaying = isPaused = false;
        onPlayEnd = null;
        captions = null;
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
        // the player may resize the window while the film plays
        Cover();
        if (isPlaying && captions != null && videoPlayer is { IsPrepared: true } && subtitleLabel.IsAlive())
            subtitleLabel.text = captions.Seek(videoPlayer.Time);
    }

    protected override void HookDestroyed()
    {
        Stop();
        Engine.DestroyNow(page);
    }

    private void Cover()
    {
        if (!shown.IsAlive() || !screen.IsAlive())
            return;
        int height = HeightOver(screen.width, screen.height, aspect);
        int width = (int)MathF.Ceiling(height * aspect);
        if (shown.width != width || shown.height != height)
            shown.Resize(width, height);
    }

    private void Finish()
    {
        Action? then = onPlayEnd;
        (isPlaying, onPlayEnd) = (false, null);
        then?.Invoke();
    }
}
