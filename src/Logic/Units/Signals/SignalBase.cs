namespace K.Logic;

/// <summary>
/// Something that happens at a frame of an action, such as a hit or a sound. All units with the same UNIT_ID share these objects, so they
/// must not change after <see cref="Init"/>.
/// </summary>
public abstract class SignalBase
{
    [HideSignalEditor]
    public enumAnimationSignal signalType;

    [HideSignalEditor]
    public string aniName = "";
    public int frame;
    public int endFrame = -1;

    [HideSignalEditor]
    public int order;

    protected int frameOnGame;
    protected int endFrameOnGame;

    public enumAnimationSignal SignalType => signalType;
    public int Frame => frame;
    public int EndFrame => CanUseEndFrame() ? endFrame : -1;
    public int FrameOnGame => frameOnGame;
    public int EndFrameOnGame => endFrameOnGame;

    public virtual object Clone() => MemberwiseClone();

    public virtual void PostSaveProcess() { }

    public virtual void PostLoadProcess() { }

    /// <summary>Loads the files that the signal needs, such as its effect or sound, before the battle.</summary>
    public virtual void PreLoad(IUnitActor? ownerActor) { }

    public virtual void Init()
    {
        float rate = GameConfig.Instance.AniFrameRateOnGame;
        frameOnGame = (int)(frame * rate);
        endFrameOnGame = (int)(endFrame * rate);
    }

    public virtual void Unload() { }

    public virtual bool CanUseEndFrame() => false;

    public virtual bool HasEndFrame() => CanUseEndFrame() && endFrame > 0 && frame < endFrame;

    public float GetDurationTime() => HasEndFrame() ? (endFrame - frame) / GameConfig.Instance.AnimationFramePerSec : 0f;

    public bool IsEqualSignal(SignalBase other) =>
        frame == other.frame && endFrame == other.endFrame && order == other.order && aniName == other.aniName;
}
