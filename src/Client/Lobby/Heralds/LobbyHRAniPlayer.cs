namespace RuneClash.Lobby;

/// <summary>Plays the animations of a Herald in the lobby: standing idle, answering a click, and getting ready for a battle.</summary>
public class LobbyHRAniPlayer : Component
{
    private const float Blend = 0.2f;

    /// <summary>If the layout doesn't set it, the `ClipPlayer` of the same object is used.</summary>
    public ClipPlayer? hrAnimation;

    public string firstAniName = "special";
    public string loopAniName = "idle";
    public string enterBattleAniName = "enter_battle";
    public string enterBattleIdleAniName = "loop_battle";
    public string enterBattleCancelAniName = "cancel_battle";
    public SoundClip? specialAudio;
    public SoundClip? enterBattleAudio;

    /// <summary>
    /// The `act` that was passed to <see cref="OnEnterBattle"/>. null after it has run, or after <see cref="OnEnterCancel"/>.
    /// </summary>
    private Action? whenReady;
    private string current = "";

    private ClipPlayer? Clips => hrAnimation.OrNone() ?? (hrAnimation = Obj.Get<ClipPlayer>());

    /// <param name="bSamePlayingCheck">true = do nothing if the clip is being played already.</param>
    public void OnTouch(bool bSamePlayingCheck)
    {
        if (!bSamePlayingCheck || !isAniPlayer(firstAniName))
            OnPlay(firstAniName);
    }

    public bool isAniPlayer(string name) => current == name;

    /// <summary>Plays a clip. <see cref="whenReady"/> runs first, and may choose another clip.</summary>
    public void OnPlay(string aniName)
    {
        if (Clips is not { } clips || clips[aniName] == null)
            return;
        current = aniName;
        Action? entered = whenReady;
        whenReady = null;
        entered?.Invoke();
        PlayAudio();
        if (clips[current] is not { } next)
            return;
        if (!next.Enabled)
            next.Time = 0;
        clips.Play(current);
    }

    public bool CheckEnterBattleAni() =>
        Clips is { } clips
        && clips[enterBattleAniName] != null
        && clips[enterBattleIdleAniName] != null
        && clips[enterBattleCancelAniName] != null;

    /// <summary>Stops all clips, and shows the first pose of the idle clip.</summary>
    public void SampleIdle()
    {
        current = loopAniName;
        if (Clips is { } clips && clips[loopAniName] is { } idle)
        {
            clips.Default = loopAniName;
            clips.Stop();
            idle.Time = 0;
            clips.Sample();
        }
        StopAudio();
    }

    public void PlayAudio()
    {
        if (isAniPlayer(firstAniName))
            AudioManager.PlayLobbyCharacter2D(specialAudio);
        else if (isAniPlayer(enterBattleAniName))
            AudioManager.PlayLobbyCharacter2D(enterBattleAudio);
    }

    /// <param name="act">Runs when the Herald is ready, or earlier if the player clicks him. Runs at once if he has no clip for it.</param>
    public void OnEnterBattle(Action? act)
    {
        current = enterBattleAniName;
        if (Clips is not { } clips || clips[enterBattleAniName] == null)
        {
            act?.Invoke();
            return;
        }
        whenReady = act;
        if (clips.Playing(enterBattleAniName))
            clips.Stop(enterBattleAniName);
        clips.CrossFade(enterBattleAniName, Blend);
        PlayAudio();
    }

    public void OnEnterCancel()
    {
        whenReady = null;
        OnPlay(enterBattleCancelAniName);
    }

    public static void StopAudio() => AudioManager.StopLobbyCharacter2D();

    protected override void HookFrame()
    {
        if (Clips is { } clips && (!clips.Playing() || HasEnded(clips[current])))
            OnPlay(isAniPlayer(enterBattleAniName) ? enterBattleIdleAniName : loopAniName);
    }

    /// <summary>`WrapMode.ClampForever` holds the last pose, as battles need it. In the lobby, another clip has to follow.</summary>
    private static bool HasEnded(ClipState? clip) => clip is { Wrap: WrapMode.ClampForever } && clip.Time >= clip.Length;
}
