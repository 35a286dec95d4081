namespace RuneClash.Battle;

// Sounds for hits on a barrier, and the effect when it breaks.
public sealed partial class UnitActor
{
    private const string BarrierHitSound = "sound/SFX/barrier_hit";
    private const string BarrierBreakSound = "sound/SFX/barrier_break";
    private const string BarrierBreakEffect = "fx/hit-white-large";

    /// <summary>Seconds until the same barrier sound can be played again.</summary>
    private const float BarrierGap = 0.1f;

    private void StrikeBarrier(Unit unit)
    {
        bool isBroken = unit.Status.BarrierState is not { IsActive: true };
        SoundClip? clip = AudioClipCache.GetAudioClip(isBroken ? BarrierBreakSound : BarrierHitSound, AudioClipCache.Type.Sfx);
        SoundCtrl.audioSource.Priority = DB.Instance.ConfigData.GetSoundPriority(SignalSound.enumSoundPriority.SKILL_NORMAL);
        AudioManager.PlaySFX(SoundCtrl.audioSource, clip, BarrierGap, 1);
        if (isBroken)
            EffectController.Play(BarrierBreakEffect, 1, unit.PositionChest, K.Quaternion.identity, new K.Vector3(1, 1, 1), 2);
    }
}
