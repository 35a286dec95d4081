namespace RuneClash.Battle;

// Towers look damaged when they have lost more than half of their hit points, and leave a ruin behind.
public sealed partial class UnitActor
{
    private const float WornShare = 0.5f;

    /// <summary>Seconds between the tower's death and the appearance of the ruin. Dust hides the change.</summary>
    private const float RuinDelay = 0.4f;

    /// <summary>Seconds until the hit sound of towers can be played again.</summary>
    private const float BlowGap = 0.15f;

    private const string HitSound = "sound/SFX/tower_hit";
    private const string CrackSound = "sound/SFX/tower_crack";
    private const string CrackEffect = "fx/collapse-green-small";

    private bool isWorn;

    private bool WearsDown => !isWorn && Unit_ is { IsDead: false, Status.HpRemainRate: < WornShare };

    /// <summary>
    /// Shows the damaged model if the tower has lost more than half of its hit points. Plays no sound or effect, because this happened
    /// before the battle was shown.
    /// </summary>
    public void ShowOldWear()
    {
        if (wornPrefab.IsAlive() && WearsDown)
            ShowWear(true);
    }

    private void CheckWear()
    {
        if (!wornPrefab.IsAlive())
            return;
        if (IsCatchingUp)
        {
            ShowOldWear();
            return;
        }
        SoundCtrl.audioSource.Priority = DB.Instance.ConfigData.GetSoundPriority(SignalSound.enumSoundPriority.SUMMON_HR);
        AudioManager.PlaySFX(SoundCtrl.audioSource, AudioClipCache.GetAudioClip(HitSound, AudioClipCache.Type.Sfx), BlowGap, 1);
        if (!WearsDown)
            return;
        ShowWear(true);
        SoundCtrl.PlaySound(AudioClipCache.GetAudioClip(CrackSound, AudioClipCache.Type.Sfx), true);
        EffectController.Play(CrackEffect, 1, Unit_!.Position, K.Quaternion.identity, new K.Vector3(0.6f, 0.6f, 0.6f), 2);
    }

    /// <summary>Exchanges the model for the damaged or the intact one. Position and animation stay the same.</summary>
    private void ShowWear(bool worn)
    {
        isWorn = worn;
        Engine.DestroyNow(Model);
        cachedNode.Clear();
        LoadModel();
        if (Unit_ is not { } unit || !bInit)
            return;
        MaterialCtrl.Rebuild(this);
        ShowSide(unit);
        stance?.Face(Transform.LocalRotation, mirror < 0);
        Hud.OrNone()?.Obj.Get<UIFollowTarget>()?.Initialize(GetNode_Top(), 0);
        if (unit.AniCtrl is not UnitAnimationControllerForGantry animation)
            return;
        animation.SetGantryAnimation(this);
        animation.SyncAnimationBySignalControll();
    }

    public void LeaveRuin()
    {
        if (Unit_ is not { } unit || GameObjectPool.Borrow(PoolType.Unit, "ruin of " + Obj.Name, ruinPrefab, true) is not { } ruin)
            return;
        Transform place = Model.IsAlive() ? Model.Transform : Transform;
        ruin.Transform.Position = Transform.Position;
        ruin.Transform.Rotation = place.Rotation;
        ruin.Transform.LocalScale = place.LocalScale;
        foreach (MeshView mesh in ruin.All<MeshView>())
            mesh.Side = SideOf(unit);
    }
}
