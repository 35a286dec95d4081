using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// A reward, for example in an opened box. It is invisible at first. `Play` starts an animation in which it appears, as if a card were
/// turned over.
/// </summary>
public abstract class UIRewardBoxBase : Component
{
    private const string Turn = "turn";

    /// <summary>Seconds in which the same sound can't start again, because several rewards may turn over at the same time.</summary>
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

    /// <summary>Path of the sound that is played when the reward turns over.</summary>
    protected abstract string Sound { get; }

    /// <summary>Whether the reward has appeared and its animation has ended.</summary>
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

    /// <param name="delayTime">Seconds until the reward turns over.</param>
    public void Play(float delayTime = 0)
    {
        if (isFront || isPlaying)
            return;
        isPlaying = true;
        wait = delayTime;
        if (wait <= 0)
            Begin();
    }

    /// <summary>Turns the reward over without animation.</summary>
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
            wait -= Clock.Delta;
            if (wait <= 0)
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
        // `oneShot` is true, so that the next sound doesn't stop this one
        AudioManager.PlaySFX2D(
            AudioClipCache.GetAudioClip(Sound, AudioClipCache.Type.Ui),
            AudioManager.GetChannelIdx(Trellis.enumSoundChannel.Sfx),
            limitSeconds: Together,
            volumeRatio: 1,
            oneShot: true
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
