namespace RuneClash.Lobby;

/// <summary>How a Herald behaves in the lobby: he idles, answers a touch, and gets ready when a battle is wanted.</summary>
public class LobbyHRAniPlayer : Component
{
    private const float Blend = 0.2f;

    /// <summary>None = that on its object.</summary>
    public ClipPlayer? hrAnimation;

    public string firstAniName = "special";
    public string loopAniName = "idle";
    public string enterBattleAniName = "enter_battle";
    public string enterBattleIdleAniName = "loop_battle";
    public string enterBattleCancelAniName = "cancel_battle";
    public SoundClip? specialAudio;
    public SoundClip? enterBattleAudio;

    private Action? whenReady;
    private string current = "";

    private ClipPlayer? Clips => hrAnimation.OrNone() ?? (hrAnimation = Obj.Get<ClipPlayer>());

    /// <param name="bSamePlayingCheck">Goes on when he answers already.</param>
    public void OnTouch(bool bSamePlayingCheck)
    {
        if (!bSamePlayingCheck || !isAniPlayer(firstAniName))
            OnPlay(firstAniName);
    }

    public bool isAniPlayer(string name) => current == name;

    /// <summary>Whoever waits for the way into battle hears first, and may choose another movement.</summary>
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

    /// <summary>At rest, as it begins.</summary>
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

    /// <param name="act">Runs once he stands ready; at once when he has no movement for it.</param>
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

    /// <summary>Figures of the field keep their last pose; here life goes on.</summary>
    private static bool HasEnded(ClipState? clip) => clip is { Wrap: WrapMode.ClampForever } && clip.Time >= clip.Length;
}
