using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Something that the player gets. It turns over when its time has come.</summary>
public abstract class UIRewardBoxBase : Component
{
    private const string Turn = "turn";

    /// <summary>Seconds within which several of a kind sound as one.</summary>
    private const float Together = 0.1f;

    public UILabel? nameLabel;
    public UILabel? quantity;
    public UISprite? icon;
    public ClipPlayer? aniMotion;
    public SceneObject? newMarkObj;

    private Action? endCallBack;
    private bool isFront;
    private bool isPlaying;
    private float wait;

    /// <summary>Path of the clip that is heard as it turns.</summary>
    protected abstract string Sound { get; }

    /// <summary>The player sees what it is.</summary>
    public bool IsFront() => isFront;

    public bool IsPlay() => isPlaying;

    /// <param name="name">Key of a text.</param>
    public virtual void SetLabel(string name, int count, Action? end)
    {
        nameLabel.Say(name);
        quantity.Say("COMMON_DATATYPE3", count.ToCommaString());
        isFront = isPlaying = false;
        endCallBack = end;
        aniMotion.OrNone()?.Rewind(Turn);
        aniMotion.OrNone()?.Sample();
    }

    /// <param name="delayTime">Seconds until it begins.</param>
    public void Play(float delayTime = 0)
    {
        if (isFront || isPlaying)
            return;
        isPlaying = true;
        wait = delayTime;
        if (wait <= 0)
            Begin();
    }

    /// <summary>At once.</summary>
    public void PlayLastFrame()
    {
        if (isFront)
            return;
        if (aniMotion.IsAlive() && aniMotion[Turn] is { } state)
        {
            aniMotion.Stop();
            state.Time = state.Length;
            aniMotion.Sample();
        }
        Show();
    }

    protected override void HookFrame()
    {
        if (!isPlaying)
            return;
        if (wait > 0)
        {
            if ((wait -= Clock.Delta) <= 0)
                Begin();
        }
        else if (aniMotion.OrNone()?.Playing(Turn) != true)
        {
            Show();
        }
    }

    private void Begin()
    {
        wait = 0;
        aniMotion.OrNone()?.Play(Turn);
        // the next one must not cut its bell short
        AudioManager.PlaySFX2D(
            AudioClipCache.GetAudioClip(Sound, AudioClipCache.Type.Ui),
            AudioManager.GetChannelIdx(Trellis.enumSoundChannel.Sfx),
            Together,
            1,
            true
        );
    }

    private void Show()
    {
        isPlaying = false;
        isFront = true;
        Action? end = endCallBack;
        endCallBack = null;
        end?.Invoke();
    }
}
