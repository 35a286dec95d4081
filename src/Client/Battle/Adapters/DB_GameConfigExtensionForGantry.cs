/*
 * Finds the priority of a sound by its category. A single switch picks the matching field of the
 * game configuration, so the priorities can be tuned in the data without touching this code.
 */
namespace K.Logic;

public static class DB_GameConfigExtensionForGantry
{
    /// <summary>
    /// An extension method can be called on null, so a missing configuration is handled here: it is
    /// logged as an error and gives 0.
    /// </summary>
    public static int GetSoundPriority(this GameConfigData? config, SignalSound.enumSoundPriority priority)
    {
        if (config == null)
        {
            LogicMain.DebugLog_.LogError("_config is null");
            return 0;
        }
        // A category without a case of its own gets SoundPriority_DEFAULT, so a new enum value
        // works at once but shares that number until a case is added.
        return priority switch
        {
            SignalSound.enumSoundPriority.BGM => config.SoundPriority_BGM,
            SignalSound.enumSoundPriority.UI_SOUND => config.SoundPriority_UI_SOUND,
            SignalSound.enumSoundPriority.SUMMON_HR => config.SoundPriority_SUMMON_HR,
            SignalSound.enumSoundPriority.SUMMON_NORMAL => config.SoundPriority_SUMMON_NORMAL,
            SignalSound.enumSoundPriority.SKILL_HR => config.SoundPriority_SKILL_HR,
            SignalSound.enumSoundPriority.SKILL_NORMAL => config.SoundPriority_SKILL_NORMAL,
            SignalSound.enumSoundPriority.ATTACK_HR => config.SoundPriority_ATTACK_HR,
            SignalSound.enumSoundPriority.ATTACK_NORMAL => config.SoundPriority_ATTACK_NORMAL,
            SignalSound.enumSoundPriority.DIE_HR => config.SoundPriority_DIE_HR,
            SignalSound.enumSoundPriority.DIE_NORMAL => config.SoundPriority_DIE_NORMAL,
            SignalSound.enumSoundPriority.RUN_HR => config.SoundPriority_RUN_HR,
            SignalSound.enumSoundPriority.RUN_NORMAL => config.SoundPriority_RUN_NORMAL,
            _ => config.SoundPriority_DEFAULT,
        };
    }
}
