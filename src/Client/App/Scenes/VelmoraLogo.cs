namespace RuneClash.App;

/// <summary>The publisher's film, over the whole screen. Whoever waits for its end is told in any case.</summary>
public sealed class VelmoraLogo : Component
{
    private const string Film = "films/velmora.webp";

    /// <summary>As large as the screen.</summary>
    public UIWidget? screenWidget;

    public VideoPlayerHelper? videoPlayer;
    public UITexture? videoTexture;
    public int videoWidth = 960;
    public int videoHeight = 540;

    public event Action? OnFinished;

    public void Play()
    {
        if (!videoPlayer.IsAlive())
        {
            OnFinished?.Invoke();
            return;
        }
        videoPlayer.SetTarget(videoTexture, screenWidget, videoWidth, videoHeight);
        videoPlayer.Play(Film, null, () => OnFinished?.Invoke());
    }
}
