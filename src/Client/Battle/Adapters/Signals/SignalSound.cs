using RuneClash.Media;

namespace K.Logic;

public class SignalSound : SignalBase
{
    public string audioClipPathName = "";
    public bool soundStopWhenChanged;
    public bool soundLeftWhenDie;
    public bool sound2d;
    public bool bLoop;
    public enumSoundPriority soundPriority;

    /// <summary>
    /// Seconds from the beginning of the sound until the same clip can start again. A signal with 0 here can start it at any time.
    /// </summary>
    public float notMultipleOutputAtSount;
    public float VolumeRatio = 1;

    public SignalSound() => signalType = enumAnimationSignal.Sound;

    public enum enumSoundPriority
    {
        DEFAULT = 0,
        BGM = 1,
        UI_SOUND = 2,
        SUMMON_HR = 3,
        SUMMON_NORMAL = 4,
        SKILL_HR = 5,
        SKILL_NORMAL = 6,
        ATTACK_HR = 7,
        ATTACK_NORMAL = 8,
        DIE_HR = 9,
        DIE_NORMAL = 10,
        RUN_HR = 11,
        RUN_NORMAL = 12,
    }

    public string AudioClipPathName => audioClipPathName;

    public bool GetLoop => bLoop;

    public void SetLoop() => bLoop = true;

    public override void PreLoad(IUnitActor? ownerActor) => AudioClipCache.GetAudioClip(audioClipPathName, AudioClipCache.Type.Sfx);

    public override bool CanUseEndFrame() => true;
}
