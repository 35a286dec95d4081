namespace RuneClash.App;

/// <summary>The publisher's film, over the whole screen. Whoever waits for its end is told in any case.</summary>
public sealed class VelmoraLogo : Component
{
    private const string Film = "splash/velmora.mp4";

    /// <summary>As large as the screen.</summary>
    public UIWidget? screenWidget;

    public VideoScreen? videoPlayer;
    public UITexture? videoTexture;
    public int videoWidth = 1280, videoHeight = 720;

    private Texture? videoImage;

    public event Action? OnFinished;

    /// <summary>So high the film covers a screen of any shape: what does not fit is cut.</summary>
    public static int HeightOver(float screenWidth, float screenHeight, float aspect) =>
        (int)MathF.Ceiling(MathF.Max(screenWidth / screenHeight / aspect, 1) * screenHeight);

    public void Play()
    {
        if (!videoPlayer.IsAlive())
        {
            OnFinished?.Invoke();
            return;
        }
        videoImage = Texture.NewTarget(videoWidth, videoHeight, depth: false);
        if (videoTexture.IsAlive() && screenWidget.IsAlive())
        {
            float aspect = (float)videoWidth / videoHeight;
            int height = HeightOver(screenWidget.width, screenWidget.height, aspect);
            videoTexture.mainTexture = videoImage;
            videoTexture.Resize((int)MathF.Ceiling(height * aspect), height);
        }
        (videoPlayer.Target, videoPlayer.Sound, videoPlayer.Address) = (videoImage, AudioManager.BgmAudioSource, System.IO.Path.Combine(Folders.Assets, Film));
        videoPlayer.Ended += _ => OnFinished?.Invoke();
        videoPlayer.Failed += (_, _) => OnFinished?.Invoke();
        videoPlayer.Play();
    }

    protected override void HookDestroyed()
    {
        if (videoTexture.IsAlive())
            videoTexture.mainTexture = null;
        if (videoPlayer.IsAlive())
            (videoPlayer.Target, videoPlayer.Sound) = (null, null);
        Engine.DestroyNow(videoImage);
    }
}
