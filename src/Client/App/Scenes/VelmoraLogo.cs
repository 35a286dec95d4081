namespace RuneClash.App;

/// <summary>
/// Plays the publisher's film over the whole screen. <see cref="OnFinished"/> comes when the film has ended or can't be played.
/// </summary>
public sealed class VelmoraLogo : Component
{
    private const string Film = "films/velmora.webp";

    /// <summary>Has the size of the screen.</summary>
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
