using System.Collections;
using K.Utils;
using Orvick;
using RuneClash.Lobby;

namespace RuneClash.App;

/// <summary>
/// Top of a scene. It tells the hub that it is there, fades its panel when scenes change, plays the scene's music and takes the back key.
/// Subclasses call the base step first in the hooks that they override, and wait for the end of its first run.
/// </summary>
public abstract class SceneBase : Component
{
    /// <summary>Remaining share of a fade at which it counts as done: nobody sees the rest.</summary>
    private const float FadeRest = 0.1f;

    /// <summary>Seconds of a fade that go by with each of sixty pictures a second.</summary>
    private const float FadeStep = 0.02f;

    private UiRoot? uiRoot_;
    private Panel? uiPanel_;
    private UICamera? uiCamera_;
    private Routine? fadeRoutine;

    public SoundClip? bgm;

    protected virtual SoundClip? Music => bgm;

    public UiRoot? UiRoot => uiRoot_.OrNone();

    public UICamera? UiCamera => uiCamera_.OrNone();

    public bool IsRunningFade { get; private set; }

    /// <summary>The last answer of <see cref="GetAspectScale"/>.</summary>
    public float aspectScale { get; private set; } = 1;

    /// <summary>While nobody touches anything, fewer frames are enough.</summary>
    public virtual bool EnableFrameDrop => true;

    public virtual bool EnableTouchPoint => true;

    public virtual bool IsUseBackKey => true;

    public virtual bool uiCameraClearSolid => false;

    public virtual bool useOutGameBackground => false;

    public virtual void PlayBgmWhenSceneStart() => PlayBgAudio();

    /// <summary>The scene is about to end.</summary>
    public virtual void OnClear(bool isDestroy) { }

    public virtual bool OnClick_BackButton() => false;

    public virtual void GoPreScene() { }

    /// <summary>The scene stands and its fade is over.</summary>
    public virtual void OnLoadCompleted() { }

    /// <summary>A link asks for something: the lobby sees to it when the player is there.</summary>
    public virtual void OnDeepLinkProcess_VelmoraSDK()
    {
        VelmoraSDK.DeepLinkCommand command = VelmoraSDK.Instance.DeepLinkCmd;
        if (command.cmd == VelmoraSDK.DeepLinkCommand.Cmd.move_to_shop)
            NoticeManager.Instance.AddIfNotExist<Notice_MoveScene>().SetData(command);
        else if (command.cmd == VelmoraSDK.DeepLinkCommand.Cmd.verifyRM)
            NoticeManager.Instance.AddIfNotExist<Notice_BillingRM>();
    }

    /// <summary>That of the moment.</summary>
    public void PlayBgAudio()
    {
        if (Music.OrNone() is { } music)
            AudioManager.PlayBGM(music, true);
    }

    public void BeginFade(bool fadeIn, float duration)
    {
        if (!uiPanel_.IsAlive())
            return;
        EndRoutine(fadeRoutine);
        uiPanel_.alpha = fadeIn ? 0 : 1;
        IsRunningFade = true;
        fadeRoutine = RunRoutine(Fade(uiPanel_, fadeIn, duration));
    }

    /// <summary>A fade stops a little before its end; left so, lower pictures would shine through the upper ones.</summary>
    internal void EndFadeIn() => uiPanel_.OrNone()?.alpha = 1;

    /// <summary>How much wider than the design the usable screen is.</summary>
    public float GetAspectScale()
    {
        Area safe = Display.SafeArea;
        float design = UiRoot is { } root ? (float)root.designWidth / root.designHeight : 16 / 9f;
        return aspectScale = safe.Width / safe.Height / design;
    }

    public static void ForceShowOutgameBackground() => OutGameBg.Instance?.Show(true);

    public void ShowOutgameBackground() => OutGameBg.Instance?.Show(useOutGameBackground);

    /// <summary>The hub's camera shows the interfaces of all scenes.</summary>
    public void HideUICamera() => UiCamera?.Obj.SetActive(false);

    protected override void HookCreated()
    {
        MainSystem.LoadMain();
        uiCamera_ = Obj.Below<UICamera>(true);
        uiRoot_ = Obj.Get<UiRoot>();
        uiPanel_ = Obj.Get<Panel>();
    }

    protected override IEnumerator? HookFirstRun()
    {
        MainSystem.OnActiveScene(this);
        if (uiPanel_.IsAlive() && MainSystem.wasCreated && MainSystem.IsFadeInLoadingType())
            uiPanel_.alpha = 0;
        ForceShowOutgameBackground();
        yield return null;
        ShowOutgameBackground();
        MainSystem.SetCameraUiMode(uiCameraClearSolid);
        HideUICamera();
        PlayBgmWhenSceneStart();
    }

    protected override void HookFrame()
    {
        if (MainSystem.wasCreated && IsUseBackKey && !MainSystem.SceneChanging && KeyInput.IsPressedBackKey())
            GoPreScene();
    }

    protected override void HookDestroyed() => HideUICamera();

    private IEnumerator Fade(Panel panel, bool fadeIn, float duration)
    {
        for (float elapsed = FadeStep; ; elapsed += FadeStep * Clock.Pictures)
        {
            float remaining = duration > elapsed ? (duration - elapsed) / duration : 0;
            panel.alpha = fadeIn ? 1 - remaining : remaining;
            if (remaining <= FadeRest)
                break;
            yield return null;
        }
        IsRunningFade = false;
    }
}
